// Reads the data of one place on the map. It throws a DataError for a key that this kind of place
// doesn't use, and for a prize that names no card.
#pragma once

#include "engine/Record.h"
#include "model/map/NodeData.h"

namespace ravel {

class CardTypes;

class NodeReader {
public:
    NodeReader(const CardTypes& cardTypes, const Record& streakChests);

    NodeData read(const std::string& name, const Record& place) const;

private:
    void readKind(NodeData& data, const Record& place) const;
    void readLevel(NodeData& data, const Record& place) const;
    node::Island readIsland(const Record& place) const;
    node::TimeEvent readEvent(const Record& place) const;
    node::Tournament readTournament(const Record& place) const;
    node::Lock readLock(NodeKind kind, const Record& place) const;
    node::Ladder readLadder(const Record& place) const;
    node::CardsShop readShop(const Record& place) const;

    std::vector<std::string> readNames(const Record& list) const;
    Prizes readPrizes(const Record& list) const;
    std::vector<Prizes> readSteps(const Record& list) const;
    PrizeChoice readChoice(const Record& record) const;
    Combo readCombo(const Record& owner) const;

    const CardTypes& cardTypes_;
    std::map<std::string, PrizeChest> chests_;
};

}  // namespace ravel
