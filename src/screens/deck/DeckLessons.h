// The lessons of the deck screen: how a tower card is laid into the deck, and a hero.
#pragma once

#include "ui/CardTray.h"
#include "ui/HelpElements.h"

namespace ravel {

/// Whether it is time for the lesson on cards.
bool isCardLessonDue(Game& game, const CardTray& cards);
/// Whether it is time for the lesson on heroes.
bool isHeroLessonDue(Game& game, const CardTray& cards, const CardTray& heroes);

/// `buttons` are hidden until a card lies in the deck.
Task teachCards(Game& game, Ref<CardTray> cards, Ref<Group> buttons, HelpElements& help);
Task teachHeroes(Game& game, Ref<CardTray> heroes, HelpElements& help);

}  // namespace ravel
