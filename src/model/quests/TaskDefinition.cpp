/*
 * Reads the quest, chest and achievement files into definitions, and decides whether an event
 * meets a definition's demands. Every trigger passes through readTrigger, which checks its name
 * and facts against the known events; matches later compares the stored facts with those of an
 * event that was sent. Once the keys of a record are read, expectNoMoreKeys rejects what is left,
 * so that a misspelt optional key doesn't silently become a default.
 */
#include "model/quests/TaskDefinition.h"

#include "engine/Record.h"
#include "services/constants/UnitType.h"
#include "services/events/NamedEvents.h"

namespace ravel {
namespace {

Fact readFact(const NamedEvent& event, std::string_view name, const Record& value) {
    const auto known = std::ranges::find(event.facts, name, &Fact::name);
    if (known == event.facts.end()) value.fail(std::string(event.name) + " does not tell this");
    // The event's own fact decides which type to read. matches compares facts with `==`, so a
    // number kept as text would never equal the number in an event.
    if (std::holds_alternative<int>(known->value)) return {known->name, value.as<int>()};
    const auto text = value.as<std::string>();
    if (name == "unitType" && !unitTypeByName(text)) value.fail("no such kind of unit");
    return {known->name, text};
}

EventSpec readSpec(const Record& record) {
    // readTrigger takes only the name and the facts, so `count` is read here. An `addEvent`
    // doesn't pass through this function and keeps a count of 1.
    EventSpec spec = readTrigger(record["event"], record.find("params"));
    spec.count = record.get("count", 1);
    record.expectNoMoreKeys();
    return spec;
}

TaskDefinition readDefinition(const Record& record) {
    TaskDefinition quest{.name = record.get<std::string>("name"),
                         .level = record.get<int>("level"),
                         .maxCount = record.get("maxCount", 1),
                         .isEnded = record.get("isEnded", false),
                         .needsServer = record.get("needsServer", false)};
    for (const Record& spec : record["events"].items()) quest.events.push_back(readSpec(spec));
    for (const Record& spec : record.get<std::vector<Record>>("noEvents", {}))
        quest.noEvents.push_back(readSpec(spec));
    if (const auto spec = record.find("updateEvent")) quest.updateEvent = readSpec(*spec);
    if (const auto name = record.find("addEvent"))
        quest.addEvent = readTrigger(*name, record.find("addParams"));
    // TasksManager turns levels into slot indexes: level 3 is `slots_.at(2)`.
    if (quest.level < 1 || quest.level > TASK_LEVELS) record.fail("the board has no such level");
    // Without events, taskCheck would never call back. With a `maxCount` of 0, a new quest would
    // be finished at once, as 0 >= 0.
    if (quest.events.empty() || quest.maxCount < 1) record.fail("has no goal");
    record.expectNoMoreKeys();
    return quest;
}

std::vector<TaskDefinition> readList(const Record& list) {
    std::vector<TaskDefinition> quests;
    for (const Record& record : list.items()) quests.push_back(readDefinition(record));
    return quests;
}

std::vector<KeyChests::Draw> readDraws(const Record& list) {
    std::vector<KeyChests::Draw> draws;
    for (const Record& draw : list.items()) {
        // A missing `count` stays empty here, and drawKeyChest turns it into 1.
        draws.push_back({.deck = draw.get<std::string>("deck"),
                         .count = draw.maybe<int>("count"),
                         .isAll = draw.get("isAll", false)});
        draw.expectNoMoreKeys();
    }
    return draws;
}

KeyChests readKeyChests(const Record& file) {
    KeyChests chests{.maxPartsCounts = file.get<std::vector<int>>("maxPartsCounts"),
                     .first = readDraws(file["first"]),
                     .later = readDraws(file["later"]),
                     .NEXT_TASK_READY_TIME = file.get<int>("NEXT_TASK_READY_TIME"),
                     .NEXT_TASK_SKIP_TIME = file.get<int>("NEXT_TASK_SKIP_TIME"),
                     .RESET_TASK_GEMS = file.get<int>("RESET_TASK_GEMS")};
    // getMaxPartsCount falls back to the last number, so there must be at least one.
    if (chests.maxPartsCounts.empty()) file.fail("the first chest needs keys");
    file.expectNoMoreKeys();
    return chests;
}

}  // namespace

EventSpec readTrigger(const Record& name, const std::optional<Record>& neededFacts) {
    const std::optional<NamedEvent> event = eventByName(name.as<std::string>());
    if (!event) name.fail("no such event");
    EventSpec spec{*event};
    if (!neededFacts) return spec;
    // The facts are either a single text or an object. A text becomes one fact named BARE_NAME,
    // and an object gives one fact for each of its keys.
    const bool isBareName = neededFacts->isText();
    if (isBareName) {
        spec.neededFacts.push_back(readFact(*event, BARE_NAME, *neededFacts));
        return spec;
    }
    for (const auto& [key, value] : neededFacts->members())
        spec.neededFacts.push_back(readFact(*event, key, value));
    return spec;
}

bool EventSpec::matches(const Facts* facts) const {
    // An event that is sent without facts matches, whatever the spec needs.
    if (!facts) return true;
    // An event whose only data is a name matches a quest only if the quest asks for that name.
    const bool isBareName = !facts->empty() && facts->front().name == BARE_NAME;
    if (neededFacts.empty()) return !isBareName;
    // Facts that the spec doesn't ask for are ignored. If it needs A = 1, an event with A = 1 and
    // B = 2 matches, but one with A = 2 doesn't.
    return std::ranges::all_of(neededFacts, [&](const Fact& fact) {
        return std::ranges::find(*facts, fact) != facts->end();
    });
}

TaskDefinitions::TaskDefinitions(const std::string& dataFolder)
    : TaskDefinitions(Record::load(dataFolder + "/quests/quests.json"),
                      Record::load(dataFolder + "/quests/keyChests.json")) {
    const Record file = Record::load(dataFolder + "/quests/achievements.json");
    for (const Record& name : file["quests"].items()) {
        achievements.push_back(name.as<std::string>());
        // The delegated constructor has already filled the lists, so find can check each name.
        if (!find(achievements.back())) name.fail("no such quest");
    }
    file.expectNoMoreKeys();
}

TaskDefinitions::TaskDefinitions(const Record& quests, const Record& chests)
    : newGame(readList(quests["newGame"])),
      autoUnlock(readList(quests["autoUnlock"])),
      spare(readList(quests["spare"])),
      keyChests(readKeyChests(chests)) {
    quests.expectNoMoreKeys();
}

// If a name occurs twice, the first one wins, in the order of the lists below. The result points
// into a vector, so the lists must not change while a caller keeps it.
const TaskDefinition* TaskDefinitions::find(std::string_view name) const {
    for (const auto* list : {&newGame, &autoUnlock, &spare}) {
        const auto found = std::ranges::find(*list, name, &TaskDefinition::name);
        if (found != list->end()) return &*found;
    }
    return nullptr;
}

}  // namespace ravel
