/*
 * Builds the table of pictures and emitters for each part of equipment, and adds them to a hero's
 * outfit. The constructor reads the parts first, then attaches the emitters to them, and finally
 * checks that the parts named by the item cards exist.
 */
#include "model/heroes/ItemsManager.h"

#include <algorithm>

#include "model/cards/CardDefinitions.h"

namespace ravel {

ItemsManager::ItemsManager(const std::string& dataFolder, const CardDefinitions& cards) {
    const Record file = Record::load(dataFolder + "/heroes/parts.json");
    for (const auto& [part, bones] : file["parts"].members()) {
        const std::string folder = "items/" + part + "/";
        for (const auto& bone : bones.as<std::vector<std::string>>()) {
            // The bone `head` of a part `helmet` gets the picture `items/helmet/head`.
            items_[part].push_back({.part = bone, .picture = folder + bone});
        }
    }
    for (const auto& [part, bones] : file["emitters"].members()) {
        // Must come before `items_[part]`, which would otherwise create an empty part.
        if (!items_.contains(part)) bones.fail("there is no such part");
        for (WornPicture& worn : items_[part]) {
            // Most lookups may find nothing: a bone without emitters gets an empty list. Names
            // that match no bone of the part are left over for the check below.
            for (const Record& emitter : bones.get<std::vector<Record>>(worn.part, {}))
                worn.emitters.push_back(readEmitter(emitter));
        }
        bones.expectNoMoreKeys();
    }
    file.expectNoMoreKeys();

    for (const auto& [name, card] : cards.all()) {
        if (card->cardType != CardKind::Item) continue;
        for (const auto& [skin, part] : cards.item(name).skins) {
            if (!items_.contains(part)) file.fail("the part " + part + " is missing");
        }
    }
}

const Outfit& ItemsManager::getItemParts(const std::string& part) const {
    const auto found = items_.find(part);
    // Unlike `dress`, which skips an unknown part, this throws.
    if (found == items_.end()) throw DataError("There is no part " + part + " of equipment");
    return found->second;
}

void ItemsManager::dress(Outfit& outfit, const std::string& part) const {
    const auto found = items_.find(part);
    if (found == items_.end()) return;
    for (const WornPicture& worn : found->second) {
        // The first picture on a bone stays, so the order of calls decides: if the outfit already
        // has a picture for `head`, a later part adds only its other bones.
        if (std::ranges::count(outfit, worn.part, &WornPicture::part) == 0) outfit.push_back(worn);
    }
}

}  // namespace ravel
