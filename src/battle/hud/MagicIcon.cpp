/*
 * Runs one magic card from touch to effect. A new touch casts a one-tap card at once, starts a
 * drag for other cards, or offers a recharge when no uses are left. Both ways of casting meet in
 * `cast`, which spends a use, starts the reload and then calls the card's effect. `count_`,
 * `isReloading_` and `resetCount_` decide together what the next touch may do. What belongs to a
 * drag lives in `aiming_`, so clearing that scope ends the drag from anywhere.
 */
#include "battle/hud/MagicIcon.h"

#include "battle/BattleKinds.h"
#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/hud/TimeController.h"
#include "engine/Shape.h"
#include "model/cards/CardDefinitions.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr float SCALE = 0.8F;
constexpr Vec2 SIZE = CardModel::SIZE * SCALE;
constexpr float BETWEEN_CARDS = 100;
constexpr Vec2 BADGE{-25, 36};
constexpr int RECHARGES = 2;

Vec2 placeOf(const ScreenGeometry& screen, int num) {
    // `num` starts at 1, so the first card's centre is 100 from the safe right edge and the second
    // one's is 200.
    return {screen.right() - screen.SAFE_X - BETWEEN_CARDS * static_cast<float>(num),
            GH - 60 - screen.SAFE_Y};
}

}  // namespace

MagicIcon::MagicIcon(GameEngine& battle, Card card, int num)
    : card(std::move(card)),
      data(battle.game.cardDefinitions.magic(this->card.name)),
      model(
          battle.scope.own(battle.mcMenuContainer->addAt<Group>(placeOf(battle.game.screen, num)))),
      battle_(battle),
      count_(data.maxCount),
      gemsCount_(data.gemsCount / 2),  // the first recharge costs half
      aiming_(battle.scope) {
    Game& game = battle.game;
    model->name = this->card.name;
    model->toBack();
    keepAtEdge(game, *model, Edge::Right);
    model->add<TouchArea>(Rect::around({}, SIZE));
    model->isControl = true;
    model->onTouch([this](const Touch& touch) { return eventTouch(touch); });
    showCard(CardSide::Small);

    // The veil is a grey copy of the card, seen through a window that `showVeil` shortens. It lies
    // above the coloured face, and share 1 hides it until the first cast.
    veil_ = model->add<Container>(SIZE);
    const auto grey = veil_->add<CardModel>(game, this->card, CardSide::Small);
    grey->setScale(SCALE);
    grey->lock();
    showVeil(1);

    badge_ = model->addAt<Group>(BADGE);
    badge_->add<Image>(game.pictures.get("Hero/MagicItemCount"));
    number_ = badge_->add<Text>("", game.texts.light(22, Face::Counter).fitted(30));
    showCount();
    battle.room.take(model, ScreenRoom::Use::Staying);
}

bool MagicIcon::isOneClick() const { return data.isOneTap; }

// Replaces the face. The new one must go to the back, or it would cover the veil and the badge,
// which were added earlier.
void MagicIcon::showCard(CardSide side) {
    if (face_) face_->removeSelf();
    face_ = model->add<CardModel>(battle_.game, card, side);
    face_->setScale(SCALE);
    face_->toBack();
    isFaceDown_ = side == CardSide::Back;
}

// An empty card shows "+" if a recharge can be bought now, otherwise "0".
void MagicIcon::showCount() {
    const bool canBuyUses = count_ == 0 && isCanRestart();
    number_->setText(canBuyUses ? "+" : std::to_string(count_));
}

// The card gets its colours back from the bottom to the top.
void MagicIcon::showVeil(float share) {
    veil_->isVisible = share < 1;
    // The window keeps its top and loses height from below: at share 0.25 the grey part is the
    // upper 75% of the card.
    veil_->window.bottom = veil_->window.top + SIZE.y * (1 - share);
}

void MagicIcon::enable(bool isEnabled) {
    // A repeated call must stop here: it would add a second mark, or fade out a mark that is null.
    if (isEnabled == isEnabled_) return;
    isEnabled_ = isEnabled;
    if (isEnabled) {
        // The local reference keeps the old mark for its fade-out, so `disabledMark_` is free for
        // a new mark if the card is disabled again meanwhile.
        const Ref<Image> mark = disabledMark_;
        disabledMark_ = nullptr;
        battle_.scope.tween(mark, ms(300), {.alpha = 0}).then([mark] { mark->removeSelf(); });
    } else {
        disabledMark_ =
            model->add<Image>(battle_.game.pictures.get("mapMenu/selectCards/LockBack"));
        disabledMark_->setSize(SIZE);
        battle_.scope.tweenFrom(disabledMark_, ms(300), {.alpha = 0});
    }
}

void MagicIcon::lock() {
    // Ending the drag first restores the opacity of the current face before `showCard` replaces
    // it.
    unselectIt();
    showCard(CardSide::Back);
    badge_->stopTweens();
    badge_->alpha = 0;
}

void MagicIcon::show() {
    if (!isFaceDown_) return;
    // The faces are swapped when the card is at its narrowest, so the change isn't noticed. Until
    // then `isFaceDown_` stays true and touches are refused.
    battle_.scope.tween(model, ms(500), {.xScale = 0.01F}, {.ease = Ease::inExpo}).then([this] {
        showCard(CardSide::Small);
        // If the player has been tapping on the back of the card, he doesn't know yet what he would
        // cast. The guard ignores these taps.
        if (isOneClick()) model->setTapGuard(TapGuard::HastyPayment);
        battle_.scope.tween(badge_, ms(500), {.alpha = 1});
        battle_.scope.tween(model, ms(500), {.xScale = 1}, {.ease = Ease::outExpo});
    });
}

bool MagicIcon::eventTouch(const Touch& touch) {
    if (isReloading_ || isFaceDown_ || !isEnabled_) return false;
    if (!touch.isBegan()) return true;
    // Sent before the card reacts, so that the other cards have dropped their drags when this one
    // starts its own.
    battle_.game.observer.dispatchEvent(MAGIC_ICON_CLICK, *this);
    if (count_ == 0) {
        if (isCanRestart()) offerRecharge();
    } else if (isOneClick()) {
        model->setTapGuard(TapGuard::None);  // the player knows the card now
        cast({});
    } else {
        startAiming(touch.id);
    }
    return true;
}

// ---- dragging the card onto the field

void MagicIcon::startAiming(int finger) {
    unselectIt();
    battle_.touches().pressed.emit();
    const auto listener = [this](const Touch& touch) { onDrag(touch); };
    const bool isCaptured = battle_.touches().zoom.capture(aiming_, finger, listener);
    // Nothing of the drag has been created yet, so a failed capture needs no cleanup.
    if (!isCaptured) return;
    battle_.smallHelps().hideHelp();  // the player is doing what the hint has told him

    Group& layer = *battle_.mcEffectsContainer;
    // This layer is wider than any screen, because the window can be resized while the player aims.
    aiming_.own(layer.addAt<Shape>(SCREEN_CENTRE, Vec2{8 * GW, GH}, WHITE.withAlpha(0.1F)));
    dragged_ = aiming_.own(
        layer.addAt<CardModel>(model->pointIn(layer), battle_.game, card, CardSide::Small));
    dragged_->setScale(SCALE);
    dragged_->rotation = 30;
    aiming_.tween(dragged_, ms(500), {.rotation = -30},
                  {.runs = Motion::FOR_EVER, .isPingPong = true});
    face_->alpha = 0.5F;
    // The face is captured by value, so the one that was dimmed is restored even if `face_` has
    // changed. This runs however the drag ends.
    aiming_.onEnd([face = face_] { face->alpha = 1; });
}

void MagicIcon::unselectIt() { aiming_.clear(); }

void MagicIcon::onDrag(const Touch& touch) {
    // The player returns the card by dragging it back to its place or, with a mouse, out of the
    // window.
    const bool isReturned = Rect::around({}, SIZE).contains(model->contentToLocal(touch.point)) ||
                            !battle_.game.screen.visible().contains(touch.point);
    const Vec2 point = isReturned ? model->pointIn(*battle_.mcEffectsContainer)
                                  : battle_.touches().getScalePoint(touch.point);
    // `target` is empty over the card's own place and where no free point is found. Only the
    // second case makes the dragged card look locked.
    const auto target = isReturned ? std::nullopt : battle_.pathFinder.getEmptyPoint(point);
    if (!touch.isOver()) {
        const bool isImpossible = !isReturned && !target;
        dragged_->setPosition(point);
        dragged_->lock(isImpossible);
        return;
    }
    // A cancelled touch is over but not ended, so it returns the card without spending a use.
    const bool isCast = touch.isEnded() && target;
    if (!isCast) {
        const bool isOnlyTapped = isReturned && touch.isTap();
        if (isOnlyTapped)
            battle_.smallHelps().tell(*model, battle_.game.texts.getText("magicDrag"));
        unselectIt();
        return;
    }

    // This copy belongs to the battle's scope because `cast` clears `aiming_`, and the dragged
    // card with it, before the spinning animation could finish.
    const auto spent = battle_.scope.own(
        battle_.mcEffectsContainer->addAt<CardModel>(point, battle_.game, card, CardSide::Small));
    spent->setScale(SCALE);
    battle_.scope.tween(spent, ms(300), {.scale = 0.2F, .rotation = 720}).then([spent] {
        spent->removeSelf();
    });
    cast(*target);
}

// ---- casting

void MagicIcon::cast(Vec2 place) {
    if (isReloading_ || count_ == 0) return;
    // The use must be spent before `startCoolDown`, which asks `isCanRestart` whether the card has
    // a future. The reload also starts before the effect, so a cast from within the effect does
    // nothing.
    --count_;
    startCoolDown();
    if (const auto* maker = battle_.game.shared<BattleKinds>().magic.find(card.name)) {
        (*maker)(battle_, data.numbers(card.level), place);
    } else {
        battle_.game.log.warning("Nobody makes the magic card " + card.name);
    }
    showCount();
    battle_.game.observer.dispatchEvent(MAGIC_ICON_USE, {card.name});
    battle_.report(DataSender::MAGIC_USE, {{"name", card.name}, {"count", count_}});
}

void MagicIcon::startCoolDown() {
    unselectIt();
    isReloading_ = true;
    showVeil(0);
    // Without uses or a possible recharge, no timer starts: the card stays grey and refuses
    // touches.
    if (!isCanRestart()) return;
    // The minimum of 1 prevents a division by zero below. A `coolDown` of 301 gives 300 ticks, and
    // after 150 of them half of the card is coloured.
    const int time = std::max(1, data.coolDown - 1);
    battle_.scope.eachStep(ticks(time), [this, time](Step step) {
        showVeil(static_cast<float>(step.time) / static_cast<float>(time));
        if (step.isEnded) endCoolDown();
    });
}

void MagicIcon::endCoolDown() {
    isReloading_ = false;
    // Asked again because gems may have been spent or the battle may have begun to end during the
    // reload. Then the card doesn't pulse.
    if (!isCanRestart()) return;
    battle_.scope.tween(model, ms(500), {.scale = 1.2F}, {.ease = Ease::inBack}).then([this] {
        battle_.scope.tween(model, ms(500), {.scale = 1}, {.ease = Ease::outBack});
    });
}

// ---- buying new uses with gems

bool MagicIcon::isCanRestart() const {
    if (count_ > 0) return true;
    // With a `maxCount` of 3, two recharges allow at most 9 casts in a battle.
    return resetCount_ < RECHARGES && !battle_.isEnding() && battle_.game.data.gems() >= gemsCount_;
}

void MagicIcon::offerRecharge() {
    const Toll toll{.titleKey = "usedUp",
                    .textKey = "rechargeMagic",
                    .picture = "magic",
                    .price = fixedToll({.gems = gemsCount_,
                                        .itemType = DataSender::type_pay_for,
                                        .itemId = std::string(DataSender::MAGIC_RESTART)}),
                    .isGemsOnly = true,
                    .isShopAllowed = false};
    battle_.report(DataSender::MAGIC_OUT, {{"name", card.name}});
    const auto menu = battle_.scope.own(battle_.mcMenuContainer->add<ForCrystalsMenu>(
        battle_.game, toll, Deed::within(battle_.scope, [this] { recharge(); })));
    menu->scope.keep(battle_.pauseGame());
    menu->scope.keep(battle_.timeController().hide());  // makes room for the gem counter
    // `countBefore` is copied when the menu opens. If `resetCount_` is still the same at closing,
    // the player has declined, and that is reported.
    menu->closed.connect(battle_.scope, [this, countBefore = resetCount_] {
        const bool hasBought = resetCount_ != countBefore;
        if (hasBought) return;
        battle_.report(DataSender::MAGIC_NOT_RESTART,
                       {{"name", card.name}, {"resetCount", resetCount_}});
    });
}

void MagicIcon::recharge() {
    ++resetCount_;
    count_ = data.maxCount;
    // From now on the full price applies: with a `gemsCount` of 10, the first recharge costs 5 and
    // the second one 10.
    gemsCount_ = data.gemsCount;
    showCount();
    battle_.game.analytics.send(DataSender::MAGIC_RESTART_GEMS);
    battle_.report(DataSender::MAGIC_RESTART, {{"name", card.name}, {"resetCount", resetCount_}});
}

}  // namespace ravel
