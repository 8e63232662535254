/*
 * Unpacks archives into a folder inside a temporary one and checks the files that result. Sound
 * archives must add to the folder or replace files in it, while a faulty one must leave no trace.
 * Simple archives are built in memory by archiveOf(), and those that need compression come from
 * the test folder. The archive is saved beside the target folder, so that the folder's existence
 * alone tells whether anything was written.
 */
#include <gtest/gtest.h>

#include "engine/Unzip.h"
#include "support/Archive.h"
#include "support/Folders.h"

namespace ravel {
namespace {

/// Reads an archive that an ordinary zip program has made, with compressed files.
std::string testArchive(const std::string& name) {
    return *readFile(shippedFolders().data + "/../tests/engine/archives/" + name);
}

struct Unzip : testing::Test {
    /// Returns the error, or nothing if the archive was unpacked.
    std::optional<std::string> unpack(std::string_view archive) {
        EXPECT_FALSE(writeFile(folder.path + "/a.zip", archive));
        return unzip(folder.path + "/a.zip", content);
    }
    const TempFolder folder;
    const std::string content = folder.path + "/content";
};

TEST_F(Unzip, CreatesFoldersAndReplacesOldFiles) {
    EXPECT_EQ(unpack(archiveOf({{"a.txt", "old"}, {"deep/b.txt", "b"}})), std::nullopt);
    // The second archive doesn't mention deep/b.txt, which must survive it. A name that ends in a
    // slash stands for a folder.
    EXPECT_EQ(unpack(archiveOf({{"a.txt", "new"}, {"empty/", ""}})), std::nullopt);
    EXPECT_EQ(readFile(content + "/a.txt"), "new");
    EXPECT_EQ(readFile(content + "/deep/b.txt"), "b");
}

TEST_F(Unzip, UnpacksStoredAndDeflatedFiles) {
    std::string orcs;
    while (orcs.size() < 2000) orcs += "orc ";
    ASSERT_EQ(unpack(testArchive("good.zip")), std::nullopt);
    EXPECT_EQ(readFile(content + "/plain.txt"), "as it is");
    EXPECT_EQ(readFile(content + "/texts/long.txt"), orcs);
    EXPECT_EQ(readFile(content + "/empty.txt"), "");
}

TEST_F(Unzip, WritesNothingIfAnyPartOfTheArchiveIsWrong) {
    const std::string whole = archiveOf({{"a.txt", "good"}, {"b.txt", "good"}});
    std::string damaged = whole;
    // The last "good" is the content of b.txt. As "food" it no longer matches its checksum, and
    // a.txt, though intact, must not be written either.
    damaged[whole.rfind("good")] = 'f';
    std::string flipped = testArchive("good.zip");
    constexpr std::size_t INTO_ITS_DATA = 12;
    // The first match is the name in front of the file's data, not the one in the directory at the
    // archive's end. The name has 8 bytes, so 12 leads 4 bytes past it.
    flipped[flipped.find("long.txt") + INTO_ITS_DATA] ^= 1;
    // The names with "evil" aim at the folder above the target, where the loop looks for the file.
    // 0120777 is the Unix mode of a symbolic link, and "a//b.txt" is the same file as "a/b.txt"
    // under another spelling.
    const std::string cases[]{"",
                              "no archive",
                              whole.substr(0, whole.size() / 2),
                              whole.substr(10),
                              damaged,
                              flipped,
                              testArchive("climbing.zip"),
                              testArchive("absolute.zip"),
                              archiveOf({{"a.txt", "good"}, {"../evil", "x"}}),
                              archiveOf({{"a.txt", "good"}, {"deep/../../evil", "x"}}),
                              archiveOf({{"a.txt", "good"}, {folder.path + "/evil", "x"}}),
                              archiveOf({{"a.txt", "good"}, {"..\\evil", "x"}}),
                              archiveOf({{"a.txt", "good"}, {"link", "/etc", 0120777}}),
                              testArchive("huge.zip"),
                              archiveOf({{"a/b.txt", "good"}, {"c", "x"}, {"a//b.txt", "good"}})};
    for (const std::string& archive : cases) {
        const bool hasFailed = unpack(archive).has_value();
        EXPECT_TRUE(hasFailed) << "case " << &archive - cases;
        EXPECT_FALSE(fileExists(content));
        EXPECT_FALSE(fileExists(folder.path + "/evil"));
        // A half-finished folder beside the target would count as a trace too.
        EXPECT_FALSE(fileExists(content + ".new"));
    }
}

}  // namespace
}  // namespace ravel
