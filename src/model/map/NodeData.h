// What data/map defines for one place on the map, such as its position, its prizes and the places
// that it opens. The README there explains each field. What the player has done at the place is in
// its NodeRecord.
#pragma once

#include <variant>
#include <vector>

#include "engine/Geometry.h"
#include "model/cards/Prizes.h"
#include "model/map/NodeKind.h"
#include "model/map/Story.h"
#include "services/state/Calendar.h"

namespace ravel {

/// Data that only some kinds of places have.
namespace node {

struct Level {
    struct Mode {
        std::string name;  ///< the name of its battle
        Prizes win;
    };
    std::vector<Mode> mods;
};
struct Outpost {
    Seconds TIME_PAUSE = 0;
    Seconds TIME_24 = 0;
    std::vector<std::string> levelsArray;
};
struct Island {
    Seconds TIME = 0;
    int ten = 0;
    double coef = 1;
    std::string BTN_MODEL, WIN_MODEL;
    std::vector<std::string> levelsArray;
    std::string survivalData;
    std::optional<int> BOSS;
    Combo combo;
};
struct Arena {
    int priceStep = 1;
    std::string leaderboard;
};
struct TimeEvent {
    struct Zone {
        std::string check;
        std::vector<std::string> levels;
        std::string survivalData;
        int waves = 0;
        Combo combo;
        std::vector<PrizeChoice> win;
    };
    Seconds openTime = 0;
    Seconds closeTime = 0;
    int monstersPassMaxCount = 0;
    std::vector<Zone> events;
};
struct Tournament {
    std::vector<std::string> levels;       ///< the names of its battles
    std::vector<std::vector<Prizes>> win;  ///< by league, then by place in the ranking
};
/// The settings of all kinds of bridges. Each kind uses one of the first four fields.
struct Lock {
    Seconds time = 0;
    int count = 0;
    std::vector<Card> cards;
    std::string hero;
    Story click_story, open_story;
};
struct Tower {
    std::vector<std::string> startLevels;
};
struct Mine {
    int totalGems = 0;
    Seconds GEM_TIME = 1;
};
struct AdsChest {
    Seconds time = 0;
    std::vector<std::string> firstWin;
};
struct Ladder {
    Seconds dayTime = 0;
    Seconds addTime = 0;
    std::vector<Prizes> helpWin;
    std::map<int, PrizeChoice> mainPrize, helpMainPrize;  ///< by the number of the step
};
struct CardsShop {
    struct Item {
        std::string after;  ///< the place that must be won before the card is sold
        std::string card;
        int price = 0;
    };
    std::vector<Item> items;
};

using Settings = std::variant<std::monostate, Level, Outpost, Island, Arena, TimeEvent, Tournament,
                              Lock, Tower, Mine, AdsChest, Ladder, CardsShop>;

}  // namespace node

struct NodeData {
    struct Dot {
        Vec2 position;
        std::string name;
    };

    std::string name;
    NodeKind type = NodeKind::level;
    Vec2 position;
    /// The places that open when this place is won or, if it is a lock, opened. They are in the
    /// order in which the map shows them.
    std::vector<std::string> levels;
    /// The dots of the way that leads to this place.
    std::vector<Dot> dots;
    std::string skin, image, text;

    /// The name of the place's battle, if it has only one.
    std::string level;
    /// The prizes step by step, for example for each star of a level or each battle of an island.
    std::vector<Prizes> win;
    /// The prizes on a tower's floor. They are used instead of `win`.
    std::vector<Prizes> price;
    /// If one of these names is missing, the battle plays its default music instead.
    std::optional<std::string> START_MUSIC, GAME_MUSIC, LAST_MUSIC;

    Story OPEN_STORY, WIN_STORY;
    struct {
        Story pre, after;
    } STORY;
    /// Comic pages that are shown before the battle and after a win.
    struct {
        std::vector<std::string> before, after;
    } comix;

    node::Settings settings;

    /// Returns the settings of this kind of place, for example `as<node::Mine>()`. Throws if the
    /// place is of another kind.
    template <class Settings>
    const Settings& as() const {
        return std::get<Settings>(settings);
    }
};

}  // namespace ravel
