// The 200 medals of the game. Each medal is won when something has happened often enough. Nothing
// counts such events yet. The game owns this object; it isn't saved.
#pragma once

#include <string>
#include <vector>

#include "engine/Signal.h"

namespace ravel {

class GamesService;
class Localization;

class Medals {
public:
    /// Reads the medals. Throws DataError if the data contains a mistake.
    Medals(const std::string& dataFolder, GamesService& gamesService);

    struct Medal {
        int count = 0;
        int maxCount = 1;
        bool isOpened = false;
    };
    /// Returns a medal. Medals are counted from 1. Throws if there is no such medal.
    const Medal& medal(int number) const { return medals_.at(number - 1); }
    int size() const { return static_cast<int>(medals_.size()); }
    int medalsOpened() const;

    void resetMedals();
    /// Counts one more event for this medal.
    void addOne(int number);
    /// Wins the medal at once. Does nothing if it is won already.
    void addMedal(int number);
    /// Reports all medals that are won to the games service again. For use after a sign-in.
    void loadData();

    /// Sent with the medal's number when a medal was won.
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

/// Returns a name that consists of the medal's family and class, such as "Soup Ladle IV".
std::string medalName(Localization& texts, int number);

}  // namespace ravel
