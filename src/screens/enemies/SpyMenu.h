// The scout's report before a battle: coins, lives, waves, places for towers, and the enemies.
// Enemies that the player has met open the guide when tapped; the others are grey.
#pragma once

#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {

struct BattlePlan;
struct WaveGroup;

class SpyMenu final : public Window {
public:
    SpyMenu(Game& game, const BattlePlan& battle);

private:
    void addHeading(float y, const std::string& textKey);
    void addLevelInfo(const BattlePlan& battle);
    void addLevelUnits(const BattlePlan& battle);
    void addUnit(Vec2 feet, WaveGroup enemy);
    void onClose() override;

    const Ref<Group> report_;
    SmallHelpManager tips_;
};

}  // namespace ravel
