// Four buttons, in two rows around the group's origin, that save a tester hours of play. The
// settings show them only in a test build. The two buttons that replace the game ask first.
#pragma once

#include "ui/Dialogs.h"

namespace ravel {

/// The question to ask before a tester changes the player's game. `warning` is the key of the text
/// that says what will happen.
Question askDeveloper(const Game& game, std::string_view warning = "pause_menu_cheat_description");

/// Called at a tap on a place that the player can't use now. In a test build, asks the tester
/// whether to reset it, and calls `reset` if he agrees.
void offerTesterReset(Game& game, Scope& place, Callback reset);

class TesterTools final : public Group {
public:
    static constexpr float HEIGHT = 170;

    explicit TesterTools(Window& window);

private:
    Ref<BtnNew> addButton(Vec2 place, Caption caption, Callback action);
    void askToReplaceGame(std::string_view warning, void (*replace)(Game&));
    void saveToServer();

    Window& window_;
    Ref<BtnNew> saveButton_;
};

}  // namespace ravel
