// The fifth battle: the heroine Fenna comes to help, in borrowed gear.
#include "battle/ai/UnitOrders.h"
#include "battle/commands/UnitQueries.h"
#include "battle/heroes/Hero.h"
#include "battle/heroes/HeroManager.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/Stories.h"
#include "levels/meadows/Meadows.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/levels/Loadout.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"

namespace ravel::levels {
namespace {

constexpr const char* GUEST = "Hero6";
constexpr const char* CAPTAIN = "Hero1";
constexpr std::string_view HELP_2_LINES_STORY = "HELP_2_LINES_STORY";
constexpr std::array SKILL_LEVELS{2, 2, 2, 1};

/// The heroine comes as a guest only if the player doesn't own her yet.
bool isGuestWelcome(const GameEngine& battle) { return !battle.game.heroes.isMyHero(GUEST); }

/// Returns the guest heroine. Fixed gear and skills replace any that the save has for her.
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

/// Returns the unit that answers the guest: the captain if alive, otherwise a random one. Null if
/// the player has no units.
GameUnit* findListener(GameEngine& battle) {
    const Hero* captain = battle.heroes().getHeroByName(CAPTAIN);
    if (captain && !captain->man().isDead) return &captain->man();
    return findUnit(battle, {.centre = SCREEN_CENTRE,
                             .radius = GW,
                             .isFriend = true,
                             .order = UnitOrder::Shuffled,
                             .count = 1});
}

/// The player's units talk about the first skill that the guest uses.
Task marvelAtGuest(GameEngine& battle, const Hero& guest) {
    const auto& skills = battle.game.heroDefinitions.getHeroDataFile(GUEST).heroCasts;
    co_await battle.game.observer.heard(CAST_SPELL, [&](const SpellCast& cast) {
        return &cast.man == &guest.man() && std::ranges::count(skills, cast.spell) > 0;
    });
    say(&guest.man(), "storyLevel5_came_hero");
    co_await ticks(50);
    crowdTalk(battle, {"helpL1S2", "helpL1S3", "comix_first_win_1", "…", "!!!"}, 20);
    co_await ticks(160);
    say(findListener(battle), "storyLevel5_its_ok_girl");
    co_await ticks(90);
    say(&guest.man(), "storyLevel5_iam_good");
}

/// Fenna joins the player's units ten seconds after the start of wave 4.
Task bringGuest(GameEngine& battle) {
    co_await waveStarts(battle, 4);
    co_await ticks(300);
    if (!isGuestWelcome(battle)) co_return;
    battle.lendHero(guestInGear(battle.game));
    Hero* guest = battle.heroes().addHero(GUEST, {-battle.game.screen.INDENT - 50, 290});
    if (!guest) co_return;
    // She doesn't fight before the player can see her. Otherwise she would stop for the first
    // enemies outside the picture.
    moveCommand(guest->man(), {100, 290}, {});
    moveCommand(guest->man(), {GW / 2 + 120, 290}, {.isStayPoint = true, .isAgresiv = true}, false);
    battle.game.sounds.playVoice(guest->man().data.type);
    battle.scope.start(marvelAtGuest(battle, *guest));
    co_await tellAfterWin(
        battle, {{.text = "storyLevel5_end_hero_say_girl", .anim = "HelpHeroCool", .isLeft = false},
                 {.text = "storyLevel5_end_knight_say_girl"}});
}

/// The hero asks which road is the left one, and the soldiers answer. This happens only once per
/// save.
Task talkOfRoads(GameEngine& battle) {
    co_await waveStarts(battle, 1);
    co_await ticks(30);
    std::vector<GameUnit*> units =
        findUnits(battle, {.isFriend = true, .order = UnitOrder::Shuffled, .count = 100});
    const auto soldiers = std::ranges::stable_partition(units, &GameUnit::isHero);
    const bool isHeroHere = soldiers.size() < units.size();
    if (!isHeroHere) co_return;
    GameUnit* hero = units.front();
    constexpr int STEP = 60;
    const auto answer = [&](const std::string& textKey, int lineCount, int delay) {
        const int speakers = std::min<int>(lineCount, std::ssize(soldiers));
        for (int i = 0; i < speakers; ++i) {
            const std::string line = textKey + std::to_string(i + 1);
            battle.scope.after(ticks(delay + STEP * i),
                               [man = soldiers[i], line] { say(man, line); });
        }
    };
    co_await ticks(30);
    say(hero, "storyLevel5_hero_1");
    if (soldiers.empty()) co_return;
    answer("storyLevel5_units_1_", 3, 180);
    co_await ticks(300 + STEP * std::min<int>(3, std::ssize(soldiers)));
    say(hero, "storyLevel5_hero_2");
    answer("storyLevel5_units_2_", 4, 210);
    finishLesson(battle, HELP_2_LINES_STORY);
}

}  // namespace

void guestLevel(GameEngine& battle, Scope& scope) {
    // The first hero that the shop offers will be this guest.
    battle.game.data.data["FIRST_OFFER_HERO"] = GUEST;
    scope.start(hintAtMagic(battle));
    if (!battle.game.data.hasSeen(HELP_2_LINES_STORY)) scope.start(talkOfRoads(battle));
    if (!isGuestWelcome(battle)) return;
    scope.start(tellAtStart(
        battle, {{.text = "storyLevel5_wait_hero_girl", .anim = "HelpKnight", .isLeft = false}}));
    scope.start(bringGuest(battle));
}

}  // namespace ravel::levels
