// Status effects that make a unit stand still, each with a look of its own.
#include "battle/ai/States.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/CreateManCopy.h"
#include "services/constants/UnitType.h"
#include "services/sound/SoundManager.h"
#include "skills/Families.h"
#include "skills/casts/ShownCast.h"

namespace ravel {
namespace {

/// Base class: makes the unit stand still. This doesn't work on a unit that is a sheep,
/// crazy or stunned already. Fear and charms end the effect early.
class Halt : public ShownCast {
protected:
    using ShownCast::ShownCast;

    void halt(UrgentState stand) {
        stand_ = std::move(stand);
        man.addUrgentState(stand_);
    }
    bool isHalted() const {
        const std::shared_ptr<AIManager>& will = man.unitAiManager;
        return will && will->isIn(stand_);
    }
    /// Pauses the figure while the unit stands. Must be called in every tick, because a paused
    /// figure would glide if the unit started to walk.
    void stopFigure() {
        if (isHalted()) {
            man.isPaused.set(this, true);
        } else {
            man.isPaused.remove(this);
        }
    }
    void jerk(bool isBent) const {
        if (isHalted()) twitch(*man.mcGuy, isBent);
    }

private:
    UrgentState stand_;
};

class Freeze : public Halt {
protected:
    Freeze(GameUnit& man, std::string_view name, const CastData& data) : Halt(man, name, data) {
        man.isFreeze = true;
    }
    void undo() override {
        Halt::undo();
        man.isFreeze = false;
    }
};

/// The unit sees stars.
class Stun final : public Freeze {
public:
    Stun(GameUnit& man, const CastData& data) : Freeze(man, "Stun", data) {
        halt(StunState(man, time));
    }
};

/// The figure twitches every third tick.
class StunElectric final : public Freeze {
public:
    StunElectric(GameUnit& man, const CastData& data) : Freeze(man, "StunElectric", data) {
        halt(StunState(man, time));
        stopFigure();
    }
    void eventFrame() override {
        stopFigure();
        if (timer % 3 == 2) jerk(timer % 6 == 2);
        ShownCast::eventFrame();
    }
};

class StunStone final : public Freeze {
public:
    StunStone(GameUnit& man, const CastData& data) : Freeze(man, "StunStone", data) {
        man.isGrey.set(this, true);
        halt(StunState(man, time));
    }
    void eventFrame() override {
        // The figure first needs two ticks to take the pose in which it will stand.
        if (++age_ > 2) stopFigure();
        Freeze::eventFrame();
    }

private:
    int age_ = 0;
};

/// The unit stands still and vomits. This effect doesn't count as a stun, so when it is renewed,
/// the unit has to be stopped again.
class Vomiting final : public Halt {
public:
    Vomiting(GameUnit& man, const CastData& data) : Halt(man, "Vomiting", data) { startRetching(); }
    void update(const CastData& data) override {
        ShownCast::update(data);
        startRetching();
    }
    void eventFrame() override {
        stopFigure();
        if (timer == nextRetch_) {
            isBent_ = !isBent_;
            jerk(isBent_);
            spew();
            nextRetch_ += man.battle.visualRandom.integer(5, 17);
        }
        ShownCast::eventFrame();
    }

private:
    void startRetching() {
        nextRetch_ = 2;
        isBent_ = false;
        man.battle.game.sounds.playOneOf("B");
        halt(StunState(man, time));
        stopFigure();
    }
    void spew() const {
        const std::vector<BoneSprite::ShownPart> parts = man.mcGuy->shownParts();
        const auto head = std::ranges::find(parts, "Head", &BoneSprite::ShownPart::name);
        if (head == parts.end()) return;
        GameEngine& battle = man.battle;
        const AddBlood slime(battle, UnitType::SPIDER);
        const auto side = static_cast<float>(man.leftOrRight());
        const Rect face = man.mcGuy->transform() * head->transform * head->picture->shown;
        const Vec2 mouth = face.centre() + Vec2{face.width() / 3, 5};
        slime.newR(man.position() + Vec2{mouth.x * side, mouth.y}, man.leftOrRight(), 50,
                   {.scale = 0.5F});
        const float x = battle.visualRandom.offset(20, 30);
        const float y = battle.visualRandom.offset(-10, 10);
        slime.newBot(man.position() + Vec2{x * side, y}, 0.5F);
    }

    int nextRetch_ = 2;
    bool isBent_ = false;
};

// ---- ice

/// A picture of ice that is as large as the visible part of `part`, and covers it.
Ref<Image> createIce(GameEngine& battle, const Picture& part) {
    auto ice = std::make_shared<Image>(battle.game.pictures.get("images/small/Ice.png"));
    ice->setPosition(part.shown.centre());
    ice->setSize(part.shown.size());
    return ice;
}

/// Lets a piece of a frozen unit drop, slide away and fade.
Task fallApart(GameEngine& battle, Ref<Image> piece, Vec2 feet, AddBlood blood) {
    Random& random = battle.visualRandom;
    co_await ticks(random.integer(1, 6));
    const bool isIce = piece->name.empty();
    const float ground = feet.y + (isIce ? random.offset(1, 5) : random.offset(-5, 1));
    co_await battle.scope.tween(piece, ticks(6), {.y = ground, .rotation = piece->rotation + 30});
    if (random.chance(0.2)) blood.newBot(piece->position());
    const Props gone{.x = piece->x + (piece->x - feet.x) * 1.1F,
                     .y = piece->y + random.offset(-10, 10),
                     .alpha = 0.1F};
    co_await battle.scope.tween(piece, ticks(30), gone);
    piece->removeSelf();
}

/// Breaks the unit into frozen pieces. It disappears without dying, but the player gets its coins.
void shatter(GameUnit& man) {
    GameEngine& battle = man.battle;
    Group& layer = *battle.mcUnitsContainer;
    for (const Ref<Image>& part : getParts(*createManCopy(man, layer), layer)) {
        if (part->name == "Shadow") {
            part->removeSelf();
            continue;
        }
        const Ref<Image> ice = createIce(battle, part->picture());
        placeAs(*ice, part->transform() * ice->transform());
        layer.insert(ice);
        for (const Ref<Image>& piece : {part, ice})
            battle.scope.start(fallApart(battle, piece, man.position(), AddBlood(man)));
    }
    man.giveMoney();
    man.deleteIt();
}

/// Covers the unit with ice. The unit keeps its pose and its target.
class StunIce final : public Freeze {
public:
    StunIce(GameUnit& man, const CastData& data)
        : Freeze(man, "StunIce", data), isCanKill_(data.isCanKill) {
        halt(StayState(time));
        stopFigure();
        cover();
        changed_ = man.figureChanged.connect([this] { cover(); });
    }
    void eventFrame() override {
        stopFigure();
        Freeze::eventFrame();
    }
    double haveDamage(const Hit& hit) override {
        if (isCanKill_) {
            isCanKill_ = false;
            man.battle.scope.after(ticks(1), [&man = man] {
                if (!man.isDead) shatter(man);
            });
        }
        return hit.damage;
    }

private:
    void cover() {
        ice_.clear();
        for (const BoneSprite::ShownPart& part : man.mcGuy->shownParts()) {
            if (part.name == "Shadow") continue;
            const Ref<Image> ice = createIce(man.battle, *part.picture);
            man.mcGuy->attach(part.name, ice, {.follows = Seat::Follows::Picture});
            man.battle.scope.tweenFrom(ice, ticks(15), {.scale = 0.01F}, {.ease = Ease::outBack});
            ice_.push_back({std::string(part.name), ice});
        }
    }
    void undo() override {
        changed_.cancel();
        Freeze::undo();
        for (const auto& [part, ice] : ice_) {
            ice->stopTweens();
            const std::optional<Affine> place = man.mcGuy->getPart(part);
            if (man.isDead || !place) {
                ice->removeSelf();
                continue;
            }
            // The ice falls straight down, even if the part moves meanwhile.
            placeAs(*ice, *place * ice->transform());
            man.mcGuy->attach(part, ice, {.follows = Seat::Follows::Depth});
            const int delay = man.battle.visualRandom.integer(1, 10);
            man.battle.scope
                .tween(ice, ticks(10), {.y = 0, .scale = 0.3F * ice->yScale, .alpha = 0.1F},
                       {.delay = delay})
                .then([ice] { ice->removeSelf(); });
        }
    }

    struct IcedPart {
        std::string name;
        Ref<Image> ice;
    };

    bool isCanKill_;
    std::vector<IcedPart> ice_;
    Handle changed_;
};

}  // namespace

void skills::addStunCasts(BattleKinds& kinds) {
    kinds.casts.add("Stun", makes<Stun>);
    kinds.casts.add("StunElectric", makes<StunElectric>);
    kinds.casts.add("StunStone", makes<StunStone>);
    kinds.casts.add("StunIce", makes<StunIce>);
    kinds.casts.add("Vomiting", makes<Vomiting>);
}

}  // namespace ravel
