// What bars the road until the player has something: stars, cards or a hero. Then a tap opens it,
// for good.
#pragma once

#include "screens/map/MapNode.h"

namespace ravel {

class LockNode : public MapNode {
public:
    using MapNode::MapNode;

    void showMenu() override;

protected:
    /// Every subclass calls it at the end of its constructor: it calls their virtual functions.
    void start();
    void becomeReady();

    virtual bool isConditionMet() const = 0;
    /// Tells what is missing.
    virtual void explain() = 0;
    /// The name of its alert, which its picture has, too, and the key of what that says.
    struct Alert {
        std::string name;
        std::string textKey;
    };
    virtual Alert alert() const = 0;
    virtual void showClosed() {}
    virtual void showReady() {}
    /// At once if it has been so for long.
    virtual void showOpen(bool isAtOnce) = 0;
};

/// Its ship lies in pieces at the shore, is repaired when the player has the stars, and has sailed
/// to the islands once the lock is open.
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
    int stars_ = 0;  ///< as the map shows them
};

/// A portal that asks for cards.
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
