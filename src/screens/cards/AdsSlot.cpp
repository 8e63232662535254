/*
 * Runs a slot machine whose reels are paid for by watching ads. A tap on a reel's cover starts an
 * ad, and its grant marks the reel as paid in the machine's record. The spin button then starts
 * the paid reels; as they stop, they set their prizes and show them. The record holds the phase,
 * payments and coins, while the room keeps only what the animation needs. After a change,
 * updateReels and updateBar bring the picture in line with the record.
 */
#include "screens/cards/AdsSlot.h"

#include "engine/Shape.h"
#include "model/Costs.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeRecord.h"
#include "model/map/SideBattles.h"
#include "model/map/SlotMachine.h"
#include "screens/cards/ShowCardsMenu.h"
#include "services/Localization.h"
#include "services/outside/AdNetwork.h"
#include "ui/Ads.h"
#include "ui/CardModel.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 PHASE{0, -270};
constexpr Vec2 REELS{0, -52};
constexpr Vec2 BOARD{660, 390};
constexpr float REEL_STEP = 200;
constexpr const char* AD_PICTURE = "mapMenu/selectCards/CameraBack";
constexpr const char* LOCK_PICTURE = "mapMenu/selectCards/LockBack";
constexpr float SIGN_SIZE = 0.68F;
constexpr Vec2 BUTTON{0, 188};
constexpr Vec2 BAR{0, 282};

}  // namespace

// Builds the room from back to front. The reels come before the spin button and the bar, and
// showPhase comes last because it updates the reels and the button.
AdsSlot::AdsSlot(Game& game, NodeRecord& machine)
    : Room(game, "yard", game.texts.getText("adsSlotName"), SILENT),
      machine_(machine),
      hadAd_(game.ads.isReady()) {
    body->add<TouchArea>(Rect::around({}, {BOARD.x + 40, GH}))->swallowTouches();
    body->addAt<Panel>(REELS, game.pictures.get("board"), BOARD);
    // Comes before the reels, because their signs depend on whether the machine is ready.
    turnPhase(game, machine);
    for (int number = 0; number < std::ssize(machine.paidReels); ++number) addReel(number);
    const Caption caption{.text = game.texts.getText("b_spin")};
    spin_ = body->addAt<BtnNew>(BUTTON, game, caption, [this] { spin(); });
    spin_->name = "spin";
    addBar();
    closeOnTouchBeside(Beside::Touched);
    wayOut().sound = "ui_button";  // the room is silent except for its buttons
    // For payments that arrive outside the usual course of payWithAd: the covers and the spin
    // button are updated, without the animation of the sign.
    game.shared<PayDoors>().paidLate.connect(scope, [this] { updateReels(); });
    showPhase();
}

void AdsSlot::addReel(int number) {
    // Number 1 stands in the middle: numbers 0, 1 and 2 are at -200, 0 and 200 from it.
    const Vec2 place = REELS + Vec2{REEL_STEP * static_cast<float>(number - 1), 0};
    body->addAt<Shape>(place, Reel::SIZE, Color::hex(0x2c1c18), 14.F);
    const auto reel =
        body->addAt<Reel>(place, game, reelCards(game, number), machine_.positions.at(number));
    reel->name = "reel " + std::to_string(number + 1);
    body->addAt<Panel>(place, game.pictures.get("mark"), Vec2{144, 176});
    // `stopping` must come before `stopped`: it sets the prize that showPrize reads without a
    // check.
    reel->stopping.connect(scope, [this, number](int stop) {
        reels_[number].prize = stopReel(game, machine_, number, stop);
    });
    reel->stopped.connect(scope, [this, number] { showPrize(number); });

    const auto cover = body->addAt<Group>(place);
    cover->name = "film " + std::to_string(number + 1);
    cover->add<Shape>(Reel::SIZE, BLACK.withAlpha(0.55F), 14.F);
    const auto sign = cover->add<Image>(signPicture(), SIGN_SIZE);
    cover->setTapGuard(TapGuard::HastyPayment);
    cover->onTap([this, number] { payWithAd(number); });
    // The callbacks find their reel by number, so the views must be added in the order of the
    // numbers.
    reels_.push_back({reel, cover, sign});
}

// Shows the time and state of the current phase. The countdown calls this method again, so the old
// one is removed first.
void AdsSlot::showPhase() {
    if (phase_) phase_->removeSelf();
    turnPhase(game, machine_);
    const char* phase = machine_.isReady ? "slot_ready" : "slot_rests";
    phase_ = body->addAt<Countdown>(PHASE, game, machine_.time, TimeForm::Clock,
                                    [this] { showPhase(); });
    phase_->addClock();
    phase_->addAt<Text>({-116, 0}, game.texts.getText(phase),
                        game.texts.light(26).aligned(Align::Right).fitted(360));
    // The text stands left of the clock, so the group isn't centred on its origin. If its middle
    // is at -80, it moves 80 to the right.
    phase_->x -= phase_->bounds().centre().x;
    updateReels();
}

/// True if a tap on a reel may start an ad. If no ad is loaded yet, the tap tells the player so.
bool AdsSlot::canWatchAd() const { return spinningCount_ == 0 && machine_.isReady && hadAd_; }

// `hadAd_` is set once, when the room is created, so the signs don't change while an ad loads.
const Picture& AdsSlot::signPicture() const {
    return game.pictures.get(canWatchAd() ? AD_PICTURE : LOCK_PICTURE);
}

void AdsSlot::updateReels() {
    for (int number = 0; number < std::ssize(reels_); ++number) {
        ReelView& view = reels_[number];
        // A prize keeps the cover away until clearPrizes, even if the reel no longer counts as
        // paid.
        view.cover->isVisible = !machine_.paidReels.at(number) && !view.prize;
        const bool isSignRight = &view.sign->picture() == &signPicture();
        if (isSignRight) continue;
        // The new sign fades in above the old one, which is removed only afterwards, so the cover
        // is never without a sign.
        const Ref<Image> old = view.sign;
        view.sign = view.cover->add<Image>(signPicture(), SIGN_SIZE);
        scope.tweenFrom(view.sign, ticks(30), {.alpha = 0.1F}).then([old] { old->removeSelf(); });
    }
    const bool isAnyPaid = std::ranges::count(machine_.paidReels, true) > 0;
    spin_->lock(spinningCount_ > 0 || !isAnyPaid);
}

void AdsSlot::payWithAd(int number) {
    if (!canWatchAd()) return;
    // While the machine is ready, the player can try only one ad for each reel, even if the ad
    // fails.
    const Seconds phase = machine_.time;
    // The time of the phase serves as its mark. A new phase has another time, which allows a new
    // try.
    if (reels_[number].triedInPhase == phase) return;
    reels_[number].triedInPhase = phase;
    // Captures nothing and finds the machine by its name, so the grant doesn't depend on this room
    // or its reference to the record.
    const auto payFor = [](Game& game, const std::string& machine, int reel) {
        payReel(game, recordOf(game, game.levels.getLevelDataFile(machine)), reel);
    };
    const auto showPaid = [this, number] {
        updateReels();
        // The sign is drawn again in the room, because updateReels hides the cover of a paid reel
        // together with its own sign.
        const auto sign = body->addAt<Image>(reels_[number].cover->position(),
                                             game.pictures.get(AD_PICTURE), SIGN_SIZE);
        scope.tween(sign, ticks(30), {.scale = 0.1F}, {.ease = Ease::inBack}).then([sign] {
            sign->removeSelf();
        });
    };
    watchAd(game, "AdsSlot", {Grant(payFor, machine_.name, number), scope, showPaid});
}

// ---- spinning

void AdsSlot::spin() {
    for (int number = 0; number < std::ssize(reels_); ++number) {
        if (!machine_.paidReels.at(number)) continue;
        // Counted before any reel starts. If reels 1 and 3 are paid, they start after 10 and 30
        // ticks, and the count is 2 from the beginning, so the first to stop can't end the round.
        ++spinningCount_;
        scope.after(ticks(10 * (number + 1)), [reel = reels_[number].reel] { reel->spin(); });
    }
    allowClosing(false);
    updateReels();
}

// Runs once for each reel that has stopped: its card flies down and fades. The last reel also ends
// the round.
void AdsSlot::showPrize(int number) {
    const ReelView& view = reels_[number];
    const auto card = body->addAt<CardModel>(view.reel->position(), game, *view.prize);
    const Handle flight =
        scope.tween(card, ms(1000), {.y = card->y + 300, .scale = 2, .alpha = 0.1F});
    flight.then([card] { card->removeSelf(); });
    updateBar();
    --spinningCount_;
    if (spinningCount_ > 0) return;
    allowClosing();
    // Needs the count at 0, as the signs and the spin button depend on it.
    showPhase();
    // The prizes are cleared only after the last card's flight of one second, so the covers don't
    // return over reels that still show them.
    flight.then([this] { clearPrizes(); });
}

void AdsSlot::clearPrizes() {
    for (ReelView& view : reels_) view.prize.reset();
    updateReels();
}

// ---- the bar of coins

void AdsSlot::addBar() {
    const auto stand = body->addAt<Group>(BAR);
    stand->add<Shape>(Vec2{600, 92}, BLACK.withAlpha(0.4F), 14.F);
    stand->addAt<CardModel>({-256, 0}, game, ThingCard{Currency::THING_COIN, 0}, CardSide::Back)
        ->setScale(0.6F);
    bar_ = game.effects.createSprite(*stand, "newMenu/bigProgress", {});
    coins_ = stand->add<Text>("", game.texts.light(20, Face::Counter));
    pack_ = stand->addAt<BtnNew>({256, 0}, game, [this] { openPack(); });
    pack_->name = "pack";
    pack_->getModel().add<Image>(game.pictures.get("mapMenu/buyMenu/cards/slot1"), 0.6F);
    // A disabled button means that no pack is offered. updateBar relies on this, so it must be set
    // before the first call.
    pack_->disable();
    updateBar();
}

void AdsSlot::updateBar() {
    const int most = game.costs.slotMachine.maxCoins;
    // The cast prevents a division of whole numbers: 30 of 40 coins gives 0.75, not 0.
    bar_->setProgress(static_cast<double>(machine_.coins) / most);
    coins_->setText(std::to_string(machine_.coins) + "/" + std::to_string(most));
    const bool isPackOffered = !pack_->isDisabled();
    // Returns early if the pack is already offered, or each update would add another endless tween
    // to the button.
    if (isPackOffered || !isBarFull(game, machine_)) return;
    pack_->disable(false);
    scope.tween(pack_, ms(500), {.scale = 1.3F}, {.runs = Motion::FOR_EVER, .isPingPong = true});
}

// Opens the pack and shows its cards. The button is disabled first, so that updateBar can offer
// another pack if the bar is still full.
void AdsSlot::openPack() {
    pack_->disable();
    pack_->stopTweens();
    // The stopped tween may leave the button at any size between 1 and 1.3.
    pack_->setScale(1);
    game.stage.add<ShowCardsMenu>(game, openCardPack(game, machine_));
    updateBar();
}

}  // namespace ravel
