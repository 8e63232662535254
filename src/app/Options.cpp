/*
 * Reads the words of the command line once from left to right into an `Options`, which keeps its
 * defaults for whatever isn't mentioned. If an option is repeated, the last value counts. A word
 * that can't be used ends the parsing with an exception whose text is written for the user.
 */
#include "app/Options.h"

#include <charconv>
#include <stdexcept>

namespace ravel {
namespace {

template <class Number>
Number numberIn(std::string_view text) {
    // `from_chars` stops at the first character that doesn't fit, so the end must be compared as
    // well: "12a" yields 12 but stops before the "a", and is refused. Empty text and numbers too
    // large for the type are refused by the error code.
    Number number{};
    const auto [end, problem] = std::from_chars(text.begin(), text.end(), number);
    if (problem != std::errc() || end != text.end()) {
        throw std::invalid_argument("\"" + std::string(text) + "\" is no whole number");
    }
    return number;
}

// Only the first "x" divides the text, so "800x600x2" fails at "600x2". The limits don't depend on
// the orientation: 768x1366 passes with 768 as the shorter and 1366 as the longer side.
void readSize(Options& options, std::string_view size) {
    const std::size_t cross = size.find('x');
    if (cross == std::string_view::npos)
        throw std::invalid_argument("a size is written as 1366x768");
    options.width = numberIn<int>(size.substr(0, cross));
    options.height = numberIn<int>(size.substr(cross + 1));
    const int shorterSide = std::min(options.width, options.height);
    const int longerSide = std::max(options.width, options.height);
    if (shorterSide < 100 || longerSide > 8192)
        throw std::invalid_argument("each side must have 100 to 8192 pixels");
}

}  // namespace

const char* Options::usage() {
    return R"(ravelmoor [options]
  --size WxH       size of the window in pixels; default 1366x768. On a smaller screen, the window
                   fills the screen
  --documents DIR  folder for the saves; default ~/.local/share/ravelmoor. Only one running game can
                   use a folder
  --seed N         the same number gives the same random numbers
  --level NAME     starts directly in this level of the map, or in this battle of data/levels/
  --offscreen      no window and no sound
  --test           adds tools for testers; a tap on the top left corner opens the log
)";
}

Options Options::parse(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string name = arguments[i];
        // Moves the loop's own index, so that the value isn't read as an option afterwards.
        const auto takeValue = [&]() -> std::string {
            ++i;
            if (i == arguments.size()) throw std::invalid_argument(name + " needs a value");
            return arguments[i];
        };
        if (name == "--size") {
            readSize(options, takeValue());
        } else if (name == "--documents") {
            options.documents = takeValue();
        } else if (name == "--seed") {
            options.seed = numberIn<std::uint64_t>(takeValue());
        } else if (name == "--level") {
            options.level = takeValue();
        } else if (name == "--offscreen") {
            options.isOffscreen = true;
        } else if (name == "--test") {
            options.isTest = true;
        } else {
            throw std::invalid_argument("there is no option " + name);
        }
    }
    return options;
}

}  // namespace ravel
