// The shelf for cards at the bottom of the screen.
#pragma once

#include "engine/Image.h"
#include "model/Game.h"
#include "services/sound/SoundManager.h"
#include "ui/CardHelp.h"
#include "ui/CardTray.h"
#include "ui/Edges.h"

namespace ravel {

/// y position of the cards' centres.
inline constexpr float SHELF_Y = 646;

inline Ref<Panel> addShelf(Game& game, Group& parent) {
    const Picture& picture = game.pictures.get("shelf");
    const auto shelf =
        parent.addAt<Panel>({GW / 2, 566 + picture.frame.height() / 2}, picture, Vec2{});
    followScreen(game, *shelf, [&game, shelf = shelf.get()] { shelf->size.x = game.screen.GWS; });
    return shelf;
}

/// Adds a shelf and a tray with the cards of a window. A finger that rests on a card opens its
/// description. Dragged cards are shown in `overlay`, in front of everything else.
inline Ref<CardTray> addCardShelf(Game& game, Group& parent, const Ref<Group>& overlay,
                                  CardTray::Return returnTo,
                                  const std::string& ifEmpty = CardTray::Look{}.ifEmpty) {
    addShelf(game, parent);
    const auto cards = parent.addAt<CardTray>(
        {GW / 2, SHELF_Y}, game, overlay,
        CardTray::Look{
            .step = 100, .pileStep = 14, .tilt = 5, .returnTo = returnTo, .ifEmpty = ifEmpty});
    cards->preview = [&game](const TrayItem& item) { return getCardHelp(game, item.card()); };
    parent.insert(overlay);
    return cards;
}

/// How far down the shelf has to move until it and its cards are invisible.
inline constexpr float SUNK = 210;

inline void raiseShelf(Scope& scope, const Ref<Group>& shelf, float y) {
    shelf->y = y + SUNK;
    scope.tween(shelf, ms(400), {.y = y}, {.ease = Ease::outCubic});
}

inline Handle sinkShelf(Scope& scope, const Ref<Group>& shelf) {
    return scope.tween(shelf, ms(600), {.y = shelf->y + SUNK}, {.ease = Ease::inCubic});
}

struct SlideIn {
    int delay = 200;
    Duration time = ms(800);
    bool isSilent = false;
};

/// Lets the cards slide in from the right when the room has opened.
inline void slideIn(Game& game, Scope& scope, const Ref<CardTray>& cards, SlideIn how = {}) {
    cards->stopTweens();
    cards->x = GW / 2 + game.screen.GWS;
    scope.tween(cards, how.time, {.x = GW / 2}, {.ease = Ease::outBack, .delay = how.delay});
    if (!how.isSilent) game.sounds.tSound(scope, "ui_win_button", how.delay);
}

}  // namespace ravel
