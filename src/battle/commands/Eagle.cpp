#include "battle/commands/Eagle.h"

#include "battle/GameEngine.h"

namespace ravel {
namespace {

constexpr std::string_view EAGLE = "Orel";
constexpr std::string_view CALLED = "called eagle";
constexpr std::string_view GLIDE = "fly2", FLAP = "fly", DROP = "cast";
/// The flight has two equal parts: to the point where the eagle drops its load, and away from
/// there.
constexpr int LEG_TIME = 120;
constexpr Vec2 LEG{-346.41F, -200};
constexpr Vec2 DROP_OFFSET{-50, -190};

Task crossField(GameEngine& battle, Ref<BoneSprite> eagle, Vec2 point,
                std::function<void(Vec2)> drop) {
    Scope& scope = battle.scope;
    scope.tween(eagle, ticks(60), {.alpha = 1});
    const Handle coming = scope.tween(eagle, ticks(LEG_TIME), {.x = point.x, .y = point.y});
    for (const auto& [tick, clip] : {std::pair{35, FLAP}, {70, FLAP}, {110, DROP}})
        scope.after(ticks(tick), [eagle, clip] { eagle->playOnce(clip, GLIDE); });
    co_await coming;
    const Vec2 end = point + LEG;
    const Handle leaving = scope.tween(eagle, ticks(LEG_TIME), {.x = end.x, .y = end.y});
    scope.tween(eagle, ticks(60), {.alpha = 0}, {.delay = LEG_TIME - 30});
    scope.after(ticks(40 + battle.visualRandom.integer(1, 60)),
                [eagle] { eagle->playOnce(FLAP, GLIDE); });
    co_await ticks(1);
    drop(eagle->position() + DROP_OFFSET);
    co_await leaving;
    eagle->removeSelf();
    // Once any eagle has left the screen, the player can call the next one, even if an eagle that
    // he has called is still flying.
    if (const Ref<Node> other = battle.mcFireBallsLevel->find(CALLED)) other->name.clear();
}

Ref<BoneSprite> launch(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop) {
    Ref<BoneSprite> eagle = battle.scope.own(
        battle.effects.createAnim(*battle.mcFireBallsLevel, EAGLE, point - LEG, GLIDE));
    eagle->alpha = 0;
    battle.scope.start(crossField(battle, eagle, point, std::move(drop)));
    return eagle;
}

}  // namespace

bool isEagleFlying(const GameEngine& battle) {
    return battle.mcFireBallsLevel->find(CALLED) != nullptr;
}

bool callEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop) {
    if (isEagleFlying(battle)) return false;
    launch(battle, point, std::move(drop))->name = CALLED;
    return true;
}

void sendEagle(GameEngine& battle, Vec2 point, std::function<void(Vec2)> drop) {
    launch(battle, point, std::move(drop));
}

}  // namespace ravel
