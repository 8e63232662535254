// Granny Gulp on the field. She is scenery and can't be hurt: she walks, jumps, stamps, swallows
// whoever sits still and lays an egg after the meal, one thing after another, until she has
// swallowed a sheep full of fizz.
#pragma once

#include "animation/BoneSprite.h"
#include "battle/GameEngine.h"
#include "levels/DealtTexts.h"

namespace ravel::levels {

struct Jump {
    std::string_view clip;
    int start;  ///< the tick of the clip at which she leaves the ground
    int time = 10;
};

class Granny {
public:
    static constexpr int FIZZY_SHEEP = 5;
    static constexpr Vec2 HOME{512, 300};

    enum class Mood { Hunt, Stamp };
    static constexpr Jump FORWARD{"jump_forward", 25}, BACKWARD{"jump_backward", 15},
        EATING{"jump_eat", 19};

    explicit Granny(GameEngine& battle);

    /// She comes for that number of `actions`. If she is here already, she only changes her mood.
    void invite(int actions, Mood mood);
    /// Nothing but the sheep makes her leave any more.
    void stayForGood();
    bool isStaying() const { return isStaying_; }
    /// Comes, acts and leaves, again and again, until she has swallowed the sheep.
    Task visitUntilFizzing();
    const Ref<BoneSprite>& figure() const { return figure_; }

    // ---- for scenes

    /// Out of the sky, onto her place; everybody has something to say about that.
    Task arrive(Jump jump = FORWARD);
    Task leave();
    Task playAnimation(std::string_view clip);
    Task sayText(std::string key);

private:
    struct Aim {
        GameUnit* victim;
        Vec2 point;  ///< near which it was found
    };

    Task act();
    Task idle();
    void startClip(std::string_view clip);
    void letUnitsReact();

    Task stepAside(bool isLeft);
    Task jumpTo(Vec2 place, Jump jump);
    Task goToPoint(Vec2 place);
    Task goBackPoint(Vec2 place);

    std::vector<Vec2> legPoints() const;
    std::vector<Vec2> legsAt(std::string_view clip, int frame);
    /// Somebody of either side.
    std::optional<Aim> getEnemy(std::vector<Vec2> points, float radius);
    GameUnit* chooseGuest();

    Task stamp(Vec2 victim);
    Task jumpStamp(Vec2 victim, Vec2 leg);
    Task runUp(Vec2 goal);
    bool crushUnderLegs();
    Task swoop(Vec2 victim);
    Task huntAndEat(GameUnit& victim, std::string threat);
    Task eatPoint(Vec2 place);
    bool swallow(Vec2 mouth);
    Task doEgg();

    GameEngine& battle_;
    Ref<BoneSprite> figure_;  // while she is here
    int actionsAsked_ = 0;    // actions that she was asked for
    Mood mood_ = Mood::Hunt;
    bool isStaying_ = false;
    bool isFizzing_ = false;
    bool hasEaten_ = false;  // at her last jump
    std::optional<int> lastEatedManType_;
    DealtTexts threats_, praise_, greetings_;
};

/// It falls out of her mouth with what she could not digest of her last guest, and hatches after a
/// while. `place` is hers.
Task layEgg(GameEngine& battle, Vec2 place, std::optional<int> lastMeal);

}  // namespace ravel::levels
