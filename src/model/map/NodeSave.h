// Writes the record of a place into the save, and reads it from there.
#pragma once

#include "model/map/NodeRecord.h"

namespace ravel {

class CardDefinitions;

nlohmann::json writeNode(const NodeRecord& record);
/// Missing or damaged values are replaced by those of a place that opens `now`. Numbers are limited
/// to the range that the place's data allows.
NodeRecord readNode(const nlohmann::json& stored, const NodeData& data, Seconds now,
                    const CardDefinitions& cards);

}  // namespace ravel
