// Split tests change units and products for some players. The save tells which variant of each test
// a player has, and data/units/splitTests.json tells what each variant changes. The game owns this
// object.
#pragma once

#include <map>

#include "engine/Record.h"

namespace ravel {

class Log;
class Roster;

class SplitSetter {
public:
    /// The player's variant of each test, by the name of the test.
    using Variants = std::map<std::string, std::string, std::less<>>;

    SplitSetter(Log& log, Roster& roster, const std::string& dataFolder);

    /// Applies the changes for these variants. Call this after the save was loaded and before
    /// anything uses units or products. The changes last until the program ends, so later calls do
    /// nothing.
    void apply(const Variants& stored);

    /// Returns the id under which the store sells the product to this player.
    std::string productId(const std::string& product) const;

private:
    struct ProductSuffix {
        std::string suffix;
        /// If empty, all products get the suffix.
        std::optional<std::vector<std::string>> onlyFor;
    };
    struct Patch {
        std::string test;
        std::string variant;
        bool isExcluding = false;  ///< the changes are for all players who do not have `variant`
        Record units;
        bool isAutoFight = false;
        std::optional<ProductSuffix> products;
    };

    static Patch readPatch(const Record& record);
    void run(const Patch& patch);

    Log& log_;
    Roster& roster_;
    std::vector<Patch> waiting_;
    std::vector<ProductSuffix> productSuffixes_;
};

}  // namespace ravel
