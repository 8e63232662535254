// The third battle: a hut that talks sells the player his first magic card.
#include "battle/LevelLoader.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/hud/MagicManager.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/meadows/Meadows.h"
#include "model/cards/CardManager.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"
#include "services/saves/LoadSave.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel::levels {
namespace {

constexpr std::string_view HELP_GIVE_RABITS = "HELP_GIVE_RABITS";
constexpr Vec2 HUT{145, 450};
constexpr Vec2 FRONT = HUT + Vec2{75, 0};

// ---- the lesson

/// Into the first free slot, or else in place of the first card, which goes back to the others.
MagicIcon& giveCard(GameEngine& battle) {
    const Card card{"RabitFall", CardKind::Magic};
    CardManager& cards = battle.game.cards;
    std::string slot = "slot1";
    for (const char* free : {"slot3", "slot2", "slot1"}) {
        if (!cards.magicCards().contains(free)) slot = free;
    }
    const SaveScope oneSave(battle.game.saves);
    cards.addMagicCard(slot, card);
    finishLesson(battle, HELP_GIVE_RABITS);
    return battle.magic().addIcon(card);
}

/// From the hut to its place in the bar.
Task throwCard(GameEngine& battle) {
    progress(battle, "50_level3_card_move");
    battle.game.sounds.playSound("ui_card_take");
    Group& layer = *battle.mcMenuContainer;
    const auto card = battle.scope.own(
        layer.addAt<CardModel>(battle.subBackModel->localToContent(HUT), battle.game,
                               Card{"RabitFall", CardKind::Magic}, CardSide::Back));
    card->setScale(0.2F);
    const ScreenGeometry& screen = battle.game.screen;
    const auto count = static_cast<float>(battle.magic().icons().size() + 1);
    const Vec2 goal{screen.right() - screen.SAFE_X - 100 * count, GH - 60 - screen.SAFE_Y};
    battle.scope.tween(card, ticks(60), {.x = goal.x, .scale = 0.8F, .rotation = 720});
    co_await battle.scope.tween(card, ticks(30), {.y = std::abs(goal.y - card->y) / 2 + 100},
                                {.ease = Ease::outQuad});
    co_await battle.scope.tween(card, ticks(30), {.y = goal.y}, {.ease = Ease::inQuad});
    card->removeSelf();
    giveCard(battle).lock();
    progress(battle, "51_level3_card_give");
}

/// The hero is honest: ten coins, and the player gets them back.
Task payForCard(GameEngine& battle) {
    for (int i = 0; i < 10; ++i) {
        co_await ticks(2);
        const GameUnit* hero = firstHero(battle);
        if (!hero) co_return;
        tossCoins(battle, hero->hartPoint(), HUT - Vec2{0, 10}, {.count = 1, .spread = {}});
        battle.addMoney(1);
        battle.game.sounds.playSound("ninja_coin");
    }
}

Task talkAboutCard(GameEngine& battle) {
    GameUnit* hero = firstHero(battle);
    co_await ticks(30);
    say(hero, "helpLevel3Say1");
    co_await ticks(120);
    say(battle, HUT - Vec2{0, 70}, "helpLevel3Say2");
    co_await ticks(30);
    battle.scope.start(payForCard(battle));
    co_await ticks(180);
    say(hero, "helpLevel3Say3");
    co_await ticks(90);
    say(battle, HUT - Vec2{0, 70}, "helpLevel3Say4");
    co_await ticks(210);
    say(hero, "helpLevel3Say5");
    co_await ticks(120);
    say(battle, HUT - Vec2{0, 70}, "helpLevel3Say6");
}

/// The battle stands until the card is cast.
Task teachCast(GameEngine& battle, MagicIcon& icon) {
    Observer& observer = battle.game.observer;
    Lesson lesson(battle);
    {
        const Token pause = battle.pauseGame();
        lesson.hint({"helpLevel3SayK1", "51_level3_help_card_start"});
        co_await lesson.addClickBack();
        lesson.hint({"helpLevel3SayK2", "52_level3_cardHelp"});
        icon.show();
        const Token hole = lesson.addRect(spotOf(icon.model));
        Scope shown(battle.scope);
        shown.start(showCast(lesson, icon, [] { return false; }));
        co_await observer.heard(MAGIC_ICON_USE);
    }
    lesson.hint({"helpLevel3SayK3", "53_magicUsed"});
    co_await ticks(180);
    lesson.hideKnight();
    progress(battle, "54_knight_hiden");
}

Task sellCard(GameEngine& battle) {
    co_await battle.game.observer.heard(START_WAVE,
                                        [](const WaveStart& start) { return start.wave == 1; });
    progress(battle, "49_level3_start_1_Wave");
    battle.scope.start(talkAboutCard(battle));
    co_await ticks(150);
    co_await throwCard(battle);
    co_await ticks(isSlow(battle.game) ? 780 : 390);
    MagicIcon& icon = *battle.magic().icons().back();
    const bool canCast = icon.count() > 0 && !icon.isReloading();
    if (!battle.game.data.isShowHelp || battle.isGameOwer() || !canCast) co_return icon.show();
    co_await teachCast(battle, icon);
}

// ---- customers

void showMood(GameEngine& battle, const Ref<BoneSprite>& actor, int frame) {
    const Vec2 place = actor->position() - Vec2{0, actor->bounds().height() + 8};
    const auto mood = battle.scope.own(
        battle.effects.createSprite(*battle.mcEffectsContainer, "sprite/Emotions", place));
    mood->setFrame(frame);
    battle.scope.tweenFrom(mood, ticks(15), {.scale = 0.1F, .alpha = 0.1F});
    battle.scope.tween(mood, ticks(15), {.alpha = 0}, {.delay = 105}).then([mood] {
        mood->removeSelf();
    });
}

/// Comes in at the place, on its way to the left or to the right.
Ref<BoneSprite> enter(GameEngine& battle, std::string_view skin, Vec2 place, std::string_view clip,
                      float side) {
    auto actor =
        battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, skin, place, clip));
    actor->xScale *= side;
    return actor;
}

Handle walk(GameEngine& battle, const Ref<BoneSprite>& actor, Vec2 goal, int time) {
    const float side = goal.x < actor->x ? -1 : 1;
    actor->xScale = std::abs(actor->xScale) * side;
    actor->setSequence(ANIM_RUN);
    return battle.scope.tween(actor, ticks(time), {.x = goal.x, .y = goal.y});
}

/// A sad rabbit asks for help, and leaves as somebody else.
Task serveRabbit(GameEngine& battle, Ref<BoneSprite> hut) {
    co_await ticks(60);
    const float edge = battle.game.screen.INDENT + 30;
    const auto rabbit = enter(battle, "Rabit", {GW + edge, GH / 2}, ANIM_RUN, -1);
    co_await walk(battle, rabbit, FRONT, 360);
    rabbit->setSequence("say");
    showMood(battle, rabbit, 3);
    co_await ticks(120);
    hut->playOnce("attack");
    co_await ticks(30);
    battle.game.sounds.playSound("minotaur_hit");
    battle.effects.createEffect(*battle.mcEffectsContainer, "effBangOB", FRONT);
    rabbit->removeSelf();
    const auto hunter = enter(battle, "RabitX", FRONT, "wait", -1);
    co_await ticks(hunter->numFrames() - 2);
    const Vec2 away{-edge, 550};
    co_await walk(battle, hunter, away, 150);
    hunter->removeSelf();
    // What he does there is not for children.
    const AddBlood blood(battle, UnitType::ORK);
    for (int i = 0; i < 10; ++i) {
        blood.newR(away + Vec2{20, battle.looks.offset(-30, 30)}, 1, battle.looks.offset(-10, 20));
        battle.game.sounds.playSound(i % 2 ? "death" : "pudge_hit");
        co_await ticks(battle.looks.integer(1, 8));
    }
}

/// A sad orc gets ice cream.
Task serveOrc(GameEngine& battle, Ref<BoneSprite> hut) {
    co_await battle.game.observer.heard(START_WAVE,
                                        [](const WaveStart& start) { return start.wave == 2; });
    progress(battle, "55_l3_w2_started");
    const Vec2 door{-30 - battle.game.screen.INDENT, 640};
    const auto orc = enter(battle, "OrkSad", door, ANIM_RUN, 1);
    co_await ticks(60);
    co_await walk(battle, orc, {300, 500}, 360);
    orc->setSequence(ANIM_STAY);
    co_await ticks(120);
    co_await walk(battle, orc, FRONT, 120);
    orc->setSequence(ANIM_STAY);
    showMood(battle, orc, 1);
    co_await ticks(120);
    hut->playOnce("stayLab");
    battle.effects.createEffect(*battle.mcEffectsContainer, "effBluyFlame", HUT, {.rotation = -90});
    co_await ticks(120);
    orc->removeSelf();
    const auto happy = enter(battle, "OrkHappy", FRONT, "runIce", -1);
    say(firstHero(battle), "level3OrkLab");
    showMood(battle, happy, 2);
    co_await battle.scope.tween(happy, ticks(180), {.x = door.x, .y = door.y});
    happy->removeSelf();
}

Task tellProgress(GameEngine& battle) {
    co_await battle.game.observer.heard(
        START_WAVE, [](const WaveStart& start) { return start.wave == start.waveCount; });
    progress(battle, "57_l3_wLast_started");
}

Task greet(GameEngine& battle) {
    co_await ticks(30);
    say(battle, HUT - Vec2{0, 70}, "helpLevel3Baba1");
    co_await ticks(60);
    say(firstHero(battle), "helpLevel3Boy");
}

}  // namespace

void secondLevel(GameEngine& battle, Scope& scope) {
    const auto hut =
        scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "Lab", HUT, ANIM_STAY));
    progress(battle, "48_level3_start");
    scope.start(greet(battle));
    scope.start(serveRabbit(battle, hut));
    scope.start(serveOrc(battle, hut));
    scope.start(tellProgress(battle));
    scope.start(hintAtMagic(battle));
    if (!battle.game.data.isHelpShown(HELP_GIVE_RABITS) && battle.setup.startWave == 1)
        scope.start(sellCard(battle));
}

}  // namespace ravel::levels
