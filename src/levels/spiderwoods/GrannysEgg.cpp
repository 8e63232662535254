/*
 * Lets an egg fall, wobble and break into spiders. `layEgg` runs the whole sequence and awaits the
 * egg's own movements, while blood and leftovers run beside it as tasks and delayed calls in the
 * battle's scope. These outlive the functions that start them, so they hold copies of what they
 * need. What affects the battle, the brood and the places of its spiders, is drawn from
 * `battle.random`; blood, pieces and tilt use `visualRandom`, and new effects should keep to that
 * division.
 */
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "battle/units/GameUnit.h"
#include "levels/UnitTypes.h"
#include "levels/spiderwoods/Granny.h"

namespace ravel::levels {
namespace {

constexpr float EGG_SIZE = 0.5F;

struct Brood {
    int type, count;
};
constexpr std::array BROODS{Brood{SMALL_SPIDER, 4}, Brood{TRAVELLER, 2}, Brood{GREEN_SPIDER, 2}};

/// Parts of a swallowed unit that come out again.
constexpr std::array LEFTOVERS{"Head",  "Sword",  "HandR",  "HandL", "FistR",
                               "FistL", "Sheild", "Helmet", "BootL", "BootR"};

// Throws one piece to a random spot below `place`, lets it lie there and fades it out. The piece
// flies in the effects layer and is moved to the back layer once it has landed.
Task fling(GameEngine& battle, Ref<Sprite> part, Vec2 place) {
    Random& random = battle.visualRandom;
    const Vec2 ground = place + Vec2{random.offset(-40, 40), random.offset(40, 80)};
    co_await battle.scope.tween(
        part, ticks(random.integer(8, 12)),
        {.x = ground.x, .y = ground.y, .rotation = random.offset(-360, 360)},
        {.ease = Ease::inBack});
    part->moveTo(*battle.mcBackContainer);
    co_await battle.scope.tween(part, ticks(30), {.alpha = 0.1F}, {.delay = 120});
    part->removeSelf();
}

void flingLeftovers(GameEngine& battle, Vec2 mouth, Vec2 place, int meal) {
    const std::string& skin = battle.game.roster.getData(meal).skin;
    std::vector<std::string> parts;
    for (const auto& part : battle.game.animations.getUnitData(skin).parts) {
        if (std::ranges::find(LEFTOVERS, part.name) != LEFTOVERS.end()) parts.push_back(part.name);
    }
    battle.visualRandom.shuffle(parts);
    // At most five pieces fly. The minimum matters because `resize` would fill a shorter list with
    // empty names: three parts stay three, nine become five.
    parts.resize(std::min<std::size_t>(parts.size(), 5));
    for (const std::string& name : parts) {
        const auto part = getManPart(battle, *battle.mcEffectsContainer, skin, name);
        if (!part) continue;
        part->setPosition(mouth);
        battle.scope.start(fling(battle, battle.scope.own(part), place));
    }
}

void splash(GameEngine& battle, Vec2 mouth) {
    const AddBlood blood(battle, UnitType::SPIDER);
    for (int i = 0; i < 4; ++i) {
        // Drawn once for each burst, between 1.2 and 1.7, so that its left and right halves have
        // the same size.
        const float size = 1.2F + 0.5F * static_cast<float>(battle.visualRandom.real());
        battle.scope.after(ticks(battle.visualRandom.integer(1, 8)), [blood, mouth, size] {
            for (const int side : {-1, 1})
                blood.newR(mouth, side, 105.F * static_cast<float>(side), {.scale = size});
        });
    }
}

void stain(GameEngine& battle, Vec2 place, int count) {
    const AddBlood blood(battle, UnitType::SPIDER);
    for (int i = 0; i < count; ++i) {
        // The factor 0.7 flattens the stain: up to 50 to each side, but only 35 up or down.
        const Vec2 aside{battle.visualRandom.offset(-50, 50),
                         0.7F * battle.visualRandom.offset(-50, 50)};
        battle.scope.after(ticks(battle.visualRandom.integer(1, 6)),
                           [blood, at = place + aside] { blood.newBot(at, 2); });
    }
}

Task wobble(GameEngine& battle, Ref<Node> egg) {
    constexpr int SWELLS = 4;
    for (int swell = 1; swell <= SWELLS; ++swell) {
        const bool isLast = swell == SWELLS;
        // A tilt of 8 falls back to 0.8 between swells. The last swell is upright and doesn't
        // shrink again, so the egg ends at 0.5 * 1.08 = 0.54, and `layEgg` must reset the scale.
        const float tilt = isLast ? 0 : battle.visualRandom.offset(-10, 10);
        co_await battle.scope.tween(egg, ticks(10), {.scale = EGG_SIZE * 1.08F, .rotation = tilt},
                                    {.ease = Ease::inBack});
        if (isLast) co_return;
        co_await battle.scope.tween(egg, ticks(15), {.scale = EGG_SIZE, .rotation = tilt / 10},
                                    {.ease = Ease::outQuad, .delay = 6});
    }
}

void hatch(GameEngine& battle, Vec2 place, Brood brood) {
    stain(battle, place, 4);
    const AddBlood blood(battle, UnitType::SPIDER);
    for (int i = 0; i < 4; ++i) {
        for (const int side : {-1, 1})
            blood.newR(place - Vec2{0, 20}, side, battle.visualRandom.offset(0, 30),
                       {.scale = 1.5F});
    }
    battle.playSound("sndBrutalDeath");
    for (int i = 0; i < brood.count; ++i) {
        // The braces fix the order of the two draws. Spiders appear up to 15 to each side, and
        // from 25 above `place` to 5 below it.
        const Vec2 aside{battle.random.offset(-15, 15), battle.random.offset(-15, 15) - 10};
        battle.createMan({.type = brood.type, .position = place + aside, .isTurnedByLot = true});
    }
}

}  // namespace

Task layEgg(GameEngine& battle, Vec2 place, std::optional<int> lastMeal) {
    const Brood brood = battle.random.pick(BROODS);
    // With Granny at (770, 430) the egg leaves her mouth at (770, 390) and lands at (770, 500).
    const Vec2 mouth = place - Vec2{0, 40};
    const Vec2 ground = place + Vec2{0, 70};
    splash(battle, mouth);
    // Without a recorded meal the pieces are those of `DUNSTAN`.
    flingLeftovers(battle, mouth, place, lastMeal.value_or(DUNSTAN));
    const auto egg = battle.scope.own(battle.mcUnitsContainer->addAt<Image>(
        mouth, battle.game.pictures.get("images/other/Egg.png"), EGG_SIZE));
    co_await battle.scope.tween(egg, ticks(8), {.x = ground.x, .y = ground.y});
    stain(battle, ground, 8);
    co_await wobble(battle, egg);

    egg->setPicture(battle.game.pictures.get("images/other/EggBroken.png"));
    egg->setScale(EGG_SIZE);
    hatch(battle, ground, brood);
    co_await battle.scope.tween(egg, ticks(30), {.alpha = 0.1F}, {.delay = 30});
    egg->removeSelf();
}

}  // namespace ravel::levels
