// Finds faults in the texts on a screen, such as cut or overlapping texts. The tour checks the
// texts on most of its pictures. Its chapters on languages check every text that a window can show.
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
/// compared with it;
/// - keeps away from the buttons of a window.
std::vector<std::string> textFaults(Game& game, const Node& root);

/// Finds only texts with characters that their font lacks. This is for moving objects and for
/// developers' screens, where other faults don't matter.
std::vector<std::string> missingCharacters(const Node& root);

/// Finds texts that use the typeface of another language. Change the language before `root` is
/// made, because existing texts keep their typeface.
std::vector<std::string> foreignTypefaces(Game& game, const Node& root);

/// The area that all texts of `root` take up. With it, the tour finds the window with the most
/// text.
float writtenArea(const Node& root);

}  // namespace ravel
