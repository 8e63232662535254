// One magic card of a battle: its uses, its cool-down, and the finger that casts it, with a tap or
// by dragging it onto the field. What the card does is up to its maker in `BattleKinds::magic`.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "ui/CardModel.h"

namespace ravel {

class GameEngine;
struct MagicDefinition;

class MagicIcon {
public:
    /// `num` is its place in the row, from 1.
    MagicIcon(GameEngine& battle, Card card, int num);

    const Card card;
    const MagicDefinition& data;
    /// Bears the name of the card, and its middle is the card's.
    const Ref<Group> model;

    /// Uses left.
    int count() const { return count_; }
    /// Until the cool-down is over; for good once it is used up and can't be filled again.
    bool isReloading() const { return isReloading_; }
    /// Whether a tap casts it, since it needs no place.
    bool isOneClick() const;

    /// One that isn't enabled bears a mark and can't be touched.
    void enable(bool isEnabled);
    /// Turns the card face down, at once.
    void lock();
    /// Turns it face up again, if it is face down.
    void show();
    /// Lets go of it if the player is about to cast it.
    void unselectIt();

    /// At a free place of the field. Nothing while it reloads or is used up.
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
    /// Whether there are uses left, or gems and recharges for new ones.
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
