// How a player learns to lay cards into slots: a hand shows him the move until he has made it.
#pragma once

#include "ui/CardTray.h"
#include "ui/HelpElements.h"
#include "ui/Window.h"

namespace ravel {

/// What a lesson is about, for `HelpElements::keepClear`: the cards that lie on the shelf, and all
/// places for them, with what stands between and tells what they change.
std::vector<Spot> cardsAndPlaces(const Ref<CardTray>& tray);

/// What the hand takes along while it shows how that is moved.
std::function<Ref<Node>()> paleCopyMaker(Game& game, Ref<TrayItem> item);

/// Which move the hand shows: `CardTray::nextMove` or `CardTray::firstMove`.
using FindMove = std::optional<CardTray::Move> (CardTray::*)() const;

/// Shows the move until something is taken out of the strip, and again whenever that returns or
/// another move has become the next; ends when that lies in a slot, or at once if there is no move.
/// What has no free slot is only pointed at. `elsewhere` is where to tap while there is no move:
/// another hero was chosen, who can wear none of it.
Task showMove(Game& game, Ref<CardTray> tray, HelpElements& help,
              FindMove findMove = &CardTray::nextMove, Spot elsewhere = {});

/// The first lesson has a helper who speaks. The hand comes back at the next visit, until a card is
/// laid in once more.
struct TrayLesson {
    // What `GameData::isHelpShown` knows them by once they are over.
    std::string spoken;
    std::string silent;
    const char* hello;
    const char* task;
    const char* praise;
    /// Reported at the start, when a card is taken, when it lies in a slot, and at the end.
    std::array<const char*, 4> steps;
    FindMove findMove = &CardTray::nextMove;
    Spot elsewhere{};
};
/// Nothing happens if there is nothing to learn, or no card to do it with. The last tap of the
/// first lesson leads out of the room.
Task teachTray(Window& room, Ref<CardTray> tray, HelpElements& help, TrayLesson lesson);

}  // namespace ravel
