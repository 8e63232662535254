#include <SDL.h>

#include <iostream>

#include "app/Play.h"

int main(int count, char** arguments) {
    using namespace ravel;
    const auto work = [&] {
        const Options options = Options::parse({arguments + 1, arguments + count});
        options.isHelp ? void(std::cout << Options::usage()) : play(options);
        return EXIT_SUCCESS;
    };
    return runProgram(work, Options::usage());
}
