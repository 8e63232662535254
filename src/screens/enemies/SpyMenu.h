// The scout's report on a battle that is about to begin: coins, lives, waves, places for towers,
// and who is coming. Enemies that the player has met lead to the guide; the others are grey.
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
