// A place of the map as it ships: where it lies, what it opens and what it pays. data/map/README.md
// tells what each field means. What the player has done there is in its NodeRecord.
#pragma once

#include <variant>
#include <vector>

#include "engine/Geometry.h"
#include "model/cards/Prizes.h"
#include "model/map/NodeKind.h"
#include "model/map/Story.h"
#include "services/state/Calendar.h"

namespace ravel {

/// What only one kind of place has.
namespace node {

struct Level {
    struct Mode {
        std::string name;  ///< its battle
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
    std::vector<std::string> levels;       ///< battles
    std::vector<std::vector<Prizes>> win;  ///< by league and place
};
/// Of every kind of bridge, each of which asks for one of the first four.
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
    std::map<int, PrizeChoice> mainPrize, helpMainPrize;  ///< by step
};
struct CardsShop {
    struct Item {
        std::string after;  ///< the place that must be won first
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
    /// The places that it opens, in the order of their showing.
    std::vector<std::string> levels;
    /// The way that leads here.
    std::vector<Dot> dots;
    std::string skin, image, text;

    /// Its battle, where it has only one.
    std::string level;
    /// For each star, stage or step.
    std::vector<Prizes> win;
    /// What a tower's level pays in place of `win`.
    std::vector<Prizes> price;
    /// None: what every battle plays.
    std::optional<std::string> START_MUSIC, GAME_MUSIC, LAST_MUSIC;

    Story OPEN_STORY, WIN_STORY;
    struct {
        Story pre, after;
    } STORY;
    /// Pages, before the battle and after a win.
    struct {
        std::vector<std::string> before, after;
    } comix;

    node::Settings settings;

    /// `as<node::Mine>()`. Throws if the place is of another kind.
    template <class Settings>
    const Settings& as() const {
        return std::get<Settings>(settings);
    }
};

}  // namespace ravel
