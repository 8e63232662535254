/*
 * Draws the signs at the edges of the map and lets them come, move and go. The constructor of an
 * alert or offer puts it at its slot and plays its entrance; `setPosition` later glides it to
 * another slot, and `close` plays its exit, after which the sign removes itself. When a countdown
 * ends, the sign only dispatches an event with its notice's name and leaves the removal to the
 * receiver. Alerts read the touches themselves, to tell a tap from a long press, while offers and
 * feature buttons are built on `BtnNew`.
 */
#include "screens/map/MapSigns.h"

#include "model/cards/CardTypes.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/AdBadge.h"
#include "ui/Attention.h"
#include "ui/Countdown.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

// Distance between slots.
constexpr float ALERT_STEP = 100, OFFER_STEP = 175;
constexpr float HINT_WIDTH = 290;
constexpr float LEAST_HINT_HEIGHT = 60;
// Counted in frames, because `eventTouch` compares it with a clock that counts frames.
constexpr int LONG_PRESS = ms(500).steps();
constexpr float HIDDEN_X = 110;  // beyond the edge of the screen

const Picture& pictureOr(Game& game, const std::string& name, const char* fallback) {
    return game.pictures.get(game.pictures.has(name) ? name : fallback);
}

// Swings the scale between its present value and `least` times that value: an icon at scale 1 with
// `least` 0.9 shrinks to 0.9 and grows back. The target is worked out once from `xScale`, so the
// node needs its own scale before the call.
void pulse(Scope& scope, const Ref<Node>& node, int time, float least) {
    scope.tween(node, ms(time), {.scale = least * node->xScale},
                {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
}

Vec2 slotPosition(int slot, float step) { return {0, step * static_cast<float>(slot)}; }

}  // namespace

// ---- alerts

AlertButton::AlertButton(Game& game, const MapNotice& notice, int slot)
    : Scoped(game.scope), notice(notice), game_(game), model_(add<Group>()), delayedSound_(scope) {
    // The class's own `setPosition` glides and needs `shared_from_this`, which doesn't work before
    // the constructor has returned. The base function places the sign at once.
    Node::setPosition(slotPosition(slot, ALERT_STEP));
    addHint();
    const auto icon = model_->add<Image>(
        pictureOr(game, "mapMenu/map/alerts/" + notice.image, "mapMenu/map/alerts/mana"));
    pulse(scope, icon, 1000, 0.9F);
    if (notice.time) {
        constexpr float SCALE = 0.9F;
        // `this->notice` is the sign's own copy. The parameter of the same name is a reference,
        // which may be gone when the time is over.
        const auto countdown = model_->addAt<Countdown>({0, 46}, game, *notice.time, [this] {
            game_.observer.dispatchEvent(REMOVE_MAP_ALLERT, this->notice.name);
        });
        countdown->setScale(SCALE);
        followScreen(game, *countdown, [&game, &countdown = *countdown] {
            // The countdown is centred below the icon unless it would cross the edge of the
            // screen. If half its width were 70 and the safe margin 0, the room would be 50 - 70 =
            // -20, and it would move 20 to the left. With a margin of 30 the room is 10, and `min`
            // keeps it at 0.
            const float halfWidth = SCALE * Countdown::SIZE.x / 2;
            const float roomToEdge = TO_EDGE + game.screen.SAFE_X - halfWidth;
            countdown.x = std::min(0.F, roomToEdge);
        });
    }
    target_ = model_->add<TouchArea>(45.F);
    target_->name = "alert " + notice.name;
    target_->setTapGuard(TapGuard::Unseen);
    listener_ = target_->onTouch([this](const Touch& touch) { return eventTouch(touch); });
    game.sounds.playSound("ui_window_on");
    // Moves the inner group and not the alert itself, so that `setPosition` can shift the alert to
    // another slot at the same time.
    scope.tweenFrom(model_, ms(300), {.x = HIDDEN_X}, {.ease = Ease::outQuad, .delay = 500});
    scope.start(introduce());
}

/// Waits for the map's news, because the words could cover a place that is just opening.
Task AlertButton::introduce() {
    // Starts over if something has claimed the player during the two frames.
    do {
        co_await playerFree(game_);
        co_await frames(2);  // lessons and offers that begin now come first
    } while (!isPlayerFree(game_));
    showHint(true);
    co_await ms(5000);
    showHint(false);
}

void AlertButton::addHint() {
    if (notice.text.empty()) return;
    const auto words =
        std::make_shared<Text>(notice.text, game_.texts.brown(19).wrapped(HINT_WIDTH).evened());
    words->x = -18;  // leaves room for the icon
    // Words that are 200 wide make a note of 290 with its centre at -145. Its right edge thus
    // stays at the centre of the alert, and longer words only reach further to the left.
    const Vec2 size = words->bounds().size() + Vec2{90, 24};
    hint_ = model_->addAt<Group>({-size.x / 2, 0});
    hint_->add<Panel>(game_.pictures.get("note"),
                      Vec2{size.x, std::max(LEAST_HINT_HEIGHT, size.y)});
    hint_->insert(words);
    hint_->name = "alert's words";
    hint_->isVisible = false;
    hint_->alpha = 0;
}

void AlertButton::showHint(bool isShown) {
    // A slide that hides the words sets `isVisible` to false at its end. If it went on after a
    // finger has called the words back, they would vanish under the finger.
    sliding_.cancel();
    if (hint_) sliding_ = scope.start(slideHint(isShown));
}

Task AlertButton::slideHint(bool isShown) {
    const float shownX = -hint_->bounds().width() / 2;
    const float hiddenX = shownX + 40;
    hint_->stopTweens();
    hint_->isVisible = true;
    co_await scope.tween(hint_, ms(300),
                         {.x = isShown ? shownX : hiddenX, .alpha = isShown ? 1.F : 0.F},
                         {.ease = Ease::outQuad});
    hint_->isVisible = isShown;
}

bool AlertButton::eventTouch(const Touch& touch) {
    Clock& clock = scope.clockOf(frames(1));
    if (touch.isBegan()) {
        game_.stage.setFocus(touch.id, target_);
        pressedAt_ = clock.now();
        delayedSound_.clear();
        showHint(true);
        // A quick tap is over before the delay has passed and clears the sound, so it is heard
        // only when the finger rests on the alert.
        game_.sounds.tSound(delayedSound_, "ui_window_on", 200);
    }
    if (!touch.isOver()) return true;
    delayedSound_.clear();
    showHint(false);
    // A touch of exactly half a second already counts as reading. A shorter one calls `back` only
    // if it has ended, not if it is over for another reason.
    const bool isLongPress = clock.now() - pressedAt_ >= LONG_PRESS;
    if (isLongPress) {
        game_.sounds.playSound("ui_window_off");
    } else if (touch.isEnded()) {
        game_.analytics.send(DataSender::ALERT_CLICK, {{"name", notice.name}});
        notice.back();
    }
    return true;
}

void AlertButton::setPosition(int slot) {
    const float y = slotPosition(slot, ALERT_STEP).y;
    scope.tween(shared_from_this(), ms(300), {.y = y}, {.ease = Ease::outQuad});
}

void AlertButton::close() {
    // The alert stays on the screen while it slides out, and a tap in that time must not call
    // `back` again.
    listener_.cancel();
    // The next alert moves up to where this one was. Further taps are ignored for now, so that a
    // player who goes on tapping doesn't open the next alert.
    const bool isClosedByTap = game_.stage.touchedNode() == target_.get();
    if (isClosedByTap) game_.stage.spendTaps();
    scope.start(leave());
}

Task AlertButton::leave() {
    // The entrance begins only after a delay, so an alert that is closed early may still have it
    // ahead. It would pull against the exit.
    model_->stopTweens();
    co_await scope.tween(model_, ms(300), {.x = HIDDEN_X}, {.ease = Ease::inQuad});
    removeSelf();
}

// ---- offers

OfferButton::OfferButton(Game& game, const MapNotice& notice, int slot)
    : Scoped(game.scope), notice(notice), game_(game) {
    Node::setPosition(slotPosition(slot, OFFER_STEP));
    const auto shine = add<Image>(game.pictures.get("mapMenu/map/offers/Shine"), 0.6F);
    scope.tween(shine, ms(6000), {.rotation = 360}, {.runs = Motion::FOR_EVER});
    button_ = add<BtnNew>(game, [this] {
        game_.analytics.send(DataSender::OFFER_CLICK, {{"name", this->notice.name}});
        this->notice.back();
    });
    button_->sound.clear();
    button_->getModel().add<TouchArea>(60.F)->name = "offer " + notice.name;
    const auto icon = button_->getModel().add<Group>();
    addPicture(*icon);
    scope.start(beckon(scope, icon));
    if (notice.time) {
        icon->addAt<Countdown>({0, 56}, game, *notice.time, [this] {
            // The first event removes this sign, so the second event needs copies of its fields.
            const std::string ended = this->notice.name;
            Game& game = game_;
            game.observer.dispatchEvent(REMOVE_MAP_OFFER, ended);
            game.observer.dispatchEvent(SALE_ENDED, ended);
        });
    }
    game.sounds.playSound("ui_window_on");
    // The entrance moves the two parts and not the sign itself, whose `y` belongs to `setPosition`
    // and whose `x` and scale belong to `leave`.
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{shine, button_}) {
        scope.tweenFrom(part, ms(500), {.x = -50, .scale = 0.1F},
                        {.ease = Ease::outBack, .delay = 500});
    }
}

void OfferButton::addPicture(Group& icon) {
    icon.add<Image>(game_.pictures.get("mapMenu/map/offers/Circle"), 1.6F);
    // `getCardByName` returns a variant, and `get_if` gives null unless it holds a `ThingCard`.
    // Only such a card can be a pile of gems.
    const auto isGems = [this](const std::string& card) {
        const auto thing = game_.cardTypes.getCardByName(card);
        const auto* amount = std::get_if<ThingCard>(&thing);
        return amount && amount->name == Currency::THING_GEM;
    };
    const auto gemPiles = std::ranges::count_if(notice.cards, isGems);
    const bool hasCards = gemPiles < std::ssize(notice.cards);
    // A notice without cards shows gems. With three cards, one of them gems, `gemPiles` is 1 and
    // less than 3, so both pictures appear, moved apart to -14 and 16.
    const bool hasGems = gemPiles > 0 || !hasCards;
    const bool hasBoth = hasCards && hasGems;
    // A hero replaces the picture of the gems: it stands alone in the middle, or in front of the
    // cards if the notice has any.
    if (!notice.hero.empty()) {
        const bool isAlone = notice.cards.empty();
        if (!isAlone) icon.addAt<Image>({-22, -4}, game_.pictures.get("cards"));
        icon.addAt<Image>({isAlone ? 0.F : 10.F, 0},
                          game_.pictures.get("heroIcons/" + notice.hero));
        return;
    }
    const Vec2 cardsPosition = hasBoth ? Vec2{-14, 0} : Vec2{};
    const Vec2 gemsPosition = hasBoth ? Vec2{16, 12} : Vec2{};
    if (hasCards) icon.addAt<Image>(cardsPosition, game_.pictures.get("cards"));
    if (hasGems) icon.addAt<Image>(gemsPosition, game_.pictures.get("gems-pile"));
}

void OfferButton::setPosition(int slot) {
    const float y = slotPosition(slot, OFFER_STEP).y;
    scope.tween(shared_from_this(), ms(500), {.y = y}, {.ease = Ease::outBack});
}

void OfferButton::close() {
    button_->disable();
    scope.start(leave());
}

Task OfferButton::leave() {
    const Ref<Node> self = shared_from_this();
    const float edgeX = x - 50 - game_.screen.SAFE_X;
    co_await scope.tween(self, ms(500), {.x = edgeX, .scale = 0.1F}, {.ease = Ease::inBack});
    removeSelf();
}

// ---- features

MapMenuButton::MapMenuButton(Game& game, const MapNotice& notice)
    : BtnNew(game, notice.back), game_(game) {
    name = notice.name;
    sound.clear();
    const bool isShop = name == SHOP;
    Group& model = getModel();
    model.add<Image>(
        pictureOr(game, "mapMenu/map/icons/" + notice.name, "mapMenu/map/icons/FORGE_MENU"));
    const char* plate = isShop ? "mapMenu/map/btnShop" : "mapMenu/map/btn";
    const TextStyle label = game.texts.brown(19).fitted(77);
    model.add<Panel>(game.pictures.get(plate), Vec2{118, 40});
    model.add<Text>(game.texts.getText(notice.name), isShop ? label.colored(BLACK) : label);
}

void MapMenuButton::addAlert() {
    // A second mark would overwrite the only pointer to the first, which could then no longer be
    // removed.
    if (attention_) return;
    attention_ = addAt<Image>({30, -90}, game_.pictures.get("map/attention"));
    // The pulse runs for ever, so it has a scope of its own that ends when the mark is removed.
    // The handler's copy of the pointer keeps this scope alive until then.
    const auto pulsing = std::make_shared<Scope>(game_.scope);
    attention_->onRemoved([pulsing] { pulsing->end(); });
    pulse(*pulsing, attention_, 500, 0.8F);
}

void MapMenuButton::removeAlert() {
    if (attention_) attention_->removeSelf();
    attention_ = nullptr;
}

// The rectangle is worked out anew at each call, so it follows a button that moves. The function
// shares ownership of the button.
LiveRect iconOf(Ref<Node> button) {
    return [button = std::move(button)] {
        return Rect::around(button->localToContent({0, -52}), {80, 72});
    };
}

}  // namespace ravel
