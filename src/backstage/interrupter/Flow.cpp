/*
 * Collects tables of flows and merges them into one map at the first lookup. Constructing a
 * `Flows` only registers its table, so this must happen before `all` or `find` is first called;
 * later tables are ignored.
 */
#include "backstage/interrupter/Flow.h"

namespace ravel::interrupter {
namespace {

std::vector<std::function<std::vector<Flow>()>>& tables() {
    static std::vector<std::function<std::vector<Flow>()>> all;
    return all;
}

std::map<std::string, Flow> readTables() {
    std::map<std::string, Flow> flows;
    for (const auto& rows : tables()) {
        // If two flows share a name, the one read later replaces the earlier.
        for (Flow& flow : rows()) flows[flow.name] = flow;
    }
    return flows;
}

}  // namespace

Flows::Flows(std::function<std::vector<Flow>()> rows) { tables().push_back(std::move(rows)); }

const std::map<std::string, Flow>& Flows::all() {
    static const std::map<std::string, Flow> all = readTables();
    return all;
}

const Flow& Flows::find(const std::string& name) {
    const auto found = all().find(name);
    if (found == all().end()) throw std::invalid_argument("There is no flow " + name);
    return found->second;
}

}  // namespace ravel::interrupter
