// Runs the game in its window, after a program has read its options.
#pragma once

#include "app/Options.h"
#include "model/Game.h"

namespace ravel {

class Display;

/// Returns the platform for a game that is shown on `display`, but without sound, network and
/// device.
Platform platformOf(const Options& options, const Display& display);

/// Plays until the player leaves the game. `screen` is the first screen, and `addMore` can register
/// more of them.
void play(const Options& options, const std::string& screen = {}, void (*addMore)(Game&) = nullptr,
          const Providers& providers = {});

/// Runs a program and returns its exit status. `work` gets the words after the program's name. With
/// `--help`, only `usage` is printed. Errors are printed for the user, together with `usage` if the
/// options were wrong.
int runProgram(std::span<char* const> words, const std::string& usage,
               const std::function<int(std::span<char* const>)>& work);

}  // namespace ravel
