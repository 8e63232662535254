// Granny Gulp, a giant spider who can't be hurt. She stamps on units, swallows them and lays eggs.
// She is beaten only when she has swallowed a sheep full of fizz.
#pragma once

#include "animation/BoneSprite.h"
#include "battle/GameEngine.h"
#include "levels/DealtTexts.h"

namespace ravel::levels {

struct Jump {
    std::string_view clip;
    int start;  ///< tick of the clip at which she leaves the ground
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

    /// Granny comes and performs `actions` actions. If she is here already, only her mood changes.
    void invite(int actions, Mood mood);
    /// From now on she stays until she has swallowed a sheep full of fizz.
    void stayForGood();
    bool isStaying() const { return isStaying_; }
    /// She comes, acts and leaves, again and again, until she has swallowed a sheep full of fizz.
    Task visitUntilFizzing();
    const Ref<BoneSprite>& figure() const { return figure_; }

    // ---- for scenes

    /// She jumps onto her place from above.
    Task arrive(Jump jump = FORWARD);
    /// All of the player's units say something about her.
    void letUnitsReact();
    Task leave();
    Task playAnimation(std::string_view clip);
    Task sayText(std::string key);

private:
    struct Aim {
        GameUnit* victim;
        Vec2 point;  ///< the searched point near which the victim was found
    };

    Task act();
    Task idle();
    void startClip(std::string_view clip);

    Task stepAside(bool isLeft);
    Task jumpTo(Vec2 place, Jump jump);
    Task goToPoint(Vec2 place);
    Task goBackPoint(Vec2 place);

    std::vector<Vec2> legPoints() const;
    std::vector<Vec2> legsAt(std::string_view clip, int frame);
    /// Returns a random unit of either side that is near one of these points.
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
    Ref<BoneSprite> figure_;  // null while she isn't here
    int actionsAsked_ = 0;    // actions that she was invited for
    Mood mood_ = Mood::Hunt;
    bool isStaying_ = false;
    bool isFizzing_ = false;
    bool hasEaten_ = false;  // whether her last jump has caught somebody
    std::optional<int> lastEatedManType_;
    DealtTexts threats_, praise_, greetings_, reactions_;
};

/// An egg falls out of her mouth, together with remains of her last meal, and spiders hatch from it
/// after a while. `place` is Granny's position.
Task layEgg(GameEngine& battle, Vec2 place, std::optional<int> lastMeal);

}  // namespace ravel::levels
