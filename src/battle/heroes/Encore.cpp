/*
 * Hands the captain his hat and then plays the cut scene in which it falls on his head.
 * `callForEncore` changes the saved data and the setup of this battle at once and only then starts
 * `playScene`, so the pictures show a gift that has already been made. The scene zooms in on the
 * hero, pauses the battle while `fallOnHead` and the caption run one after the other, and zooms
 * out again.
 */
#include "battle/heroes/Encore.h"

#include "battle/FieldTouches.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "model/cards/CardManager.h"
#include "model/levels/Loadout.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

constexpr std::string_view HELP_THUG_LIFE = "HELP_THUG_LIFE";
constexpr const char* CAPTAIN = "Hero1";
constexpr int CAPTAIN_TYPE = 1001;
constexpr std::string_view HELMET = "Helmet";
constexpr std::string_view PICTURE = "items/HeadThugLife/Helmet";

// The new card needs a free head slot, so `clearHeroSlot` comes first. If it returns an item, that
// goes back to the player's cards and isn't lost; if the slot was empty, there is nothing to
// return.
void giveHat(Game& game) {
    game.data.markSeen(HELP_THUG_LIFE);
    if (const auto worn = game.cards.clearHeroSlot(CAPTAIN, "head")) game.cards.addNewCard(*worn);
    game.cards.addHeroCard(CAPTAIN, "head", {"HeadThugLife", CardKind::Item});
}

/// The hat flies onto the hero's head and turns meanwhile.
Task fallOnHead(GameEngine& battle, GameUnit& hero) {
    const Sequence pictures = battle.game.pictures.sequence("items", PICTURE);
    const std::optional<Affine> head = hero.mcGuy->getPart(HELMET);
    const auto facing = static_cast<float>(hero.leftOrRight());
    const Affine worn = hero.mcGuy->transform() * head.value_or(Affine{});
    // These are the images of the unit axes, so their lengths are the scales of the worn hat, and
    // the angle of the first one is its rotation.
    const Vec2 xAxis{worn.a, worn.b}, yAxis{worn.c, worn.d};
    // The offset is mirrored by hand: with `tx` = 5 and `facing` = -1, the hat lands 5 to the left
    // of the hero's position. A model without a helmet part gets the hat at the heart instead.
    const Vec2 goal = head ? hero.position() + Vec2{worn.tx * facing, worn.ty} : hero.hartPoint();
    const Vec2 start = hero.position() - Vec2{GW / 4, GH / 4};
    const auto hat = battle.scope.own(battle.mcFireBallsLevel->addAt<Sprite>(start, pictures));
    hat->xScale = xAxis.length() * facing;
    hat->yScale = yAxis.length();
    // One whole turn plus the angle at which the hat is worn. For 10 degrees and `facing` = -1
    // this gives 350, which looks the same as -10, so nothing jumps when the part replaces the
    // sprite.
    const float turn = 360 + angleOf(xAxis) * facing;
    co_await battle.scope.tween(hat, ms(2000), {.x = goal.x, .y = goal.y, .rotation = turn});
    hero.mcGuy->changePart(HELMET, pictures);
    hat->removeSelf();
}

Ref<Group> addCaption(GameEngine& battle, Vec2 place) {
    Game& game = battle.game;
    const auto caption = battle.scope.own(battle.mcEffectsContainer->addAt<Group>(place));
    const auto words =
        caption->add<Text>(game.texts.getText("encore"),
                           game.texts.brown(game.texts.getSize(21), Face::Title).colored(BLACK));
    const auto plate = caption->add<Shape>(words->bounds().size() + Vec2{20, 20}, WHITE, 20.F);
    plate->strokeWidth = 3;
    // The plate is added after the words, because its size depends on theirs, and would cover them
    // without this.
    plate->toBack();
    battle.scope.tweenFrom(caption, ms(200), {.scale = 0.1F, .alpha = 0.1F});
    return caption;
}

Task playScene(GameEngine& battle, GameUnit& hero) {
    SoundManager& sounds = battle.game.sounds;
    std::string musicBefore;
    // Held until the scene is over, so that the battle can't end in the middle of it.
    const Token end = battle.holdEnd();
    battle.cutScene().addRect();
    co_await battle.touches().zoom.glideTo(battle.scope, hero.position() - Vec2{0, 50}, 3,
                                           ticks(10));
    // The battle still runs during the zoom, so the hero's model may be gone by now. Then only the
    // camera moves, and `musicBefore` stays empty, which leaves the music alone below.
    if (hero.mcGuy && !hero.mcGuy->isRemoved()) {
        musicBefore = sounds.musicName();
        const Token pause = battle.pauseGame();
        sounds.playMusic("hip_hop_loop.mp3", 1);
        co_await fallOnHead(battle, hero);
        const Ref<Group> caption = addCaption(battle, hero.position() - Vec2{0, 90});
        co_await ms(2000);
        // Not awaited: the caption fades while the scene goes on. `pause` ends with this block, so
        // the battle already runs again while the camera glides back.
        battle.scope.tween(caption, ms(1000), {.alpha = 0}).then([caption] {
            caption->removeSelf();
        });
    }
    co_await battle.touches().zoom.glideTo(battle.scope, SCREEN_CENTRE, 0, ticks(30));
    if (!musicBefore.empty()) sounds.playMusic(musicBefore);
    battle.cutScene().hideRect();
}

}  // namespace

void callForEncore(GameUnit& hero) {
    GameEngine& battle = hero.battle;
    const bool isCaptain = hero.isHero && hero.data.type == CAPTAIN_TYPE;
    const bool wasSceneShown = battle.game.data.hasSeen(HELP_THUG_LIFE);
    if (!isCaptain || wasSceneShown) return;
    // Must come before `getHeroSetup`, whose result has to contain the hat.
    giveHat(battle.game);
    // Gives the captain the hat also for the rest of this battle, in case he dies and returns.
    const HeroSetup captainWithHat = getHeroSetup(battle.game, CAPTAIN);
    battle.lendHero(captainWithHat);
    battle.scope.start(playScene(battle, hero));
}

}  // namespace ravel
