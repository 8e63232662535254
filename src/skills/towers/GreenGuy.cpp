// Skills of the forest mages: rabbits out of a hat, a panda as a companion, and a whirlwind.
#include "battle/commands/RabbitHat.h"
#include "battle/commands/Tornado.h"
#include "battle/commands/UnitQueries.h"
#include "battle/units/CreateFriend.h"
#include "services/constants/Clips.h"
#include "skills/ActiveSkill.h"
#include "skills/Families.h"

namespace ravel {
namespace {

/// Throws a hat full of rabbits onto the road ahead of an enemy nearby.
class GreenRabitsSpell final : public ActiveSkill {
public:
    GreenRabitsSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 300, .attackTime = 30, .sound = "mage_hat_call"}),
          count_(entry.get("count", 10)),
          damage_(entry.get("damage", 10.0)) {}

private:
    bool hasTarget() override {
        constexpr int AHEAD = 15;
        UnitQuery query = groundEnemies(man, 200, 10);
        query.order = UnitOrder::Shuffled;
        query.onlyWalkers = true;
        const GameUnit* target = findUnit(man.battle, query);
        if (!target) return false;
        way_ = target->pointToGo;
        aim_ = way_->point(target->currentPoint + AHEAD);
        return true;
    }
    bool doAttack() override {
        sendRabbitHat(
            man.battle,
            {.from = man.position(), .aim = aim_, .count = count_, .damage = damage_, .way = way_});
        return true;
    }

    const int count_;
    const double damage_;
    std::optional<Path> way_;
    Vec2 aim_;
};

/// A panda accompanies the mage. If it dies, it comes back as long as the mage lives.
class GreenPandaSpell final : public Spell {
public:
    GreenPandaSpell(GameUnit& man, const Record& entry) : Spell(man) {
        Friend panda = Friend::pet(entry.get("type", 39));
        panda.sound = "mage_panda";
        createFriend(man, panda);
    }
};

/// Puts a panda on the road for a while. No mage has this skill yet.
class GreenPandaSpellOld final : public ActiveSkill {
public:
    GreenPandaSpellOld(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry, {.reloading = 300, .attackTime = 30}),
          type_(entry.get("type", 39)),
          time_(entry.get("time", rules.reloading - 30)) {}

    void remove() override {
        if (panda_) panda_->death();
    }

private:
    bool hasTarget() override {
        const GameUnit* target = findUnit(man.battle, {.centre = man.position(),
                                                       .radius = 150,
                                                       .team = man.team,
                                                       .order = UnitOrder::Shuffled,
                                                       .count = 10,
                                                       .onlyWalkers = true});
        if (!target) return false;
        const Path& way = *target->pointToGo;
        place_ = way.point(way.nearest(man.position()));
        return true;
    }
    bool doAttack() override {
        GameEngine& battle = man.battle;
        Group& layer = *battle.mcEffectsContainer;
        battle.effects.createEffect(layer, "effGBang", place_,
                                    {.rotation = battle.visualRandom.offset(1, 360)});
        for (int i = 0; i < 10; ++i) {
            const Vec2 aside = battle.visualRandom.scatter(20);
            const std::string leaf = "effLeaf" + std::to_string(battle.visualRandom.integer(1, 3));
            battle.effects.createEffect(layer, leaf, place_ + aside);
        }
        panda_ = battle.createMan({.type = type_, .team = man.team, .position = place_});
        if (!panda_) return true;
        panda_->isBot.setBase(true);
        battle.scope.after(ticks(time_), [panda = panda_] { panda->death(); });
        return true;
    }

    const int type_, time_;
    Vec2 place_;
    GameUnit* panda_ = nullptr;
};

/// The latest whirlwind of any mage. `middle` is removed from the field when the whirlwind ends.
struct Whirlwind {
    Ref<Node> middle;
};

/// Raises a whirlwind that moves along the road towards the enemies. The mages of a battle raise
/// only one at a time.
class TornadoSpell final : public ActiveSkill {
public:
    TornadoSpell(GameUnit& man, const Record& entry)
        : ActiveSkill(man, entry,
                      {.reloading = 300,
                       .castAnim = std::string(ANIM_CAST2),
                       .attackTime = 60,
                       .cancel = Cancel::Nothing}),
          damage_(entry.get("damage", 30.0)) {}

private:
    bool isBlowing() const {
        const Ref<Node>& middle = man.battle.shared<Whirlwind>().middle;
        return middle && !middle->isRemoved();
    }
    UnitQuery worstEnemies(int count) const {
        return {.centre = man.position(),
                .radius = 200,
                .team = man.team,
                .order = UnitOrder::Danger,
                .count = count};
    }
    bool hasTarget() override { return !isBlowing() && findUnit(man.battle, worstEnemies(1)); }

    bool doAttack() override {
        UnitQuery query = worstEnemies(10);
        query.onlyWalkers = true;
        const GameUnit* target = findUnit(man.battle, query);
        if (!target || isBlowing()) return true;

        constexpr int AHEAD = 10;  ///< how far ahead of the target it starts, in points of the road
        const Path& way = *target->pointToGo;
        int start = target->currentPoint + AHEAD;
        if (start > way.size()) start = way.size() - 1;
        if (start <= AHEAD) start = AHEAD + 2;
        const int end = start - AHEAD;
        man.battle.shared<Whirlwind>().middle =
            raiseTornado(man.battle, way.point(start), way.point(end), damage_);
        return true;
    }

    const double damage_;
};

}  // namespace

void skills::addGreenGuy(BattleKinds& kinds) {
    kinds.spells.add("GreenRabitsSpell", makes<GreenRabitsSpell>);
    kinds.spells.add("GreenPandaSpell", makes<GreenPandaSpell>);
    kinds.spells.add("GreenPandaSpellOld", makes<GreenPandaSpellOld>);
    kinds.spells.add("TornadoSpell", makes<TornadoSpell>);
    kinds.preloads["GreenRabitsSpell"] = {.figures = {"Rabit"}};
    kinds.preloads["GreenPandaSpell"] = {.units = {37, 38, 39}};
}

}  // namespace ravel
