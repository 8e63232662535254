/*
 * Checks unzip() with archives from the test folder: a good one must give the expected files,
 * while one with bad names or damaged bytes must give an error and write nothing. Damaged copies
 * are made from the good archive in memory and saved beside the target folder.
 */
#include <gmock/gmock.h>

#include "engine/Zip.h"
#include "support/Folders.h"

namespace ravel {
namespace {

using testing::HasSubstr;
using testing::Optional;

std::string archive(const std::string& name) {
    return shippedFolders().data + "/../tests/engine/archives/" + name;
}

TEST(Zip, UnpacksStoredAndDeflatedFiles) {
    const TempFolder folder;
    ASSERT_EQ(unzip(archive("good.zip"), folder.path), std::nullopt);
    std::string orcs;
    while (orcs.size() < 2000) orcs += "orc ";
    EXPECT_EQ(readFile(folder.path + "/plain.txt"), "as it is");
    EXPECT_EQ(readFile(folder.path + "/texts/long.txt"), orcs);
    EXPECT_EQ(readFile(folder.path + "/empty.txt"), "");
}

TEST(Zip, RefusesNamesThatLeadOutOfTheFolder) {
    const TempFolder folder;
    for (const char* name : {"climbing.zip", "absolute.zip"}) {
        // Asks for the reason as well, since an archive that couldn't be opened would also give an
        // error.
        EXPECT_THAT(unzip(archive(name), folder.path + "/content"),
                    Optional(HasSubstr("out of its folder")));
    }
    EXPECT_TRUE(listFiles(folder.path, "").empty());
}

TEST(Zip, WritesNothingOfADamagedArchive) {
    const TempFolder folder;
    const std::string whole = *readFile(archive("good.zip"));
    std::string flipped = whole;
    flipped[whole.find("long.txt") + 12] ^= 1;
    for (const std::string& bytes :
         {flipped, whole.substr(0, 200), whole.substr(9), std::string()}) {
        // Without the saved file, unzip() could fail for the wrong reason and the test would still
        // pass.
        ASSERT_EQ(writeFile(folder.path + "/bad.zip", bytes), std::nullopt);
        EXPECT_NE(unzip(folder.path + "/bad.zip", folder.path + "/content"), std::nullopt);
        EXPECT_FALSE(fileExists(folder.path + "/content"));
    }
}

}  // namespace
}  // namespace ravel
