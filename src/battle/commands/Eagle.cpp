#include "battle/commands/Eagle.h"

#include "battle/GameEngine.h"

namespace ravel {
namespace {

constexpr std::string_view EAGLE = "Orel";
constexpr std::string_view GLIDE = "fly2", FLAP = "fly", DROP = "cast";
constexpr int LEG = 120;             ///< ticks to the point, and as many beyond it
constexpr Vec2 WAY{-346.41F, -200};  ///< of one leg
constexpr Vec2 BESIDE{-50, -190};

Task fly(GameEngine& battle, Ref<BoneSprite> eagle, Vec2 point, std::function<void(Vec2)> drop) {
    Scope& scope = battle.scope;
    scope.tween(eagle, ticks(60), {.alpha = 1});
    scope.tween(eagle, ticks(LEG), {.x = point.x, .y = point.y});
    for (const auto& [tick, clip] : {std::pair{35, FLAP}, {70, FLAP}, {110, DROP}})
        scope.after(ticks(tick), [eagle, clip] { eagle->playOnce(clip, GLIDE); });
    co_await ticks(LEG);
    const Vec2 end = point + WAY;
    const Handle leaving = scope.tween(eagle, ticks(LEG), {.x = end.x, .y = end.y});
    scope.tween(eagle, ticks(60), {.alpha = 0}, {.delay = LEG - 60});
    scope.after(ticks(40 + battle.looks.integer(1, 60)), [eagle] { eagle->playOnce(FLAP, GLIDE); });
    co_await ticks(0);
    drop(eagle->position() + BESIDE);
    co_await leaving;
    eagle->removeSelf();
}

}  // namespace

bool isEagleFlying(const GameEngine& battle) {
    return battle.mcFireBallsLevel->find(EAGLE) != nullptr;
}

bool callEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop) {
    if (isEagleFlying(battle)) return false;
    const Ref<BoneSprite> eagle = battle.scope.own(
        battle.effects.createAnim(*battle.mcFireBallsLevel, EAGLE, point - WAY, GLIDE));
    eagle->name = EAGLE;
    eagle->alpha = 0;
    battle.scope.start(fly(battle, eagle, point, std::move(drop)));
    return true;
}

}  // namespace ravel
