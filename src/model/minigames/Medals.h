// The 200 medals: each counts how often something happens, and is won when that is enough. Nothing
// counts yet, so none has a meaning beyond its number. Beside them are marks that hold for one
// battle. The game owns it; it is no part of the save.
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
    /// It has happened once more.
    void addOne(int number);
    /// Wins it at once; nothing happens if it is won already.
    void addMedal(int number);
    /// After a sign-in: reports all that are won once more.
    void loadData();

    /// One has just been won.
    Signal<int> opened;

    // ---- marks of the present battle

    void eventLevelStart();
    bool isFootmanOnly = true;
    bool isBuildUnits = false;  ///< a card was built on an empty place

private:
    void report(int number);

    GamesService& gamesService_;
    std::vector<Medal> medals_;
};

/// Its family and its class: "Soup Ladle IV".
std::string medalName(Localization& texts, int number);

}  // namespace ravel
