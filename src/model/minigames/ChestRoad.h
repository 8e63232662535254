// The Chest Road: now and then it opens for an hour. A spin of the Lucky Wheel pays steps along it,
// and who reaches a chest has won what is in it. The game owns its record, which is part of the
// save; nothing in the game opens it.
//
// A spin is settled and saved before the wheel turns: its price, the steps, and the cards of all
// chests that they reach. The screens only play it.
#pragma once

#include <optional>

#include "engine/Geometry.h"
#include "model/cards/Prizes.h"
#include "services/state/Calendar.h"

namespace ravel {

class Game;
class GameData;
class LoadSave;
class Notifications;

struct StepWheel {
    int SPIN_COST = 0;          ///< gems; a multiplied spin costs as many times that
    std::vector<int> segments;  ///< clockwise
    std::vector<int> multipliers;
};

struct RoadChest {
    std::string figure;
    int steps;  ///< from the beginning of the road
    Vec2 position;
    PrizeChest contents;
};

class ChestRoad {
public:
    /// Throws DataError.
    ChestRoad(const std::string& dataFolder, const CardTypes& cardTypes, LoadSave& saves,
              GameData& data);

    StepWheel wheel;
    std::vector<RoadChest> chests;  ///< from the first to the one at the end
    Vec2 size;  ///< of the picture, from whose upper left corner all is measured

    int length() const { return chests.back().steps; }
    /// Where one stands after that number of steps; beyond the end, at the end.
    Vec2 placeOf(int steps) const;

    /// Steps walked in this opening. The last spin may lead beyond the end.
    int position() const { return record_ ? record_->position : 0; }
    void walk(int steps);
    /// Back to the start of the road.
    void resetData();

    /// Opens and closes the road when it is time, and answers the end of the opening that runs, if
    /// one does. Called whenever the map is shown.
    std::optional<Seconds> check(Notifications& notifications);

private:
    struct Stored {
        Seconds time = 0;  ///< the end of this opening, or the beginning of the next
        bool isShowed = false;
        int position = 0;
    };

    GameData& data_;
    std::vector<Vec2> points_;
    Seconds closedTime_, openTime_, firstTime_;
    std::optional<Stored> record_;
};

struct WheelSpin {
    int segment = 0;  ///< where the wheel will stop, from 0
    int value = 0;    ///< that segment's steps
    int steps = 0;    ///< the same, multiplied
    /// What the chests held that were reached, by their places in `ChestRoad::chests`.
    std::map<int, std::vector<CardRecord>> won{};
};

/// Of a spin: the first one of an opening is free.
int spinPrice(const Game& game, int multiplier);
/// Draws and grants it. The caller takes the price in the same save.
WheelSpin spinWheel(Game& game, int multiplier);

}  // namespace ravel
