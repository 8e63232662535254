// Interrupts every skill at each of its ticks. After that, neither the caster nor those whom the
// skill has hit may stay frozen, invisible or in the clip of the cast.
#include <gmock/gmock.h>

#include "battle/ai/UnitOrders.h"
#include "battle/towers/Tower.h"
#include "model/cards/CardDefinitions.h"
#include "model/effects/EffectDefinitions.h"
#include "model/heroes/HeroDefinitions.h"
#include "services/events/BattleEvents.h"
#include "skills/ActiveSkill.h"
#include "skills/Skills.h"
#include "support/TestBattle.h"

namespace ravel {
namespace {

constexpr Vec2 PLACE_OF_CASTER{510, 437};  // close to the minotaur's usual place
// Stands in as the caster of spells that come with item cards, since an item brings no unit of its
// own.
constexpr int MAGE = 1004;

/// A skill, and a type of unit that has it.
struct Skill {
    std::string name;
    Record entry;
    int type;
    Card tower{};  ///< if a tower's fighter has the skill: the card and level that bring him
};

// Gathers the skills from four sources in turn: defender cards, heroes, item cards and the whole
// roster. The first entry with a name wins, so the order matters: a skill that a defender has is
// tried with the tower that brings him, and the roster adds just the names that no earlier source
// had.
std::vector<Skill> findAllSkills(const Game& game) {
    std::vector<Skill> skills;
    std::set<std::string> seen;
    const auto add = [&](std::span<const Record> entries, int type, const Card& tower = {}) {
        for (const Record& entry : entries) {
            const auto name = entry.get<std::string>("name");
            if (seen.insert(name).second) skills.push_back({name, entry, type, tower});
        }
    };
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        if (card->cardType != CardKind::Defender) continue;
        // The position in unitsArray gives the card's level: the first type is tried at level 1,
        // the second at level 2 and so on.
        int level = 0;
        for (const int type : game.cardDefinitions.defender(name).unitsArray)
            add(game.roster.getData(type).spells, type, {.name = name, .level = ++level});
    }
    for (const std::string& name : game.heroDefinitions.HERO_NAMES) {
        const HeroDataFile& hero = game.heroDefinitions.getHeroDataFile(name);
        // A hero's data lists bare skill names, so an entry has to be made up for each, as in
        // {"level": 4, "name": "X"}.
        for (const std::string& skill : hero.heroCasts)
            add(std::array{Record::parse(R"({"level": 4, "name": ")" + skill + "\"}")}, hero.skin);
    }
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        // Asks what the item would give if it were the sole one worn, and takes the spells from
        // that.
        if (card->cardType == CardKind::Item)
            add(game.cardDefinitions.getGains({{"", {name, CardKind::Item}}}).spells, MAGE);
    }
    for (const auto& [type, data] : game.roster.all()) add(data.spells, type);
    return skills;
}

// The effects last just 5 ticks, so that they end long before waitForTroubleToEnd() gives up.
// Death deals twice DUMMY_HP because cast() makes that the caster's full health, and he may have
// been healed since.
const std::pair<const char*, std::function<void(GameUnit&)>> INTERRUPTIONS[]{
    {"an order", [](GameUnit& man) { moveCommand(man, PLACE_OF_CASTER + Vec2{0, 60}, {}); }},
    {"a stun", [](GameUnit& man) { man.addCast("Stun", {.time = 5}); }},
    {"a hex", [](GameUnit& man) { man.addCast("Hex", {.time = 5}); }},
    {"madness", [](GameUnit& man) { man.addCast("Crazy", {.time = 5}); }},
    {"death", [](GameUnit& man) { man.haveDemage({.damage = 2 * DUMMY_HP}); }},
};

// Returns an empty string for a unit in order, and otherwise the first trouble found. The dead
// count as recovered, because a corpse need not stand, move or be visible.
std::string describeTrouble(const GameUnit& man) {
    if (man.isDead) return {};
    if (!man.isIdle()) return "still in " + man.currentAnim;
    if (man.isFreeze || man.isPaused || !man.mcGuy->isPlaying()) return "frozen";
    const bool isSeen = man.model->isVisible && man.mcGuy->isVisible && man.model->alpha == 1 &&
                        man.mcGuy->alpha == 1;
    return isSeen ? "" : "unseen";
}

// One battle serves a great many casts, so it must not come to its end between them.
BattleSetup endlessBattle() {
    BattleSetup setup = straightRoad();
    setup.balance.monstersTotal = 1'000'000;
    return setup;
}

class Fight {
public:
    // The listener keeps `this`, so a Fight has to stay at the address where it was built.
    Fight() {
        test.game.observer.addEventListener(
            test.battle.scope, CAST_SPELL, [this](const SpellCast& cast) {
                // Once true, this stays true until clear(), so later casts can't undo it. The unit
                // is compared by address, so another unit with the same skill doesn't count.
                isCast_ = isCast_ || (&cast.man == man && cast.spell == skill_);
            });
    }

    TestBattle test{endlessBattle(), skills::registerAll};
    GameUnit* man = nullptr;

    /// Puts a unit with that skill among wounded friends and enough enemies, and waits until it
    /// casts the skill. False if it never does.
    bool cast(const Skill& skill) {
        clear();
        const UnitType category = test.game.roster.getData(skill.type).unitType;
        // Types of these three categories fight for the player; the rest are put on the enemy's
        // side.
        const bool isOurs = category == UnitType::WARRIOR || category == UnitType::ARCHER ||
                            category == UnitType::MAGE;
        addCaster(skill, isOurs);
        // Must follow addCaster(), which sets `man`.
        giveReadySkill(skill);
        for (const Vec2 beside : {Vec2{-40, 20}, Vec2{-60, -10}, Vec2{-80, 30}})
            addDummy(isOurs, beside).hp /= 4;
        // Three of these stand 45 to 51 away from the caster, the others about 187 and 300, so
        // that skills of short and of long range find somebody.
        for (const Vec2 beside :
             {Vec2{46, 0}, Vec2{50, 8}, Vec2{40, -20}, Vec2{180, -50}, Vec2{300, 0}})
            addDummy(!isOurs, beside);
        constexpr int SMALL_MINOTAUR = 49;  // some skills affect only minotaurs
        test.dummy(PLACE_OF_CASTER + Vec2{-30, -40}, TEAM_ENEMY, SMALL_MINOTAUR);
        // runUntil() gives a negative number when time runs out; 0 is a success too.
        return test.runUntil([this] { return isCast_; }, 600) >= 0;
    }

    /// Waits until all units that are on the field now have recovered, and returns what is wrong
    /// with the first that hasn't. Units that come meanwhile don't count.
    std::string waitForTroubleToEnd() {
        // A copy of the list, so units that appear later aren't in it. The pointers are read for
        // up to 400 ticks, so the units must outlive their own death and removal from the field.
        std::vector<GameUnit*> waiting = test.battle.manArray();
        test.runUntil(
            [&waiting] {
                // A unit is struck off at the first tick at which nothing is wrong with it, and
                // isn't looked at again.
                std::erase_if(waiting,
                              [](const GameUnit* unit) { return describeTrouble(*unit).empty(); });
                return waiting.empty();
            },
            400);
        return waiting.empty() ? "" : describeTrouble(*waiting.front());
    }

    // Returns null if the current caster has no spell of that name. `man` must be set.
    Spell* findSkill() const {
        const auto found = std::ranges::find(man->spells(), skill_, &Spell::name);
        return found == man->spells().end() ? nullptr : found->get();
    }

private:
    // The tower is sold only if the last skill needed it; otherwise it is still in its first
    // state. isCast_ is reset last, so that nothing that happens during the clearing counts for
    // the next skill.
    void clear() {
        if (!tower_.isStartTower()) tower_.sellTower();
        tower_.coolDown = 0;
        test.clearField();
        isCast_ = false;
    }
    void addCaster(const Skill& skill, bool isOurs) {
        if (skill.tower.name.empty()) {
            man = isOurs ? &test.put(skill.type, TEAM_PLAYER, PLACE_OF_CASTER)
                         : &test.walker(skill.type, 51);
        } else {
            tower_.moveToPoint = PLACE_OF_CASTER;
            tower_.setLevel({test.game.cardDefinitions, {.name = skill.tower.name}},
                            skill.tower.level);
            // The fighter must exist as soon as setLevel() returns, for no tick passes in between.
            man = tower_.warriors().front();
        }
        man->setPosition(PLACE_OF_CASTER);
        man->maxHp = DUMMY_HP;
        // Wounded, so that a healing skill has something to do for him as well.
        man->hp = 0.4 * DUMMY_HP;
    }
    void giveReadySkill(const Skill& skill) {
        // Has to be set before findSkill(), which searches by this name.
        skill_ = skill.name;
        const Record entry = test.game.effectDefinitions.withDefaults(skill.entry);
        // A skill that works by chance is added once more with a chance of 1, even if the unit has
        // it already, so the test doesn't depend on luck. Other skills are added only where the
        // unit lacks them.
        if (entry.find("chance")) {
            man->addSpells(std::array{entry.with("chance", 1)});
        } else if (!findSkill()) {
            man->addSpells(std::array{entry});
        }
        for (const auto& spell : man->spells()) {
            // Lets the waiting time of this skill pass without running the battle. Spells with
            // other names get no updates here.
            for (int tick = 0; spell->name == skill_ && tick < 2000; ++tick) spell->update();
        }
    }
    GameUnit& addDummy(bool isOurs, Vec2 beside) {
        if (isOurs) return test.dummy(PLACE_OF_CASTER + beside, TEAM_PLAYER, KNIGHT);
        GameUnit& orc = test.walker(ORC, 51);  // some skills look only for enemies who walk a road
        orc.setPosition(PLACE_OF_CASTER + beside);
        // An empty list of states replaces the orc's behaviour, so he neither walks on along the
        // road nor fights.
        orc.unitAiManager.setBase(std::make_shared<AIManager>(StateList{}));
        orc.hp = orc.maxHp = DUMMY_HP;
        return orc;
    }

    // Refers into `test`, which therefore has to be declared, and so built, before it.
    Tower& tower_ = *test.battle.towerArray().front();
    std::string skill_;
    bool isCast_ = false;
};

// Every moment needs a new cast, because an interruption spoils the old one. The moment moves on
// by one tick per cast until the caster is idle again by himself, so a skill of 12 ticks is broken
// off at 0, 1, 2 and so on up to its end.
TEST(BrokenCasts, LeaveNobodyFrozenOrInvisible) {
    std::optional<Fight> fight(std::in_place);
    std::vector<std::string> untried;
    for (const Skill& skill : findAllSkills(fight->test.game)) {
        bool isTried = false;
        for (const auto& [name, interrupt] : INTERRUPTIONS) {
            for (int moment = 0; moment < 200; ++moment) {
                if (fight->test.battle.isGameOwer()) fight.emplace();  // a boss has died
                if (!fight->cast(skill)) break;
                fight->test.game.run(moment);
                // In the first ticks the caster may not have begun his clip yet, so being idle
                // says nothing at moments 0 to 2.
                if (moment > 2 && fight->man->isIdle()) break;  // the skill is over
                isTried = true;
                interrupt(*fight->man);
                ASSERT_EQ(fight->waitForTroubleToEnd(), "")
                    << skill.name << ", broken off by " << name << " after " << moment << " ticks";
            }
        }
        // Only active skills have to be cast at least once. For other kinds, and when findSkill()
        // returns null, the cast gives null and the skill isn't reported.
        if (!isTried && dynamic_cast<ActiveSkill*>(fight->findSkill()))
            untried.push_back(skill.name);
    }
    EXPECT_THAT(untried, testing::IsEmpty());
}

}  // namespace
}  // namespace ravel
