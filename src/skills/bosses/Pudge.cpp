// Skills of the butcher and the cook, who pull enemies towards them with a hook on a chain, and eat
// them. Heavy units of several lands have `TrashHitSpell`, too.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Celebrations.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/UnitQueries.h"
#include "engine/Image.h"
#include "services/constants/BattleRules.h"
#include "skills/CourseSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

class PudgeHookSpell final : public CourseSkill {
public:
    PudgeHookSpell(GameUnit& man, const Record& entry)
        : CourseSkill(man, entry,
                      {.reloading = 150,
                       .castAnim = "hookUp",
                       .restart = Restart::AtEnd,
                       .cancel = Cancel::Restarts,
                       .isDroppedWithUnit = true,
                       .isStubborn = true}),
          damage_(entry.get("damage", 50.0 * entry.get("level", 1))),
          time_(entry.get("time", 30 * (entry.get("level", 1) + 2))) {}

private:
    static constexpr float SPEED = 100.F / 6;  ///< distance per tick
    static constexpr float HEIGHT = 50;        ///< height of the chain above the ground

    /// True if an enemy will cross the hook's way just when the hook gets there.
    bool hasTarget() override {
        const auto facing = static_cast<float>(man.leftOrRight());
        const UnitQuery ahead{.centre = man.position() + Vec2{250 * facing, -HEIGHT},
                              .radius = 250,
                              .team = man.team,
                              .count = 100};
        const std::vector<GameUnit*> near = findUnits(man.battle, ahead);
        return std::ranges::any_of(near, [&](const GameUnit* unit) {
            for (int leg = 1; leg <= 4; ++leg) {
                const Vec2 place{100 * facing * static_cast<float>(leg), man.data.hartPoint.y};
                const Rect way = Rect::around(man.position() + place, {100, 50});
                const int hookArrival = 9 + 6 * leg;  // ticks from now
                if (way.contains(unit->getNextPosition(hookArrival))) return true;
            }
            return false;
        });
    }

    /// The hook and its chain, which lie behind the hook's point. `line` only shows what has left
    /// the hand.
    Ref<Group> addHook(Container& line) const {
        const auto hook = line.add<Group>();
        for (const auto& [name, x] :
             {std::pair{"images/Hook.png", -165.F}, {"images/Chain.png", -478.F}}) {
            const auto part = hook->add<Image>(man.battle.game.pictures.get(name));
            part->rotation = 90;
            part->x = x;
        }
        return hook;
    }

    Task course() override {
        // How far the hook is from the hand, in ticks of flight:
        constexpr int FIRST = 8;         // when it becomes visible
        constexpr int LAST = 32;         // when it turns back
        constexpr int PUT_AWAY = 11;     // when the butcher puts it away
        constexpr int VICTIM_STOPS = 5;  // when the victim has arrived
        constexpr Vec2 REACH{800, HEIGHT};
        GameEngine& battle = man.battle;
        co_await ticks(21);

        const auto facing = static_cast<float>(man.leftOrRight());
        const Vec2 hand = man.position() - Vec2{0, HEIGHT};
        const auto line = pending.own(battle.mcUnitsContainer->addAt<Container>(hand, REACH));
        line->window = {0, -REACH.y / 2, REACH.x, REACH.y / 2};
        line->xScale = facing;
        const Ref<Group> hook = addHook(*line);
        battle.playSound("pudge_hook");

        int ticksAway = FIRST;  // increases on the way out, and decreases on the way back
        GameUnit* caught = nullptr;
        while (!caught && ticksAway < LAST) {
            co_await ticks(0);
            ++ticksAway;
            hook->x = SPEED * static_cast<float>(ticksAway);
            const Vec2 point = hand + Vec2{hook->x * facing, 0};
            caught = findUnit(battle, {.centre = point, .radius = 50, .team = man.team});
        }
        if (caught) {
            caught->addCast("Stun", {.time = ticksAway - FIRST + time_});
            man.setDamage(*caught, {.damage = damage_});
            battle.playSound("come_to_pudge_v2");
        }
        // If the victim was caught close by, he puts the hook away at once.
        const int putAway = std::min(ticksAway, PUT_AWAY);
        for (; ticksAway > VICTIM_STOPS; --ticksAway) {
            if (ticksAway == putAway) {
                man.loadSkin("hookDown");
                hook->alpha = 0;
            }
            co_await ticks(0);
            hook->x -= SPEED;
            if (caught && !caught->model->isRemoved())
                caught->setPosition({hand.x + hook->x * facing, caught->position().y});
        }
        line->removeSelf();
    }

    const double damage_;
    const int time_;
};

/// Bites an enemy in front of the unit several times. Each bite heals the unit.
class PudgeMeatSpell final : public CourseSkill {
public:
    PudgeMeatSpell(GameUnit& man, const Record& entry)
        : CourseSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = "eat",
                       .firstCount = FirstCount::Reloaded,
                       .restart = Restart::AtStart,
                       .cancel = Cancel::Restarts,
                       .isDroppedWithUnit = true,
                       .isStubborn = true}),
          level_(entry.get("level", 3)),
          damage_(entry.get("damage", 50.0 * level_)),
          time_(entry.get("time", 60 + 30 * level_)) {}

private:
    bool hasTarget() override {
        GameUnit* enemy = findUnit(man.battle, {.centre = meleePoint(man),
                                                .radius = MELEE_DISTANCE,
                                                .team = man.team,
                                                .isHarts = false});
        if (enemy) enemy_ = enemy;
        return enemy != nullptr;
    }

    Task course() override {
        for (int bites = 0; bites < level_ && !enemy_->isDead; ++bites) {
            man.loadSkin(man.anim_stay.get());  // restarts the clip
            man.loadSkin(rules.castAnim);
            pending.after(ticks(15), [this] { bite(); });
            man.battle.scope.after(ticks(15), [this] { splash("pudge_hit1"); });
            man.battle.scope.after(ticks(33), [this] { splash("pudge_hit2"); });
            co_await ticks(man.mcGuy->numFrames());
        }
    }
    void bite() {
        counter = 0;
        if (enemy_->isDead) return;
        man.addHp(2 * damage_, false);
        enemy_->addCast("Stun", {.time = time_});
        man.setDamage(*enemy_, {.damage = damage_});
        showHearts(man);
        man.battle.playSound("ogre_ham_heal");
    }
    void splash(std::string_view sound) {
        man.battle.playSound(sound);
        for (const int delay : {2, 4, 6, 8})
            man.battle.scope.after(ticks(delay), [this] { addBlood(*enemy_, man, 1); });
    }

    const int level_;
    const double damage_;
    const int time_;
    GameUnit* enemy_ = nullptr;
};

/// Those whom the unit's blows kill leave blood, but no corpse.
class TrashHitSpell final : public Spell {
public:
    TrashHitSpell(GameUnit& man, const Record& /*entry*/) : Spell(man) {}

    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (!isFelled(target) || target.model->isRemoved()) return;
        AddBlood(target).add(target.position());
        man.battle.playSound("sndBrutalDeath");
        target.deleteIt();
    }
};

}  // namespace

void skills::addPudge(BattleKinds& kinds) {
    kinds.spells.add("PudgeHookSpell", makes<PudgeHookSpell>);
    kinds.spells.add("PudgeMeatSpell", makes<PudgeMeatSpell>);
    kinds.spells.add("TrashHitSpell", makes<TrashHitSpell>);
}

}  // namespace ravel
