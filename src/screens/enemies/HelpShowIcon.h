// Introduces enemies whom the player has never met: a button slides in when they are about to come,
// and the battle stands while he reads who they are. Each is introduced once in the life of a save.
// The battle's screen owns it.
#pragma once

#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class GameEngine;

class HelpShowIcon {
public:
    /// Such an enemy is about to come. The battle may still be in the making.
    void showHelp(GameEngine& battle, int type);

private:
    void showButton(GameEngine& battle);
    void openPage(GameEngine& battle);

    std::vector<int> waiting_;
    Ref<Node> button_;
    Token pause_;  // while a page is open
};

/// One enemy's page.
class NewEnemyMenu final : public Window {
public:
    NewEnemyMenu(Game& game, int type, bool hasNext);

    /// The player wants the next one, and this closes.
    Signal<> nextWanted;

private:
    Ref<BtnNew> addAnswer(float x, const Caption& caption, Callback onTap);

    SmallHelpManager tips_;
};

}  // namespace ravel
