// A unit's walking, facing and figure, and what it shows around that.
#include "battle/units/GameUnit.h"
#include "services/SoundManager.h"

namespace ravel {
namespace {

/// Slows may add up to more than a unit has.
constexpr double LEAST_SHARE_OF_SPEED = 0.2;

}  // namespace

void GameUnit::setPosition(Vec2 place) {
    position_ = place;
    model->setPosition(place);
}

void GameUnit::doMoveTo(Vec2 goal) {
    const Vec2 way = goal - position_;
    const float length = way.length();
    if (length == 0) return;
    heading_ = way / length;
    const auto step = static_cast<float>(std::max(speed.get(), data.speed * LEAST_SHARE_OF_SPEED));
    setPosition(step >= length ? goal : position_ + heading_ * step);
    if (way.x != 0) rotateUnit(way.x > 0 ? 1 : -1);
}

Vec2 GameUnit::getNextPosition(int ticks) const {
    if (isInMeleBattle || isFreeze || currentAnim != ANIM_RUN) return position_;
    return position_ + heading_ * static_cast<float>(speed * ticks);
}

void GameUnit::rotateTo(Vec2 place) { rotateUnit(place.x > position_.x ? 1 : -1); }

void GameUnit::rotateUnit(int facing) {
    leftOrRight_ = facing;
    mcGuyContainer->xScale = static_cast<float>(facing);
}

void GameUnit::copyMansPosition(const GameUnit& other) {
    rotateUnit(other.leftOrRight_);
    pointToStay = other.pointToStay;
}

Ref<BoneSprite> GameUnit::createFigure(Group& parent) const {
    Ref<BoneSprite> figure = battle.effects.createBoneAnimation(
        parent, battle.game.roster.getData(shownLook_.type).skin, shownLook_.skinRandomArray);
    figure->setScale(data.scale);
    return figure;
}

void GameUnit::followLook() {
    if (isDead || look.get() == shownLook_) return;
    shownLook_ = look;
    const Ref<BoneSprite> before = mcGuy;
    mcGuy = createFigure(*mcGuyContainer);
    if (before) {
        // Between the effects behind it and those in front.
        const auto& around = mcGuyContainer->children();
        const auto depth = std::ranges::find(around, Ref<Node>(before)) - around.begin();
        mcGuyContainer->insert(mcGuy, static_cast<std::size_t>(depth));
        mcGuy->saturation = before->saturation;
        before->removeSelf();
    }
    mcGuy->setSequence(currentAnim.empty() ? ANIM_RUN : currentAnim);
    playUnlessPaused();
    mcGuy->stepped.connect([this] {
        if (mcGuy->isAtEnd() && currentAnim != ANIM_STAY && !isIdle()) loadSkin(anim_stay.get());
    });
    figureChanged.emit();
}

void GameUnit::playUnlessPaused() {
    if (!isDead) isPaused ? mcGuy->pause() : mcGuy->play();
}

void GameUnit::loadSkin(std::string_view clip) {
    if (isDead || clip == currentAnim) return;
    currentAnim = clip;
    if (clip == ANIM_ATTACK1) battle.playMeeleSound();
    mcGuy->setSequence(clip);
    playUnlessPaused();
    const std::string started = currentAnim;  // a spell may switch again
    for (std::size_t i = 0; i < spells_.size() && !isDead; ++i) spells_[i]->changeAnim(started);
}

void GameUnit::loadGuy() {
    hpCounter_ = battle.effects.createSprite(*model, "HpCounter",
                                             {0, data.hartPoint.y - data.unitHeight - 10});
    hpCounter_->alpha = 0;
}

void GameUnit::showHp() {
    hpCounter_->setProgress(hp / maxHp);
    if (hpCycle_.isActive()) return;
    hpCounter_->alpha = 1;
    hpCycle_ = battle.scope.tween(hpCounter_, ms(1000), {.alpha = 0}, {.delay = 1500});
}

Ref<Sprite> GameUnit::showEffect(std::string_view name, Vec2 offset, float scale, bool toBack) {
    if (isDead) return nullptr;
    Ref<Sprite> effect =
        battle.effects.createEffect(*mcGuyContainer, name, offset, {.scale = scale});
    if (toBack) effect->toBack();
    return effect;
}

Ref<Sprite> GameUnit::addEffect(std::string_view name, Vec2 offset, bool toBack) {
    if (isDead) return nullptr;
    removeEffect(name);
    Ref<Sprite> effect = battle.effects.createAnimation(*mcGuyContainer, name, offset);
    effect->name = name;
    if (toBack) effect->toBack();
    return effectsArray_.emplace_back(std::move(effect));
}

void GameUnit::removeEffect(std::string_view name) {
    std::erase_if(effectsArray_, [name](const Ref<Sprite>& effect) {
        if (effect->name == name) effect->removeSelf();
        return effect->isRemoved();
    });
}

}  // namespace ravel
