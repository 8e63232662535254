/*
 * Hands whole saves from the caller to a thread that writes them, with one mutex guarding the
 * texts, the flags and the results. A single condition variable serves both directions: the caller
 * announces a new text or the end, and the thread announces that a write has ended. The thread
 * swaps the paths only after a success.
 */
#include "services/saves/SaveWriter.h"

#include <utility>

#include "engine/Files.h"

namespace ravel {

SaveWriter::SaveWriter(std::array<std::string, 2> paths)
    : paths_(std::move(paths)), thread_([this] { run(); }) {}

SaveWriter::~SaveWriter() {
    {
        const std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    changed_.notify_all();
    thread_.join();
}

void SaveWriter::write(std::string text) {
    const std::lock_guard lock(mutex_);
    waitingText_ = std::move(text);
    changed_.notify_all();
}

void SaveWriter::wait() {
    std::unique_lock lock(mutex_);
    const bool isIdle = !waitingText_ && !isWriting_;
    // Only an idle writer gets the failed text back, since a newer text would make it obsolete.
    if (isIdle) waitingText_.swap(failedText_);
    changed_.notify_all();
    changed_.wait(lock, [this] { return !waitingText_ && !isWriting_; });
}

std::vector<SaveWriter::Result> SaveWriter::takeResults() {
    const std::lock_guard lock(mutex_);
    return std::exchange(results_, {});
}

bool SaveWriter::isAtRest() {
    const std::lock_guard lock(mutex_);
    return !waitingText_ && !isWriting_ && results_.empty();
}

void SaveWriter::run() {
    std::unique_lock lock(mutex_);
    while (true) {
        changed_.wait(lock, [this] { return waitingText_ || isEnding_; });
        if (!waitingText_) return;
        std::string text = std::move(*waitingText_);
        waitingText_.reset();
        failedText_.reset();
        isWriting_ = true;

        // Writes without the lock, so `write` needn't wait for the disk; `isWriting_` shows that
        // work is still going on.
        lock.unlock();
        const std::string& path = paths_[0];
        Result result{path, writeFile(path, text)};
        lock.lock();

        if (result.failure) {
            failedText_ = std::move(text);
        } else {
            std::swap(paths_[0], paths_[1]);
        }
        results_.push_back(std::move(result));
        isWriting_ = false;
        changed_.notify_all();
    }
}

}  // namespace ravel
