#include "battle/commands/Impacts.h"
#include "battle/hud/CutScene.h"
#include "levels/sidebattles/FightGame.h"
#include "levels/sidebattles/SideBattles.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"

namespace ravel::levels {
namespace {

struct Piece {
    Vec2 place;
    const char* name;
    const char* anim = nullptr;  ///< clip of a figure; null if this is an object
    float scale = 1;             ///< negative: mirrored
};

constexpr Piece SCRAP{{229, 321}, "backs/rob_gorbage"};
constexpr Piece HALF_A_HEAD{{229, 321}, "backs/rob_half_head"};
constexpr Piece HEAD{{229, 321}, "backs/rob_head"};
constexpr Piece FIST{{329, 251}, "backs/rob_finger"};
constexpr Piece NEXT_FIST{{429, 201}, "backs/rob_finger"};
constexpr Piece MR_HINGE{{433, 360}, "Dick2", "stay2", 0.25F};

/// What stands on the field while the giant is being built, for each stage of the work. After the
/// last stage he is ready.
const std::array<std::vector<Piece>, 9> STAGES{{
    {{{359, 360}, "Dick", "stay", -0.25F}, SCRAP},
    {SCRAP, FIST},
    {{{383, 310}, "Dick2", "stay", 0.25F}, SCRAP, FIST},
    {SCRAP, FIST, {{423, 250}, "Dick2", "stay2", 0.25F}},
    {{{383, 322}, "Dick2", "stay2", 0.25F}, HALF_A_HEAD},
    {HALF_A_HEAD},
    {MR_HINGE, HEAD},
    {HEAD, NEXT_FIST},
    {MR_HINGE, HEAD, NEXT_FIST},
}};

/// Returns how far the giant has been built, from 0 to STAGES.size(). This grows with the number of
/// days that the player has won on this island. In a battle outside of an island the giant is
/// ready.
std::size_t stageOf(const GameEngine& battle) {
    const LevelsManager& levels = battle.game.levels;
    const NodeData* island = levels.definitions.find(battle.setup.node);
    const NodeRecord* record = levels.getLevelData(battle.setup.node);
    if (!island || !record || island->win.empty()) return STAGES.size();
    const std::size_t stageCount = STAGES.size() + 1;
    const std::size_t days = island->win.size();
    const std::size_t daysWon = static_cast<std::size_t>(record->progress);
    return std::min(daysWon * stageCount / days, STAGES.size());
}

void addPiece(GameEngine& battle, const Piece& piece) {
    if (!piece.anim) {
        battle.effects.createAnimation(*battle.mcUnitsContainer, piece.name, piece.place);
        return;
    }
    const auto figure =
        battle.effects.createAnim(*battle.mcUnitsContainer, piece.name, piece.place, piece.anim);
    figure->xScale = piece.scale;
    figure->yScale = std::abs(piece.scale);
}

/// The leg of a giant stamps on the field, on the right if `side` is 1, on the left if it is -1.
/// The rest of the giant isn't visible.
Task stamp(GameEngine& battle, Scope& legs, std::string picture, int side) {
    const auto facing = static_cast<float>(side);
    const Vec2 landing{GW / 2 + 312 * facing, 400};
    const auto leg =
        legs.own(battle.mcUnitsContainer->addAt<Group>({landing.x + 100 * facing, 200}));
    leg->name = "leg";
    leg->rotation = 15 * facing;
    leg->addAt<Image>({0, -190}, battle.game.pictures.get(picture));
    battle.playSound("cthulhu_leg_stomp");
    co_await battle.scope.tween(leg, ticks(5), {.x = landing.x, .y = landing.y, .rotation = 0});
    shaker(battle, {.dy = 30});
    const auto dust = battle.effects.createEffect(*battle.mcBackContainer, "effDustBig", landing);
    const bool isSeaGiant = side > 0;  // raises more dust than the robot
    dust->xScale *= isSeaGiant ? 5 : 3;
    dust->yScale *= isSeaGiant ? 3 : 2;
    co_await ticks(30);
}

Task fightOfGiants(GameEngine& battle) {
    FightGame fight(battle);
    co_await nearlyWon(battle);
    const Token held = battle.holdOutcome();
    battle.cutScene().addRect();
    co_await ticks(30);
    Scope legs(battle.scope);
    co_await stamp(battle, legs, "bossFight/legSea", 1);
    co_await stamp(battle, legs, "bossFight/legRobot", -1);
    // The legs are removed once the field is out of sight.
    legs.after(ticks(120), [&legs] { legs.clear(); });
    battle.cutScene().hideRect();
    co_await fight.play();
    battle.decide(fight.isWin());
}

}  // namespace

void giantInTheMaking(GameEngine& battle, Scope& scope) {
    const std::size_t stage = stageOf(battle);
    if (stage == STAGES.size()) {
        scope.start(fightOfGiants(battle));
        return;
    }
    for (const Piece& piece : STAGES.at(stage)) addPiece(battle, piece);
}

}  // namespace ravel::levels
