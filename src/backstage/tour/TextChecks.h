// What can be wrong with the words on a screen, found without a picture. The tour asks at each of
// its pictures, and the chapter on languages for every text that a window can show.
#pragma once

#include <string>
#include <vector>

namespace ravel {

class Game;
class Node;

/// One line for each fault of a visible text in `root`, which stands still on the stage. A text
/// - has all its characters, is neither a key nor has a placeholder left, and breaks between words;
/// - is large enough for a phone, and has not shrunk to much less than was meant;
/// - lies on the screen, inside every clip and on its plate;
/// - touches no other text, and in a window no picture either. What a window hides is no fault.
std::vector<std::string> textFaults(Game& game, const Node& root);

/// Only the first of these; for what moves, and for the developers' screens.
std::vector<std::string> missingCharacters(const Node& root);

/// Texts in a typeface of another language: for a `root` made since the language last changed.
std::vector<std::string> foreignTypefaces(Game& game, const Node& root);

/// How much paper its texts cover; to find the fullest of several.
float writtenArea(const Node& root);

}  // namespace ravel
