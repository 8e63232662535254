/*
 * Card definitions are built from JSON once, and later lookups use the maps in memory.
 * `CardDefinition` reads the keys that all kinds share before the constructor of the kind reads
 * its own, while numbers that depend on the level stay in `record_` until a caller names a level.
 * `CardDefinitions` keeps one map for each kind, and `all_` points into these maps. The forge
 * times are read after the cards, because they are checked against each card's rarity, grade type
 * and last level.
 */
#include "model/cards/CardDefinitions.h"

#include "model/units/Roster.h"

namespace ravel {
namespace {

// `gradeType` minus 1 is the index of the table, so the order matters: 1 is the normal table, 2
// the fast one and 3 the slow one.
constexpr std::array FORGE_TABLES{"GRADE_TIME_ARRAY", "GRADE_TIME_ARRAY_FAST",
                                  "GRADE_TIME_ARRAY_SLOW"};
// `MagicDefinition` checks that each of these keys, if present, has a value at the card's last
// level.
constexpr std::array CAST_NUMBERS{"damage", "perDamage", "count", "stun", "time",
                                  "range",  "radius",    "type",  "card"};
/// The figure whose equipment fits all others. If an item has no pictures for a figure, its
/// pictures for this one are used.
constexpr const char* STANDARD_SKIN = "Hero1";

// Rejects 0 and negative numbers too, because callers later subtract 1 from the result to get an
// index.
int readUpTo(const Record& number, int most) {
    const int value = number.as<int>();
    if (value < 1 || value > most) number.fail("1 to " + std::to_string(most) + " is expected");
    return value;
}

Stats readStats(const Record& settings, int level) {
    Stats stats;
    for (const Stat stat : ALL_STATS) {
        if (const auto amount = settings.find(nameOf(stat))) {
            stats[stat] = amount->atLevel(level).as<double>();
        }
    }
    // Only the names in `ALL_STATS` were read above, so a misspelled stat is reported here instead
    // of being ignored.
    settings.expectNoMoreKeys();
    return stats;
}

/// Reads a number, or a text that consists of a number and its unit, such as "10%".
ShownValue readShownText(std::string key, const Record& value) {
    if (!value.isText()) return {std::move(key), value.as<double>()};
    const auto text = value.as<std::string>();
    std::size_t numberLength = 0;
    // `std::stod` stores how many characters it used, and the rest is the unit: "1.5s" gives 1.5,
    // length 3 and "s". It throws if the text doesn't start with a number.
    const double number = std::stod(text, &numberLength);
    return {std::move(key), number, text.substr(numberLength)};
}

SkillHelp readSkillHelp(const Record& record) {
    SkillHelp help;
    for (const auto& [key, values] : record.members()) {
        // A single value counts for every number of stars. From "damage": [5, 8, 12] and "range":
        // 90, the entry for 1 star gets 5 and 90, and the entry for 3 stars gets 12 and 90.
        const std::vector<Record> byStars =
            values.isList() ? values.items() : std::vector(help.size(), values);
        if (byStars.size() != help.size())
            values.fail("a value for each number of stars is expected");
        for (std::size_t i = 0; i < help.size(); ++i)
            help[i].push_back(readShownText(key, byStars[i]));
    }
    return help;
}

template <class Definition>
const Definition& lookUp(const std::map<std::string, Definition>& cards, const std::string& name,
                         CardKind kind) {
    const auto found = cards.find(name);
    if (found == cards.end()) {
        throw DataError("There is no " + std::string(nameOf(kind)) + " card " + name);
    }
    return found->second;
}

}  // namespace

// ---- one card

CardDefinition::CardDefinition(std::string name, CardKind kind, const Record& record)
    : name(std::move(name)), cardType(kind), record_(record) {
    rarity = readUpTo(record_["rarity"], RARITY_COUNT);
    // A tower has one entry in "maxLevelArray" for each card level, so the length of that list is
    // its highest card level. Other kinds state the number directly.
    maxLevel = kind == CardKind::Defender
                   ? static_cast<int>(record_["maxLevelArray"].items().size())
                   : record_.get<int>("maxLevel");
    if (maxLevel < 1) record_.fail("it has no level");
    const auto forge = record_.find("gradeType");
    gradeType = forge ? readUpTo(*forge, FORGE_TABLES.size()) : 1;
}

// Call this at the end of a constructor, after it has read the keys of its kind. Otherwise the
// last check would take those keys for unknown ones.
void CardDefinition::finishReading() const {
    // The results aren't needed: these calls only find errors in the data. The last level is
    // enough, because a list that reaches it also has values for all levels below.
    getGains(maxLevel);
    getInfoData(maxLevel);
    getMagicData(maxLevel);
    record_.expectNoMoreKeys();
}

Gains CardDefinition::getGains(int level) const {
    Gains gains{.immunity = record_.get<std::vector<std::string>>("immunity", {})};
    if (record_.find("moveCommand")) gains.moveCommand = readMoveCommand(record_);
    if (const auto settings = record_.find("getSettings"))
        gains.stats = readStats(*settings, level);
    for (const Record& spell : record_.get<std::vector<Record>>("spells", {})) {
        // Each spell is reduced to its values at this level, so the receiver needs no card level
        // to use it.
        gains.spells.push_back(spell.atLevel(level));
    }
    if (const auto cut = record_.find("reloadCut")) {
        gains.reloadCuts.push_back(cut->atLevel(level).as<double>());
    }
    if (const auto pet = record_.maybe<int>("getPet")) gains.pets.push_back(*pet);
    return gains;
}

// Spells count from 1: with three spells, 3 returns the last one, and 0 or 4 is an error. A card
// without a list of spells has its numbers at the top level, so its whole record is returned for
// any number.
Record CardDefinition::numbersOfSpell(int spell) const {
    const auto spells = record_.get<std::vector<Record>>("spells", {});
    if (spells.empty()) return record_;
    if (spell < 1 || spell > std::ssize(spells)) {
        record_.fail("it has no spell " + std::to_string(spell));
    }
    return spells[spell - 1];
}

std::vector<ShownValue> CardDefinition::getSettings(int level) const {
    std::vector<ShownValue> values;
    for (const auto& [key, amount] : record_.get("getSettings", Record()).members()) {
        values.push_back({key, amount.atLevel(level).as<double>()});
    }
    return values;
}

std::vector<ShownValue> CardDefinition::getInfoData(int level) const {
    const auto list = record_.find("getInfoData");
    // Without a list of its own, the window shows the stats that the card adds. With one, the
    // values come from the first spell or, if there are no spells, from the card itself.
    return list ? readShownValues(*list, numbersOfSpell(1), level) : getSettings(level);
}

std::vector<ShownAbility> CardDefinition::getMagicData(int level) const {
    std::vector<ShownAbility> abilities;
    for (const Record& row : record_.get<std::vector<Record>>("getMagicData", {})) {
        // An ability with "level": 3 is left out at levels 1 and 2 and appears from level 3 on.
        // Without that key it is shown from the start.
        if (level < row.get("level", 1)) continue;
        const Record numbers = numbersOfSpell(row.get("spell", 1));
        abilities.push_back(
            {row.get<std::string>("name"), readShownValues(row["data"], numbers, level)});
        row.expectNoMoreKeys();
    }
    return abilities;
}

DefenderDefinition::DefenderDefinition(std::string name, const Record& record)
    : CardDefinition(std::move(name), CardKind::Defender, record),
      unitsArray(record_.get<std::vector<int>>("unitsArray")),
      costArray(record_.get<std::vector<int>>("costArray")),
      maxLevelArray(record_.get<std::vector<int>>("maxLevelArray")),
      manCount(record_.get("manCount", 1)) {
    unitType = readUnitType(record_["unitType"]);
    // For "maxLevelArray": [3, 5, 7], the other two lists need seven entries each, one for each
    // tower level. `back()` needs a list that isn't empty, which the base constructor has already
    // checked.
    if (costArray.size() != unitsArray.size() || maxLevelArray.back() != std::ssize(unitsArray)) {
        record_.fail("its lists don't agree on the number of tower levels");
    }
    record_.expectNoMoreKeys();
}

GradeDefinition::GradeDefinition(std::string name, const Record& record)
    : CardDefinition(std::move(name), CardKind::Grade, record) {
    unitType = readUnitType(record_["unitType"]);
    finishReading();
}

ItemDefinition::ItemDefinition(std::string name, const Record& record)
    : CardDefinition(std::move(name), CardKind::Item, record),
      place(record_.get<std::string>("place")),
      hero(record_.maybe<std::string>("hero")) {
    if (const auto listed = record_.find("skins")) {
        for (const auto& [skin, part] : listed->members()) skins[skin] = part.as<std::string>();
    } else if (place != "stuff" && place != "pet") {
        // The parameter `name` was moved into the base class, so only the member still has the
        // text. The item then serves as its own part, and `partFor` uses it for all skins.
        skins[STANDARD_SKIN] = this->name;
    }
    finishReading();
}

std::optional<std::string> ItemDefinition::partFor(const std::string& skin) const {
    // With parts for "Hero1" and "Hero3", the skin "Hero2" gets the part of "Hero1". If that one
    // is missing as well, the item isn't visible.
    const auto found = skins.find(skins.contains(skin) ? skin : STANDARD_SKIN);
    if (found == skins.end()) return std::nullopt;
    return found->second;
}

MagicDefinition::MagicDefinition(std::string name, const Record& record)
    : CardDefinition(std::move(name), CardKind::Magic, record),
      maxCount(record_.get<int>("maxCount")),
      coolDown(record_.get<int>("coolDown")),
      gemsCount(record_.get<int>("gemsCount")) {
    const auto cast = record_.get<std::string>("cast", "placed");
    isOneTap = cast == "one tap";
    if (!isOneTap && cast != "placed") record_.fail("there is no cast \"" + cast + "\"");
    // The values are dropped here. Checking the last level now means that `numbers` won't meet a
    // list that is too short in the middle of a battle.
    for (const char* key : CAST_NUMBERS) {
        const std::optional<Record> number = record_.find(key);
        if (number) number->atLevel(maxLevel);  // throws if the list is too short
    }
    finishReading();
}

// ---- all cards

template <class Definition>
void CardDefinitions::readKind(const std::string& path, std::map<std::string, Definition>& cards) {
    const Record file = Record::load(path);
    for (const auto& [name, record] : file["cards"].members()) {
        // `all_` is shared by the four kinds, so this also finds a name that a card of another
        // kind has.
        if (all_.contains(name)) record.fail("another card has this name");
        // The first `name` is the key, and the rest goes to the constructor. Elements of a
        // `std::map` don't move when others are added, so the pointer in `all_` stays valid.
        const Definition& card = cards.try_emplace(name, name, record).first->second;
        all_[name] = &card;
    }
    file.expectNoMoreKeys();
}

CardDefinitions::CardDefinitions(const std::string& dataFolder) {
    readKind(dataFolder + "/cards/defender.json", defenders_);
    readKind(dataFolder + "/cards/grade.json", grades_);
    readKind(dataFolder + "/cards/item.json", items_);
    readKind(dataFolder + "/cards/magic.json", magic_);
    readForge(Record::load(dataFolder + "/cards/forge.json"));
    readSkills(Record::load(dataFolder + "/cards/abilities.json"));
}

void CardDefinitions::readForge(const Record& file) {
    for (const char* table : FORGE_TABLES) {
        gradeTimes_.push_back(file.get<std::vector<std::vector<int>>>(table));
        if (gradeTimes_.back().size() != RARITY_COUNT)
            file[table].fail("a row for each rarity is expected");
    }
    for (const auto& [name, card] : all_) {
        const std::vector<int>& times = gradeTimes_[card->gradeType - 1][card->rarity - 1];
        // A card with five levels needs four merges and so four times, for levels 1 to 4. A card
        // with one level needs none.
        const int mergesToLastLevel = card->maxLevel - 1;
        if (std::ssize(times) < mergesToLastLevel) {
            file.fail("it has no time for the last level of " + name);
        }
    }
    file.expectNoMoreKeys();
}

void CardDefinitions::readSkills(const Record& file) {
    commonSkillHelp_ = readSkillHelp(file["default"]);
    for (const auto& [name, record] : file["abilities"].members())
        skillHelp_[name] = readSkillHelp(record);
    file.expectNoMoreKeys();
}

const CardDefinition* CardDefinitions::find(const std::string& name) const {
    const auto found = all_.find(name);
    return found == all_.end() ? nullptr : found->second;
}

const CardDefinition& CardDefinitions::getCardData(const Card& card) const {
    switch (card.type) {
        case CardKind::Defender: return defender(card.name);
        case CardKind::Item: return item(card.name);
        case CardKind::Magic: return magic(card.name);
        // Training cards are looked up after the switch, so that the function returns a value on
        // every path.
        case CardKind::Grade: break;
    }
    return lookUp(grades_, card.name, CardKind::Grade);
}

const DefenderDefinition& CardDefinitions::defender(const std::string& name) const {
    return lookUp(defenders_, name, CardKind::Defender);
}

const ItemDefinition& CardDefinitions::item(const std::string& name) const {
    return lookUp(items_, name, CardKind::Item);
}

const MagicDefinition& CardDefinitions::magic(const std::string& name) const {
    return lookUp(magic_, name, CardKind::Magic);
}

Gains CardDefinitions::getGains(const std::map<std::string, Card>& slots) const {
    Gains gains;
    for (const auto& [slot, card] : slots) gains += getCardData(card).getGains(card.level);
    return gains;
}

int CardDefinitions::getGradeTime(const Card& card) const {
    const CardDefinition& data = getCardData(card);
    // The time for merging two cards of level 1 is at index 0. `readForge` has checked that there
    // is an entry for each level below the last.
    return gradeTimes_[data.gradeType - 1][data.rarity - 1].at(card.level - 1);
}

const SkillHelp& CardDefinitions::getHelpData(const std::string& skill) const {
    const auto found = skillHelp_.find(skill);
    return found == skillHelp_.end() ? commonSkillHelp_ : found->second;
}

}  // namespace ravel
