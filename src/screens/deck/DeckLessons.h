// Lessons of the deck screen: how the player puts tower cards and heroes into the deck.
#pragma once

#include "ui/CardTray.h"
#include "ui/HelpElements.h"

namespace ravel {

/// True if the lesson about cards should start now.
bool isCardLessonDue(Game& game, const CardTray& cards);
/// True if the lesson about heroes should start now.
bool isHeroLessonDue(Game& game, const CardTray& cards, const CardTray& heroes);

/// `buttons` are hidden until the player has put a card into the deck.
Task teachCards(Game& game, Ref<CardTray> cards, Ref<Group> buttons, HelpElements& help);
Task teachHeroes(Game& game, Ref<CardTray> heroes, HelpElements& help);

}  // namespace ravel
