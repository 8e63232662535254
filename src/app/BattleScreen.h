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
    void pause();
    void addTesterTools(PauseMenu& menu);
    BattleMusic music() const override;
    void showPauseMenu(GameEngine& battle, const Token& pause) override;
    Callback settleResult(GameEngine& battle, const BattleResult& result) override;
    void showGemShop(GameEngine& battle, const Callback& closed) override;
    void showWasted(GameEngine& battle, const Callback& done) override;
    std::optional<BattleStory> story(GameEngine& battle) override;
    void showUnitHelp(GameEngine& battle, int type) override;
    void showUpgradeHelp(GameEngine& battle, Node& icon) override;
    void startOffers(GameEngine& battle) override;

    StateSaver snapshots_{battle};
    Token hidden_;
    bool hasTurnedAway_ = false;  // behind the curtain
};

}  // namespace ravel
