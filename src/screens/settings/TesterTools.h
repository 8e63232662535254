// Four buttons, in two rows around its origin, that spare a tester hours of play. The settings show
// them in a test build only. The two that replace the game ask first.
#pragma once

#include "ui/Window.h"

namespace ravel {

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
