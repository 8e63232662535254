// King Gorm as large as he would like to be: a head over the hills and two hands over the field. He
// can't be hit. His king calls him up, lets him do one thing after another, and sends him away.
#pragma once

#include "battle/GameEngine.h"
#include "levels/Script.h"

namespace ravel::levels {

inline constexpr Vec2 THRONE{148, 331};

/// Somewhere before the middle of any road: there the king and his gifts come down.
struct Landing {
    Path road;
    int point;
};
Landing drawLanding(GameEngine& battle);

class Giant {
public:
    /// `horizon` is the layer behind the hills.
    Giant(GameEngine& battle, Group& horizon);

    Task rise();
    Task leave();

    // What he can do; each ends when he is ready for the next.

    /// Beats the ground, which hurts nobody.
    Task crashScreen();
    /// Spits two balls of fire.
    Task fireSomeOne();
    Task wait(int time);
    /// Flattens the place where one of the player's units stands now.
    Task hitSomeOne();
    /// Drops enemies of those types onto a road.
    Task bringSomeGuys(std::vector<int> types);
    Task laugh();
    /// Smashes the throne and sends REMOVE_TRON.
    Task crashTron();
    /// Pats the most central of the player's units on the head.
    Task slapSomeOne();

private:
    struct Hand {
        Vec2 home;
        int side;  ///< -1 is the left one
        Ref<BoneSprite> figure{};
    };

    Ref<BoneSprite> addHand(const Hand& hand);
    Hand& handFor(Vec2 place);
    Hand& otherHand(const Hand& hand);
    Handle move(const Hand& hand, int time, Vec2 to);
    Handle moveBoth(int time, Vec2 left, Vec2 right);
    Task moveHandsBack();
    /// Adds to all else that moves them.
    Handle driftHands(int time, Vec2 left, Vec2 right);
    Task sway(int wayThere);
    Task createFireBall(int delay, Vec2 aim);
    Task drop(Vec2 from, int type, Path road, int point);
    void killUnits(Vec2 place);
    GameUnit* nearestTarget(Vec2 place, float radius);

    GameEngine& battle_;
    Scope scope_;
    Hand left_, right_;
    const Ref<BoneSprite> head_;
};

}  // namespace ravel::levels
