// The words on a comic page, set in the player's language by the rules of docs/assets.md. Each is
// made from its entry of the page and stands at its place there, with its origin in its middle.
#pragma once

#include "engine/Node.h"
#include "engine/Record.h"

namespace ravel {

class Localization;

/// What somebody says, or the teller's box.
Ref<Node> makeBubble(Localization& texts, const Record& entry);
/// A noise, drawn like a picture.
Ref<Node> makeSoundWord(Localization& texts, const Record& entry);
/// Asks for the tap that turns the page; the same on all, and in units of the screen.
Ref<Group> makePrompt(Localization& texts);

/// From a list of red, green and blue.
Color colorOf(const Record& list);

}  // namespace ravel
