// The Chest Road leads from the meadows to the snow, with a chest every few steps. The Lucky Wheel
// decides how many steps the player walks. The prizes in the chests that he reaches are granted
// with the spin; tapping a chest only opens it and shows them.
#pragma once

#include "animation/BoneSprite.h"
#include "model/minigames/ChestRoad.h"
#include "ui/AnimTextField.h"
#include "ui/Room.h"
#include "ui/Scroller.h"

namespace ravel {

class DayGameMenu final : public Room {
public:
    /// `end` is the time at which the road closes.
    DayGameMenu(Game& game, Seconds end);

    /// Opens or closes the road when that is due, and shows its sign on the map while it is open.
    /// Nothing in the game calls this.
    static void check(Game& game);

private:
    struct Chest {
        Ref<Group> view;
        Ref<BoneSprite> figure;
        Ref<Group> badge{};
        Ref<NumberText> steps{};
        bool isReached = false;
        Handle tap{};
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
    /// The chests and the player's mark, placed in the units of `RoadChest::position`.
    Ref<Group> land_;
    std::vector<Chest> chests_;
    /// Contents of the chests that the player has reached but not opened, by the chest's index.
    std::map<int, std::vector<CardRecord>> unopenedPrizes_;
    int runningCountdowns_ = 0;
    Ref<Node> mark_;
    Ref<BtnNew> start_;
};

}  // namespace ravel
