// Creates the texts of a comic page in the player's language, laid out as docs/assets.md describes.
#pragma once

#include "engine/Node.h"
#include "engine/Record.h"

namespace ravel {

class Localization;

/// A speech bubble, or a box with the narrator's words.
Ref<Node> makeBubble(Localization& texts, const Record& entry);
/// A sound such as a bang, in large coloured letters.
Ref<Node> makeSoundWord(Localization& texts, const Record& entry);
/// The words "Tap to continue" at the bottom of the screen, the same on all pages.
Ref<Group> makePrompt(Localization& texts);

/// Reads a colour from a list of its red, green and blue parts.
Color colorOf(const Record& list);

}  // namespace ravel
