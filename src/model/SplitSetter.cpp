/*
 * Patches from the split test data are read and checked in the constructor, then wait until
 * `apply` gets the player's variants. `apply` picks the patches that concern the player, and `run`
 * passes their unit changes to the roster and collects their product suffixes. `productId` uses
 * just these suffixes, so before `apply` it returns ids unchanged.
 */
#include "model/SplitSetter.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "model/units/Roster.h"

namespace ravel {

SplitSetter::SplitSetter(Log& log, Roster& roster, const std::string& dataFolder)
    : log_(log), roster_(roster) {
    for (const Record& record : Record::load(dataFolder + "/units/splitTests.json").items()) {
        waiting_.push_back(readPatch(record));
    }
}

SplitSetter::Patch SplitSetter::readPatch(const Record& record) {
    Patch patch;
    patch.test = record.get<std::string>("test");
    patch.isExcluding = record.find("isNot").has_value();
    patch.variant = record.get<std::string>(patch.isExcluding ? "isNot" : "is");
    patch.units = record.get<Record>("units", {});
    if (const auto values = record.find("values")) {
        patch.isAutoFight = values->get("IS_AUTO_FIGHT", false);
        values->expectNoMoreKeys();
    }
    if (const auto products = record.find("products")) {
        patch.products =
            ProductSuffix{.suffix = products->get<std::string>("suffix"),
                          .onlyFor = products->maybe<std::vector<std::string>>("only")};
        products->expectNoMoreKeys();
    }
    record.expectNoMoreKeys();
    return patch;
}

void SplitSetter::apply(const Variants& stored) {
    // The list is emptied before the loop, so a second call finds no patches and can't add a
    // suffix twice.
    for (const Patch& patch : std::exchange(waiting_, {})) {
        const auto found = stored.find(patch.test);
        const std::string variant = found == stored.end() ? "" : found->second;
        const bool isIn = variant == patch.variant;
        if (isIn) log_.info("SPLIT!!!! on " + patch.test + "<>" + variant);
        // With "isNot": "b", a player with "a" or without a stored variant gets the changes, and a
        // player with "b" doesn't.
        if (isIn != patch.isExcluding) run(patch);
    }
}

void SplitSetter::run(const Patch& patch) {
    for (const auto& [name, keys] : patch.units.members()) roster_.rewrite(name, keys);
    if (patch.isAutoFight) roster_.switchAutoFightOn();
    if (patch.products) productSuffixes_.push_back(*patch.products);
}

std::string SplitSetter::productId(const std::string& product) const {
    // Each test gets the id with the suffixes of the tests before it.
    std::string id = product;
    for (const auto& [suffix, onlyFor] : productSuffixes_) {
        // The list is compared with the id built so far: once "gems" has become "gems_x", a later
        // test must list "gems_x" to match it.
        const bool isConcerned = !onlyFor || std::ranges::count(*onlyFor, id) > 0;
        if (isConcerned) id += suffix;
    }
    return id;
}

}  // namespace ravel
