/*
 * Draws a forge according to the state in its record: idle with two slots, working with a
 * countdown, or ready with the forged card. The player's actions change the record through the
 * model first and then call showState, which discards the old stand and builds one for the state
 * it finds. So the room goes from forge() over the wait to collect() and back to idle. The lesson
 * runs beside this as a task that watches the state and the slots, while isLesson_ changes what
 * the other methods offer.
 */
#include "screens/cards/ForgeMenu.h"

#include "engine/Shape.h"
#include "model/cards/CardDefinitions.h"
#include "model/map/Forge.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeRecord.h"
#include "model/map/SideBattles.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Ads.h"
#include "ui/CardModel.h"
#include "ui/Countdown.h"
#include "ui/Pay.h"
#include "ui/Shelf.h"
#include "ui/StatRow.h"
#include "ui/TrayLesson.h"

namespace ravel {
namespace {

// The slots lie on both sides of the anvil at its height, and showMerging lets its cards start
// from the same points.
constexpr float SLOT_X = 225;
constexpr float SLOT_Y = -127;
constexpr Vec2 ANVIL{0, SLOT_Y};
constexpr float ARROW_X = 126;
constexpr Vec2 GAINS{0, -8};
/// The time is right of the middle, so that it is centred together with the clock on its left.
constexpr Vec2 TIME{Countdown::CLOCK_ROOM / 2, -32};
constexpr Vec2 BUTTON{0, 66};
constexpr Vec2 HINT{0, 140};
constexpr float FORGED_SCALE = 1.3F;
constexpr Color WARNING_COLOR = Color::hex(0xffd24a);

constexpr const char* HELP_FORGE = "HELP_FORGE";

bool isLessonDue(const Game& game, NodeRecord& forge) {
    if (!game.data.isShowHelp || game.data.hasSeen(HELP_FORGE)) return false;
    // The lesson begins with laying cards into the slots and makes the wait free, so it must not
    // start on a forge that is already working or has a card ready.
    if (stateOf(game, forge) != ForgeState::Idle) return false;
    const std::vector<Card> cards = forgeableCards(game);
    // Passing the same card twice asks whether it can be forged with its equal. Only the first
    // card is tested, so the lesson depends on the order of forgeableCards.
    return !cards.empty() && canForge(game, cards.front(), cards.front());
}

// The grants below carry the forge's name and look up its record when they are carried out, so
// they need neither the room nor a reference to the record.
NodeRecord& forgeOf(Game& game, const std::string& name) {
    return recordOf(game, game.levels.getLevelDataFile(name));
}

void finishForGems(Game& game, const std::string& forge, int cost) {
    finishForging(game, forgeOf(game, forge));
    // The event carries the gems less the price: with gems() at 50 and a cost of 10 it reports 40.
    game.analytics.send(DataSender::FORGE_GRADE_PAY_DONE,
                        {{"gems", game.data.gems() - cost}, {"cost", cost}});
}

/// Returns how much better the card is than the two cards from which it was forged.
std::vector<StatRow::Entry> gainsOf(const Game& game, const Card& card) {
    const std::vector<ShownValue> before = valuesOf(game, {card.name, card.type, card.level - 1});
    std::vector<StatRow::Entry> gains;
    for (const ShownValue& now : valuesOf(game, card)) {
        // Values are matched by key, not by position. One that rises from 9 to 12 gives a gain of
        // 3, and one that the lower level lacks counts from 0 and appears in full.
        const auto found = std::ranges::find(before, now.key, &ShownValue::key);
        const auto valueBefore = found == before.end() ? 0 : found->value;
        gains.push_back(
            {.name = now.key, .value = now.value - valueBefore, .sign = now.sign, .isGain = true});
    }
    return gains;
}

void shortenForge(Game& game, const std::string& forge, int minutes) {
    shortenByFilm(game, forgeOf(game, forge), minutes);
}

}  // namespace

ForgeMenu::ForgeMenu(Game& game, NodeRecord& forge)
    : Room(game, "forge", game.texts.getText("forgeName")),
      forge_(forge),
      teacher_(game, scope, *this),
      waiting_(whileOpen),
      hadAd_(game.ads.isReady()),
      isLesson_(isLessonDue(game, forge)) {
    const Ref<Group> gems = showGems([&game] { openGemShop(game); });
    game.observer.addEventListener(scope, ADD_GEM, [&game, gems](int) {
        game.effects.createEffect(*gems, "manEffects/HellEffect", {17, 0}, {.scale = 0.5F});
    });
    closeOnTouchBeside(Beside::Tapped, 0);
    game.analytics.send(DataSender::FORGE_OPEN);
    showState();
    // Must come after showState, because the lesson uses the tray. A lesson is due only if the
    // forge is idle, so showIdle has created it by now.
    if (isLesson_) whileOpen.start(teach());
}

// Safe to call repeatedly, even if the state is the same. Clearing waiting_ drops the connections
// that showWork made, which would otherwise pile up with each redraw. The shelf is needed only
// when idle, so it is removed here and showIdle adds a new one.
void ForgeMenu::showState() {
    waiting_.clear();
    if (stand_) stand_->removeSelf();
    if (shelf_) shelf_->removeSelf();
    shelf_ = nullptr;
    stand_ = body->add<Group>();
    switch (stateOf(game, forge_)) {
        case ForgeState::Idle: return showIdle();
        case ForgeState::Working: return showWork();
        case ForgeState::Ready: return showReady();
    }
}

void ForgeMenu::showIdle() {
    stand_->addAt<Image>(ANVIL, game.pictures.get("large-forge"));
    for (const float side : {-1.F, 1.F}) {
        const auto arrow =
            stand_->addAt<Image>(ANVIL + Vec2{side * ARROW_X, 0}, game.pictures.get("forge-arrow"));
        // The picture is used as it is on the left and mirrored on the right, so the two arrows
        // are symmetrical about the anvil.
        arrow->xScale = -side;
    }
    if (!isLesson_) {
        stand_->addAt<Text>(HINT - Vec2{0, 16}, game.texts.getText("forgeHelp"),
                            game.texts.light(24).fitted(720));
        hint_ = stand_->addAt<Text>(HINT + Vec2{0, 18}, "", game.texts.light(20));
    }
    const Caption caption{.icon = "upgrade", .text = game.texts.getText("b_grade_forge")};
    button_ = stand_->addAt<BtnNew>(BUTTON, game, caption, [this] { this->forge(); });
    button_->name = "forge";

    shelf_ = body->addAt<Group>(CORNER);
    overlay_ = std::make_shared<Group>();
    cards_ = addCardShelf(game, *shelf_, overlay_, CardTray::Return::SamePlace);
    // The other methods expect exactly two slots, the left one at index 0 and the right one at
    // index 1.
    for (const float x : {-SLOT_X, SLOT_X}) {
        const auto seat = stand_->addAt<Group>({x, SLOT_Y});
        seat->name = x < 0 ? "left slot" : "right slot";
        seat->add<Image>(game.pictures.get("seat-forge"));
        cards_->addSlot({.view = seat, .name = seat->name});
    }
    if (isLesson_) {
        cards_->lifted.connect(
            scope, [this](const TrayItem&) { game.analytics.progressEvent("60_grader_takeCard"); });
    }
    cards_->suits = [this](const TrayItem& item, const TraySlot& slot) {
        return matchesOtherSlot(item, slot);
    };
    cards_->tapped.connect(scope, [this](const TrayItem& item) {
        if (!item.isLocked && !item.isOutOfStrip) game.stage.add<CardInfoMenu>(game, item.card());
    });
    cards_->laidIn.connect(scope, [this](const TrayItem& item, const TraySlot&) {
        game.observer.dispatchEvent(ADD_FORGE_CARD, item.card());
        updateSlots();
    });
    cards_->takenOut.connect(scope, [this](const TrayItem&, const TraySlot&) {
        updateSlots();
        if (cards_->isHolding()) game.observer.dispatchEvent(TAKE_SLOT_CARD_EVENT);
    });
    for (const Card& card : forgeableCards(game)) cards_->addCard(card);
    lockUnforgeable();
    // Bound to the tray's scope instead of the room's, because each return to the idle state
    // creates another tray, and listeners of the former ones would remain until the room closes.
    // New cards can complete a pair, so the locks are set again as well.
    game.observer.addEventListener(cards_->scope, ADD_NEW_CARD, [this] {
        cards_->addMissing(forgeableCards(game));
        lockUnforgeable();
    });
    raiseShelf(scope, shelf_, CORNER.y);
    slideIn(game, scope, cards_, {.delay = 400});
    // Brings the button and the hint into their state for empty slots, so both must exist by now.
    updateSlots();
}

// Sets the lock either way, so a card that has become forgeable is unlocked by the next call.
void ForgeMenu::lockUnforgeable() {
    for (const Ref<TrayItem>& item : cards_->items())
        cards_->lock(*item, !canForge(game, item->card(), item->card()));
}

bool ForgeMenu::areSlotsFull() const {
    const auto& slots = cards_->slots();
    // all_of is true for an empty range. Without the first test, a tray whose slots forge() has
    // removed would count as full, and isPairReady would read slots that don't exist.
    return !slots.empty() &&
           std::ranges::all_of(slots, [](const TraySlot& slot) { return slot.item != nullptr; });
}

bool ForgeMenu::isPairReady() const {
    const auto& slots = cards_->slots();
    // The order matters: only full slots have items whose cards can be compared.
    return areSlotsFull() && canForge(game, slots[0].item->card(), slots[1].item->card());
}

// Finds the other slot by address, so `slot` must refer to the tray's own element; a copy would be
// taken for the right slot. If the other slot is empty, any card matches, otherwise only an equal
// one, level included.
bool ForgeMenu::matchesOtherSlot(const TrayItem& item, const TraySlot& slot) const {
    const auto& slots = cards_->slots();
    const TraySlot& other = &slot == &slots[0] ? slots[1] : slots[0];
    return !other.item || other.item->card() == item.card();
}

/// Tells the player what becomes of the two cards. If he is using one of them, or if they are his
/// last pair, the text is a warning in another colour.
void ForgeMenu::showHint() {
    const char* warning = nullptr;
    if (isPairReady()) {
        const Card card = cards_->slots()[0].item->card();
        if (isPairUsed(game, card)) warning = "forgeTakesUsed";
        // Tested last so that it wins if both warnings apply.
        if (isLastPair(game, card)) warning = "forgeLastPair";
    }
    const TextStyle style = game.texts.light(20).fitted(940);
    hint_->setStyle(warning ? style.colored(WARNING_COLOR) : style);
    hint_->setText(game.texts.getText(warning ? warning : "forge_help_text"));
}

void ForgeMenu::updateSlots() {
    // Called after each change of the slots. It brings the button, the hint and the time in line
    // with them, and announces a complete pair.
    button_->lock(!isPairReady());
    // In the lesson the button takes taps even if no pair is ready, because the hand may point at
    // the button then, and a tap lets the helper explain why nothing happens.
    if (isLesson_) button_->disable(false);
    if (hint_) showHint();
    // The old sign fades out on its own while timeSign_ is already free for the next one. The
    // callback holds a reference to it, and resetting the member keeps a later call from fading it
    // again.
    if (const Ref<Group> old = timeSign_)
        scope.tween(old, ms(300), {.alpha = 0}).then([old] { old->removeSelf(); });
    timeSign_ = nullptr;
    if (!isPairReady()) return;
    // The countdown of showWork takes the same place, so the time seems to start running there
    // when the forging begins.
    timeSign_ = stand_->addAt<Group>(TIME);
    timeSign_->add<Shape>(Countdown::SIZE, BLACK.withAlpha(0.6F), 12.F);
    const int time = game.cardDefinitions.getGradeTime(cards_->slots()[0].item->card());
    timeSign_->add<Text>(getTimeString(game.texts, time), game.texts.light(19).fitted(112));
    Countdown::addClock(game, *timeSign_);
    game.observer.dispatchEvent(GRADE_ENABLED_EVENT);
}

// The refusal is remembered for the lesson, which waits for it in teach. Otherwise the record is
// changed first and the room redrawn afterwards, since showState relies on the record.
void ForgeMenu::forge() {
    isRefused_ = !isPairReady();
    if (isRefused_) return;
    // Copied, because the slots are removed before showMerging needs the card.
    const Card given = cards_->slots()[0].item->card();
    if (isLesson_) {
        game.data.markSeen(HELP_FORGE);  // saved together with the card
        allowClosing(false);
    }
    startForging(game, forge_, given, given);
    // Must be renewed before showState, since the film button is offered only if this is true.
    hadAd_ = game.ads.isReady();
    cards_->setActive(false);
    cards_->removeSlots();
    // showState removes whatever shelf_ refers to. Handing the shelf to a local reference lets it
    // sink visibly and remove itself afterwards.
    const Ref<Group> shelf = shelf_;
    shelf_ = nullptr;
    sinkShelf(scope, shelf).then([shelf] { shelf->removeSelf(); });
    showState();
    showMerging(given);
}

/// Both cards move to the anvil, where the forged card appears.
void ForgeMenu::showMerging(const Card& given) {
    constexpr int SWING = 300;
    // The forged card has the same name as the two given ones, so it must be looked up before
    // their copies join the stand. Its own entrance is delayed until they arrive at the anvil.
    const Ref<Node> made = stand_->find(given.name);
    scope.tweenFrom(made, ms(200), {.scale = 0.6F, .alpha = 0},
                    {.ease = Ease::outBack, .delay = SWING});
    for (const float x : {-SLOT_X, SLOT_X}) {
        const auto card = stand_->addAt<CardModel>({x, SLOT_Y}, game, given);
        // Two runs of 150 ms, down and back up, take as long as the 300 ms sideways, so each card
        // swings in an arc and is back at the anvil's height when it arrives.
        scope.tween(card, ms(SWING / 2), {.y = SLOT_Y + 100},
                    {.ease = Ease::outQuad, .runs = 2, .isPingPong = true});
        scope.tween(card, ms(SWING), {.x = ANVIL.x}).then([card] { card->removeSelf(); });
    }
    // The price buttons appear later, because one of them is where the player has just tapped, and
    // he may tap twice.
    for (const char* name : {"skip wait", "film"}) {
        const Ref<Node> price = isLesson_ ? nullptr : stand_->find(name);
        // The film button may be missing, hence the test. The fade starts after 600 ms, when the
        // cards have long merged. In the lesson the button shows at once, as the finger will point
        // at it.
        if (price) scope.tweenFrom(price, ms(SWING), {.alpha = 0}, {.delay = 2 * SWING});
    }
    game.sounds.tSound(scope, "ui_win_button", 100);
    scope.after(ms(SWING), [this] {
        game.sounds.playSound("putCardSlot");
        game.effects.createEffect(*stand_, "zerg/CardBack", ANVIL);
    });
}

void ForgeMenu::showWork() {
    // The record already holds the forged card during the wait, so this state must not be shown
    // without one.
    stand_->addAt<CardModel>(ANVIL, game, *forge_.card)->setScale(FORGED_SCALE);
    stand_
        ->addAt<Countdown>(TIME, game, forge_.time,
                           [this] {
                               finishForging(game, forge_);
                               showState();
                           })
        ->addClock();
    // The price is fixed when the button is drawn, and skipWait charges this same amount, so the
    // player pays what he has read even if the wait has become shorter since.
    cost_ = isLesson_ ? 0 : skipPrice(game, forge_);
    button_ = stand_->addAt<BtnNew>(BUTTON, game, gemPrice(cost_), [this] { skipWait(); });
    button_->name = "skip wait";
    addAdButton();
    // A payment that arrives late may have shortened or ended the wait, so the state is read
    // again. The connection belongs to waiting_ and goes with the next showState.
    game.shared<PayDoors>().paidLate.connect(waiting_, [this] { showState(); });
}

void ForgeMenu::skipWait() {
    // Reported before the payment, so it also counts taps that end without one.
    game.analytics.send(DataSender::FORGE_GRADE_PAY_CLICK,
                        {{"gems", game.data.gems()}, {"cost", cost_}});
    const auto quote = [this]() -> std::optional<Price> {
        // The wait can run out while the payment is under way. There is no price then, so the
        // player isn't charged for a wait that is over.
        if (stateOf(game, forge_) != ForgeState::Working) return std::nullopt;
        return Price{.gems = cost_,
                     .itemType = DataSender::type_wait,
                     .itemId = "card_grader",
                     .isToldIfFree = true};
    };
    pay(game, waiting_, Quote(quote),
        {Grant(finishForGems, forge_.name, cost_), scope, [this] { showState(); }});
}

void ForgeMenu::addAdButton() {
    if (isLesson_ || !hadAd_) return;
    // The button and the countdown below it share a group, so that both can be removed in one step
    // and created again.
    const auto offer = stand_->add<Group>();
    // The same number goes into the caption and into the grant, so the ad shortens the wait by as
    // much as the button promised.
    const int minutes = minutesByFilm(game, forge_);
    const Caption caption{.back = "btn-blue",
                          .icon = "watch-film",
                          .text = game.texts.getText("time_minus_min", {minutes})};
    const auto button = offer->addAt<AdButton>(
        HINT + Vec2{0, 6}, game, caption, "Rew_CardGradeTime",
        Deed(Grant(shortenForge, forge_.name, minutes), scope, [this] { showShortened(); }));
    button->name = "film";
    // Without a pause the button can be used at once. Otherwise it is shown but blocked, with a
    // countdown to the end of the pause.
    const Seconds pause = filmPause(game, forge_);
    if (pause == 0) return;
    button->allow(false);
    // The button shows by how many minutes an ad shortens the wait. After the pause these may be
    // fewer, because less of the wait is left, so the button is created again.
    offer
        ->addAt<Countdown>(HINT + Vec2{0, 62}, game, game.data.getTime() + pause,
                           [this, offer = offer.get()] {
                               // The callback belongs to a child of this group, so it captures a
                               // plain pointer; a counted reference would form a cycle that keeps
                               // the group alive.
                               offer->removeSelf();
                               hadAd_ = game.ads.isReady();
                               addAdButton();
                           })
        ->addClock();
}

void ForgeMenu::showShortened() {
    // Comes before the effect, which would otherwise vanish together with the old stand. The ad
    // may have covered the rest of the wait, and then the forged card appears.
    showState();
    game.effects.createEffect(*stand_, "effGoldStars", TIME);
}

void ForgeMenu::showReady() {
    const auto card = stand_->addAt<CardModel>(ANVIL, game, *forge_.card);
    card->setScale(FORGED_SCALE);
    // Card and button both lead to collect(), which does nothing if the card has already been
    // taken.
    card->onTap([this] { collect(); });
    stand_->addAt<StatRow>(GAINS, game, gainsOf(game, *forge_.card));
    const Caption caption{.icon = "cards", .text = game.texts.getText("b_collect")};
    button_ = stand_->addAt<BtnNew>(BUTTON, game, caption, [this] { collect(); });
    button_->name = "take";
}

void ForgeMenu::collect() {
    // Empties the forge in the model before anything is shown. Without a card to collect, the
    // method ends here, so a second tap neither redraws the room nor lets another card fly.
    const std::optional<Card> card = collectCard(game, forge_);
    if (!card) return;
    // Ends the lesson's exceptions before showState builds the idle room, which therefore has its
    // hint again. The room becomes closable when teach() notices the new state.
    isLesson_ = false;
    game.observer.dispatchEvent(END_EVENT);
    game.sounds.playSound("ui_card_take");
    showState();
    // Added to the body after the new stand, so it flies in front of it and isn't lost if the
    // stand is replaced on the way.
    const auto flying = body->addAt<CardModel>(ANVIL, game, *card);
    flying->setScale(FORGED_SCALE);
    scope
        .tween(flying, ms(1000), {.y = GH / 2 + 100, .scale = 2, .alpha = 0.1F},
               {.ease = Ease::inBack})
        .then([flying] { flying->removeSelf(); });
}

// ---- the lesson

Task ForgeMenu::teach() {
    // The state is asked for anew at each step instead of being counted along. If the wait runs
    // out by itself, for example, the lesson goes straight on to taking the card.
    const auto isIdle = [this] { return stateOf(game, forge_) == ForgeState::Idle; };
    const auto isWorking = [this] { return stateOf(game, forge_) == ForgeState::Working; };
    const auto isReady = [this] { return stateOf(game, forge_) == ForgeState::Ready; };
    game.analytics.progressEvent("58_grader_open");
    teacher_.showKnight({.isLeft = false});
    {
        // The token lives only in this block, so the cards and their places are kept clear just
        // for the greeting.
        const Token clear = teacher_.keepClear(cardsAndPlaces(cards_));
        teacher_.showText(game.texts.getText("helpForgeHello"));
        co_await teacher_.addClickBack();
    }
    game.analytics.progressEvent("59_grader_tap");
    teacher_.showText(game.texts.getText("helpForgeDropCards"));
    while (isIdle()) {
        // Each round looks at the slots afresh, so the player may take cards out again at any
        // point and is then shown the next move.
        if (!areSlotsFull()) {
            co_await showMove(game, cards_, teacher_);
            co_await ticks(1);  // while the player holds the last card, there is no move to show
            continue;
        }
        // Forgets earlier refusals, so that only a tap made while the finger points at the button
        // counts.
        isRefused_ = false;
        co_await pointAtButton("helpForgeTapGrade", "61_grader_addCard", [this, isIdle] {
            return !isIdle() || !areSlotsFull() || isRefused_;
        });
        // The wait above ends in three ways. If the forging has begun, the lesson moves on; if a
        // card was taken out or the tap was refused, the helper comments on it and the loop starts
        // over.
        if (!isIdle()) break;
        teacher_.showText(game.texts.getText("helpForgeStopKidding"));
        if (isRefused_) co_await showSecondCard();
        // While a card is in the player's hand the slots are about to change, so the next round
        // waits until he has let go.
        co_await until([this] { return !cards_->isHolding(); });
    }
    if (isWorking()) {
        co_await pointAtButton("helpForgeTapAgain", "62_grader_grade",
                               [isWorking] { return !isWorking(); });
    }
    if (isReady()) {
        co_await pointAtButton("helpForgeTakeCard", "63_grader_takeBack",
                               [isReady] { return !isReady(); });
    }
    game.analytics.progressEvent("64_grader_endHelp");
    teacher_.hideKnight();
    allowClosing();
}

/// Shows which card belongs in the second slot, until the player picks up a card.
Task ForgeMenu::showSecondCard() {
    // A reference, since matchesOtherSlot compares addresses. For the right slot it checks against
    // the card in the left one, so the search finds that card's equal in the strip.
    const TraySlot& second = cards_->slots()[1];
    const auto twin = std::ranges::find_if(cards_->items(), [&](const Ref<TrayItem>& item) {
        return !item->isOutOfStrip && matchesOtherSlot(*item, second);
    });
    // Without an equal card in the strip there is nothing to demonstrate, and teach() simply goes
    // on.
    if (twin == cards_->items().end()) co_return;
    cards_->lookAt(**twin);
    co_await teacher_.dragDemo(
        liveRectOf((*twin)->view), liveRectOf(second.view),
        [this] { return cards_->isHolding() || isPairReady(); }, paleCopyMaker(game, *twin));
}

// Shows the words and keeps the finger on the button until isDone returns true; the finger's token
// ends with this task. The finger's callback reads button_ each time, so it follows the button
// that showState has put in place of the old one.
Task ForgeMenu::pointAtButton(const char* words, const char* progress,
                              std::function<bool()> isDone) {
    game.analytics.progressEvent(progress);
    teacher_.showText(game.texts.getText(words));
    // Points at the lower edge, because the numbers right above the button must stay visible.
    const Token finger = teacher_.getFinger([this] {
        Rect edge = button_->contentBounds();
        // Bounds from 50 to 110 become a strip from 94 to 110.
        edge.top = edge.bottom - 16;
        return edge;
    });
    co_await until(std::move(isDone));
}

void ForgeMenu::onClose() {
    game.analytics.progressEvent("65_grader_close");
    game.analytics.send(DataSender::FORGE_CLOSE);
}

}  // namespace ravel
