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

void preload(GameEngine& battle) {
    Game& game = battle.game;
    for (const char* sheet :
         {"effects-common", "effects-battle", "effects-player", "effects-enemies", "interface",
          "icons", "towers", "player", "summons", "items"}) {
        game.pictures.preload(sheet);
    }
    if (!battle.setup.rules.Elements.empty()) game.pictures.preload("effects-stories");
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

BattleSetup withoutUnknownUnits(const Game& game, BattleSetup setup) {
    std::set<int> unknown;
    for (Wave& wave : setup.balance.enemys) {
        for (WaveLine& line : wave) {
            for (WaveGroup& group : line) {
                if (group.type <= 0 || game.roster.has(group.type)) continue;
                unknown.insert(group.type);
                group.type = 0;
            }
        }
    }
    for (const int type : unknown) {
        game.log.error("The waves of " + setup.level + " have a unit of type " +
                       std::to_string(type) + ", which there is not");
    }
    return setup;
}

void loadLevel(GameEngine& battle) {
    const Field& field = battle.setup.field;
    if (!field.picture.empty()) {
        const Picture& ground = battle.game.pictures.file(field.picture);
        battle.game.pictures.preload(ground);
        battle.mcBackContainer->addAt<Image>(SCREEN_CENTRE, ground)
            ->setSize({GW + 2 * X_INDENT, GH});
    }
    for (const Field::Decoration& decoration : field.decorations) addDecoration(battle, decoration);
    preload(battle);
}

void addBackAnim(GameEngine& battle, const std::vector<Field::Decoration>& row) {
    int delay = 0;
    for (const Field::Decoration& entry : row) {
        battle.scope.after(ticks(delay += 2), [&battle, entry] {
            const auto loop = battle.effects.createAnimation(*battle.mcBackContainer,
                                                             "backs/" + entry.skin, entry.place);
            loop->xScale = entry.scale.x;
            loop->yScale = entry.scale.y;
        });
    }
}

}  // namespace ravel
