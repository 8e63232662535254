// The 200 medals of the game. Each is won when something has happened often enough, but nothing is
// counted yet, so they only have numbers. The game owns this object; it isn't saved.
#pragma once

#include <string>
#include <vector>

#include "engine/Signal.h"

namespace ravel {

class GamesService;
class Localization;

class Medals {
public:
    /// Throws DataError.
    Medals(const std::string& dataFolder, GamesService& gamesService);

    struct Medal {
        int count = 0;
        int maxCount = 1;
        bool isOpened = false;
    };
    /// Counted from 1. Throws if there is no such medal.
    const Medal& medal(int number) const { return medals_.at(number - 1); }
    int size() const { return static_cast<int>(medals_.size()); }
    int medalsOpened() const;

    void resetMedals();
    /// Counts one more event for this medal.
    void addOne(int number);
    /// Wins the medal at once, unless it is won already.
    void addMedal(int number);
    /// Reports all won medals again. For use after a sign-in.
    void loadData();

    /// Sends the number of a medal that was just won.
    Signal<int> opened;

    // ---- what happened in the current battle

    void eventLevelStart();
    bool isFootmanOnly = true;
    bool isBuildUnits = false;  ///< a tower was built on an empty spot

private:
    void report(int number);

    GamesService& gamesService_;
    std::vector<Medal> medals_;
};

/// Returns the medal's family and class: "Soup Ladle IV".
std::string medalName(Localization& texts, int number);

}  // namespace ravel
