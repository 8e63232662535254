/*
 * Feeds faulty JSON to Record and checks that it throws a DataError, whose message leads to the
 * place of the mistake.
 */
#include <gmock/gmock.h>

#include "engine/Record.h"

namespace ravel {
namespace {

TEST(Record, NamesFileAndPlaceOfEveryMistake) {
    // Places in a list count from 1. Messages are compared by their beginning, which leaves open
    // what follows "orcs: ".
    const std::pair<const char*, const char*> cases[]{
        {R"({"units": [{}]})", "orcs > units > 1: the key \"hp\" is missing"},
        {R"({"units": [{"hp": 1.5}]})", "orcs > units > 1 > hp: a whole number is expected"},
        {R"({"units": [{"hp": 1, "hq": 2}]})", "orcs > units > 1: the key \"hq\" is unknown"},
        {R"({"units": {}})", "orcs > units: a list is expected"},
        {R"({"units": [)", "orcs: "},
    };
    for (const auto& [text, message] : cases) {
        const auto read = [text = text] {
            for (const Record& unit : Record::parse(text, "orcs")["units"].items()) {
                static_cast<void>(unit.get<int>("hp"));
                // A key is known once it has been read, so this comes after the get().
                unit.expectNoMoreKeys();
            }
        };
        EXPECT_THAT(read, testing::ThrowsMessage<DataError>(testing::StartsWith(message)));
    }
    // 4294967297 is 2^32 + 1, which would become 1 if it were cut down to 32 bits.
    for (const char* list : {"[1.5]", "[4294967297]"})
        EXPECT_THROW(Record::parse(list).as<std::vector<int>>(), DataError) << list;
    const std::string deeplyNested = std::string(1000, '[') + std::string(1000, ']');
    EXPECT_THROW(Record::parse(deeplyNested), DataError);
}

}  // namespace
}  // namespace ravel
