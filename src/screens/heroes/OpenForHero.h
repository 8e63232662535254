// Opens rooms that show one hero at a time.
#pragma once

#include "model/Game.h"
#include "model/heroes/HeroDefinitions.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"

namespace ravel {

/// Opens the room with that hero, or with the first one if `hero` is empty, and sends `report` to
/// the analytics. If a room called `name` is open already, it comes to the front and shows that
/// hero instead.
template <class HeroWindow>
HeroWindow& openForHero(Game& game, const char* name, const std::string& hero,
                        std::string_view report) {
    const std::string& shown = hero.empty() ? game.heroDefinitions.HERO_NAMES.front() : hero;
    game.analytics.send(report, {{"hero", shown}});
    const auto open = std::dynamic_pointer_cast<HeroWindow>(game.stage.find(name));
    if (!open || open->isClosing()) return *game.stage.add<HeroWindow>(game, shown);
    game.sounds.playSound("ui_window_on");
    open->selectHero(shown);
    open->toFront();
    return *open;
}

}  // namespace ravel
