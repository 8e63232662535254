// The guide shows the enemies that the player has met, running in a strip, with a tab for each
// kind. A tap on an enemy shows its name and abilities.
#pragma once

#include "ui/Button.h"
#include "ui/Scroller.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class GuideMenu final : public Window {
public:
    /// Opens the guide at the enemy `type`, or by default at the last enemy in the list.
    explicit GuideMenu(Game& game, std::optional<int> type = std::nullopt);

    /// True if a battle has introduced the enemy `type` to the player.
    static bool isMet(const Game& game, int type);

private:
    struct Tab {
        std::vector<int> enemys;
        Ref<Button> button;
    };

    void addTabs(std::vector<std::pair<std::string, std::vector<int>>> kinds);
    void showTab(std::size_t index);
    Task addFigures(std::vector<int> enemys);
    void select(int type);

    std::vector<Tab> tabs_;
    Ref<Scroller> strip_;
    Ref<Group> row_;
    Ref<Node> groundLight_;
    Ref<Group> info_;
    SmallHelpManager tips_;
    Handle adding_;
};

}  // namespace ravel
