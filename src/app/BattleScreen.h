// The screen MENU_COMIX_GAME: plays the game's `nextBattle`, and is its host, so it is where the
// battle meets the windows and models that it must not know itself.
#pragma once

#include "battle/GameEngine.h"
#include "battle/StateSaver.h"
#include "screens/enemies/HelpShowIcon.h"
#include "ui/Screen.h"

namespace ravel {

class PauseMenu;

class BattleScreen final : public Screen, private BattleHost {
    HelpShowIcon newEnemies_;  // `battle` asks for it while it is being made

public:
    BattleScreen(Game& game, Group& parent);

    /// The battle stands while the curtain is in the way.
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
    bool isPauseMenuDue_ = false;  // behind the curtain
};

}  // namespace ravel
