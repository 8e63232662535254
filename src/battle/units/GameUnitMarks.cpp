// Everything that is shown around a unit's figure: health bar, range, effects and speech bubble.
#include "battle/units/GameUnit.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr int HP_SHOWN_MS = 1500, HP_FADE_MS = 1000;
/// Radius of the range circle in its picture.
constexpr float CIRCLE_RADIUS = 200;
constexpr Props SHRUNK_CIRCLE{.scale = 0.1F, .alpha = 0.1F};

// The bubble and the words are passed by value because the coroutine goes on for 10 + 58 + 6 = 74
// ticks, long after `sayText` has returned. References to them could dangle after the first
// `co_await`.
Task speak(GameEngine& battle, Ref<Group> bubble, std::string words) {
    constexpr int OPENING = 10, SHOWN = 58, CLOSING = 6;
    battle.effects.createAnimation(*bubble, "bossTexts/mcSayTextBack", {});
    co_await ticks(OPENING);
    const Ref<Text> text = bubble->addAt<Text>(
        {50, -55}, words, battle.game.texts.brown(18).wrapped(186).fitted(186, 70));
    co_await ticks(SHOWN);
    text->removeSelf();
    co_await ticks(CLOSING);
    bubble->removeSelf();
}

}  // namespace

// The bar's height depends on the area where the unit can be touched. So it is the same for all
// levels of a tower's fighter and all hats of a hero, unless it would be too far from the figure.
void GameUnit::loadGuy() {
    constexpr float FARTHEST = 30;
    const float top = mcGuy->bounds().top;
    // Y grows downwards, so the lower limit of the clamp is the highest place on the screen. With
    // `top` = -50, a heart point at -20 and a unit height of 60, the wanted -90 is limited to -80.
    headTop_ = std::clamp(data.hartPoint.y - data.unitHeight - 10, top - FARTHEST, top);
    hpCounter_ = battle.effects.createSprite(*model, "HpCounter", {0, headTop_});
    hpCounter_->name = "health";
    hpCounter_->alpha = 0;
}

void GameUnit::showHp(bool withCircle) {
    if (isDead) return;
    hpCounter_->setProgress(hp / maxHp);
    // While a cycle is running, another call only updates the bar's progress. It restarts neither
    // the delay nor the fade, and shows no circle.
    if (hpCycle_.isActive()) return;
    hpCounter_->alpha = 1;
    hpCycle_ = battle.scope.tween(hpCounter_, ms(HP_FADE_MS), {.alpha = 0}, {.delay = HP_SHOWN_MS});
    if (!withCircle) return;
    showCircle();
    battle.scope.after(ms(HP_SHOWN_MS), [this] { hideCircle(); });
}

void GameUnit::showCircle() {
    // `mcFireRange_` is set only while a circle is open. Without this check, a second call would
    // overwrite the reference, and `hideCircle` could no longer reach the first circle.
    if (mcFireRange_ || isDead || !data.isHaveSecondAttack) return;
    // The picture is scaled by range: a range of 150 gives 150 / 200 = 0.75.
    mcFireRange_ = model->add<Image>(battle.game.pictures.get("images/unitImages/FireRadius.png"),
                                     range / CIRCLE_RADIUS);
    mcFireRange_->name = "range";
    mcFireRange_->toBack();
    battle.scope.tweenFrom(mcFireRange_, ticks(15), SHRUNK_CIRCLE, {.ease = Ease::outBack});
}

void GameUnit::hideCircle() {
    const Ref<Node> circle = mcFireRange_;
    if (!circle) return;
    // Cleared before the closing tween, so that `showCircle` can open a new circle while the old
    // one still shrinks, and a repeated call does nothing. The local reference keeps the old
    // circle for the tween.
    mcFireRange_ = nullptr;
    // The opening tween may still be running and would work against the closing one.
    circle->stopTweens();
    battle.scope.tween(circle, ticks(15), SHRUNK_CIRCLE, {.ease = Ease::inBack}).then([circle] {
        circle->removeSelf();
    });
}

void GameUnit::setSelected(bool isSelected) {
    mcGuy->tint = isSelected ? Color::hex(0xffc8c8) : WHITE;
}

void GameUnit::sayText(std::string text) {
    // A bubble that has closed by itself stays in `bubble_`, so a null check alone isn't enough.
    // While one is open, further texts are dropped, not queued.
    if (isDead || (bubble_ && !bubble_->isRemoved())) return;
    bubble_ = model->addAt<Group>(data.hartPoint - Vec2{0, data.unitHeight + 5});
    battle.scope.start(speak(battle, bubble_, std::move(text)));
}

// The effect isn't entered in `effectsArray_`, so `getEffect`, `removeEffect` and `removeMarks`
// don't find it.
Ref<Sprite> GameUnit::showEffect(std::string_view name, Vec2 offset, float scale, bool toBack) {
    if (isDead) return nullptr;
    Ref<Sprite> effect =
        battle.effects.createEffect(*mcGuyContainer, name, offset, {.scale = scale});
    if (toBack) effect->toBack();
    return effect;
}

Ref<Sprite> GameUnit::addEffect(std::string_view name, Vec2 offset, bool toBack) {
    if (isDead) return nullptr;
    // Replaces an effect of the same name, so that `getEffect` has only one to find.
    removeEffect(name);
    Ref<Sprite> effect = battle.effects.createAnimation(*mcGuyContainer, name, offset);
    effect->name = name;
    if (toBack) effect->toBack();
    return effectsArray_.emplace_back(std::move(effect));
}

Ref<Sprite> GameUnit::getEffect(std::string_view name) const {
    const auto found = std::ranges::find(effectsArray_, name, &Sprite::name);
    return found == effectsArray_.end() ? nullptr : *found;
}

void GameUnit::removeEffect(std::string_view name) {
    for (const Ref<Sprite>& effect : effectsArray_) {
        if (effect->name == name) effect->removeSelf();
    }
    // This also drops effects that were removed in some other way.
    std::erase_if(effectsArray_, [](const Ref<Sprite>& effect) { return effect->isRemoved(); });
}

void GameUnit::removeMarks() {
    // The list is emptied first, so the loop works on a copy that doesn't change even if a removal
    // leads back to `effectsArray_`.
    const std::vector<Ref<Sprite>> effects = std::move(effectsArray_);
    effectsArray_.clear();
    for (const Ref<Sprite>& effect : effects) effect->removeSelf();
    if (hpCounter_) hpCounter_->removeSelf();
    if (bubble_) bubble_->removeSelf();
    hideCircle();
}

}  // namespace ravel
