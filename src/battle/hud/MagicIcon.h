// A magic card in a battle. The player casts it with a tap or by dragging it onto the field; then
// it reloads. The effect of each card is a function in `BattleKinds::magic`.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/CardModel.h"

namespace ravel {

class GameEngine;
struct MagicDefinition;

class MagicIcon {
public:
    /// `num` is the position in the row, counted from 1.
    MagicIcon(GameEngine& battle, Card card, int num);

    const Card card;
    const MagicDefinition& data;
    /// A group at the centre of the card. Its `name` is the name of the card.
    const Ref<Group> model;

    /// Number of remaining uses.
    int count() const { return count_; }
    /// True until the card has reloaded. Stays true if no uses are left and the player can't buy
    /// new ones.
    bool isReloading() const { return isReloading_; }
    /// True if a tap casts the card, because it needs no target.
    bool isOneClick() const;

    /// A disabled card has a mark and ignores touches.
    void enable(bool isEnabled);
    /// Turns the card face down without an animation.
    void lock();
    /// Turns the card face up if it is face down.
    void show();
    /// Stops dragging the card.
    void unselectIt();

    /// Casts the card at `place`, which must be free. Does nothing if the card is reloading or has
    /// no uses left.
    void cast(Vec2 place);

private:
    void showCard(CardSide side);
    void showCount();
    void showVeil(float share);
    bool eventTouch(const Touch& touch);
    void startAiming(int finger);
    void onDrag(const Touch& touch);
    void startCoolDown();
    void endCoolDown();
    /// Returns true if there are uses left, or if the player can buy new ones.
    bool isCanRestart() const;
    void offerRecharge();
    void recharge();

    GameEngine& battle_;
    int count_;
    int resetCount_ = 0;
    int gemsCount_;
    bool isReloading_ = false;
    bool isEnabled_ = true;
    bool isFaceDown_ = false;

    Ref<CardModel> face_;
    Ref<Container> veil_;
    Ref<Group> badge_;
    Ref<Text> number_;
    Ref<Image> disabledMark_;

    Scope aiming_;
    Ref<CardModel> dragged_;
};

}  // namespace ravel
