// All enemies that the player has met, by their kinds: they run in a strip, and a tap on one tells
// who it is and what it can do.
#pragma once

#include "ui/Button.h"
#include "ui/Scroller.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class GuideMenu final : public Window {
public:
    /// Opens on that type of enemy, or else on the last one in the list.
    explicit GuideMenu(Game& game, std::optional<int> type = std::nullopt);

    /// The battle has introduced it.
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
