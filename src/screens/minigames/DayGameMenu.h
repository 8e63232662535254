// The Chest Road: from the meadows at its foot to the snow, with a chest at every few steps. The
// wheel says how far the player walks. What the chests held that he reaches was granted with the
// spin; a tap opens them and shows it.
#pragma once

#include "animation/BoneSprite.h"
#include "model/minigames/ChestRoad.h"
#include "ui/AnimTextField.h"
#include "ui/Room.h"
#include "ui/Scroller.h"

namespace ravel {

class DayGameMenu final : public Room {
public:
    /// `end`: when the road closes.
    DayGameMenu(Game& game, Seconds end);

    /// Opens and closes the road as time goes by, and puts its sign on the map while it is open.
    /// Nothing in the game calls it.
    static void check(Game& game);

private:
    struct Chest {
        Ref<Group> view;
        Ref<BoneSprite> figure;
        Ref<Group> badge{};
        Ref<NumberText> steps{};
        bool isOpen = false;
        Handle info{};
    };

    void addRoad();
    void addChest(const RoadChest& data);
    void addMark();
    void offerSpin();
    void walk(const WheelSpin& spin);
    Task countDown(std::size_t index, int steps, int spunSteps);
    void reachChest(std::size_t index);
    void openChest(std::size_t index);
    void endWalkIfDone();

    Seconds end_;
    Ref<Scroller> road_;
    Ref<Group> land_;  ///< what stands on it, in the units of the chests' places
    std::vector<Chest> chests_;
    std::map<int, std::vector<CardRecord>> unopenedPrizes_;  ///< not shown yet
    int runningCountdowns_ = 0;
    Ref<Node> mark_;
    Ref<BtnNew> start_;
};

}  // namespace ravel
