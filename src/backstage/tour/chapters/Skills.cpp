// Films every skill in a fight among dummies. With the environment variable SKILL=NAME, films only
// that one.
#include <set>

#include "backstage/tour/Extras.h"
#include "backstage/tour/Tour.h"
#include "battle/BattleKinds.h"
#include "battle/ai/AIManager.h"
#include "battle/commands/Abductions.h"
#include "battle/commands/Drones.h"
#include "battle/commands/Eagle.h"
#include "battle/commands/GoreDeaths.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/PhoneShow.h"
#include "battle/commands/RabbitHat.h"
#include "battle/commands/Tornado.h"
#include "battle/commands/Ufo.h"
#include "battle/towers/Tower.h"
#include "model/effects/EffectDefinitions.h"
#include "model/heroes/HeroDefinitions.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/events/BattleEvents.h"
#include "ui/Toasty.h"

namespace ravel::chapters {
namespace {

// Skills whose effect leaves the small frame around the caster. filmCast takes these with
// fieldTake.
const std::set<std::string> WIDE_SKILLS{"HeroG_PlaneSpell", "MinotaurJumpSpell",
                                        "MinotaurRunSpell"};

/// Index of the tower whose fighters are filmed.
constexpr std::size_t TOWER = 3;

/// Adds a unit that does nothing. Enemies get a road, since some skills only look for units that
/// walk on one.
GameUnit& addDummy(GameEngine& battle, int team, Vec2 place) {
    Spawn spawn{.type = KNIGHT, .team = team, .position = place};
    if (team == TEAM_ENEMY) {
        // The road and the point on it are those closest to `place`, but the unit still stands at
        // `place` itself, which may lie beside the road.
        const Way::Nearest road = battle.way.getClosedWay(place);
        spawn.type = SMALL_ORC;
        spawn.way = road.way;
        spawn.currentPoint = road.i;
    }
    GameUnit& man = *battle.createMan(spawn);
    // An AI without states has nothing to choose from, so the unit neither walks nor fights back,
    // though it can still be hit.
    man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
    man.maxHp = 5000;
    man.hp = 2000;  // hurt, so that healers have something to do
    return man;
}

// The place is converted to content coordinates once and kept by value in the lambda, so the frame
// stays put even if the filmed unit moves. With 35 shots, 5 frames apart cover about 175 frames
// and 9 apart about 315.
Take takeOf(const GameEngine& battle, Vec2 place, Vec2 size, int framesApart) {
    const Vec2 centre = battle.subBackModel->localToContent(place);
    return {.centre = [centre] { return centre; },
            .size = size,
            .shots = 35,
            .framesApart = framesApart};
}

/// A film of the whole field, for skills that reach far.
Take fieldTake(const Tour& tour, int shots, int framesApart) {
    return {.centre = [] { return SCREEN_CENTRE; },
            .size = tour.game().screen.visible().size(),
            .shots = shots,
            .framesApart = framesApart};
}

// Leaves the field empty for the next film: sells the towers that were built, keeps the start
// towers, clears the field and gives leftovers 60 ticks to go. Each film function ends with it,
// and skills() calls it once before the first film.
void endFight(Tour& tour) {
    GameEngine& battle = tour.battle();
    for (const auto& tower : battle.towerArray()) {
        if (!tower->isStartTower()) tower->sellTower();
    }
    clearField(battle);
    tour.wait(ticks(60));
}

/// Builds a tower that sends out units of this type, and returns its warrior; null if no tower
/// does.
GameUnit* buildTowerWith(GameEngine& battle, Tower& tower, int type) {
    const CardDefinitions& cards = battle.game.cardDefinitions;
    for (const auto& [name, card] : cards.all()) {
        if (card->cardType != CardKind::Defender) continue;
        const std::vector<int>& units = cards.defender(name).unitsArray;
        const auto found = std::ranges::find(units, type);
        if (found == units.end()) continue;
        // The place of a unit in the list is the level of the tower that sends it out, counted
        // from 1. With units {7, 8, 9} and type 8, the index is 1 and the level 2. The first card
        // that lists the type wins.
        const auto level = static_cast<int>(found - units.begin()) + 1;
        tower.setLevel(TowerCard(cards, {.name = name}), level);
        return tower.warriors()[0];
    }
    return nullptr;
}

// Used twice: filmCast chooses the team by it, and filmSkill sends such units to filmCast even if
// their skill has neither a reload time nor a chance.
bool fightsForPlayer(UnitType type) {
    return type == UnitType::WARRIOR || type == UnitType::ARCHER || type == UnitType::MAGE;
}

/// Unit type of the first hero who can wear the item.
int wearerOf(const Game& game, const ItemDefinition& item) {
    for (const std::string& name : game.heroDefinitions.HERO_NAMES) {
        const HeroDataFile& hero = game.heroDefinitions.getHeroDataFile(name);
        // An item without a hero of its own fits any name here, so only the place on the body
        // counts. An item made for one hero skips all others. If nobody can wear it, the result is
        // 0.
        if (item.hero.value_or(name) == name && std::ranges::count(hero.places, item.place) > 0)
            return hero.skin;
    }
    return 0;
}

/// Adds a unit of this type with this skill, which stays at `place`. If a tower sends out such
/// units, builds the tower.
GameUnit& addCaster(GameEngine& battle, int type, const Record& entry, Vec2 place, int team) {
    Tower& tower = *battle.towerArray()[TOWER];
    // Set before the tower is built, so that its warriors gather at `place` and not at their usual
    // point.
    tower.moveToPoint = place;
    GameUnit* warrior = buildTowerWith(battle, tower, type);
    // `type` and `team` are used only if no tower sends out such units. A tower's warrior keeps
    // the team that the tower gave him.
    GameUnit& man =
        warrior ? *warrior : *battle.createMan({.type = type, .team = team, .position = place});
    man.setPosition(place);
    // So much health that the caster outlives the wait and the film, whatever the victims do.
    man.hp = man.maxHp = 1e5;
    if (team == TEAM_ENEMY) man.speed.setBase(0);  // or it would walk out of the picture
    // Units may bring the skill along from their own data. Adding it again would give them two of
    // the same name.
    const auto& known = man.spells();
    if (std::ranges::find(known, entry.get<std::string>("name"), &Spell::name) == known.end())
        man.addSpells(std::span(&entry, 1));
    return man;
}

/// Adds three victims: a weak knight who hits back, a weaker dummy, and a unit that only walks
/// past.
void addVictims(GameEngine& battle, int team, Vec2 place) {
    const Vec2 before = place - Vec2{MELEE_DISTANCE, 0};
    battle.createMan({.type = KNIGHT, .team = team, .position = before})->hp = 15;
    addDummy(battle, team, place + Vec2{MELEE_DISTANCE - 5, 0}).hp = 5;
    const Path way = battle.way.getWay(1);
    // Starts ten points before the one nearest to `place`, so that the unit passes the caster
    // while he is filmed, but never before point 1: nearest 60 gives 50, nearest 8 gives 1.
    const int point = std::max(1, way.nearest(place) - 10);
    battle.createMan({.type = SMALL_ORC,
                      .team = team,
                      .position = way.point(point),
                      .way = way,
                      .currentPoint = point});
}

/// Waits until the unit casts the skill; if the skill comes with its blows, until it strikes.
/// Returns false if neither happens.
bool waitForCast(Tour& tour, const GameUnit& man, const std::string& skill, bool isWithBlows) {
    constexpr int LONGEST = 1900;
    bool isCast = false;
    // The listener is registered under this local scope and writes to a local flag, so both belong
    // to this one call.
    Scope scope(man.battle.scope);
    man.battle.game.observer.addEventListener(scope, CAST_SPELL, [&](const SpellCast& cast) {
        // Compares the address of the unit too, since others on the field may cast a skill of the
        // same name.
        if (&cast.man == &man && cast.spell == skill) isCast = true;
    });
    const auto isFighting = [&] {
        return isMeleeSwing(man.currentAnim) || man.currentAnim == man.anim_dist.get();
    };
    // A skill that comes with blows may not be announced at the right moment for a film, so the
    // swing or the shot counts as its beginning.
    const auto isShown = [&] { return isCast || (isWithBlows && isFighting()); };
    // Waits one tick at a time and asks before each, so filming can begin right on the cast. After
    // 1900 ticks without success it gives up, and the last question decides the result.
    for (int left = LONGEST; left > 0 && !isShown(); --left) tour.wait(ticks(1));
    return isShown();
}

/// Films the skill in a fight. Takes no picture if the skill waits for something else.
void filmCast(Tour& tour, int type, const Record& entry) {
    GameEngine& battle = tour.battle();
    const auto skill = entry.get<std::string>("name");
    const int team =
        fightsForPlayer(battle.game.roster.getData(type).unitType) ? TEAM_PLAYER : TEAM_ENEMY;
    const int enemy = team == TEAM_PLAYER ? TEAM_ENEMY : TEAM_PLAYER;
    const Vec2 place = battle.towerArray()[TOWER]->spot + Vec2{-20, 70};
    GameUnit& man = addCaster(battle, type, entry, place, team);
    // The entry may leave out values that the definitions supply, so the chance is looked up in
    // the completed record and not in the entry itself.
    const Record full = battle.game.effectDefinitions.withDefaults(entry);
    const bool isWithBlows = full.find("chance").has_value();
    if (isWithBlows) {
        // Adds the skill again with chance 1, so that the film doesn't depend on luck.
        man.addSpells(std::array{full.with("chance", 1)});
        addVictims(battle, enemy, place);
    }
    // Two hurt allies, for skills that look for friends.
    for (const Vec2 beside : {Vec2{-40, 20}, Vec2{-60, -10}})
        addDummy(battle, team, place + beside);
    // With gaps between them, so that small effects can be seen.
    for (const Vec2 beside :
         {Vec2{MELEE_DISTANCE, 0}, Vec2{70, -25}, Vec2{90, 25}, Vec2{105, -20}, Vec2{150, 0}})
        addDummy(battle, enemy, place + beside);

    const Take take = WIDE_SKILLS.contains(skill)
                          ? fieldTake(tour, 16, 10)
                          : takeOf(battle, place + Vec2{20, -70}, {360, 280}, 5);
    // Filming starts as soon as the cast is seen; any step put between the two would cost the
    // first frames.
    if (waitForCast(tour, man, skill, isWithBlows)) tour.film(skill, take);
    endFight(tour);
}

/// For skills that enemies don't cast: a hurt enemy walks along, meets knights and dies.
void filmPassiveSkill(Tour& tour, int type, const std::string& skill) {
    GameEngine& battle = tour.battle();
    const Path way = battle.way.getWay(1);
    constexpr int START = 50;
    // The enemy starts at point 50 and the knight stands at point 62, so the frame is centred on
    // point 56, where they come together. If one of these numbers moves, the others have to move
    // along.
    GameUnit& man = putOnRoad(battle, type, START);
    man.maxHp = 5000;
    man.hp = 1000;
    addDummy(battle, TEAM_ENEMY, man.position() + Vec2{-40, 20});
    GameUnit& knight = putKnight(battle, way.point(START + 12));
    knight.hp = knight.maxHp = 5000;
    addDummy(battle, TEAM_PLAYER, knight.position() + Vec2{10, 25});
    // The blow is far above the 1000 health that he starts with, so he dies whatever the knight
    // has done. It is planned before filming begins, since the film call below takes up the time
    // in which it has to fall.
    battle.scope.after(ticks(160), [&man] { man.haveDemage({.damage = 1e6}); });
    tour.film(skill, takeOf(battle, way.point(START + 6) - Vec2{0, 50}, {400, 310}, 9));
    endFight(tour);
}

void filmSkill(Tour& tour, int type, const Record& entry) {
    const Roster& roster = tour.game().roster;
    // A reload time or a chance marks a skill that the unit uses by itself. Those without either
    // are passive, and filmPassiveSkill shows them by letting the unit be hit and die.
    const bool isCast = entry.find("reloading") || entry.find("chance");
    if (isCast || fightsForPlayer(roster.getData(type).unitType) || roster.isSpecial(type)) {
        filmCast(tour, type, entry);
    } else {
        filmPassiveSkill(tour, type, entry.get<std::string>("name"));
    }
}

/// Films shows that several skills, cards and levels share.
void filmSharedShows(Tour& tour) {
    GameEngine& battle = tour.battle();
    const Vec2 place = battle.way.getWay(1).point(60);
    // All shows take the unit, though some need only the place, so that one loop can run them. The
    // name is also the name of the film.
    const std::pair<const char*, std::function<void(GameUnit&)>> shows[]{
        {"eagle", [&](GameUnit&) { callEagle(battle, place, [](Vec2) {}); }},
        {"rabbits",
         [&](GameUnit&) { sendRabbitHat(battle, {.from = place - Vec2{150, 0}, .aim = place}); }},
        {"tornado",
         [&](GameUnit&) { raiseTornado(battle, place - Vec2{40, 0}, place + Vec2{40, 0}, 20); }},
        {"ufo", [&](GameUnit&) { callUfo(battle, place); }},
        {"drone",
         [&](GameUnit&) { createDrone(battle, {.from = place - Vec2{100, 0}, .damage = 60}); }},
        {"drone-brings", [&](GameUnit&) { createDroneDog(battle, {.point = place}); }},
        {"drone-steals", [&](GameUnit& man) { droneStealMan(man); }},
        {"drone-kills", [&](GameUnit& man) { droneDogKill(man); }},
        {"hook", [&](GameUnit& man) { createHook(battle, man.hartPoint(), 0); }},
        {"dog-falls", [&](GameUnit& man) { launchDog(battle, man.position(), [](Vec2) {}); }},
        {"head-off", [](GameUnit& man) { bangManHead(man, {.isLong = true}); }},
        {"parts", [](GameUnit& man) { bangManParts(man, man.position() - Vec2{30, 0}); }},
        {"magic-burst", [](GameUnit& man) { bangManParts2(man); }},
        {"toss", [](GameUnit& man) { bangManUpDown(man, {.direction = 1}); }},
    };
    for (const auto& [name, begin] : shows) {
        // Each show gets a fresh unit, because several of them kill it or carry it off. A second
        // one stands beside it, for shows that reach further than one unit.
        GameUnit& man = addDummy(battle, TEAM_ENEMY, place);
        man.hp = 150;
        addDummy(battle, TEAM_ENEMY, place + Vec2{50, 10});
        begin(man);
        tour.film(name, takeOf(battle, place - Vec2{0, 60}, {400, 310}, 9));
        // Gives the show time to end before the field is cleared under it.
        tour.wait(ticks(200));
        endFight(tour);
    }
}

/// Shows all status effects side by side, each on its own knight.
void filmStatusEffects(Tour& tour) {
    GameEngine& battle = tour.battle();
    int number = 0;
    for (const auto& [name, definition] : battle.game.effectDefinitions.casts()) {
        // Nine knights to a row, 95 apart, with rows 130 apart. Number 11 has column 2 and row 1,
        // so it stands at x = 80 + 190 = 270 and y = 170 + 130 = 300.
        const Vec2 place{80 + 95 * static_cast<float>(number % 9),
                         170 + 130 * static_cast<float>(number / 9)};
        // All effects get the same full set of values, whichever of them they use, so a new effect
        // in the definitions appears here without further work.
        addDummy(battle, TEAM_PLAYER, place)
            .addCast(name, {.time = 90,
                            .damage = 1,
                            .perDamage = 1,
                            .armor = 1,
                            .count = 2,
                            .item = "knightTSword3"});
        ++number;
    }
    for (const int time : {8, 25, 40}) tour.picture("status-effects", ticks(time));
    tour.film("status-effects", takeOf(battle, {460, 290}, {860, 420}, 3));
    endFight(tour);
}

/// Films shows that the game doesn't use yet.
void filmUnusedShows(Tour& tour) {
    GameEngine& battle = tour.battle();
    const Vec2 place = battle.way.getWay(1).point(60);
    graveHand(addDummy(battle, TEAM_ENEMY, place));
    tour.film("grave-hand", takeOf(battle, place - Vec2{0, 90}, {400, 310}, 1));
    playTennis(battle);
    tour.film("tennis", fieldTake(tour, 35, 9));
    tour.wait(ms(3000));
    // Four enemies spread over the field, so that the pits have somebody to swallow.
    for (const int x : {200, 400, 600, 800})
        addDummy(battle, TEAM_ENEMY, {static_cast<float>(x), 300});
    {
        // The token has to live as long as the film; the block lets go of it before the next show
        // begins.
        const Token pits = pushUnitsDown(battle, *battle.mcMenuContainer, TEAM_ENEMY, true);
        tour.film("pits", fieldTake(tour, 12, 3));
    }
    showToasty(tour.game());
    tour.film("toasty", fieldTake(tour, 12, 4));
    endFight(tour);
}

// Fills the field again and again in a single battle. Without SKILL, everything is filmed; with
// it, the value is a skill's name, or "shows" or "spares" for the two groups that belong to no
// skill.
void skills(Tour& tour) {
    tour.start("level1");
    tour.waitFor("wave 1");
    Game& game = tour.game();
    const char* only = std::getenv("SKILL");
    // Clears away whatever the first wave has already sent, or it would walk into the films.
    endFight(tour);
    if (!only) filmStatusEffects(tour);
    if (!only || only == std::string_view("shows")) filmSharedShows(tour);
    if (!only || only == std::string_view("spares")) filmUnusedShows(tour);
    // The same skill turns up with several units, heroes and items. The first owner gets the film,
    // so the order of the three loops below matters: roster, heroes, items.
    std::set<std::string> filmed;
    const auto filmSkillOnce = [&](int type, const Record& entry) {
        const auto name = entry.get<std::string>("name");
        // Data may name skills that the battle has no code for; these are passed over without a
        // film.
        const bool isBuilt = game.shared<BattleKinds>().spells.find(name) != nullptr;
        const bool isWanted = !only || only == name;
        if (!isBuilt || !isWanted || filmed.contains(name)) return;
        filmed.insert(name);
        filmSkill(tour, type, entry);
    };
    for (const auto& [type, data] : game.roster.all()) {
        if (type == levels::TAMSIN) continue;  // she shares her skills with the ninjas
        for (const Record& entry : data.spells) filmSkillOnce(type, entry);
    }
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        const HeroDataFile& data = game.heroDefinitions.getHeroDataFile(hero);
        // Heroes list only the names of their skills, so a record is put together here, with level
        // 4 for all. The name goes into the JSON text as it is and must not contain quotes.
        for (const std::string& skill : data.heroCasts)
            filmSkillOnce(data.skin, Record::parse(R"({"level": 4, "name": ")" + skill + "\"}"));
    }
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        if (card->cardType != CardKind::Item) continue;
        const int wearer = wearerOf(game, game.cardDefinitions.item(name));
        // Asks for the gains of an outfit that consists of this item alone, so that the skills
        // found are surely its own.
        const Gains gains = game.cardDefinitions.getGains({{"", {name, CardKind::Item}}});
        for (const Record& entry : gains.spells) filmSkillOnce(wearer, entry);
    }
}

const TourChapter CHAPTER{"skills", skills, TourChapter::Shapes::One};

}  // namespace
}  // namespace ravel::chapters
