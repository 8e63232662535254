// Four buttons, in two rows around its origin, that spare a tester hours of play. The settings show
// them in a test build only. The two that replace the game ask first.
#pragma once

#include "ui/Dialogs.h"

namespace ravel {

/// Comes before whatever changes a player's game. `warning` is the key of what will happen.
Question askDeveloper(const Game& game, std::string_view warning = "pause_menu_cheat_description");

/// For a tap on a place where the player has to wait: asks, in a test build only, whether it may
/// begin anew at once.
void offerReset(Game& game, Scope& place, Callback reset);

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
