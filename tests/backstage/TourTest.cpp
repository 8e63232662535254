/*
 * Plays the same chapter once without a display and once with one, and compares the notes taken at
 * each picture. Drawing must not influence the battle, so both texts have to be equal.
 */
#include "backend/Display.h"
#include "backstage/tour/Tour.h"
#include "battle/units/GameUnit.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

/// Plays the chapter and returns the state of the battle at each of its pictures.
std::string playFirstBattle(Display* display) {
    const TempFolder documents;
    Platform platform = testPlatform(documents.path);
    platform.textures = display ? &display->textures() : nullptr;
    std::string states;
    // The callback uses the tour itself, so it must not run before the tour is built.
    Tour tour(platform, [&](const Stage& stage, const std::string& name) {
        if (display) display->show(stage);
        const GameEngine* battle = tour.app().battle();
        if (!battle) return;
        states += name + " " + std::to_string(battle->tickCount()) + " " +
                  std::to_string(battle->money());
        // Place and health go into one sum, and the order of the units counts too.
        for (const GameUnit* unit : battle->manArray())
            states += " " + std::to_string(unit->position().x + unit->hp);
        states += '\n';
    });
    TourChapter::all().at("first-battle")->play(tour);
    return states;
}

TEST(Application, PlaysTheSameBattleWithAndWithoutADisplay) {
    Display display(320, 240, true);
    EXPECT_EQ(playFirstBattle(nullptr), playFirstBattle(&display));
}

}  // namespace
}  // namespace ravel
