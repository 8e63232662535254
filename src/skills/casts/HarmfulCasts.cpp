// Status effects that hurt a unit repeatedly, and those that let other units come out of it when it
// dies.
#include "battle/commands/AddBlood.h"
#include "battle/commands/Summons.h"
#include "services/constants/DamageType.h"
#include "skills/Families.h"
#include "skills/casts/ShownCast.h"

namespace ravel {
namespace {

/// Hurts the unit at once, and then repeatedly until the effect ends.
class Wound : public ShownCast {
public:
    void update(const CastData& data) override {
        ShownCast::update(data);
        perDamage_ = need(data.perDamage);
    }
    void eventFrame() override {
        if (timer % definition.every == 0) {
            showBlow();
            man.haveDemage(
                {.damage = perDamage_, .damageType = definition.damageType, .subType = subType_});
        }
        ShownCast::eventFrame();
    }

protected:
    Wound(GameUnit& man, std::string_view name, const CastData& data,
          SubType subType = SubType::NONE)
        : ShownCast(man, name, data), subType_(subType), perDamage_(need(data.perDamage)) {}

    virtual void showBlow() {}

private:
    const SubType subType_;
    double perDamage_;
};

void bleed(const GameUnit& man) {
    Random& random = man.battle.visualRandom;
    const float angle = 45 + random.offset(1, 30);
    const float scale = 0.2F + 0.3F * static_cast<float>(random.real());
    AddBlood(man).newR(man.hartPoint(), man.leftOrRight(), angle,
                       {.scale = scale, .withStain = true, .height = -man.data.hartPoint.y});
}

class Blood final : public Wound {
public:
    Blood(GameUnit& man, const CastData& data) : Wound(man, "Blood", data) {}

    void eventFrame() override {
        if (timer % 5 == 0) drip();
        Wound::eventFrame();
    }

private:
    void drip() const {
        Random& random = man.battle.visualRandom;
        const float x = random.offset(-10, 10);
        const float y = random.offset(1, 20);
        AddBlood(man).newBot(man.position() + Vec2{x, y},
                             0.2F + 0.3F * static_cast<float>(random.real()));
    }
    void showBlow() override { bleed(man); }
};

class Fire final : public Wound {
public:
    Fire(GameUnit& man, const CastData& data) : Wound(man, "Fire", data) {}
};

class Poison final : public Wound {
public:
    Poison(GameUnit& man, const CastData& data) : Wound(man, "Poison", data, SubType::POISON) {}

private:
    void showBlow() override { flash(); }
};

/// When the unit is killed, other units come out of it a little later. With `perDamage`, the effect
/// also hurts the unit at regular intervals, but not when it begins. With a `time` of 0, the effect
/// lasts until the unit's death.
class Seed : public ShownCast {
public:
    void eventFrame() override {
        ++timer;
        if (perDamage_ > 0 && timer % definition.every == 0) {
            showBlow();
            man.haveDemage({.damage = perDamage_, .damageType = definition.damageType});
        }
        if (timer == time) remove();
    }
    double haveDamage(const Hit& hit) override {
        const bool isDeadly = hit.damage >= man.hp;
        if (isDeadly && !isTriggered_) {
            isTriggered_ = true;
            onKilled();
            // This object exists until the end of the battle, so the timer can use it.
            man.battle.scope.after(ticks(definition.delay), [this] { hatch(); });
        }
        return hit.damage;
    }

protected:
    Seed(GameUnit& man, std::string_view name, const CastData& data)
        : ShownCast(man, name, data),
          team_(data.team.value_or(definition.team)),
          perDamage_(data.perDamage.value_or(0)) {}

    virtual void showBlow() = 0;
    virtual void onKilled() {}
    virtual void hatch() = 0;

    const int team_;

private:
    const double perDamage_;
    bool isTriggered_ = false;
};

/// When the unit is killed, spiders hatch from it. They walk along a road and fight for the side
/// that has infected the unit.
class Parasite final : public Seed {
public:
    Parasite(GameUnit& man, const CastData& data)
        : Seed(man, "Parasite", data),
          giver_(data.giver),
          type_(data.type.value_or(definition.type)),
          count_(data.count.value_or(definition.count)) {}

    void update(const CastData& data) override {
        timer = 0;
        time = std::max(time, data.time.value_or(definition.time));
    }

private:
    void showBlow() override { bleed(man); }
    void onKilled() override {
        Random& random = man.battle.visualRandom;
        for (const int facing : {1, -1, 1, -1}) {
            const Ref<Sprite> burst = man.battle.createEffect(
                "effGBlood", man.position() + Vec2{0, man.data.hartPoint.y}, {.rotation = 180});
            burst->xScale = static_cast<float>(facing * (0.5 + random.real() / 2));
            burst->yScale = static_cast<float>(0.5 + random.real() / 2);
        }
    }
    void hatch() override {
        for (int i = 0; i < count_; ++i) {
            const Vec2 aside = man.battle.random.scatter(5);
            GameUnit* spider =
                summonWalker(giver_ ? *giver_ : man,
                             {.type = type_, .team = team_, .position = man.position() + aside});
            if (spider) spider->rotateUnit(man.leftOrRight());
        }
        man.battle.playSound("sndBrutalDeath");
    }

    const GameUnit* giver_;
    const int type_;
    const double count_;
};

/// The unit infects everybody whom it hits, except zombies, and rises as a zombie after its death.
class Zombie final : public Seed {
public:
    Zombie(GameUnit& man, const CastData& data) : Seed(man, "Zombie", data) {}

    void update(const CastData& /*data*/) override {}
    void setDamage(GameUnit& target, const Hit& /*hit*/) override {
        if (target.type != definition.type) target.addCast("Zombie", {.time = time, .team = team_});
    }

private:
    void showBlow() override {
        const Vec2 head = man.data.hartPoint - Vec2{0, man.data.unitHeight + 25};
        man.showEffect("effDEDPoison", head);
    }
    void hatch() override {
        man.battle.createMan({.type = definition.type, .team = team_, .position = man.position()});
    }
};

}  // namespace

void skills::addHarmfulCasts(BattleKinds& kinds) {
    kinds.casts.add("Blood", makes<Blood>);
    kinds.casts.add("Fire", makes<Fire>);
    kinds.casts.add("Poison", makes<Poison>);
    kinds.casts.add("Parasite", makes<Parasite>);
    kinds.casts.add("Zombie", makes<Zombie>);
}

}  // namespace ravel
