// Checks that every skill, status effect and script that the data names exists. This finds misspelt
// names.
#include <filesystem>
#include <nlohmann/json.hpp>

#include "battle/BattleKinds.h"
#include "levels/Levels.h"
#include "model/effects/EffectDefinitions.h"
#include "skills/Skills.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

using Json = nlohmann::json;

// Gathers names by walking through parsed JSON. Sets drop duplicates, so a name used in many files
// is looked up once.
struct NamesInData {
    std::set<std::string> spells, casts, scripts;

    // `key` is the member name under which the value stands. Array items inherit the key of their
    // array, so both strings in "heroCasts": ["a", "b"] arrive here with the key "heroCasts" and
    // are stored as spells.
    void read(const Json& value, const std::string& key) {
        if (value.is_array()) {
            for (const Json& item : value) read(item, key);
        } else if (value.is_string()) {
            if (key == "heroCasts") spells.insert(value);
            if (key == "Elements") scripts.insert(value);
        } else if (value.is_object()) {
            const bool isSpell = key == "spells" || key == "skills";
            // Only an object directly under "spells" or "skills", or in an array there, gives its
            // name. Its members are visited afterwards as well, so nested lists are found too.
            if (isSpell && value.contains("name")) spells.insert(value["name"]);
            for (const auto& [name, member] : value.items()) read(member, name);
        }
    }
};

TEST(Makers, ExistForAllNamesInTheData) {
    TestGame game;
    skills::registerAll(game);
    levels::registerAll(game);
    NamesInData names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(game.folders.data)) {
        // JSON files directly in a folder called "texts" are skipped. The empty key for the others
        // matches none of the names that `read` looks for.
        if (file.path().extension() == ".json" && file.path().parent_path().filename() != "texts")
            names.read(Json::parse(readFile(file.path()).value()), "");
    }
    // Casts are taken from the loaded effect definitions and not from the walk through the files.
    for (const auto& [name, cast] : game.effectDefinitions.casts()) names.casts.insert(name);

    const auto& kinds = game.shared<BattleKinds>();
    // All missing names are joined, one per line, so that a single failure lists every one of
    // them.
    std::string missing;
    const auto findMissing = [&](const auto& registry, const std::set<std::string>& needed) {
        for (const std::string& name : needed) {
            if (!registry.find(name)) missing += name + "\n";
        }
    };
    findMissing(kinds.spells, names.spells);
    findMissing(kinds.casts, names.casts);
    findMissing(kinds.elements, names.scripts);
    EXPECT_EQ(missing, "");
}

}  // namespace
}  // namespace ravel
