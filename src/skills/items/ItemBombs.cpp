// Skills from the bombs that a heroine can carry: pugs that walk towards the enemies, and a hamster
// from the sky.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/sound/SoundManager.h"
#include "skills/ActiveSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// The explosion of a bomb with an animal in it, and therefore with blood.
void burst(GameEngine& battle, Vec2 place, int mostDrops) {
    // Only for the eye and ear: the callers deal the damage themselves, because their rules for it
    // differ.
    bombBlast(battle, place);
    battle.playSound("sndBrutalDeath");
    // Looks are drawn from `visualRandom`, so they don't use up numbers from `battle.random`,
    // which decides the fight.
    Random& random = battle.visualRandom;
    const AddBlood blood(battle, UnitType::NONE);
    blood.newTop(place, {.withStain = true});
    for (const int side : {-1, 1}) {
        const float rotation = random.offset(-30, 10);
        blood.newR(place, side, rotation,
                   {.scale = 0.5F + 0.4F * static_cast<float>(random.real()), .withStain = true});
        // The limit holds for each side. With `mostDrops` 3, between 2 and 6 parts fly in all.
        for (int left = random.integer(1, mostDrops); left > 0; --left) {
            const Vec2 from = place + random.scatter(10);
            // The parts land about 80 points to the left or right, with a scatter of 40, so the
            // two sides fly apart.
            const Vec2 to = place + Vec2{80 * static_cast<float>(side), 0} + random.scatter(40);
            const float scale = 0.3F + 0.3F * static_cast<float>(random.real());
            blood.newPart(from, to, scale, random.integer(12, 30));
        }
    }
}

// Sends `count_` pugs one after another against the stream of enemies. Each walks in its own task,
// stops at the first enemy it meets, beeps, waits and explodes. The pugs share one walking sound,
// which `walkingDogs_` keeps going until the last of them has stopped walking.
class HeroG_BallsSpell final : public ActiveSkill {
public:
    HeroG_BallsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.castAnim = entry.get<std::string>("anim")}),
          damage_(entry.get<double>("damage")),
          chance_(entry.get<double>("chance")),
          count_(entry.get<int>("count")),
          fear_(entry.get<int>("fear")),
          delay_(entry.get<int>("delay")),
          speed_(entry.get<float>("speed")),
          radius_(entry.get<float>("radius")),
          range_(entry.get<float>("range")) {}

    void remove() override {
        ActiveSkill::remove();
        // The loop wouldn't end by itself if the skill is removed while pugs are walking, so it is
        // stopped here whatever the counter says.
        man.battle.game.sounds.stopLoopSound(WALKING);
    }

private:
    static constexpr std::string_view WALKING = "gaika_mopsboom_loop";

    bool hasTarget() override {
        UnitQuery query = visibleGroundEnemies(man, 2 * GW, 10);
        query.onlyWalkers = true;
        const GameUnit* enemy = findUnit(man.battle, query);
        // `doAttack` reads `road_` without a check. It relies on this method having found a
        // walker, and on walkers having a road.
        if (enemy) road_ = enemy->pointToGo;
        return enemy != nullptr;
    }
    bool doAttack() override {
        // Three pugs start after 10, 20 and 30 ticks. Each timer takes its copy of the road now,
        // so a later `hasTarget` that finds another road doesn't redirect them.
        for (int i = 1; i <= count_; ++i) {
            man.battle.scope.after(ticks(10 * i),
                                   [this, road = *road_] { man.battle.scope.start(walk(road)); });
        }
        return true;
    }

    /// The pug walks from the end of the road towards its beginning, until it meets an enemy.
    Task walk(Path road) {
        GameEngine& battle = man.battle;
        SoundManager& sounds = battle.game.sounds;
        sounds.playSound("gaika_wrench_dog");
        sounds.playLoopSound(WALKING);
        ++walkingDogs_;
        const auto dog = battle.scope.own(battle.effects.createAnim(
            *battle.mcUnitsContainer, "G_mops", road.point(road.size()), ANIM_RUN));
        // One shift for the whole walk: the pug keeps to its own track beside the road, and the
        // pugs don't all walk in one line.
        const Vec2 aside = battle.random.scatter(30);

        bool hasMetEnemy = false;
        // With 50 points the pug heads for points 49 down to 2. If it meets nobody by then, it
        // disappears without an explosion.
        for (int point = road.size() - 1; point > 1 && !hasMetEnemy; --point) {
            const Vec2 from = dog->position();
            const Vec2 to = road.point(point) + aside;
            // The width is set anew from the height instead of being flipped, so the direction is
            // right however often the road turns.
            dog->xScale = to.x > from.x ? dog->yScale : -dog->yScale;
            // The added 1 keeps the time above zero even if two points coincide, so the division
            // below is always valid. For a distance of 25 and a speed of 4 it gives 7 + 1 = 8
            // steps, and the last one ends exactly at `to`.
            const auto time = std::ceil((to - from).length() / speed_) + 1;
            for (float step = 1; step <= time && !hasMetEnemy; ++step) {
                // Without this wait the pug would cover the whole stretch at once.
                co_await ticks(0);
                dog->setPosition(lerp(from, to, step / time));
                // Enemies are looked for at each step and not only at the points of the road, so a
                // long stretch doesn't let the pug run past them.
                hasMetEnemy = findUnit(battle, near(dog->position(), range_)) != nullptr;
            }
        }
        // The counter falls when the walk ends, before the pug explodes, so the sound of steps
        // doesn't go on while the last pug sits and waits.
        --walkingDogs_;
        if (walkingDogs_ == 0) sounds.stopLoopSound(WALKING);
        if (hasMetEnemy) {
            dog->setSequence(ANIM_STAY);
            co_await ticks(dog->numFrames() - 2);
            sounds.playSound("gaika_beep");
            dog->setSequence(ANIM_WAIT);
            co_await ticks(delay_);
            blast(dog->position());
        }
        dog->removeSelf();
    }

    UnitQuery near(Vec2 place, float radius) const {
        return {
            .centre = place, .radius = radius, .team = man.team, .isHarts = false, .count = 100};
    }
    /// Armour doesn't help against the blast. Some enemies on the road also flee.
    void blast(Vec2 place) {
        GameEngine& battle = man.battle;
        burst(battle, place, /*mostDrops=*/3);
        UnitQuery hit = near(place, radius_);
        hit.noFlying = true;
        bigBumCommand(battle, hit,
                      [this](GameUnit& unit) { unit.haveDemage({.damage = damage_}); });
        // The fear reaches as far as `range_`, the distance at which the pug notices enemies,
        // while the damage reaches only `radius_`. Each walker gets his own roll.
        UnitQuery scared = near(place, range_);
        scared.onlyWalkers = true;
        bigBumCommand(battle, scared, [this](GameUnit& unit) {
            if (man.battle.random.chance(chance_)) unit.addCast("FearRun", {.time = fear_});
        });
    }

    const double damage_, chance_;
    const int count_, fear_, delay_;
    const float speed_, radius_, range_;
    std::optional<Path> road_;
    int walkingDogs_ = 0;
};

// Drops a hamster where the most dangerous enemy is expected to be. It lands, runs on the spot for
// `delay_` ticks and then explodes. `hasTarget` chooses `target_`, which `onStart` and `doAttack`
// then use without a check.
class HeroG_HamsterSpell final : public ActiveSkill {
public:
    HeroG_HamsterSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.castAnim = entry.get<std::string>("anim")}),
          damage_(entry.get<double>("damage")),
          time_(entry.get<int>("time")),
          delay_(entry.get<int>("delay")),
          range_(entry.get<float>("range")),
          radius_(entry.get<float>("radius")) {}

private:
    bool hasTarget() override {
        target_ = findUnit(man.battle, visibleGroundEnemies(man, range_, 10, UnitOrder::Danger));
        return target_ != nullptr;
    }
    void onStart() override { man.rotateTo(target_->position()); }
    bool doAttack() override {
        // The forecast looks ahead by exactly the time of the fall. The explosion comes `delay_`
        // ticks after that: with 20 and 15 it follows 35 ticks after the throw.
        man.battle.scope.start(fall(target_->getNextPosition(time_)));
        return true;
    }

    Task fall(Vec2 aim) {
        GameEngine& battle = man.battle;
        const auto hamster = battle.scope.own(
            battle.effects.createAnim(*battle.mcEffectsContainer, "G_hamster", aim - Vec2{0, 200}));
        const Ref<Shape> shadow = addShadow(battle, aim, 12, {0.15F, 0.1F});
        const Motion falling{.ease = Ease::inQuad};
        // This tween isn't awaited, so it runs beside the fall. With the same time and easing, the
        // shadow reaches its full size just when the hamster lands.
        battle.scope.tween(shadow, ticks(time_), {.xScale = 1, .yScale = 0.7F}, falling);
        co_await battle.scope.tween(hamster, ticks(time_), {.y = aim.y + 2}, falling);

        shadow->removeSelf();
        hamster->setSequence(ANIM_RUN);
        // While falling, the hamster is in the effects container. On the ground it belongs among
        // the units.
        battle.mcUnitsContainer->insert(hamster);
        const AddBlood blood(battle, UnitType::NONE);
        blood.newTop(aim, {.scale = 0.5F, .withStain = true});
        for (const int side : {-1, 1})
            blood.newR(aim + Vec2{5 * static_cast<float>(side), 0}, side, 0, {.scale = 0.3F});
        co_await ticks(delay_);

        burst(battle, hamster->position(), /*mostDrops=*/2);
        // The hits go through `man.setDamage`, unlike those of the pugs, so they are dealt as the
        // heroine's own. The centre must be moved from her to the hamster first.
        UnitQuery around = groundEnemies(man, radius_, 100);
        around.centre = hamster->position();
        bigBumCommand(battle, around,
                      [this](GameUnit& unit) { man.setDamage(unit, {.damage = damage_}); });
        hamster->removeSelf();
    }

    const double damage_;
    const int time_, delay_;
    const float range_, radius_;
    GameUnit* target_ = nullptr;
};

}  // namespace

void skills::addItemBombs(BattleKinds& kinds) {
    kinds.spells.add("HeroG_BallsSpell", makes<HeroG_BallsSpell>);
    kinds.spells.add("HeroG_HamsterSpell", makes<HeroG_HamsterSpell>);
    kinds.preloads["HeroG_BallsSpell"] = {.figures = {"G_mops"}};
    kinds.preloads["HeroG_HamsterSpell"] = {.figures = {"G_hamster"}};
}

}  // namespace ravel
