// The way into the rooms that show one hero at a time.
#pragma once

#include "model/Game.h"
#include "model/heroes/HeroDefinitions.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"

namespace ravel {

/// Opens such a room at that hero, or at the first if no name is given, and reports it. There is
/// one at a time, which has `name` on the stage: if it is open already, it comes to the front and
/// turns to him.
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
