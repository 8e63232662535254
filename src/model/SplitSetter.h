// The split tests: what the variants in a player's save change, as data/units/splitTests.json
// tells. The game owns it.
#pragma once

#include <map>

#include "engine/Record.h"

namespace ravel {

class Log;
class Roster;

class SplitSetter {
public:
    /// The name of a test -> the variant that this player is in.
    using Variants = std::map<std::string, std::string, std::less<>>;

    SplitSetter(Log& log, Roster& roster, const std::string& dataFolder);

    /// Once the save is loaded, before any screen. The changes hold for the rest of the applyPatch,
    /// so later calls do nothing.
    void apply(const Variants& stored);

    /// The id under which a product is sold to this player.
    std::string productId(const std::string& product) const;

private:
    struct ProductSuffix {
        std::string suffix;
        std::optional<std::vector<std::string>> onlyFor;
    };
    struct Patch {
        std::string test;
        std::string variant;
        bool isExcluding = false;  ///< it holds for everybody but those in `variant`
        Record units;
        bool isAutoFight = false;
        std::optional<ProductSuffix> products;
    };

    static Patch readPatch(const Record& record);
    void applyPatch(const Patch& patch);

    Log& log_;
    Roster& roster_;
    std::vector<Patch> patches_;
    std::vector<ProductSuffix> productSuffixes_;
};

}  // namespace ravel
