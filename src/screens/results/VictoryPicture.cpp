/*
 * Builds the whole scene in its constructor from the plan of the next battle and the selected
 * heroes. The ground comes first, then the soldiers if they are needed, then the heroes, all
 * standing on one line around the middle.
 */
#include "screens/results/VictoryPicture.h"

#include "engine/Image.h"
#include "model/Game.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/Loadout.h"
#include "ui/HeroFigure.h"
#include "ui/LargeFigure.h"

namespace ravel {
namespace {

constexpr float GROUND_SCALE = 1.6F;
constexpr float FEET_Y = 96;
constexpr float STEP = 150;
constexpr float HERO_SCALE = 0.8F;
constexpr float SOLDIER_ZOOM = 3;
/// A ninja and an elf, whom every player has.
constexpr std::array SOLDIERS{110, 140};

}  // namespace

VictoryPicture::VictoryPicture(Game& game) : Container(SIZE) {
    const BattlePlan plan = game.nextBattle ? *game.nextBattle : BattlePlan{};
    if (!plan.field.picture.empty())
        add<Image>(game.pictures.file(plan.field.picture), GROUND_SCALE);
    std::vector<std::string> heroes = game.heroes.selectedHeros;
    // This empties a local copy, so the player's selection stays as it is.
    if (plan.rules.notUseHeros) heroes.clear();

    if (heroes.size() < 2) {  // nobody cheers alone
        // The two soldiers stand at mirrored places. Without heroes they are at -75 and 75; with
        // one hero, who stands at 0, they move out to -150 and 150.
        float soldierX = heroes.empty() ? -STEP / 2 : -STEP;
        for (const int soldier : SOLDIERS) {
            const auto figure = addLargeUnit(game, *this, soldier, SOLDIER_ZOOM);
            figure->setPosition({soldierX, FEET_Y});
            cheer(game, *figure);
            soldierX = -soldierX;
        }
    }
    // Centres the row: two heroes stand at -75 and 75, three at -150, 0 and 150.
    float x = STEP * (1 - static_cast<float>(heroes.size())) / 2;
    for (const std::string& hero : heroes) {
        addAt<HeroFigure>({x, FEET_Y}, game, getHeroSetup(game, hero), HeroFigure::Habit::Cheers)
            ->setScale(HERO_SCALE);
        x += STEP;
    }
}

}  // namespace ravel
