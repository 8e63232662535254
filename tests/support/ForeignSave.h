// A save from another device, as a server may have kept it.
#pragma once

#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/TestGame.h"

namespace ravel {

/// Returns a save of another device, with 777 gems. A new game has a `progress` of 2.
inline std::string foreignSave(int progress = 2) {
    TestGame other;
    Json record = other.saves.getDataToSave();
    record.merge_patch({{"gems", 777},
                        {"id", "theirs"},
                        {"progress", progress},
                        {"save", {{"zips", {"theirs.zip"}}, {"DEVICE_ID", "theirs"}}}});
    return record.dump();
}

}  // namespace ravel
