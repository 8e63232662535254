/*
 * Builds the definitions of units from JSON files. The constructor loads the lists of AI states,
 * then the families of units, then the groups such as bosses. For a unit, readFamily merges its
 * keys with those common to the family and stores them as its source; define turns the source into
 * a definition and adds the skills that suit its level. A rewrite changes the stored source and
 * runs define again, so both ways apply the same checks.
 */
#include "model/units/Roster.h"

#include "engine/Files.h"

namespace ravel {
namespace {

using Texts = std::vector<std::string>;

/// Reads a text that must be one of `names`. If the key is missing, returns the first name.
std::string readOneOf(const Record& record, std::string_view key,
                      std::initializer_list<std::string_view> names) {
    // `choice` gives a position in `names`: "DistAttackTargetState" is 1 among the attack states,
    // so the second name is returned.
    return std::string(names.begin()[record.choice(key, names)]);
}

template <class List, class T>
bool contains(const List& list, T value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// Reads the part of a unit's keys that concerns fighting. It must run before readUnit calls
// expectNoMoreKeys, or these keys would count as unknown. A key read without a default is
// required.
void readFighting(UnitDefinition& unit, const Record& record) {
    unit.maxHp = record.get<double>("maxHp");
    unit.hpRegen = record.get("hpRegen", 1.0);
    unit.armor = record.get<double>("armor");
    unit.magicArmor = record.get("magicArmor", 0.0);
    unit.damage = record.get<double>("damage");
    unit.damageType = readDamageType(record);
    // Without this key there are no members, and the map stays empty. Otherwise it holds a factor
    // for each category that is listed.
    for (const auto& [category, factor] : record.get<Record>("damageBuf", {}).members()) {
        const std::optional<UnitType> against = unitTypeByName(category);
        if (!against) factor.fail("there is no such category");
        unit.damageBuf[*against] = factor.as<double>();
    }
    unit.range = record.get("range", 0.F);
    unit.melee = record.get("melee", 100.F);
    unit.timeToAttack = record.get<int>("timeToAttack");
    unit.reloading = record.get<int>("reloading");
    unit.isHaveSecondAttack = record.get<bool>("isHaveSecondAttack");
    unit.attackState =
        readOneOf(record, "attackState", {"AttackTargetState", "DistAttackTargetState"});
    unit.attackCommand = record.get("attackCommand", Record().with("command", "AtMelle"));
    unit.distAttackCommand = record.maybe<Record>("distAttackCommand");
    unit.spells = record.get<std::vector<Record>>("spells", {});
    unit.immunity = record.get<Texts>("immunity", {});
}

// Makes a definition from keys that are already merged with the family's. `type` and the graded
// skills are left to define, which knows them.
UnitDefinition readUnit(const Record& record, const Record& stateLists) {
    UnitDefinition unit;
    unit.Name = record.maybe<std::string>("Name");
    if (unit.Name == "") unit.Name = "An evil enemy";
    unit.skin = record.get<std::string>("skin");
    unit.towerSkin = record.get<std::string>("towerSkin", "TowerDefault");
    unit.scale = record.get("scale", 1.F);
    unit.level = record.get("level", 0);
    // If the key is missing, the default from UnitDefinition stays: BIST.
    if (const auto category = record.find("unitType")) unit.unitType = readUnitType(*category);
    readFighting(unit, record);

    unit.speed = record.get<double>("speed");
    unit.moveCommand = readMoveCommand(record);
    unit.isFlying = record.get<bool>("isFlying");
    unit.isSpirit = record.get("isSpirit", false);
    unit.isInvisible = record.get("isInvisible", false);
    // The unit names a list, and gets the states in it. This is why the lists must be loaded
    // before the first unit.
    if (const auto list = record.maybe<std::string>("statesArray")) {
        unit.statesArray = stateLists.get<Texts>(*list);
    }
    unit.coinsCount = record.get("coinsCount", 0);
    unit.lifeCount = record.get("lifeCount", 0);
    unit.hartPoint = record.get<Vec2>("hartPoint");
    unit.firePoint = record.get<Vec2>("firePoint");
    unit.unitWidth = record.get("unitWidth", 25.F);
    unit.unitHeight = record.get("unitHeight", 25.F);
    // Stays empty if the key is missing, and then the unit may turn. A 0 is rejected, as it names
    // no side.
    unit.leftOrRight = record.maybe<int>("leftOrRight");
    if (unit.leftOrRight && std::abs(*unit.leftOrRight) != 1)
        record["leftOrRight"].fail("it is 1 or -1");
    record.ignore("cost");  // prices are defined with the cards
    // Must stay after the last key is read. It turns a misspelt optional key into an error, where
    // otherwise the default would be used unnoticed.
    record.expectNoMoreKeys();
    return unit;
}

/// A tower's skill has several grades, each with its own values. Returns the values of the highest
/// grade that a fighter of this level has reached, or nothing if he hasn't reached any.
std::optional<Record> gradeAt(const Record& skill, int level) {
    std::optional<Record> reached;
    for (const Record& grade : skill["grades"].items()) {
        // The last match wins, so the grades must be listed with rising `from`. With grades from
        // 1, 4 and 8, a fighter of level 5 gets the second.
        if (grade.get<int>("from") <= level) reached = grade;
    }
    if (!reached) return std::nullopt;
    // The grade's own values win over those shared by the skill. The two keys that only serve the
    // choice are removed, because the rest goes to the class of the skill.
    return reached->withDefaults(skill).without("from").without("grades");
}

/// Returns the type of a unit by its name: 41 for "Man41". Returns 0 if the name has another form.
int typeByName(const std::string& name) {
    const int type = name.starts_with("Man") ? std::atoi(&name[3]) : 0;
    // Builds the name again from the number, because atoi ignores what follows the digits.
    // "Man41b" and "Man041" both give 41, but neither equals "Man41", so the result is 0.
    const bool isExactName = name == "Man" + std::to_string(type);
    return isExactName ? type : 0;
}

}  // namespace

UnitType readUnitType(const Record& name) {
    const std::optional<UnitType> type = unitTypeByName(name.as<std::string>());
    if (!type) name.fail("there is no such category");
    return *type;
}

DamageType readDamageType(const Record& owner) {
    // The position becomes the enumerator, so these names must keep the order of DamageType.
    return static_cast<DamageType>(owner.choice("damageType", {"PHYS", "MAGIC", "PURE"}));
}

std::string readMoveCommand(const Record& owner) {
    return readOneOf(owner, "moveCommand", {"ActMoveTo", "ActTpTo"});
}

Roster::Roster(const std::string& dataFolder) {
    const std::string folder = dataFolder + "/units/";
    stateLists_ = Record::load(folder + "states.json");
    for (const std::string& name : listFiles(folder, ".json")) {
        // These files don't describe families, so readFamily couldn't read them.
        if (name == "states" || name == "groups" || name == "splitTests") continue;
        readFamily(Record::load(folder + name + ".json"));
    }
    const Record groups = Record::load(folder + "groups.json");
    bosses_ = groups.get<std::vector<int>>("BOSS_UNITS");
    special_ = groups.get<std::vector<int>>("SPECIAL_UNITS");
    for (const Record& name : groups["GREEN_BLOOD"].items())
        greenBlood_.push_back(readUnitType(name));
    groups.expectNoMoreKeys();
}

void Roster::readFamily(const Record& file) {
    const auto common = file.get<Record>("common", {});
    const auto skills = file.get<std::vector<Record>>("skills", {});
    for (const auto& [name, record] : file["units"].members()) {
        const int type = typeByName(name);
        // A name of the wrong form gives 0 and fails here. Numbers are shared by all families, so
        // a unit can't repeat one from another file.
        if (type < 1 || has(type)) record.fail("it needs a number of its own");
        // The unit's own keys win over the common ones. The source must be stored before define,
        // which reads it from there.
        sources_[type] = {.keys = record.withDefaults(common), .skills = skills};
        define(type);
    }
    file.expectNoMoreKeys();
}

// Builds the unit anew from its source and replaces the old definition, if there is one. The
// grades of skills are chosen again too, so a rewrite of `level` can change them.
void Roster::define(int type) {
    const Source& source = sources_.at(type);
    UnitDefinition unit = readUnit(source.keys, stateLists_);
    unit.type = type;
    for (const Record& skill : source.skills) {
        // Graded skills follow the spells that the unit lists itself. A skill whose first grade is
        // above the unit's level is left out.
        if (auto grade = gradeAt(skill, unit.level)) unit.spells.push_back(std::move(*grade));
    }
    units_[type] = std::move(unit);
}

void Roster::rewrite(const std::string& name, const Record& keys) {
    const int type = typeByName(name);
    // A name of the wrong form fails here as well, since no unit has the type 0.
    if (!has(type)) keys.fail("there is no such unit");
    // The new keys win and the others stay, so a rewrite with only `maxHp` keeps the damage. Later
    // rewrites build on earlier ones.
    sources_[type].keys = keys.withDefaults(sources_[type].keys);
    define(type);
}

Texts Roster::statesOf(std::string_view list) const { return stateLists_.get<Texts>(list); }

// The reference stays valid as long as the roster, but a rewrite of this type changes the
// definition behind it.
const UnitDefinition& Roster::getData(int type) const {
    const auto found = units_.find(type);
    if (found == units_.end()) throw DataError("There is no unit Man" + std::to_string(type));
    return found->second;
}

bool Roster::isBoss(int type) const { return contains(bosses_, type); }
bool Roster::isSpecial(int type) const { return contains(special_, type); }
bool Roster::hasGreenBlood(UnitType category) const { return contains(greenBlood_, category); }

}  // namespace ravel
