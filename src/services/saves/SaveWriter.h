// Writes the two files of the save by turns, on a thread of its own, so that no frame waits for the
// disk. A file that could not be written stays the next one: the other holds the last good save.
// LoadSave owns it, and only the game's thread calls it.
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
    /// Finishes what it was given.
    ~SaveWriter();

    /// Takes the place of a text that isn't written yet, since each text is the whole save.
    void write(std::string text);
    /// Until all is written or has failed. A text that failed before is given another try.
    void wait();

    struct Result {
        std::string path;
        std::optional<std::string> failure;
    };
    /// Of the writes that have ended since the last call, in order.
    std::vector<Result> takeResults();
    /// Whether all that it was given has ended, and all results were taken.
    bool isAtRest();

private:
    void run();

    std::array<std::string, 2> paths_;  // the thread's alone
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
