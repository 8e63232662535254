/*
 * Plays a short scene over the lost battle as a coroutine in the battle's scope, so `showWasted`
 * returns at once. The scene changes the colours, the zoom and the speed of the battle, and puts
 * them back before it calls `done`.
 */
#include "screens/results/Wasted.h"

#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/commands/Impacts.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

constexpr ScreenFlash FLASH{.alpha = 0.5F, .fadeIn = 200, .hold = 100, .fadeOut = 300};
constexpr float ADDED_ZOOM = 0.2F;

Task play(GameEngine& battle, Callback done) {
    Game& game = battle.game;
    Scope scene(battle.scope);
    Group& field = *battle.subBackModel;
    // The scale and the centre are noted before the zoom starts, because the end of the scene
    // returns to them.
    const float scale = field.xScale;
    const Vec2 centre = battle.touches().getScalePoint(SCREEN_CENTRE);
    const auto layer = scene.own(battle.mcTopMenuLevel->add<Group>());
    // Catches the touches for as long as the layer exists, which is until just before `done`.
    layer->add<TouchArea>()->swallowTouches();
    battle.touches().clearField();
    flashScreen(battle, FLASH);
    for (Group* part : {&field, battle.mcMenuContainer.get()}) part->saturation = 0;
    game.sounds.playSound("sndWasted");
    co_await ms(1100);
    co_await battle.touches().zoom.glideTo(scene, centre, scale + ADDED_ZOOM, ms(100),
                                           {.ease = Ease::linear});

    // Wider than any screen, since the window may be resized meanwhile.
    layer->addAt<Shape>(SCREEN_CENTRE, Vec2{8 * GW, GH / 6}, BLACK.withAlpha(0.5F));
    const TextStyle style = game.texts.light(game.texts.getSize(120, Face::Counter), Face::Counter)
                                .fitted(GW - 60, GH / 6);
    const auto words = layer->addAt<Text>(SCREEN_CENTRE, game.texts.getText("wasted"),
                                          style.colored({0.9F, 0.1F, 0.05F}));
    flashScreen(battle, FLASH);
    // The text turns sepia within 300 ms. Then the effect is taken off and a grey style replaces
    // the red one.
    co_await scene.tween(words, ms(300), {.sepia = 1});
    words->sepia = 0;
    words->setStyle(style.colored(Color::grey(0.5F)));
    battle.setSpeed(Speed::Slow);
    co_await ms(2200);

    battle.setSpeed(Speed::Normal);
    for (Group* part : {&field, battle.mcMenuContainer.get()}) part->saturation = 1;
    battle.touches().zoom.lookAt(centre, scale);
    // The layer must go before `done` is called, or it would still swallow the touches meant for
    // whatever comes next.
    layer->removeSelf();
    done();
}

}  // namespace

void showWasted(GameEngine& battle, const Callback& done) {
    battle.scope.start(play(battle, done));
}

}  // namespace ravel
