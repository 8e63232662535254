#include <gmock/gmock.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "engine/Files.h"
#include "support/Folders.h"

namespace {

/// All paths for which fsync was called, in order.
std::vector<std::string> syncedPaths;

}  // namespace

/// Replaces the system's fsync in this program, to record its calls.
extern "C" int fsync(int file) {
    syncedPaths.push_back(std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file)));
    return static_cast<int>(syscall(SYS_fsync, file));
}

namespace ravel {
namespace {

TEST(Files, AWrittenFileAndItsNameSurviveAPowerCut) {
    const TempFolder folder;
    const std::string path = folder.path + "/save";
    syncedPaths.clear();
    ASSERT_FALSE(writeFile(path, "text"));
    EXPECT_THAT(syncedPaths, testing::ElementsAre(path + std::string(DRAFT), folder.path));
}

}  // namespace
}  // namespace ravel
