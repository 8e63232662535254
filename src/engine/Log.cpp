/*
 * Sends log texts to the sinks in the order in which they were added, and turns caught exceptions
 * into errors.
 */
#include "engine/Log.h"

namespace ravel {

void Log::warning(const std::string& text) {
    // `insert` reports false for a text already logged.
    if (warnings_.insert(text).second) write(Level::Warning, text);
}

void Log::error(const std::string& text) {
    ++errorCount_;
    write(Level::Error, text);
}

void Log::write(Level level, const std::string& text) {
    for (const Sink& sink : sinks_) sink(level, text);
}

void Log::caught(std::string_view door, const std::exception& problem) {
    const std::string text = "Uncaught in a " + std::string(door) + ": " + problem.what();
    error(text);
    if (onCaught) onCaught(text);
}

}  // namespace ravel
