// The screen MENU_COMIX_GAME, which plays the battle `Game::nextBattle`. It opens the windows and
// uses the models that the battle asks for but doesn't know itself.
#pragma once

#include "battle/GameEngine.h"
#include "battle/StateSaver.h"
#include "screens/enemies/HelpShowIcon.h"
#include "ui/Screen.h"

namespace ravel {

class PauseMenu;

class BattleScreen final : public Screen, private BattleHost {
    HelpShowIcon newEnemies_;  // first, since the constructor of `battle` uses it

public:
    BattleScreen(Game& game, Group& parent);

    /// The battle is paused until the curtain has opened.
    void onCurtain(Curtain curtain) override;

    GameEngine battle;

private:
    void pauseForAbsence();
    void addTesterTools(PauseMenu& menu);
    BattleMusic music() const override;
    void showPauseMenu(const Token& pause) override;
    Callback settleResult(const BattleResult& result) override;
    void showGemShop(const Callback& closed) override;
    void showWasted(const Callback& done) override;
    std::optional<BattleStory> story() override;
    void showUnitHelp(int type) override;
    void showUpgradeHelp(Node& icon) override;
    void startOffers() override;

    StateSaver snapshots_{battle};
    Token pauseBehindCurtain_;
    bool isPauseMenuDue_ = false;  // it opens when the curtain has opened
};

}  // namespace ravel
