// The fifth battle: Fenna comes in borrowed gear, saves the day and leaves the bill.
#include "battle/ai/UnitOrders.h"
#include "battle/commands/UnitQueries.h"
#include "battle/heroes/Hero.h"
#include "battle/heroes/HeroManager.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerRally.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/Stories.h"
#include "levels/meadows/Meadows.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/levels/Loadout.h"
#include "services/constants/BattleRules.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel::levels {
namespace {

constexpr const char* GUEST = "Hero6";
constexpr const char* CAPTAIN = "Hero1";
constexpr std::string_view HELP_2_LINES_STORY = "HELP_2_LINES_STORY";
constexpr std::string_view HELP_2_LINES_MOVE = "HELP_2_LINES_MOVE";
constexpr std::array SKILL_LEVELS{2, 2, 2, 1};

bool isGuestWelcome(const GameEngine& battle) { return !battle.game.heroes.isMyHero(GUEST); }

/// As she comes, whatever a former guest of that name has worn.
HeroSetup guestInGear(const Game& game) {
    HeroSetup guest = getHeroSetup(game, GUEST);
    setHeroItems(guest, game,
                 {{"armor", {"GirlArmor", CardKind::Item}},
                  {"book", {"GirlBook", CardKind::Item}},
                  {"staff", {"GirlStaff", CardKind::Item}},
                  {"head", {"GirlHead", CardKind::Item}}});
    guest.skills.clear();
    const auto& names = game.heroDefinitions.getHeroDataFile(GUEST).heroCasts;
    for (std::size_t i = 0; i < std::min(names.size(), SKILL_LEVELS.size()); ++i)
        guest.skills.push_back(Record().with("name", names[i]).with("level", SKILL_LEVELS[i]));
    return guest;
}

/// To whom she explains herself: the captain, or whoever is there.
GameUnit* answerer(GameEngine& battle) {
    if (const Hero* captain = battle.heroes().getHeroByName(CAPTAIN)) return &captain->man();
    const auto units = findUnits(battle, {.centre = SCREEN_CENTRE,
                                          .radius = GW,
                                          .isFriend = true,
                                          .order = UnitOrder::Shuffled,
                                          .count = 1});
    return units.empty() ? nullptr : units.front();
}

Task marvelAtGuest(GameEngine& battle) {
    const auto& skills = battle.game.heroDefinitions.getHeroDataFile(GUEST).heroCasts;
    GameUnit* guest = nullptr;
    co_await battle.game.observer.heard(CAST_SPELL, [&](const SpellCast& cast) {
        guest = &cast.man;
        return std::ranges::count(skills, cast.spell) > 0;
    });
    say(guest, "storyLevel5_came_hero");
    co_await ticks(50);
    crowdTalk(battle, {"helpL1S2", "helpL1S3", "comix_first_win_1", "…", "!!!"}, 20);
    co_await ticks(160);
    say(answerer(battle), "storyLevel5_its_ok_girl");
    co_await ticks(90);
    say(guest, "storyLevel5_iam_good");
}

Task bringGuest(GameEngine& battle) {
    co_await waveStarts(battle, 4);
    co_await ticks(300);
    if (!isGuestWelcome(battle)) co_return;
    battle.lendHero(guestInGear(battle.game));
    Hero* guest = battle.heroes().addHero(GUEST, {-battle.game.screen.INDENT - 50, 290});
    if (!guest) co_return;
    moveCommand(guest->man(), {GW / 2 + 120, 290}, {.isStayPoint = true, .isAgresiv = true});
    battle.game.sounds.playVoice(guest->man().data.type);
    battle.scope.start(marvelAtGuest(battle));
    co_await tellAfterWin(
        battle, {{.text = "storyLevel5_end_hero_say_girl", .anim = "HelpHeroCool", .isLeft = false},
                 {.text = "storyLevel5_end_knight_say_girl"}});
}

/// Which road is the left one? Once, and only if somebody is there to ask.
Task talkOfRoads(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    co_await ticks(60);
    GameUnit* hero = firstHero(battle);
    const auto isSoldier = [](const GameUnit* man) {
        return man->team == TEAM_PLAYER && !man->isHero;
    };
    if (!hero || std::ranges::none_of(battle.manArray(), isSoldier)) co_return;
    co_await say(hero, "storyLevel5_hero_1");
    crowdTalk(battle, {"storyLevel5_units_1_1", "storyLevel5_units_1_2", "storyLevel5_units_1_3"},
              60);
    co_await ticks(330);
    co_await say(hero, "storyLevel5_hero_2");
    crowdTalk(battle,
              {"storyLevel5_units_2_1", "storyLevel5_units_2_2", "storyLevel5_units_2_3",
               "storyLevel5_units_2_4"},
              60);
    finishLesson(battle, HELP_2_LINES_STORY);
}

/// Where soldiers of that place meet those who come on the first road. It lies beside the tower,
/// which would hide it.
Vec2 upperPost(const GameEngine& battle, Vec2 spot) {
    const Path road = battle.way.getWay(1);
    return road.point(road.nearest(spot + Vec2{70, 0}));
}

/// Somebody from between the roads who has gone down to the second and could stand on the first.
GameUnit* soldierBelow(const GameEngine& battle) {
    for (const auto& tower : battle.towerArray()) {
        const Vec2 post = upperPost(battle, tower->spot);
        if (post.y > tower->spot.y || !tower->rally().isInAttackRange(post)) continue;
        for (GameUnit* man : tower->warriors()) {
            if (man->pointToStay.y > tower->spot.y) return man;
        }
    }
    return nullptr;
}

/// All go to the second road by themselves, and the first wave takes the other.
Task teachSwitching(GameEngine& battle) {
    constexpr int PATIENCE = 450;  // ticks
    co_await until([&battle] { return soldierBelow(battle) != nullptr; });
    co_await ticks(60);
    const GameUnit* man = soldierBelow(battle);
    if (!man) co_return;  // the player knows how
    // Archers had better stay beside the road.
    const Vec2 aside{0, man->data.isHaveSecondAttack ? 40.F : 0.F};

    Lesson lesson(battle);
    lesson.hintAside({"helpLevel5Roads"});
    const int end = battle.tickCount() + PATIENCE;
    Scope shown(battle.scope);
    const Handle demo =
        shown.start(lesson.moveDemo(*man, upperPost(battle, man->parentTower->spot) + aside, 50));
    co_await until([&] { return !demo.isActive() || battle.tickCount() > end; });
    finishLesson(battle, HELP_2_LINES_MOVE);
}

}  // namespace

void guestLevel(GameEngine& battle, Scope& scope) {
    battle.game.data.data["FIRST_OFFER_HERO"] = GUEST;
    scope.start(hintAtMagic(battle));
    if (!battle.game.data.isHelpShown(HELP_2_LINES_STORY)) scope.start(talkOfRoads(battle));
    if (isLessonDue(battle, HELP_2_LINES_MOVE)) scope.start(teachSwitching(battle));
    if (!isGuestWelcome(battle)) return;
    scope.start(tellAtStart(
        battle, {{.text = "storyLevel5_wait_hero_girl", .anim = "HelpKnight", .isLeft = false}}));
    scope.start(bringGuest(battle));
}

}  // namespace ravel::levels
