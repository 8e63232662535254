// Status effects that change how fast a unit walks, or in which direction.
#include "battle/ai/States.h"
#include "services/constants/Clips.h"
#include "skills/Families.h"
#include "skills/casts/ShownCast.h"

namespace ravel {
namespace {

/// Multiplies the unit's present speed. If the unit becomes faster, its clips also become shorter.
class Pace : public ShownCast {
protected:
    using ShownCast::ShownCast;

    void multiply(double factor) {
        factor_ = factor;
        man.speed.add(this, man.speed * (factor - 1));
        man.setAnimationSpeed(factor);
    }
    void undo() override {
        ShownCast::undo();
        man.setAnimationSpeed(1 / factor_);
    }

private:
    double factor_ = 1;
};

class Slow final : public Pace {
public:
    Slow(GameUnit& man, const CastData& data) : Pace(man, "Slow", data) {
        multiply(1 / need(data.count));
    }
};

class OrcSpeedBoost final : public Pace {
public:
    OrcSpeedBoost(GameUnit& man, const CastData& data) : Pace(man, "OrcSpeedBoost", data) {
        multiply(1 + data.proc.value_or(definition.proc));
        man.armor.add(this, data.armor.value_or(definition.armor));
    }
};

class SeaSpeedBoost final : public ShownCast {
public:
    SeaSpeedBoost(GameUnit& man, const CastData& data) : ShownCast(man, "SeaSpeedBoost", data) {
        constexpr int SPRINTER = 91;
        man.speed.add(this, man.speed * data.proc.value_or(definition.proc));
        if (man.type == SPRINTER) man.anim_run.set(this, std::string(ANIM_RUN_FAST));
    }
};

/// Units that walk a road flee back along it. All other units are stunned instead.
class FearRun final : public ShownCast {
public:
    FearRun(GameUnit& man, const CastData& data) : ShownCast(man, "FearRun", data) { flee(); }
    void update(const CastData& data) override {
        ShownCast::update(data);
        flee();
    }

private:
    void flee() const {
        if (man.isBot) {
            // `GameUnit::addUrgentState` would ignore a stunned unit, but a stunned unit must flee,
            // too.
            man.unitAiManager.get()->addUrgentState(MoveBackState(man, time));
        } else {
            man.addCast("Stun", {.time = time});
        }
    }
};

}  // namespace

void skills::addPaceCasts(BattleKinds& kinds) {
    kinds.casts.add("Slow", makes<Slow>);
    kinds.casts.add("OrcSpeedBoost", makes<OrcSpeedBoost>);
    kinds.casts.add("SeaSpeedBoost", makes<SeaSpeedBoost>);
    kinds.casts.add("FearRun", makes<FearRun>);
}

}  // namespace ravel
