/*
 * Parses the command line into options and plays the game with them, inside runProgram.
 */
#include <SDL.h>

#include "app/Play.h"

int main(int count, char** words) {
    using namespace ravel;
    const auto work = [](std::span<char* const> arguments) {
        play(Options::parse(arguments));
        return EXIT_SUCCESS;
    };
    return runProgram({words, words + count}, Options::usage(), work);
}
