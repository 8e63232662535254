// Loads saves in which a single value is wrong, by a flipped bit or by hand: the map, its places
// and every window must still open. HOSTILE_SAVES=2000 sets how many random saves are tried, and
// --gtest_random_seed=2 draws others.
#include <nlohmann/json.hpp>

#include "backstage/tour/WordedWindows.h"
#include "model/map/LevelsManager.h"
#include "screens/map/MapMenu.h"
#include "screens/map/MapNode.h"
#include "services/saves/LoadSave.h"
#include "support/TestGame.h"
#include "ui/Window.h"

namespace ravel {
namespace {

using Json = nlohmann::json;

// A save file is an array, and its first element is the record that the tests change.
Json storedGame(const std::string& name) {
    return Json::parse(*readFile(shippedFolders().data + "/../tests/saves/" + name + ".dat")).at(0);
}

// `place` is a JSON pointer into the record of `save`, and `value` replaces what is there.
struct Change {
    std::string save, place;
    Json value;
};

/// Wrong values that once kept players out of the game.
std::vector<Change> knownChanges() {
    const std::string save = "darkIslandBoss";
    const Json places = storedGame(save)["levels"][0]["levels"];
    const auto placeOf = [&](std::string_view name) {
        const auto found = std::find_if(places.begin(), places.end(), [name](const Json& place) {
            return place["name"] == name;
        });
        // Turns the position in the list into a pointer: the fourth place becomes
        // "/levels/0/levels/3".
        return "/levels/0/levels/" + std::to_string(found - places.begin());
    };
    const Json offer{"Knight", "Elf"};
    return {
        {save, placeOf("forge1") + "/card/level", 1},
        {save, placeOf("kazanova1"), {{"name", "kazanova1"}, {"counter", 0}, {"offer", offer}}},
        {save, placeOf("kazanova1"), {{"name", "kazanova1"}, {"counter", 9}, {"offer", offer}}},
        {save, placeOf("avanpost1") + "/day", 1'000'000'000},
        {save, "/levels/0/type", "maim"},
    };
}

// Draws everything from `random`, so the same seed and the same saves give the same changes again.
Change randomChange(Random& random) {
    const std::vector<std::string> saves =
        listFiles(shippedFolders().data + "/../tests/saves", ".dat");
    static const std::vector<Json> ODD_VALUES{nullptr, Json::array(), Json::object(), "", -7};
    static const std::vector<Json> NUMBERS{0, 1, 3, 7, 200, -1, 1'000'000'000, 1.5e300};
    Change change{.save = random.pick(saves), .place{}, .value{}};
    // Flattening gives one entry for each single value, with its JSON pointer as the key, which
    // can serve as `place` as it is.
    const Json leaves = storedGame(change.save).flatten();
    const auto leaf =
        std::next(leaves.begin(), random.integer(0, static_cast<int>(leaves.size()) - 1));
    change.place = leaf.key();
    const Json& value = leaf.value();
    // One change in four puts in a value of an odd type or size. The others keep the type, except
    // that a leaf which is neither a number, a boolean nor a non-empty string becomes null.
    if (random.integer(1, 4) == 1) {
        change.value = random.pick(ODD_VALUES);
    } else if (value.is_number()) {
        change.value = random.pick(NUMBERS);
    } else if (value.is_boolean()) {
        change.value = !value.get<bool>();
    } else if (value.is_string() && !value.get<std::string>().empty()) {
        auto text = value.get<std::string>();
        char& letter = text[random.integer(0, static_cast<int>(text.size()) - 1)];
        // Flips one of the five lowest bits, as 'a' becomes 'c' with the second. The upper bits
        // stay, so an ASCII letter remains ASCII.
        letter = static_cast<char>(letter ^ 1 << random.integer(0, 4));
        change.value = text;
    }
    return change;
}

/// Plays a save with one changed value, and opens all its places and windows.
class Visitor {
public:
    // The save is written after the tour has been constructed, but before goEverywhere() starts
    // it.
    explicit Visitor(const Change& change) : tour_(platformWithoutLog(folder_.path), {}) {
        Json record = storedGame(change.save);
        record[Json::json_pointer(change.place)] = change.value;
        // Wraps the record in an array again, the form that storedGame() unwraps.
        EXPECT_FALSE(writeFile(folder_.path + "/ravelmoor.dat", Json::array({record}).dump()));
    }

    void goEverywhere() {
        try {
            tour_.startAtMap();
            openPlaces();
            openWindows(WordedWindows::Over::Map);
            enterBattle();
            openWindows(WordedWindows::Over::Battle);
        } catch (const std::exception& problem) {
            // An exception ends the visit, and `openNow_` tells which place or window was being
            // opened.
            ADD_FAILURE() << openNow_ << ": " << problem.what();
        }
    }
    int stars() const { return tour_.game().levels.getStars(); }

private:
    static Platform platformWithoutLog(const std::string& documents) {
        Platform platform = testPlatform(documents);
        platform.logSink = {};
        return platform;
    }

    void openPlaces() {
        // The names are copied first, since visiting a place can switch screens, and the loop
        // shouldn't depend on the records staying where they are.
        std::vector<std::string> names;
        for (const NodeRecord* place : tour_.game().levels.getLevelsByType())
            names.push_back(place->name);
        for (const std::string& name : names) {
            openNow_ = name;
            // The map is looked up anew for each place, because returning from another screen may
            // have built a new one. If the screen isn't a map, the cast throws, and goEverywhere()
            // reports it.
            auto& map = dynamic_cast<MapMenu&>(*tour_.app().menus.screen());
            const Ref<MapNode> node = map.getLevelByName(name);
            if (!node) continue;
            node->showMenu();
            tour_.wait(frames(3));
            // Some places lead to another screen instead of opening a window, so the tour has to
            // come back to the map before the next one.
            if (tour_.app().menus.isSwitching()) {
                tour_.waitForScreen();
                tour_.show(MENU_COMIX_MAP);
            }
            closeWindows();
        }
    }

    void openWindows(WordedWindows::Over where) {
        for (const WordedWindow& window : WordedWindows::all(where)) {
            openNow_ = window.name;
            const WordedWindow::Cases cases = window.cases(tour_.game());
            if (cases.empty()) continue;
            // The first and the last case stand for all of them; the set keeps a window with a
            // single case from being opened twice.
            for (const std::string& which : std::set{cases.front(), cases.back()}) {
                Showing showing{tour_, tour_.game(), which};
                window.open(showing);
                tour_.wait(frames(3));
            }
            closeWindows();
        }
    }

    void closeWindows() {
        // Works on a copy, because removeSelf() changes the list of children during the loop.
        for (const Ref<Node>& node : std::vector(tour_.game().stage.children())) {
            if (dynamic_cast<Window*>(node.get())) node->removeSelf();
        }
    }

    void enterBattle() {
        openNow_ = "battle";
        BattlePlan plan = tour_.planWithoutScript("level2");
        // A fixed deck keeps the battle independent of the cards in the damaged save.
        plan.deck = {{{"Knight"}, {"Elf"}, {"Healer"}, {"Shaman"}, {"Ninja"}}};
        tour_.enterBattle(std::move(plan));
        tour_.tap("wave 1");
    }

    // Must be declared before `tour_`, which is constructed with its path and has to be destroyed
    // before the folder.
    TempFolder folder_;
    Tour tour_;
    std::string openNow_ = "the map";
};

TEST(HostileSaves, LetPlayersInWhoWereOnceKeptOut) {
    for (const Change& change : knownChanges()) {
        SCOPED_TRACE(change.place + " = " + change.value.dump());
        Visitor visitor(change);
        visitor.goEverywhere();
        // A game that had quietly started from the beginning would open its windows, too, so the
        // stars have to show that the progress is still there.
        EXPECT_GT(visitor.stars(), 100) << "the places are still in the save";
    }
}

TEST(HostileSaves, OpenTheMapItsPlacesAndEveryWindow) {
    const char* count = std::getenv("HOSTILE_SAVES");
    Random random(GTEST_FLAG_GET(random_seed));
    // Four saves are tried by default. Text that isn't a number counts as 0, and then none is
    // tried.
    for (int left = count ? std::atoi(count) : 4; left > 0; --left) {
        const Change change = randomChange(random);
        SCOPED_TRACE(change.save + change.place + " = " + change.value.dump());
        Visitor(change).goEverywhere();
    }
}

}  // namespace
}  // namespace ravel
