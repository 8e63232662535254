#include "battle/LevelLoader.h"

#include "battle/GameEngine.h"
#include "model/cards/CardDefinitions.h"
#include "model/units/Roster.h"

namespace ravel {
namespace {

void addDecoration(GameEngine& battle, const Field::Decoration& decoration) {
    const auto figure =
        battle.effects.createAnim(*battle.mcUnitsContainer, decoration.skin, decoration.place);
    figure->xScale *= decoration.scale.x;
    figure->yScale *= decoration.scale.y;
    // Not by the battle's chance: one more bush must not change the fight.
    figure->setFrame(battle.game.random.integer(1, figure->numFrames()));
}

void addMark(GameEngine& battle, const Field::Mark& mark) {
    Pictures& pictures = battle.game.pictures;
    Vec2 place = mark.place;
    float angle = 0;
    if (mark.towards) {
        angle = angleOf(place - *mark.towards) - 90;
        place += direction(angle - 90) * battle.game.screen.INDENT_MIN;
    }
    battle.mcBackContainer->addAt<Image>(place + Vec2{0, 4}, pictures.get("images/other/Mark.png"));
    const auto shine =
        battle.mcBackContainer->addAt<Image>(place, pictures.get("images/other/MarkE.png"));
    for (const float side : {60.F, -60.F}) {
        battle.mcUnitsContainer->addAt<Image>(
            place + direction(mark.rotation.value_or(angle)) * side,
            pictures.get("images/other/Flag.png"), 0.5F);
    }
    battle.game.observer.addEventListener(
        battle.scope, START_WAVE,
        [&battle, shine](const WaveStart&) { battle.scope.tween(shine, ticks(30), {.alpha = 0}); });
}

void preload(GameEngine& battle) {
    Game& game = battle.game;
    for (const char* sheet : {"effects-common", "effects-battle", "interface", "icons", "towers"}) {
        game.pictures.preload(sheet);
    }
    for (const Card& card : battle.setup.towerCards) {
        const UnitDefinition& first =
            game.roster.getData(game.cardDefinitions.defender(card.name).unitsArray[0]);
        battle.effects.preload(first.skin);
        battle.effects.preload(first.towerSkin);
    }
    for (const Wave& wave : battle.setup.balance.enemys) {
        for (const WaveLine& line : wave) {
            for (const WaveGroup group : line) {
                if (group.type > 0) battle.effects.preload(game.roster.getData(group.type).skin);
            }
        }
    }
}

}  // namespace

void loadLevel(GameEngine& battle) {
    const Field& field = battle.setup.field;
    if (!field.picture.empty()) {
        const Picture& ground = battle.game.pictures.file(field.picture);
        battle.game.pictures.preload(ground);
        battle.mcBackContainer->addAt<Image>(SCREEN_CENTRE, ground)
            ->setSize({GW + 2 * X_INDENT, GH});
    }
    for (const Field::Decoration& decoration : field.decorations) addDecoration(battle, decoration);
    for (const Field::Mark& mark : field.marks) addMark(battle, mark);
    preload(battle);
}

}  // namespace ravel
