// The game in its window: what a program does once it has read its options.
#pragma once

#include "app/Options.h"
#include "model/Game.h"

namespace ravel {

class Display;

/// What the machine gives a game that is shown on `display`, without sound, network and device.
Platform platformOf(const Options& options, const Display& display);

/// Until the player leaves. `screen` and `addMore` are those of the Application.
void play(const Options& options, const std::string& screen = {}, void (*addMore)(Game&) = nullptr,
          const Providers& providers = {});

/// Runs a program, whose `work` gets the words that follow its name. `--help` tells how to call it.
/// What goes wrong, it tells the user in a sentence, and how to call it if that is what was wrong.
/// Answers its status, which is that of `work` if all went well.
int runProgram(std::span<char* const> words, const std::string& usage,
               const std::function<int(std::span<char* const>)>& work);

}  // namespace ravel
