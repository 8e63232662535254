// The Chest Road, a small game that opens for an hour now and then. A spin of the Lucky Wheel moves
// the player along a road, and he wins each chest that he reaches. The game owns this object, which
// is part of the save. No screen of the game opens it yet.
//
// The price of a spin, its steps and the cards in all chests on the way are saved before the wheel
// turns. The screens only show this result.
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
    int SPIN_COST = 0;          ///< gems, times the multiplier of the spin
    std::vector<int> segments;  ///< how many steps each gives, clockwise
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
    /// Reads the wheel, the road and its chests. Throws DataError if the data contains a mistake.
    ChestRoad(const std::string& dataFolder, const CardTypes& cardTypes, LoadSave& saves,
              GameData& data);

    StepWheel wheel;
    std::vector<RoadChest> chests;  ///< in the order in which they stand on the road
    /// Size of the picture's middle part, which fits on every screen. Positions are measured from
    /// its upper left corner.
    Vec2 size;

    int length() const { return chests.back().steps; }
    /// Returns the position that is this many steps from the beginning of the road. If the road is
    /// shorter, returns its end.
    Vec2 placeOf(int steps) const;

    /// How many steps the player has walked since the road has opened. The last spin may lead
    /// beyond the end.
    int position() const { return record_ ? record_->position : 0; }
    void walk(int steps);
    /// Moves the player back to the start of the road.
    void resetData();

    /// Opens or closes the road if it is time. Returns when the road will close, or nothing if it
    /// is closed. To be called whenever the map is shown.
    std::optional<Seconds> check(Notifications& notifications);

private:
    struct Stored {
        Seconds time = 0;  ///< when the road closes, or opens if it is closed
        bool isShowed = false;
        int position = 0;
    };

    GameData& data_;
    std::vector<Vec2> points_;
    Seconds closedTime_, openTime_, firstTime_;
    std::optional<Stored> record_;
};

struct WheelSpin {
    int segment = 0;  ///< the index of the segment where the wheel stops
    int value = 0;    ///< the steps on that segment
    int steps = 0;    ///< `value` times the multiplier
    /// The cards in the chests that were reached. The keys are the indices of these chests in
    /// `ChestRoad::chests`.
    std::map<int, std::vector<CardRecord>> won{};
};

/// Returns the price of a spin in gems. Each time the road opens, the first spin is free.
int spinPrice(const Game& game, int multiplier);
/// Draws the result of a spin and grants what is won. The caller takes the price in the same save.
WheelSpin spinWheel(Game& game, int multiplier);

}  // namespace ravel
