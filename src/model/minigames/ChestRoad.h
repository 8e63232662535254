// The Chest Road, a small game that opens for an hour now and then: a spin of the Lucky Wheel moves
// the player along a road, and each chest that he reaches is won. The game owns this object, which
// is part of the save; no screen of the game opens it yet.
//
// The result of a spin is saved before the wheel turns: its price, the steps and the cards in all
// chests on the way. The screens only show it.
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
    /// Throws DataError.
    ChestRoad(const std::string& dataFolder, const CardTypes& cardTypes, LoadSave& saves,
              GameData& data);

    StepWheel wheel;
    std::vector<RoadChest> chests;  ///< in the order in which they stand on the road
    Vec2 size;  ///< of the picture; positions are measured from its upper left corner

    int length() const { return chests.back().steps; }
    /// Returns the position after that many steps, at most the end of the road.
    Vec2 placeOf(int steps) const;

    /// How many steps the player has walked in this opening. The last spin may lead beyond the end.
    int position() const { return record_ ? record_->position : 0; }
    void walk(int steps);
    /// Moves the player back to the start of the road.
    void resetData();

    /// Opens or closes the road if it is time. Returns when it will close, or nothing if it is
    /// closed. Called whenever the map is shown.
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
    /// The cards in the chests that were reached, by their index in `ChestRoad::chests`.
    std::map<int, std::vector<CardRecord>> won{};
};

/// Returns the price of a spin in gems. The first one after each opening is free.
int spinPrice(const Game& game, int multiplier);
/// Draws the result of a spin and grants what is won. The caller takes the price in the same save.
WheelSpin spinWheel(Game& game, int multiplier);

}  // namespace ravel
