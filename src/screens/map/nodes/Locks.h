// Places that block the road until the player has enough stars, certain cards or a hero. Then a tap
// opens them for good.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class LockNode : public MapNode {
public:
    using MapNode::MapNode;

    void showMenu() override;

protected:
    /// Must be called at the end of each subclass's constructor, because it calls virtual functions
    /// of the subclass.
    void start();
    void becomeReady();

    virtual bool isConditionMet() const = 0;
    /// Tells the player what is missing.
    virtual void explain() = 0;
    /// `name` is also the name of the alert's picture.
    struct Alert {
        std::string name;
        std::string textKey;
    };
    virtual Alert alert() const = 0;
    virtual void showClosed() {}
    virtual void showReady() {}
    /// `isAtOnce`: the lock was opened at an earlier visit, so there is no animation.
    virtual void showOpen(bool isAtOnce) = 0;
};

/// A lock that asks for stars, with a ship. The ship lies damaged at the shore, is repaired when
/// the player has enough stars, and is at the islands when the lock is open.
class StarLock final : public LockNode {
public:
    StarLock(MapMenu& map, const NodeData& data, Standing standing);

private:
    bool isConditionMet() const override;
    void explain() override;
    Alert alert() const override;
    void showClosed() override;
    void showReady() override;
    void showOpen(bool isAtOnce) override;
    void placeShip(const std::string& picture, Vec2 position);
    Task burst();

    Ref<Image> gate_, ship_;
    int stars_ = 0;  ///< as many as the map shows
};

/// A portal that asks for certain cards.
class CardLock final : public LockNode {
public:
    CardLock(MapMenu& map, const NodeData& data, Standing standing);

private:
    bool isConditionMet() const override;
    void explain() override;
    Alert alert() const override;
    void showOpen(bool isAtOnce) override;

    Ref<BoneSprite> portal_;
};

class HeroLock final : public LockNode {
public:
    HeroLock(MapMenu& map, const NodeData& data, Standing standing);

private:
    bool isConditionMet() const override;
    void explain() override;
    Alert alert() const override;
    void showOpen(bool isAtOnce) override;

    Ref<Image> picture_;
};

}  // namespace ravel
