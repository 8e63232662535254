/*
 * Builds one portrait of the hero row and turns touches on it into signals. `lockIcon` and
 * `unlockIcon` switch it between the living and the dead hero, and `eventTouch` uses that state to
 * decide what a tap means. One press sends at most one signal: a tap, a purchase or a drag.
 */
#include "battle/heroes/HeroIcon.h"

#include "battle/GameEngine.h"
#include "battle/hud/HeroRow.h"
#include "engine/Shape.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr Rect AREA = HeroRow::PORTRAIT;
/// Squared distance after which a touch on the portrait counts as dragging the hero, not as a tap.
constexpr float DRAG_DISTANCE2 = AREA.width() * AREA.height();
constexpr Vec2 BAR{0, 41};

}  // namespace

HeroIcon::HeroIcon(GameEngine& battle, const std::string& hero, int num)
    : battle_(battle), model_(battle.scope.own(battle.mcMenuContainer->add<Group>())) {
    Game& game = battle.game;
    model_->name = "icon " + hero;
    model_->toBack();
    battle.room.take(model_, ScreenRoom::Use::Staying);
    followScreen(game, *model_, [&game, num, &model = *model_] {
        const HeroRow row = HeroRow::on(game.screen);
        const float left = game.screen.left() + game.screen.SAFE_X;
        // `num` starts at 1, so the first portrait stands at the start of the row and the third
        // one two steps further.
        model.setPosition(row.first + Vec2{left + row.step * static_cast<float>(num - 1), 0});
        model.setScale(row.scale);
    });

    model_->add<TouchArea>(AREA);
    // Added before the portrait, so that it shines from behind it.
    halo_ = model_->add<Shape>(41.F, Color::hex(0xfff6c0, 0.9F));
    halo_->isVisible = false;
    portrait_ = model_->add<Image>(game.pictures.get("heroIcons/" + hero));
    model_->addAt<Panel>(BAR, game.pictures.get("bar"), Vec2{AREA.width() - 2, 0});
    bar_ = game.effects.createSprite(*model_, "Menu/hpCounter", BAR, {.scale = 0.45F});
    bar_->setProgress(1);
    badge_ = model_->add<Group>();
    model_->isControl = true;
    // The listener keeps `this`, so the icon must not move in memory. The `HeroManager` therefore
    // holds its heroes by pointer.
    model_->onTouch([this](const Touch& touch) {
        eventTouch(touch);
        return true;
    });
}

void HeroIcon::select(bool isSelected) {
    halo_->isVisible = isSelected;
    portrait_->brightness = isSelected ? 0.12F : 0;
}

// `maxHp` must not be 0.
void HeroIcon::setHp(double hp, double maxHp) { bar_->setProgress(hp / maxHp); }

void HeroIcon::setRestoreProgress(int left, int total) {
    // With 300 of 400 ticks left, the bar is at 0.25. Without the cast, the integer division would
    // give 0 and show a full bar.
    bar_->setProgress(1 - static_cast<double>(left) / total);
}

// Must alternate with `unlockIcon`, which empties the badge; a second call in a row would put
// another price on top of the first.
void HeroIcon::lockIcon(int price) {
    Game& game = battle_.game;
    isLocked_ = true;
    model_->setTapGuard(TapGuard::HastyPayment);
    bar_->setProgress(0);
    portrait_->tint = Color::grey(0.3F);
    badge_->addAt<Text>({-13, 0}, std::to_string(price),
                        game.texts.light(28, Face::Counter).fitted(32));
    badge_->addAt<Image>({16, 0}, game.pictures.get("CrystalSmall"), 0.45F);
}

void HeroIcon::unlockIcon() {
    isLocked_ = false;
    model_->setTapGuard(TapGuard::None);
    portrait_->tint = WHITE;
    badge_->removeChildren();
    battle_.game.effects.createEffect(*battle_.mcMenuContainer, "towers/TowerCreateEffect",
                                      model_->position() + Vec2{0, 20});
}

void HeroIcon::eventTouch(const Touch& touch) {
    if (touch.isBegan()) {
        isPressed_ = battle_.game.stage.setFocus(touch.id, model_);
        // The hero may die while the finger is down. The tap was then meant to select him, so it
        // must not become a purchase when the finger lifts.
        wasLockedAtPress_ = isLocked_;
    } else if (touch.isOver()) {
        const bool wasPressed = isPressed_;
        isPressed_ = false;
        // A cancelled touch must not buy anything.
        const bool isTap = wasPressed && touch.isEnded();
        if (!isTap) return;
        // Looks at the present state, so if the hero returns during the press, the tap selects him
        // and costs nothing.
        if (!isLocked_) return tapped.emit();
        if (wasLockedAtPress_) bought.emit();
    } else if (isPressed_ && dist2(touch.point, touch.start) > DRAG_DISTANCE2) {
        // Ends the press, so the drag is reported once and lifting the finger does nothing here.
        // The limit is a squared distance: an area of 80 by 45 would give 3600, so the finger
        // would have to move more than 60. A dead hero's portrait sends this signal too.
        isPressed_ = false;
        draggedOut.emit(touch.id);
    }
}

}  // namespace ravel
