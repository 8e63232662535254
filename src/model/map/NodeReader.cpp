/*
 * Turns the record of one place into a `NodeData`. `read` fills the fields that don't depend on
 * the kind, then `readKind` picks the reader for the rest, and the helpers at the end read prizes
 * for several kinds. The chests for wins in a row are loaded once by the constructor, and places
 * refer to them by name. Records are read key by key and then asked for leftovers, so a new key in
 * the data must be read here before it is accepted.
 */
#include "model/map/NodeReader.h"

#include "engine/NumberedKeys.h"
#include "model/cards/CardTypes.h"

namespace ravel {
namespace {

using Names = std::vector<std::string>;

constexpr std::string_view DECK_PREFIX = "deck:";
/// The prize of a star or mode for which the data doesn't define a prize yet.
constexpr const char* PLACEHOLDER_PRIZE = "BaseballBat";
// Levels and tower floors need exactly this many steps of prizes, not just at most.
constexpr std::size_t MOST_STARS = 3;
constexpr std::size_t MOST_MODES = 2;

// Takes the record instead of a number so that the failure is reported on the record that holds
// it. 0 is rejected too.
int positive(const Record& number) {
    if (number.as<int>() < 1) number.fail("must be 1 or more");
    return number.as<int>();
}

// Refuses an empty list, so code that takes the first battle of such a place will find one.
Names battlesIn(const Record& list) {
    if (list.items().empty()) list.fail("needs a battle");
    return list.as<Names>();
}

/// Reads the music, dialogues and comics that belong to a battle.
void readStaging(NodeData& data, const Record& place) {
    data.START_MUSIC = place.maybe<std::string>("START_MUSIC");
    data.GAME_MUSIC = place.maybe<std::string>("GAME_MUSIC");
    data.LAST_MUSIC = place.maybe<std::string>("LAST_MUSIC");
    data.OPEN_STORY = readStory(place, "OPEN_STORY");
    data.WIN_STORY = readStory(place, "WIN_STORY");
    // A missing `STORY` is replaced by an empty record, so the lines below need no special case
    // and the check for leftover keys passes.
    const Record story = place.get("STORY", Record());
    data.STORY = {readStory(story, "pre"), readStory(story, "after")};
    story.expectNoMoreKeys();
    const Record comix = place.get("comix", Record());
    data.comix = {comix.get("before", Names{}), comix.get("after", Names{})};
    comix.expectNoMoreKeys();
}

PrizeChest readChest(const Record& record, const CardTypes& cardTypes) {
    PrizeChest chest{record.get<std::string>("name"), record.get<std::string>("image"),
                     readChances(record["cards"], cardTypes)};
    record.expectNoMoreKeys();
    return chest;
}

}  // namespace

// Reads the chests before any place is read, because `readCombo` looks them up by name and fails
// for one that isn't there.
NodeReader::NodeReader(const CardTypes& cardTypes, const Record& streakChests)
    : cardTypes_(cardTypes) {
    for (const auto& [name, chest] : streakChests["prizeData"].members()) {
        chests_[name] = readChest(chest, cardTypes);
    }
    streakChests.expectNoMoreKeys();
}

NodeData NodeReader::read(const std::string& name, const Record& place) const {
    const std::optional<NodeKind> kind = nodeKindByName(place.get<std::string>("type"));
    // The failure is raised on the `type` value, not on the whole place, so that it points at the
    // wrong word.
    if (!kind) place["type"].fail("there is no such kind of place");
    NodeData data;
    data.name = name;
    data.type = *kind;
    data.position = {place.get<float>("x"), place.get<float>("y")};
    // Without a `level` of its own, the battle is named after the place: place "a5" then has the
    // battle "a5".
    data.level = place.get("level", name);
    // The `levels` of a tournament are its battles, not places that it opens.
    if (kind != NodeKind::tournament) data.levels = place.get("levels", Names{});
    data.skin = place.get<std::string>("skin", "");
    data.image = place.get<std::string>("image", "");
    data.text = place.get<std::string>("text", "");
    readStaging(data, place);
    // Needs the fields set above: levels build mode names from `data.level`, arenas fall back to
    // `data.name`, and a story checks its skin, image and text.
    readKind(data, place);
    // Must stay last. Before `readKind` has run, the keys of this kind would still count as
    // leftovers.
    place.expectNoMoreKeys();
    return data;
}

// Stores in `settings` the type that `NodeData::as` will be asked for later. Stories and the kinds
// under `default` leave it empty, so `as` throws for them. Events and tournaments keep their
// prizes inside their settings, while other kinds with prizes use `data.win`.
void NodeReader::readKind(NodeData& data, const Record& place) const {
    using enum NodeKind;
    switch (data.type) {
        case level:
        case towerLevel: readLevel(data, place); break;
        case avanpost:
            data.settings = node::Outpost{positive(place["TIME_PAUSE"]), positive(place["TIME_24"]),
                                          battlesIn(place["levelsArray"])};
            break;
        case pudgeIslend:
            data.win = readSteps(place["win"]);
            data.settings = readIsland(place);
            break;
        case survivalLevel:
            data.win = readSteps(place["win"]);
            data.settings =
                node::Arena{positive(place["priceStep"]), place.get("leaderboard", data.name)};
            break;
        case timeEvent: data.settings = readEvent(place); break;
        case tournament: data.settings = readTournament(place); break;
        case bridge:
        case starBridge:
        case cardBridge:
        case heroBridge:
        case towerBridge: data.settings = readLock(data.type, place); break;
        case tower: data.settings = node::Tower{place.get<Names>("startLevels")}; break;
        case story:
            // These three keys are optional for other kinds and were read with an empty default,
            // so a missing one shows up here as an empty text.
            if (data.skin.empty() || data.image.empty() || data.text.empty()) {
                place.fail("a story needs skin, image and text");
            }
            break;
        case mine:
            data.settings = node::Mine{positive(place["totalGems"]), positive(place["GEM_TIME"])};
            break;
        case adsChest:
            data.win = readSteps(place["win"]);
            data.settings = node::AdsChest{positive(place["time"]), readNames(place["firstWin"])};
            break;
        case kazanova:
            data.win = readSteps(place["win"]);
            data.settings = readLadder(place);
            break;
        case cardsShop: data.settings = readShop(place); break;
        default: break;
    }
}

void NodeReader::readLevel(NodeData& data, const Record& place) const {
    const Prizes placeholder{Prize{PLACEHOLDER_PRIZE}};
    const std::optional<Record> win = place.find("win");
    // Without `win`, each of the three stars gets the placeholder. A `win` that is given must
    // itself have three steps: a list of two fails in the next line.
    data.win = win ? readSteps(*win) : std::vector<Prizes>(MOST_STARS, placeholder);
    if (data.win.size() != MOST_STARS) place.fail("needs prizes for three stars");
    // A plain level may leave out `price`. For a tower floor a missing `price` leaves 0 steps,
    // which fails the check below.
    if (const auto price = place.find("price")) data.price = readSteps(*price);
    if (data.type == NodeKind::towerLevel && data.price.size() != MOST_STARS)
        place.fail("needs prizes for three crystals");

    node::Level level;
    for (const Record& mode : place.get("mods", std::vector<Record>{})) {
        // Counts from 1, so the modes of battle "a5" are named "a5Mod1" and "a5Mod2".
        const std::size_t number = level.mods.size() + 1;
        const std::optional<Record> prizes = mode.find("win");
        level.mods.push_back({.name = data.level + "Mod" + std::to_string(number),
                              .win = prizes ? readPrizes(*prizes) : placeholder});
        mode.expectNoMoreKeys();
    }
    if (level.mods.size() > MOST_MODES) place.fail("has more than two modes");
    data.settings = std::move(level);
}

// `BOSS` may be missing and then has no value, which is different from 0. A missing `combo` gives
// an empty one.
node::Island NodeReader::readIsland(const Record& place) const {
    return {.TIME = positive(place["TIME"]),
            .ten = positive(place["ten"]),
            .coef = place.get<double>("coef"),
            .BTN_MODEL = place.get<std::string>("BTN_MODEL"),
            .WIN_MODEL = place.get<std::string>("WIN_MODEL"),
            .levelsArray = battlesIn(place["levelsArray"]),
            .survivalData = place.get<std::string>("survivalData"),
            .BOSS = place.maybe<int>("BOSS"),
            .combo = readCombo(place)};
}

node::TimeEvent NodeReader::readEvent(const Record& place) const {
    node::TimeEvent event{.openTime = positive(place["openTime"]),
                          .closeTime = positive(place["closeTime"]),
                          .monstersPassMaxCount = place.get("monstersPassMaxCount", 5),
                          .events = {}};
    for (const Record& record : place["events"].items()) {
        // The reference is good only until the next `emplace_back`, which may move the zones, so
        // each zone is filled completely within its own turn.
        node::TimeEvent::Zone& zone = event.events.emplace_back();
        zone.check = record.get<std::string>("check");
        zone.levels = battlesIn(record["levels"]);
        zone.survivalData = record.get<std::string>("survivalData");
        zone.waves = positive(record["waves"]);
        zone.combo = readCombo(record);
        for (const Record& choice : record["win"].items()) zone.win.push_back(readChoice(choice));
        record.expectNoMoreKeys();
    }
    return event;
}

node::Tournament NodeReader::readTournament(const Record& place) const {
    node::Tournament tournament{battlesIn(place["levels"]), {}};
    // Each league is a list of steps, one for each place in the ranking, so `win[0][1]` holds the
    // prizes for second place in the first league.
    for (const Record& league : place["win"].items()) tournament.win.push_back(readSteps(league));
    return tournament;
}

// Reads both stories for each kind of lock, but only the one condition that belongs to the kind. A
// leftover condition of another kind is then refused by the last check in `read`.
node::Lock NodeReader::readLock(NodeKind kind, const Record& place) const {
    node::Lock lock;
    lock.click_story = readStory(place, "click_story");
    lock.open_story = readStory(place, "open_story");
    if (kind == NodeKind::starBridge) {
        lock.count = positive(place["count"]);
    } else if (kind == NodeKind::heroBridge) {
        lock.hero = place.get<std::string>("hero");
    } else if (kind == NodeKind::cardBridge) {
        for (const Record& record : place["cards"].items()) {
            const std::optional<CardKind> type = cardKindByName(record.get<std::string>("type"));
            if (!type) record["type"].fail("there is no such kind of card");
            const int level = positive(record["level"]);
            lock.cards.push_back({cardTypes_.readName(record["name"]), *type, level});
            record.expectNoMoreKeys();
        }
    } else {
        // Reached by `bridge` and `towerBridge`, the two kinds for which `getStartData` adds this
        // time to the clock.
        lock.time = positive(place["time"]);
    }
    return lock;
}

node::Ladder NodeReader::readLadder(const Record& place) const {
    // The steps are number keys. The map sorts them as numbers, so step 10 comes after step 9, as
    // it wouldn't if they were sorted as text.
    const auto readChoicesByStep = [this](const Record& record) {
        std::map<int, PrizeChoice> choices;
        for (const auto& [step, choice] : numberedMembers(record))
            choices[step] = readChoice(choice);
        return choices;
    };
    return {.dayTime = positive(place["dayTime"]),
            .addTime = positive(place["addTime"]),
            .helpWin = readSteps(place["helpWin"]),
            .mainPrize = readChoicesByStep(place["mainPrize"]),
            .helpMainPrize = readChoicesByStep(place["helpMainPrize"])};
}

node::CardsShop NodeReader::readShop(const Record& place) const {
    node::CardsShop shop;
    // The key is the place that must be won, and its value lists the cards. The result is flat:
    // two cards under "a5" become two items that both have "a5" in `after`.
    for (const auto& [after, items] : place["items"].members()) {
        for (const Record& item : items.items()) {
            shop.items.push_back({.after = after,
                                  .card = cardTypes_.readName(item["card"]),
                                  .price = positive(item["price"])});
            item.expectNoMoreKeys();
        }
    }
    return shop;
}

// ---- prizes

Names NodeReader::readNames(const Record& list) const {
    Names names;
    for (const Record& name : list.items()) names.push_back(cardTypes_.readName(name));
    return names;
}

// Each entry becomes one prize, however many cards it has: "A", a list of "B" and "C", and
// "deck:D" together make three prizes.
Prizes NodeReader::readPrizes(const Record& list) const {
    Prizes prizes;
    for (const Record& prize : list.items()) {
        // Lists are sorted out first, because the other two forms are read as text.
        if (prize.isList()) {
            const Names cards = readNames(prize);
            if (cards.empty()) prize.fail("needs a card");
            prizes.push_back(cards);
        } else if (const auto name = prize.as<std::string>(); name.starts_with(DECK_PREFIX)) {
            // Cuts off the five characters of the prefix, so "deck:fire" asks for the deck "fire".
            const std::string deck = name.substr(DECK_PREFIX.size());
            if (!cardTypes_.hasDeck(deck)) prize.fail("there is no such deck");
            prizes.push_back(cardTypes_.getDeck(deck));
        } else {
            const std::string card = cardTypes_.readName(prize);
            prizes.push_back({card});
        }
    }
    return prizes;
}

std::vector<Prizes> NodeReader::readSteps(const Record& list) const {
    std::vector<Prizes> steps;
    for (const Record& step : list.items()) steps.push_back(readPrizes(step));
    // Only a list without steps is refused. A step that is itself an empty list is kept as a step
    // without prizes, so the steps after it keep their numbers.
    if (steps.empty()) list.fail("needs a prize");
    return steps;
}

PrizeChoice NodeReader::readChoice(const Record& record) const {
    PrizeChoice choice{readNames(record["cards"])};
    const auto cardCount = static_cast<int>(choice.cards.size());
    // Five cards give a usual count of 2, and a single card gives 1. No cards give 0, which the
    // check below refuses, so an empty list needs no check of its own.
    const int usualCount = std::min(2, cardCount);
    choice.count = record.get("count", usualCount);
    if (choice.count < 1 || choice.count > cardCount) record.fail("must offer some of its cards");
    record.expectNoMoreKeys();
    return choice;
}

// The place gives only the names of chests by wins in a row: "big" under 3 picks the chest "big"
// of the shared table for the third win.
Combo NodeReader::readCombo(const Record& owner) const {
    Combo combo;
    for (const auto& [winsInRow, name] : numberedMembers(owner.get("combo", Record()))) {
        const auto chest = chests_.find(name.as<std::string>());
        if (chest == chests_.end()) name.fail("there is no such chest");
        combo[winsInRow] = chest->second;
    }
    return combo;
}

}  // namespace ravel
