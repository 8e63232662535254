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
    waiting_ = std::move(text);
    changed_.notify_all();
}

void SaveWriter::wait() {
    std::unique_lock lock(mutex_);
    if (!waiting_ && !isWriting_) waiting_.swap(failed_);
    changed_.notify_all();
    changed_.wait(lock, [this] { return !waiting_ && !isWriting_; });
}

std::vector<SaveWriter::Result> SaveWriter::takeResults() {
    const std::lock_guard lock(mutex_);
    return std::exchange(results_, {});
}

bool SaveWriter::isAtRest() {
    const std::lock_guard lock(mutex_);
    return !waiting_ && !isWriting_ && results_.empty();
}

void SaveWriter::run() {
    std::unique_lock lock(mutex_);
    while (true) {
        changed_.wait(lock, [this] { return waiting_ || isEnding_; });
        if (!waiting_) return;
        std::string text = *std::exchange(waiting_, std::nullopt);
        failed_.reset();
        isWriting_ = true;

        lock.unlock();
        Result result{paths_[0], writeFile(paths_[0], text)};
        lock.lock();

        if (result.failure) {
            failed_ = std::move(text);
        } else {
            std::swap(paths_[0], paths_[1]);
        }
        results_.push_back(std::move(result));
        isWriting_ = false;
        changed_.notify_all();
    }
}

}  // namespace ravel
