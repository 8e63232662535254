// A place's record as saves hold it.
#pragma once

#include "model/map/NodeRecord.h"

namespace ravel {

class CardDefinitions;

nlohmann::json writeNode(const NodeRecord& record);
/// What is missing or damaged is as in a place that opens `now`; numbers are brought into the range
/// that the place's data allows.
NodeRecord readNode(const nlohmann::json& stored, const NodeData& data, Seconds now,
                    const CardDefinitions& cards);

}  // namespace ravel
