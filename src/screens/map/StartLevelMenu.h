// The window that a level of the map opens. It shows the field and the prizes for the first win of
// each star and each harder mode, and starts the battle.
#pragma once

#include "screens/map/StartBattleMenu.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

class StartLevelMenu final : public StartBattleMenu {
public:
    StartLevelMenu(Game& game, const NodeData& level);

private:
    const std::vector<node::Level::Mode>& mods() const;
    void addChoice(Rect box);
    void addStars();
    void addMode(int mod);
    void addPrizes(Vec2 position, const Prizes& prizes, bool isWon);
    void select(int choice);
    void addRules(const std::string& battle);
    void start();
    void askToWinAll();
    void onClose() override;

    bool hasAllStars() const { return progress_ == 3; }
    bool isModeOpen(int mod) const { return hasAllStars() && mod <= mod_ + 1; }

    int progress_ = 0;
    int mod_ = 0;
    int selected_ = 0;
    /// They mark the chosen battle: one for the plain battle, then one for each mode.
    std::vector<Ref<Node>> glows_;
    Ref<Text> description_;
    Ref<Group> rules_;
    SmallHelpManager tips_;
};

}  // namespace ravel
