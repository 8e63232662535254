#include "battle/GameEngine.h"
#include "battle/heroes/Hero.h"
#include "battle/heroes/HeroManager.h"
#include "battle/units/GameUnit.h"
#include "levels/sidebattles/SideBattles.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/BattleSetup.h"
#include "model/levels/Loadout.h"
#include "model/map/Outposts.h"
#include "services/events/BattleEvents.h"

namespace ravel::levels {
namespace {

/// Guests are as strong as heroes of this level.
constexpr int GUEST_LEVEL = 20;

using Items = std::map<std::string, std::string>;

/// Returns the gear that `hero` wears as a guest. The keys are the places where the items are worn.
const Items& findGear(const std::string& hero) {
    static const std::map<std::string, Items> GEAR{
        {"Hero2",
         {{"armor", "ArmorTotem"},
          {"shield", "ShieldRedDevil"},
          {"sword", "SwordTotem"},
          {"head", "HeadTotem"}}},
        {"Hero3",
         {{"armor", "ArmorBigRuby"},
          {"shield", "ShieldOctopusEye"},
          {"sword", "SwordSkeletonAxe"},
          {"head", "HeadBigRuby"},
          {"stuff", "StuffBlueStone"}}},
        {"Hero4",
         {{"armor", "ArmorMageRed"},
          {"head", "HeadMaskShaman"},
          {"book", "BookEye"},
          {"staff", "StaffWoolfHead"}}},
        {"Hero5",
         {{"armor", "HolyArmor"},
          {"shield", "HolySheild"},
          {"sword", "HolySword"},
          {"head", "HolyHead"}}},
        {"Hero6",
         {{"armor", "GirlArmor"},
          {"head", "GirlHead"},
          {"book", "GirlBook"},
          {"staff", "GirlStaff"}}},
    };
    static const Items NONE;
    const auto found = GEAR.find(hero);
    return found == GEAR.end() ? NONE : found->second;
}

/// Returns the guest with all skills at their highest level. Items that he wears already are kept.
HeroSetup guestInGear(const Game& game, const std::string& name) {
    HeroSetup guest = getHeroSetup(game, name);
    std::map<std::string, Card> items = guest.items;
    for (const auto& [place, item] : findGear(name))
        items.try_emplace(place, Card{item, CardKind::Item});
    setHeroItems(guest, game, std::move(items));
    guest.skills.clear();
    for (const std::string& skill : game.heroDefinitions.getHeroDataFile(name).heroCasts)
        guest.skills.push_back(Record().with("name", skill).with("level", MAX_SKILL_LEVEL));
    return guest;
}

/// Raises the hero's damage and maximum health at once. His current health only grows as he heals.
void raiseToGuestLevel(const HeroNews& news) {
    const Game& game = news.man.battle.game;
    const Stats& perLevel = game.heroDefinitions.getHeroDataFile(news.hero).perLevel;
    const int missingLevels = GUEST_LEVEL - game.heroes.getHeroLevel(news.hero);
    Stats gains;
    for (const Stat stat : {Stat::damage, Stat::maxHp})
        gains[stat] = perLevel[stat] * missingLevels;
    news.man.addStats(gains);
    news.man.haveDemage({});  // one point of damage, so that the health bars show the new maximum
}

}  // namespace

void outpostGuests(GameEngine& battle, Scope& scope) {
    Game& game = battle.game;
    const std::vector<std::string>& guests = battle.setup.adsHeros;
    if (guests.empty()) return;
    // Guests stay for one battle. Once its first wave has begun, a restart counts as another
    // battle.
    game.observer.addEventListener(scope, START_WAVE,
                                   [&game](const WaveStart&) { dismissGuests(game); });
    game.observer.addEventListener(scope, HERO_RISE, [&guests](const HeroNews& news) {
        if (std::ranges::count(guests, news.hero) > 0) raiseToGuestLevel(news);
    });
    const Path road = battle.way.getWay(1);
    for (const std::string& name : guests) {
        battle.lendHero(guestInGear(game, name));
        const int point = road.size() * 3 / 5 + battle.random.integer(-5, 5);
        battle.heroes().addHero(name, road.point(point) + Vec2{0, battle.random.offset(-5, 5)});
    }
}

}  // namespace ravel::levels
