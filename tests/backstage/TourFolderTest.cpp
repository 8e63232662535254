/*
 * Plays several tours into one folder beside files of the user, and checks that a new tour clears
 * away what the last one added and nothing else, even if the list of its files is forged.
 */
#include <gtest/gtest.h>

#include "backstage/tour/TourFolder.h"
#include "support/Folders.h"

namespace ravel {
namespace {

TEST(TourFolder, ANewTourRemovesOnlyTheFilesOfTheLastOne) {
    const TempFolder temp;
    const std::string path = temp.path + "/comics";
    const std::vector<std::string> usersFiles{path + "/photo.png", path + "/01-mine.png",
                                              path + "/holidays/1.png", temp.path + "/letter"};
    for (const std::string& file : usersFiles) ASSERT_FALSE(writeFile(file, "dear"));
    const auto play = [&path](const std::string& picture) {
        const TourFolder folder(path);
        EXPECT_FALSE(writeFile(folder.add("documents") + "/caches/save", "."));
        EXPECT_FALSE(writeFile(folder.add(picture), "."));
    };

    play("01-logo.png");
    // A tour must refuse to write over a picture that it didn't make.
    EXPECT_THROW(play("01-mine.png"), std::runtime_error);
    play("02-map.png");
    EXPECT_EQ(listFiles(path, ".png"), (std::vector<std::string>{"01-mine", "02-map", "photo"}));

    // The forged lines point outside the folder, at the folder itself and, by a full path, at a
    // file of the user.
    ASSERT_FALSE(writeFile(path + "/.tour", "../letter\n..\n.\n\n" + usersFiles.back() + "\n"));
    const TourFolder folderWithForgedList(path);
    for (const std::string& file : usersFiles) EXPECT_EQ(readFile(file), "dear") << file;
}

}  // namespace
}  // namespace ravel
