// Units of every kind fight a crowd of orcs: shots, blood, skills and corpses.
#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "battle/units/CreateFriend.h"
#include "battle/units/HpOut.h"

namespace ravel::chapters {
namespace {

// Unit types by number, as the roster knows them.
constexpr int ELF = 140, BOMBER = 150, MAGE = 170, HEALER = 183, CROW = 1121, TOUGH_ORC = 42;

/// Adds a unit on the first road, `point` points after the middle of this road.
GameUnit& addToRoad(GameEngine& battle, int type, int team, int point, Vec2 aside = {}) {
    const Path way = battle.way.getWay(1);
    // Turns the offset into an index on the road: with 200 points, -20 becomes 80 and 4 becomes
    // 104. Nothing limits it, so an offset must stay within half the road's length.
    point += way.size() / 2;
    // Only enemies get the road to walk on. The player's units hold their position, moved by
    // `aside` so that they don't stand on each other.
    return *battle.createMan({.type = type,
                              .team = team,
                              .position = way.point(point) + aside,
                              .way = team == TEAM_ENEMY ? std::optional(way) : std::nullopt,
                              .currentPoint = point});
}

// Runs in three steps: the player's units with their marks, a volley at a crowd, then one tough
// orc. The crowd has to be beaten first, so that the knight's skills are seen on the last orc.
void skirmish(Tour& tour) {
    tour.start("level1");
    tour.waitFor("wave 1");
    GameEngine& battle = tour.battle();
    GameUnit& knight = addToRoad(battle, KNIGHT_6, TEAM_PLAYER, 0);
    GameUnit& elf = addToRoad(battle, ELF, TEAM_PLAYER, 2, {0, -80});
    addToRoad(battle, BOMBER, TEAM_PLAYER, 4, {0, 80});
    addToRoad(battle, MAGE, TEAM_PLAYER, -4, {0, 90});
    addToRoad(battle, HEALER, TEAM_PLAYER, -6, {0, -80});
    createFriend(knight, Friend::pet(levels::SHEEP));
    createFriend(elf, Friend::pet(CROW));
    elf.showHp(true);
    elf.setSelected();
    elf.sayText("Here they come!");
    battle.createHpOut(*battle.mcFireBallsLevel, knight.position() - Vec2{200, 60},
                       RisingText::coins(25));
    tour.picture("marks", ms(900));
    elf.setUnSelected();

    GameUnit& first = addToRoad(battle, SMALL_ORC, TEAM_ENEMY, -20);
    // Six more orcs behind the first, at -22, -25 and so on to -37; -40 is already out.
    for (int point = -22; point > -40; point -= 3) addToRoad(battle, SMALL_ORC, TEAM_ENEMY, point);
    // The first orc walks ahead of the others, so his health tells when the shooting begins.
    tour.waitFor("an orc is hit", [&] { return first.hp < first.maxHp; });
    tour.picture("first-blood", ms(100));
    tour.picture("volley", ms(1500));
    tour.picture("corpses", ms(2500));

    tour.waitFor("the orcs are beaten", [&] { return !battle.isEnemyHere(); }, ms(30'000));
    GameUnit& tough = addToRoad(battle, TOUGH_ORC, TEAM_ENEMY, -6);
    // Enough health to stay alive until the knight has used both skills.
    tough.hp = tough.maxHp = 20'000;
    // The stun is looked for on the orc, the shield below on the knight himself.
    tour.waitFor("the knight stuns", [&] { return tough.isHaveCast("Stun"); }, ms(30'000));
    tour.picture("stun", ms(200));
    tour.waitFor(
        "the knight shields", [&] { return knight.isHaveCast("AddProtection"); }, ms(30'000));
    tour.picture("shield", ms(100));
}

const TourChapter CHAPTER{"skirmish", skirmish};

}  // namespace
}  // namespace ravel::chapters
