// Movement, direction and figure of units.
#include "battle/units/GameUnit.h"
#include "model/EmitterWorld.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundAnimations.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

/// A unit keeps at least this share of its speed, because several slowing effects together could
/// otherwise stop it.
constexpr double LEAST_SHARE_OF_SPEED = 0.2;
/// If a walking clip is played faster than this, the legs only flicker.
constexpr double FASTEST_RUN = 3;
/// A unit turns round after it has moved this far backwards.
constexpr float TURNS_AFTER = 4;

}  // namespace

void GameUnit::setPosition(Vec2 place) {
    position_ = place;
    model->setPosition(place);
}

float GameUnit::stepLength() const {
    return static_cast<float>(std::max(speed.get(), data.speed * LEAST_SHARE_OF_SPEED));
}

void GameUnit::doMoveTo(Vec2 goal) {
    const Vec2 toGoal = goal - position_;
    const float distance = toGoal.length();
    if (distance == 0) return;
    heading_ = toGoal / distance;
    const float step = stepLength();
    setPosition(step >= distance ? goal : position_ + heading_ * step);
    turnIfMovingBackwards(step * heading_.x);
}

Vec2 GameUnit::getNextPosition(int ticks) const {
    // A unit that dies while it walks keeps its walking clip.
    const bool isWalking = !isDead && !isInMeleBattle && !isFreeze && currentAnim == ANIM_RUN;
    if (!isWalking) return position_;
    return position_ + heading_ * (stepLength() * static_cast<float>(ticks));
}

// On bends and winding roads, single steps can go backwards. If the unit turned round for each of
// them, it would look the wrong way for a frame.
void GameUnit::turnIfMovingBackwards(float sideways) {
    const int walksTo = sideways > 0 ? 1 : -1;
    const bool isForwards = walksTo == leftOrRight_;
    movedBackwards_ = isForwards ? 0 : movedBackwards_ + std::abs(sideways);
    if (movedBackwards_ > TURNS_AFTER) rotateUnit(walksTo);
}

void GameUnit::rotateTo(Vec2 place) { rotateUnit(place.x > position_.x ? 1 : -1); }

void GameUnit::rotateUnit(int facing) {
    movedBackwards_ = 0;
    leftOrRight_ = data.leftOrRight.value_or(facing);
    mcGuyContainer->xScale = static_cast<float>(leftOrRight_);
}

void GameUnit::copyMansPosition(const GameUnit& other) {
    rotateUnit(other.leftOrRight_);
    pointToStay = other.pointToStay;
}

Ref<BoneSprite> GameUnit::createFigure(Group& parent, Random& clipRandom) const {
    Ref<BoneSprite> figure =
        battle.effects.createBoneAnimation(parent, battle.game.roster.getData(shownLook_.type).skin,
                                           shownLook_.skinRandomArray, &clipRandom);
    figure->setScale(data.scale);
    if (const HeroSetup* hero = battle.setup.getHeroByUnit(shownLook_.type))
        wear(emitterWorld(battle.game, battle.scope, *battle.mcEffectsContainer), *figure,
             hero->outfit);
    return figure;
}

void GameUnit::onLookChanged() {
    if (isDead || look.get() == shownLook_) return;
    shownLook_ = look;
    const Ref<BoneSprite> oldFigure = mcGuy;
    mcGuy = createFigure(*mcGuyContainer, battle.random);
    if (oldFigure) {
        // Puts the new figure between the effects behind the old one and those in front of it.
        const auto& layers = mcGuyContainer->children();
        const auto depth = std::ranges::find(layers, Ref<Node>(oldFigure)) - layers.begin();
        mcGuyContainer->insert(mcGuy, static_cast<std::size_t>(depth));
        mcGuy->saturation = oldFigure->saturation;
        mcGuy->tint = oldFigure->tint;
        oldFigure->removeSelf();
    }
    mcGuy->setSequence(currentAnim.empty() ? ANIM_RUN : currentAnim);
    playUnlessPaused();
    updatePace();
    mcGuy->stepped.connect([this] { eventSpriteStop(); });
    figureChanged.emit();
}

// Adapts only the walking clip to the unit's speed. The length of all other clips affects the
// fight, so it must not change.
void GameUnit::updatePace() {
    if (isDead || !mcGuy) return;
    mcGuy->timeScale = 1;
    if (currentAnim != ANIM_RUN || data.isFlying) return;
    const double stepInClip = mcGuy->definition().pace * data.scale;
    if (stepInClip > 0)
        mcGuy->timeScale = static_cast<float>(std::min(FASTEST_RUN, stepLength() / stepInClip));
}

void GameUnit::onWalkChanged() {
    const bool isWalking = currentAnim == walkClip_;
    walkClip_ = anim_run.get();
    if (isWalking) loadSkin(walkClip_);
}

void GameUnit::eventSpriteStop() {
    constexpr double ROUNDING = 1e-6;  // left by factors that were applied and undone
    const double framesCutOff = std::max(1.0, std::ceil(animationSpeed_ - ROUNDING));
    const bool isOver = mcGuy->numFrames() - mcGuy->frame() <= framesCutOff;
    if (isOver && !isClipLooping_ && !isIdle()) loadSkin(anim_stay.get());
}

void GameUnit::playUnlessPaused() {
    if (isDead) return;
    if (isPaused) {
        mcGuy->pause();
    } else {
        mcGuy->play();
    }
}

void GameUnit::loadSkin(std::string_view clip) {
    if (clip == ANIM_RUN) clip = anim_run.get();
    // Skills are created before the figure, so `mcGuy` may be null here. The figure then starts
    // with the standing clip.
    if (isDead || !mcGuy || clip == currentAnim) return;
    currentAnim = clip;
    if (clip == ANIM_ATTACK1) battle.playMeeleSound();
    isClipLooping_ = std::ranges::find(NOT_GO_STAY_ANIM, clip) != NOT_GO_STAY_ANIM.end();
    mcGuy->setSequence(clip);
    playUnlessPaused();
    updatePace();

    SoundManager& sounds = battle.game.sounds;
    sounds.stopSound(clipSound_);
    const std::string_view sound = soundOfClip(type, clip);
    clipSound_ = sound.empty() ? Audio::NONE : sounds.playSound(sound);

    const std::string started = currentAnim;  // a copy, since a skill may start another clip
    for (std::size_t i = 0; i < spells_.size() && !isDead; ++i) {
        Spell& spell = *spells_[i];
        call(spell, [&] { spell.changeAnim(started); });
    }
}

}  // namespace ravel
