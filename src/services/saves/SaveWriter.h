// Writes the two files of the save by turns, on its own thread, so that no frame waits for the
// disk. If a write fails, the next one goes to the same file, since the other contains the last
// good save. LoadSave owns this object, and only the game's thread may call it.
#pragma once

#include <array>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace ravel {

class SaveWriter {
public:
    /// The first write goes to the first path.
    explicit SaveWriter(std::array<std::string, 2> paths);
    /// Waits until everything is written.
    ~SaveWriter();

    /// Replaces a text that isn't written yet, since each text is the whole save.
    void write(std::string text);
    /// Waits until everything is written or has failed. If the last text has failed, it is first
    /// tried again.
    void wait();

    struct Result {
        std::string path;
        std::optional<std::string> failure;
    };
    /// Returns the results of all writes that have ended since the last call, oldest first.
    std::vector<Result> takeResults();
    /// True if all writes have ended and `takeResults` has returned all results.
    bool isAtRest();

private:
    void run();

    std::array<std::string, 2> paths_;  // only the thread uses them
    std::mutex mutex_;
    std::condition_variable changed_;
    std::optional<std::string> waitingText_;
    std::optional<std::string> failedText_;
    std::vector<Result> results_;
    bool isWriting_ = false;
    bool isEnding_ = false;
    std::thread thread_;
};

}  // namespace ravel
