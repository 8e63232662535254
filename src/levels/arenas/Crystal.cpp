/*
 * Repeats one cycle until the battle ends: wait for a touch, throw the enemies back, sink the
 * stone and let it rise slowly. `runCrystal` drives the cycle, and the rise of the stone itself is
 * the recovery time. `waitForTouch` shows the lit button, and the dark one replaces it until the
 * stone is up, so a second throw can't begin earlier.
 */
#include "battle/ai/UnitOrders.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/GameUnit.h"
#include "levels/arenas/Arenas.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {
namespace {

constexpr Vec2 PLACE{552, 366};
constexpr Vec2 WINDOW{200, 400};  // its lower edge is the ground, into which the crystal sinks
constexpr float STONE_UP = 200, STONE_DOWN = 390;
constexpr Vec2 BUTTON{87, 654};
constexpr int POINTS_BACK = 30;  // points of its road by which an enemy is thrown back
constexpr int RECOVERY = 1800;

Ref<Image> showButton(GameEngine& battle, bool isReady) {
    const auto button = battle.scope.own(battle.mcBackContainer->addAt<Image>(
        BUTTON, battle.game.pictures.get(isReady ? "images/other/KrystalBtnOn.png"
                                                 : "images/other/KrystalBtnOff.png")));
    button->name = isReady ? "crystal" : "crystal sleeps";
    button->isControl = true;
    // The dark button takes touches too, so they don't reach what lies beneath it. The caller has
    // to remove the button.
    button->swallowTouches();
    return button;
}

Task waitForTouch(GameEngine& battle) {
    const auto button = showButton(battle, true);
    // Starts as false. The touch handler and the waiting condition share it.
    const auto isPressed = std::make_shared<bool>();
    button->onTouch([isPressed](const Touch& touch) {
        if (touch.isBegan()) *isPressed = true;
        return true;
    });
    battle.scope.tween(button, ticks(20), {.scale = 1.1F}, {.ease = Ease::inBack})
        .then([&battle, button] {
            battle.scope.tween(button, ticks(20), {.scale = 1}, {.ease = Ease::outBack});
        });
    co_await until([isPressed] { return *isPressed; });
    button->removeSelf();
}

Task throwBack(GameEngine& battle) {
    battle.playSound("arena_crystal");
    flashScreen(
        battle,
        {.alpha = 0.7F, .fadeIn = 400, .hold = 100, .fadeOut = 300, .color = Color::hex(0xff8080)});
    createFlash(battle, {554, 260}, {.scale = 2, .parent = battle.mcEffectsContainer.get()});
    // The throw comes 10 ticks after the flash has started.
    co_await ticks(10);
    shaker(battle, {.dy = 10});
    bigBumCommand(battle, {}, [](GameUnit& man) { tpBack(man, POINTS_BACK); });
}

Task runCrystal(GameEngine& battle) {
    const auto crystal = battle.scope.own(battle.mcUnitsContainer->addAt<Group>(PLACE));
    // Raised by half its height, so that its lower edge lies at `PLACE`.
    const auto window = crystal->addAt<Container>({0, -WINDOW.y / 2}, WINDOW);
    const auto stone =
        window->addAt<Image>({0, STONE_UP}, battle.game.pictures.get("images/other/Krystal.png"));
    SoundManager& sounds = battle.game.sounds;
    while (true) {
        co_await waitForTouch(battle);
        const auto button = showButton(battle, false);
        // Started without waiting, so the throw runs beside this loop: it happens at tick 10, and
        // the stone begins to sink at tick 30.
        battle.scope.start(throwBack(battle));
        co_await ticks(30);
        sounds.playSound("arena_crystal_hiding");
        co_await battle.scope.tween(stone, ticks(60), {.y = STONE_DOWN});
        sounds.playLoopSound("arena_crystal_up_for_loop");
        // With the steps before it, a cycle takes 30 + 60 + 1800 = 1890 ticks from the touch until
        // the button is lit again.
        co_await battle.scope.tween(stone, ticks(RECOVERY), {.y = STONE_UP});
        sounds.stopLoopSound("arena_crystal_up_for_loop");
        button->removeSelf();
    }
}

}  // namespace

void arenaCrystal(GameEngine& battle, Scope& scope) { scope.start(runCrystal(battle)); }

}  // namespace ravel::levels
