// Introduces new types of enemies: a button slides in before they come, and opens a page about them
// while the battle is paused. Each type is introduced once per save. The battle's screen owns this
// object.
#pragma once

#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

class GameEngine;

class HelpShowIcon {
public:
    /// Call this when a type of enemy is about to come. The battle may still be under construction.
    void showHelp(GameEngine& battle, int type);

private:
    void showButton(GameEngine& battle);
    void openPage(GameEngine& battle);

    std::vector<int> waiting_;
    Ref<Node> button_;
    Token pause_;  // held while a page is open
};

/// The page about one type of enemy.
class NewEnemyMenu final : public Window {
public:
    NewEnemyMenu(Game& game, int type, bool hasNext);

    /// Emitted when the player asks for the next page, just before this one closes.
    Signal<> nextWanted;

private:
    Ref<BtnNew> addAnswer(float x, const Caption& caption, Callback onTap);

    SmallHelpManager tips_;
};

}  // namespace ravel
