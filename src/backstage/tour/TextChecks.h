// Finds faults in the texts on a screen, such as cut or overlapping ones. The tour checks every
// picture, and the chapters on languages every text that a window can show.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;
class Node;

/// Describes each fault of a visible text in `root`, which must be on the stage and at rest. A text
/// - has all its characters, isn't a key, has no placeholder left, and has no line break inside a
/// word;
/// - is large enough for a phone, and hasn't been shrunk much to fit;
/// - lies on the screen, inside every clip and on its plate;
/// - overlaps no other text, and in a window no picture either. Texts behind a window aren't
/// compared with it.
std::vector<std::string> textFaults(Game& game, const Node& root);

/// Finds only texts with characters that their font lacks. For moving objects and developers'
/// screens.
std::vector<std::string> missingCharacters(const Node& root);

/// Finds texts in the typeface of another language. `root` must have been made after the last
/// change of the language.
std::vector<std::string> foreignTypefaces(Game& game, const Node& root);

/// The area that all texts of `root` take up, to find the fullest of several windows.
float writtenArea(const Node& root);

}  // namespace ravel
