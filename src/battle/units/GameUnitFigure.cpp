// A unit's walking, facing and figure.
#include "battle/units/GameUnit.h"
#include "model/EmitterWorld.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundAnimations.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

/// Slows may add up to more than a unit has.
constexpr double LEAST_SHARE_OF_SPEED = 0.2;
/// Legs that move any quicker than this only flicker.
constexpr double QUICKEST_RUN = 3;
/// How far aside a walker goes before he turns that way.
constexpr float LEAST_TURN = 4;

}  // namespace

void GameUnit::setPosition(Vec2 place) {
    position_ = place;
    model->setPosition(place);
}

float GameUnit::stepLength() const {
    return static_cast<float>(std::max(speed.get(), data.speed * LEAST_SHARE_OF_SPEED));
}

void GameUnit::doMoveTo(Vec2 goal) {
    const Vec2 way = goal - position_;
    const float length = way.length();
    if (length == 0) return;
    heading_ = way / length;
    const float step = stepLength();
    setPosition(step >= length ? goal : position_ + heading_ * step);
    turnFor(step * heading_.x);
}

Vec2 GameUnit::getNextPosition(int ticks) const {
    if (isInMeleBattle || isFreeze || currentAnim != ANIM_RUN) return position_;
    return position_ + heading_ * (stepLength() * static_cast<float>(ticks));
}

// Ways lead round corners and along roads that wind: whoever turned round for every step aside
// would look the wrong way for a frame, now and then.
void GameUnit::turnFor(float aside) {
    const int facing = aside > 0 ? 1 : -1;
    backwards_ = facing == leftOrRight_ ? 0 : backwards_ + std::abs(aside);
    if (backwards_ > LEAST_TURN) rotateUnit(facing);
}

void GameUnit::rotateTo(Vec2 place) { rotateUnit(place.x > position_.x ? 1 : -1); }

void GameUnit::rotateUnit(int facing) {
    backwards_ = 0;
    leftOrRight_ = data.leftOrRight.value_or(facing);
    mcGuyContainer->xScale = static_cast<float>(leftOrRight_);
}

void GameUnit::copyMansPosition(const GameUnit& other) {
    rotateUnit(other.leftOrRight_);
    pointToStay = other.pointToStay;
}

Ref<BoneSprite> GameUnit::createFigure(Group& parent, Random& clips) const {
    Ref<BoneSprite> figure =
        battle.effects.createBoneAnimation(parent, battle.game.roster.getData(shownLook_.type).skin,
                                           shownLook_.skinRandomArray, &clips);
    figure->setScale(data.scale);
    if (const HeroSetup* hero = battle.setup.getHeroByUnit(shownLook_.type))
        wear(emitterWorld(battle.game, battle.scope, *battle.mcEffectsContainer), *figure,
             hero->outfit);
    return figure;
}

void GameUnit::followLook() {
    if (isDead || look.get() == shownLook_) return;
    shownLook_ = look;
    const Ref<BoneSprite> before = mcGuy;
    mcGuy = createFigure(*mcGuyContainer, battle.random);
    if (before) {
        // Between the effects behind it and those in front.
        const auto& around = mcGuyContainer->children();
        const auto depth = std::ranges::find(around, Ref<Node>(before)) - around.begin();
        mcGuyContainer->insert(mcGuy, static_cast<std::size_t>(depth));
        mcGuy->saturation = before->saturation;
        mcGuy->tint = before->tint;
        before->removeSelf();
    }
    mcGuy->setSequence(currentAnim.empty() ? ANIM_RUN : currentAnim);
    playUnlessPaused();
    followPace();
    mcGuy->stepped.connect([this] { eventSpriteStop(); });
    figureChanged.emit();
}

// Only the running clip, whose end nobody waits for: the length of all others decides play.
void GameUnit::followPace() {
    if (isDead || !mcGuy) return;
    mcGuy->timeScale = 1;
    if (currentAnim != ANIM_RUN || data.isFlying) return;
    const double drawnFor = mcGuy->definition().pace * data.scale;
    if (drawnFor > 0)
        mcGuy->timeScale = static_cast<float>(std::min(QUICKEST_RUN, stepLength() / drawnFor));
}

void GameUnit::followWalk() {
    if (currentAnim == std::exchange(walk_, anim_run.get())) loadSkin(walk_);
}

void GameUnit::eventSpriteStop() {
    constexpr double ROUNDING = 1e-6;  // of factors that were put on and taken back
    const double margin = std::max(1.0, std::ceil(animationSpeed_ - ROUNDING));
    if (mcGuy->numFrames() - mcGuy->frame() > margin) return;
    if (!isClipLooping_ && !isIdle()) loadSkin(anim_stay.get());
}

void GameUnit::playUnlessPaused() {
    if (!isDead) isPaused ? mcGuy->pause() : mcGuy->play();
}

void GameUnit::loadSkin(std::string_view clip) {
    if (clip == ANIM_RUN) clip = anim_run.get();
    // Its spells are made before its figure, which begins by standing whatever they ask for.
    if (isDead || !mcGuy || clip == currentAnim) return;
    currentAnim = clip;
    if (clip == ANIM_ATTACK1) battle.playMeeleSound();
    isClipLooping_ = std::ranges::find(NOT_GO_STAY_ANIM, clip) != NOT_GO_STAY_ANIM.end();
    mcGuy->setSequence(clip);
    playUnlessPaused();
    followPace();

    SoundManager& sounds = battle.game.sounds;
    sounds.stopSound(std::exchange(clipSound_, Audio::NONE));
    if (const std::string_view sound = soundOfClip(type, clip); !sound.empty())
        clipSound_ = sounds.playSound(sound);

    const std::string started = currentAnim;  // a spell may switch again
    for (std::size_t i = 0; i < spells_.size() && !isDead; ++i) {
        Spell& spell = *spells_[i];
        call(spell, [&] { spell.changeAnim(started); });
    }
}

}  // namespace ravel
