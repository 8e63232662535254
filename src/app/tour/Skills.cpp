// Every skill that is cast, on film, from its own code in a fight among dummies. With SKILL in the
// environment only that one.
#include <set>

#include "app/tour/Chapters.h"
#include "battle/BattleKinds.h"
#include "battle/ai/AIManager.h"
#include "battle/towers/Tower.h"
#include "battle/units/GameUnit.h"
#include "model/heroes/HeroDefinitions.h"

namespace ravel::chapters {
namespace {

// Unit types in the roster, used for the dummies of either team.
constexpr int ORC = 41, KNIGHT = 100;

GameUnit& dummy(GameEngine& battle, int team, Vec2 place) {
    GameUnit& man = *battle.createMan(
        {.type = team == TEAM_PLAYER ? KNIGHT : ORC, .team = team, .position = place});
    // With an empty list of states the dummy has nothing to do by itself, so it stays a mere
    // target.
    man.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
    man.maxHp = 5000;
    man.hp = 2000;  // so that he is worth healing
    return man;
}

// Decides the caster's team in film(): these three types fight for the player, and others are put
// on the enemy's side.
bool isOfPlayer(UnitType type) {
    return type == UnitType::WARRIOR || type == UnitType::ARCHER || type == UnitType::MAGE;
}

/// Leaves no picture of skills that nobody casts.
void film(Tour& tour, int type, const Record& entry) {
    GameEngine& battle = tour.battle();
    const auto skill = entry.get<std::string>("name");
    const int team =
        isOfPlayer(battle.game.roster.getData(type).unitType) ? TEAM_PLAYER : TEAM_ENEMY;
    const int enemy = team == TEAM_PLAYER ? TEAM_ENEMY : TEAM_PLAYER;
    // The tower at spot 3 gives the scene its place, and becomes the parent of a caster who is on
    // the player's side.
    Tower& tower = *battle.towerArray()[3];
    const Vec2 place = tower.spot + Vec2{-20, 70};

    GameUnit& man = *battle.createMan({.type = type, .team = team, .position = place});
    // Enough health to outlast the wait for the cast.
    man.hp = man.maxHp = 1e5;
    if (team == TEAM_PLAYER) man.parentTower = &tower;
    const auto& known = man.spells();
    // A unit from the roster may know the skill already; it is added only if no spell has that
    // name, so that he doesn't have it twice.
    if (std::ranges::find(known, skill, &Spell::name) == known.end())
        man.addSpells(std::span(&entry, 1));
    // One friend stands behind the caster and three enemies in front, so skills for either side
    // find someone.
    dummy(battle, team, place + Vec2{-40, 20});
    for (const Vec2 beside : {Vec2{MELEE_DISTANCE, 0}, Vec2{70, 25}, Vec2{90, -20}})
        dummy(battle, enemy, place + beside);

    bool isCast = false;
    // Ends the listener when film() returns. It refers to local variables, so it must not live
    // longer.
    Scope scope(battle.scope);
    battle.game.observer.addEventListener(scope, CAST_SPELL, [&](const SpellCast& cast) {
        // Both the man and the skill must match, because he may cast other spells first.
        isCast = isCast || (&cast.man == &man && cast.spell == skill);
    });
    // Waits tick by tick, 1500 at most, so that the film begins right after the cast.
    for (int left = 1500; left > 0 && !isCast; --left) tour.wait(ticks(1));
    if (isCast) {
        const Vec2 centre = battle.subBackModel->localToContent(place + Vec2{20, -40});
        tour.film(skill, {[centre] { return centre; }, {300, 220}, 35, 5});
    }
    // Goes through a copy, which stays valid if deleteIt() changes the array. The field must be
    // empty before the next skill.
    for (GameUnit* unit : std::vector(battle.manArray())) unit->deleteIt();
    tour.wait(ticks(60));
}

}  // namespace

void skills(Tour& tour) {
    tour.start("level1");
    tour.waitFor("wave 1");
    Game& game = tour.game();
    const char* only = std::getenv("SKILL");
    std::set<std::string> seen;
    const auto show = [&](int type, const Record& entry) {
        const auto name = entry.get<std::string>("name");
        const bool isBuilt = game.shared<BattleKinds>().spells.find(name) != nullptr;
        // The insertion comes last and succeeds once for a name, so a skill that several units
        // have is filmed with the first of them.
        if (isBuilt && (!only || only == name) && seen.insert(name).second) film(tour, type, entry);
    };
    for (const auto& [type, data] : game.roster.all()) {
        for (const Record& entry : data.spells) show(type, entry);
    }
    // Heroes come after the roster, so a skill found in both is filmed with the unit from the
    // roster. The hero's skin serves as the unit type, and his skill gets a record with level 4.
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        const HeroDataFile& data = game.heroDefinitions.getHeroDataFile(hero);
        for (const std::string& skill : data.heroCasts)
            show(data.skin, Record::parse(R"({"level": 4, "name": ")" + skill + "\"}"));
    }
}

}  // namespace ravel::chapters
