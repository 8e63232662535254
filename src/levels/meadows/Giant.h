// King Gorm as a giant: his head behind the hills and his two hands above the field. He can't be
// hit. ThroneBoss.cpp decides when he comes and what he does.
#pragma once

#include "battle/GameEngine.h"
#include "levels/Script.h"

namespace ravel::levels {

inline constexpr Vec2 THRONE{148, 331};

/// A random point before the middle of a random road, where the king or his presents land.
struct Landing {
    Path road;
    int point;
};
Landing drawLanding(GameEngine& battle);

class Giant {
public:
    /// `horizon` is the layer behind the hills, which holds his head.
    Giant(GameEngine& battle, Group& horizon);

    Task rise();
    Task leave();

    // His actions. Each task ends when he is ready for the next one.

    /// Beats the ground with both fists. Nobody is hurt.
    Task crashScreen();
    /// Spits two fireballs at the player's units.
    Task fireSomeOne();
    Task wait(int time);
    /// Strikes the place where one of the player's units stands now, and kills all units that are
    /// there when the hand comes down.
    Task hitSomeOne();
    /// Drops enemies of these types onto a random road.
    Task bringSomeGuys(std::vector<int> types);
    Task laugh();
    /// Smashes the throne and sends the event REMOVE_TRON.
    Task crashTron();
    /// Pats the player's most central unit on the head. Nobody is hurt.
    Task slapSomeOne();

private:
    struct Hand {
        Vec2 home;
        int side;  ///< -1: left, 1: right
        Ref<BoneSprite> figure{};
    };

    Ref<BoneSprite> addHand(const Hand& hand);
    Hand& handFor(Vec2 place);
    Hand& otherHand(const Hand& hand);
    Handle move(const Hand& hand, int time, Vec2 to);
    Handle moveBoth(int time, Vec2 left, Vec2 right);
    Task moveHandsBack();
    /// Moves both hands. The movement is added to all others that are still running.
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
