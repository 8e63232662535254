// Teaches the player to drag cards into slots: a hand shows the move until the player has made it.
#pragma once

#include "ui/CardTray.h"
#include "ui/HelpElements.h"
#include "ui/Window.h"

namespace ravel {

/// The areas that a helper must not cover: the cards on the shelf, and the smallest area with all
/// slots.
std::vector<LiveRect> cardsAndPlaces(const Ref<CardTray>& tray);

/// Returns a function that creates a pale copy of the item's picture, which the pointing hand
/// carries.
std::function<Ref<Node>()> paleCopyMaker(Game& game, Ref<TrayItem> item);

/// Finds the move that the hand shows: `CardTray::nextMove` or `CardTray::firstMove`.
using FindMove = std::optional<CardTray::Move> (CardTray::*)() const;

/// Shows the player again and again how to drag an item from the strip into a slot. Ends when the
/// player has done so. If another move becomes the next one meanwhile, the hand shows that move.
///
/// If there is no free slot, the hand only points at the item. If there is no move at all, the hand
/// points at `elsewhere`, where a tap makes a move possible; without `elsewhere`, the task ends.
Task showMove(Game& game, Ref<CardTray> tray, HelpElements& help,
              FindMove findMove = &CardTray::nextMove, LiveRect elsewhere = {});

/// In the first lesson, a helper speaks. At later visits only the hand appears, until the player
/// has put in another card.
struct TrayLesson {
    // Keys with which `GameData::hasSeen` remembers the two lessons.
    std::string spoken;
    std::string silent;
    const char* hello;
    const char* task;
    const char* praise;
    /// Analytics events: at the beginning, when a card is taken, when it is in a slot, and at the
    /// end.
    std::array<const char*, 4> steps;
    FindMove findMove = &CardTray::nextMove;
    LiveRect elsewhere{};
};
/// Runs the lesson that the player needs next. Does nothing if the player knows both lessons or has
/// no suitable card. The last tap of the first lesson closes the room.
Task teachTray(Window& room, Ref<CardTray> tray, HelpElements& help, TrayLesson lesson);

}  // namespace ravel
