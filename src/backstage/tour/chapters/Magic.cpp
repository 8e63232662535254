// Uses the bar with the player's magic cards, and films each card over a fight. With the
// environment variable SKILL=NAME, films only that card.
#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "battle/BattleKinds.h"
#include "battle/Waves.h"
#include "battle/commands/HeroStrikes.h"
#include "battle/heroes/Encore.h"
#include "battle/hud/MagicManager.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "screens/results/Wasted.h"
#include "services/events/CardEvents.h"

namespace ravel::chapters {
namespace {

// The type that addFight gives to every fourth orc; the other orcs there are SMALL_ORC.
constexpr int BIG_ORC = 44;

// The battle gets three cards in its slots. useBar depends on this setup: it works with the first
// icon of the bar and later taps the card by the name LightFall.
void startWithMagic(Tour& tour) {
    tour.startAtMap();
    Game& game = tour.game();
    BattlePlan plan = tour.planWithoutScript("level1");
    // So many waves that the battle doesn't end before all cards are filmed.
    plan.balance.enemys.assign(20, {{{SMALL_ORC, 3}}});
    game.cards.addMagicCard("slot1", {"LightFall", CardKind::Magic});
    game.cards.addMagicCard("slot2", {"Ufo", CardKind::Magic, 3});
    game.cards.addMagicCard("slot3", {"KillAll", CardKind::Magic});
    tour.enterBattle(std::move(plan));
    tour.waitFor("wave 1");
}

void useBar(Tour& tour) {
    GameEngine& battle = tour.battle();
    Stage& stage = tour.game().stage;
    tour.picture("face-down");
    battle.waves().startNextWave();
    tour.picture("face-up", ms(1500));

    MagicIcon& light = *battle.magic().icons()[0];
    // The road point is in the battle's coordinates, but touches go to the stage, so it is
    // converted first. The direct calls of cast further down take the road point as it is.
    const Vec2 goal = battle.subBackModel->localToContent(battle.way.getWay(1).point(40));
    // Puts the finger on the card and moves it to the goal without lifting it, so that the aiming
    // can be pictured before the touch ends.
    const auto drag = [&] {
        stage.touch(Touch::Phase::Began, 0, light.model->localToContent({}));
        stage.touch(Touch::Phase::Moved, 0, goal);
    };
    drag();
    tour.picture("aiming", ms(300));
    stage.touch(Touch::Phase::Ended, 0, goal);
    tour.picture("cast", ms(400));
    // One cast has been taken from a full card: 4 - 1 = 3. The last check of this method expects 4
    // again.
    tour.expect(light.count() == 3, "the card is cast where the finger is lifted");

    tour.game().observer.dispatchEvent(ADD_GEM, 100);
    // Empties the card, because the recharge is shown for a card with nothing left. From 3, three
    // casts that count lead to 0. The loop looks at the count and not at the number of calls, so a
    // cast that takes nothing is tried again 40 ticks later.
    while (light.count() > 0) {
        tour.wait(ticks(40));
        light.cast(battle.way.getWay(1).point(40));
    }
    tour.wait(ms(2500));
    tour.tap("LightFall");
    tour.picture("recharge");
    tour.tap("pay");
    tour.wait(ms(900));
    tour.expect(light.count() == 4, "gems fill the card again");
}

/// Adds a dozen orcs on the road, and two knights who fight them.
void addFight(GameEngine& battle, int point) {
    const Path way = battle.way.getWay(1);
    // The orcs stand on neighbouring points, from point - 8 to point + 3, and the knights wait
    // ahead of them at point + 6 and point + 9. For point 50 these are 42 to 53, then 56 and 59.
    // The orcs with i = 3, 7 and 11 are big. The road has to be long enough on both sides of the
    // point.
    for (int i = 0; i < 12; ++i) {
        GameUnit& orc = putOnRoad(battle, i % 4 == 3 ? BIG_ORC : SMALL_ORC, point - 8 + i);
        orc.setPosition(orc.position() + orc.randomPoint);
    }
    for (const int ahead : {6, 9}) {
        battle.createMan(
            {.type = KNIGHT_3, .team = TEAM_PLAYER, .position = way.point(point + ahead)});
    }
}

void endFight(Tour& tour) {
    clearField(tour.battle());
    tour.wait(ticks(100));
}

// Casts the card directly instead of through the bar, so it needs no slot and no charges. A card
// with one tap is cast at level 1 without a place, and the whole visible screen is filmed. Any
// other card is cast at its highest level on the middle of the road, and the film shows the
// surroundings of that place.
void filmCard(Tour& tour, const std::string& card) {
    GameEngine& battle = tour.battle();
    const MagicDefinition& data = battle.game.cardDefinitions.magic(card);
    const int point = battle.way.getWay(1).size() / 2;
    const Vec2 place = battle.way.getWay(1).point(point);
    addFight(battle, point);
    tour.wait(ticks(10));
    const Record numbers = data.numbers(data.isOneTap ? 1 : data.maxLevel);
    // The result of find is used at once, so a magic card in the definitions also needs its entry
    // in BattleKinds.
    const auto& cast = *battle.game.shared<BattleKinds>().magic.find(card);
    cast(battle, numbers, data.isOneTap ? Vec2{} : place);
    const Vec2 centre =
        data.isOneTap ? SCREEN_CENTRE : battle.subBackModel->localToContent(place - Vec2{0, 50});
    const Vec2 size = data.isOneTap ? tour.game().screen.visible().size() : Vec2{440, 330};
    // Two films follow one another, for example "Ufo" and "Ufo-2". Each has 24 shots that are 5
    // frames apart, about 120 frames.
    for (const char* part : {"", "-2"})
        tour.film(
            card + part,
            {.centre = [centre] { return centre; }, .size = size, .shots = 24, .framesApart = 5});
    if (card == "TapOrcGame") {
        tour.waitFor("timeContriller/Pause");
        tour.picture("tap-game-over");
    }
    // RabitHat keeps the field three times as long as the other cards before endFight clears it.
    tour.wait(ticks(card == "RabitHat" ? 900 : 300));
    endFight(tour);
}

/// Films special moves of heroes that belong to no card.
void filmHeroShows(Tour& tour) {
    GameEngine& battle = tour.battle();
    const Vec2 place = battle.way.getWay(1).point(50);
    // The moves are stored here and begin in the loop below, because addFight has to put the orcs
    // and knights on the road before each of them.
    const std::pair<const char*, std::function<void()>> shows[]{
        {"bees", [&] { sendBees(battle, {.point = place, .landed = [](Vec2) {}}); }},
        {"plane", [&] { sendPlane(battle, {.point = place, .bomb = 1, .landed = [](Vec2) {}}); }},
        {"encore",
         [&] {
             GameUnit& hero = *battle.createMan(
                 {.type = 1001, .team = TEAM_PLAYER, .position = place + Vec2{0, 60}});
             hero.isHero = true;
             callForEncore(hero);
         }},
    };
    for (const auto& [name, begin] : shows) {
        addFight(battle, 50);
        begin();
        const Vec2 centre = battle.subBackModel->localToContent(place - Vec2{0, 50});
        tour.film(name, {.centre = [centre] { return centre; },
                         .size = {660, 490},
                         .shots = 24,
                         .framesApart = 6});
        tour.wait(ticks(100));
        endFight(tour);
    }
}

/// A new player buys his first magic card from a hut.
void learnToCast(Tour& tour) {
    tour.isShowHelp = true;
    tour.start("level3");
    tour.waitFor("wave 1");
    tour.battle().waves().startNextWave();
    tour.picture("hut-sells", ticks(190));
    tour.waitFor("tap to go on", ms(60'000));
    tour.picture("lesson", ms(1500));
    tour.tap(SCREEN_CENTRE);
    tour.picture("lesson-hand", ms(1750));
    // The icon is fetched this late because a new player's bar gets its first card during the
    // battle.
    const MagicIcon& icon = *tour.battle().magic().icons().back();
    tour.drag(icon.model->localToContent({}), {400, 400});
    tour.expect(icon.isReloading() && !tour.battle().isPause(), "the lesson ends with the cast");
    tour.picture("lesson-done", ms(1500));
    // The same tour goes on with startWithMagic, and the films there are made without lessons.
    tour.isShowHelp = false;
}

// Without SKILL, everything runs. The name of a magic card films just that card, "heroes" just the
// heroes' moves, and "wasted" just the gag at the end. The battle from startWithMagic is needed in
// all these cases.
void magic(Tour& tour) {
    if (!std::getenv("SKILL")) learnToCast(tour);
    startWithMagic(tour);
    const char* only = std::getenv("SKILL");
    if (!only) useBar(tour);
    // useBar has started a wave, so the field is cleared before the first card brings its own
    // fight.
    endFight(tour);
    for (const auto& [name, card] : tour.game().cardDefinitions.all()) {
        if (card->cardType == CardKind::Magic && (!only || only == name)) filmCard(tour, name);
    }
    // The std::string makes this a comparison of the letters; two plain char pointers would be
    // compared by address.
    if (!only || only == std::string("heroes")) filmHeroShows(tour);
    if (only && only != std::string("wasted")) return;
    addFight(tour.battle(), 50);
    // The callback writes to this local variable, so the method must not return before the wait
    // below has seen it change.
    bool isOver = false;
    showWasted(tour.battle(), [&isOver] { isOver = true; });
    tour.picture("wasted", ms(1400));
    tour.picture("wasted-slow", ms(500));
    tour.waitFor("the end of the gag", [&isOver] { return isOver; });
}

const TourChapter CHAPTER{"magic", magic, TourChapter::Shapes::All};

}  // namespace
}  // namespace ravel::chapters
