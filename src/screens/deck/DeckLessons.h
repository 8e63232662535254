// The lessons of the deck screen: how a tower card is laid into the deck, and a hero; and later,
// when the deck is full for the first time, how a card changes places with another.
#pragma once

#include "ui/CardTray.h"
#include "ui/HelpElements.h"

namespace ravel {

/// Whether it is time for one of them.
bool isCardLessonDue(Game& game, const CardTray& cards);
bool isHeroLessonDue(Game& game, const CardTray& cards, const CardTray& heroes);
bool isSwapLessonDue(Game& game, const CardTray& cards);

/// `buttons` are hidden until a card lies in the deck.
Task teachCards(Game& game, Ref<CardTray> cards, Ref<Group> buttons, HelpElements& help);
Task teachHeroes(Game& game, Ref<CardTray> heroes, HelpElements& help);
/// Keeps nobody from anything, and is over after a while.
Task teachSwap(Game& game, Ref<CardTray> cards, HelpElements& help);

}  // namespace ravel
