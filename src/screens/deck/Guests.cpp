/*
 * Keeps the ad signs and the guests' seats in step with `nextBattle->adsHeros`, whose order
 * decides who gets which seat. A tap on a portrait leads to `watchAdFor`, whose reward invites the
 * hero, and then to `seatGuest`, which moves the portrait from the tray to the seat. Rewards that
 * arrive late take the same path through `paidLate`. There is no separate record of offers: a hero
 * is on offer exactly as long as the portrait has a child named `AD_SIGN`.
 */
#include "screens/deck/Guests.h"

#include "model/levels/BattleSetup.h"
#include "model/map/Outposts.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/AdNetwork.h"
#include "services/sound/SoundManager.h"
#include "ui/AdBadge.h"
#include "ui/Ads.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

/// Distance between a guest and the nearest side of the design area.
constexpr float GUEST_X = 150;
constexpr const char* AD_SIGN = "film";

/// Returns the sign on the portrait that offers the hero for an ad; null if there is none.
Ref<Node> adSignOf(const TrayItem& hero) {
    // Expects the item's view to be a `Group`, as the cast isn't checked.
    return static_cast<const Group&>(*hero.view).find(AD_SIGN);
}

}  // namespace

Guests::Guests(Game& game, Scope& owner, Ref<Group> seatLayer, Ref<Group> overlay,
               Ref<CardTray> heroes)
    : game_(game),
      owner_(owner),
      seatLayer_(std::move(seatLayer)),
      overlay_(std::move(overlay)),
      heroes_(std::move(heroes)) {
    addSeats();
    game.shared<PayDoors>().paidLate.connect(owner, [this] { seatLateGuests(); });
}

void Guests::addSeats() {
    // The tray must already have a slot, because the guests' seats are placed level with the first
    // one.
    const float y = heroes_->slots().front().view->y;
    for (const float x : {GUEST_X, GW - GUEST_X}) {
        const auto seat = seats_.emplace_back(seatLayer_->addAt<Group>({x, y}));
        seat->name = "guest " + std::to_string(seats_.size());
        // Both seats exist from the start but stay hidden until `seatGuest` needs them.
        seat->isVisible = false;
        seat->add<Image>(game_.pictures.get("seat-hero"));
        seat->addAt<Panel>({0, 49}, game_.pictures.get("strip-red"), Vec2{124, 0});
        seat->addAt<Text>({0, 48}, game_.texts.getText("guest"), game_.texts.light(20).fitted(84));
    }
}

void Guests::addAdSign(const TrayItem& hero) {
    if (!game_.ads.isReady()) return;
    const auto sign = static_cast<Group&>(*hero.view).addAt<AdBadge>({30, 34}, game_);
    sign->name = AD_SIGN;
    hero.view->saturation = 1;
}

void Guests::removeAdSign(const TrayItem& hero) {
    if (const Ref<Node> sign = adSignOf(hero)) sign->removeSelf();
}

void Guests::watchAdFor(const TrayItem& hero) {
    const Ref<Node> sign = adSignOf(hero);
    // The ad is checked again, because it may have gone since the sign was added.
    if (!sign || !game_.ads.isReady() || !game_.stage.canMean(*sign)) return;
    game_.analytics.send(DataSender::AVANPOST_HERO_ADS, {{"hero", hero.hero()}});
    // The reward gets only the hero's name, apart from the callback that updates this screen. The
    // callback copies the name too, because `hero` is just a reference to an item of the tray.
    watchAd(
        game_, "Rew_SelectCards_Hero",
        {Grant(inviteGuest, hero.hero()), owner_, [this, name = hero.hero()] { seatGuest(name); }});
}

void Guests::seatGuest(const std::string& name) {
    const Ref<TrayItem> hero = heroes_->findHero(name);
    const std::vector<std::string>& guests = game_.nextBattle->adsHeros;
    // If the name isn't in the list, `find` returns the end and the index equals the list's size,
    // which counts as not invited.
    const auto index = std::ranges::find(guests, name) - guests.begin();
    const bool isInvited = index < std::ssize(guests);
    if (!hero || !isInvited) return;
    const Ref<Group> seat = seats_.at(index);
    const Vec2 place = seat->position();
    seat->isVisible = true;
    owner_.tweenFrom(seat, ms(500), {.scale = 0.1F}, {.ease = Ease::outBack});
    game_.effects.createEffect(*seatLayer_, "effNinjaBang", place);
    removeAdSign(*hero);
    const Ref<Node> guest = heroes_->release(*hero);
    guest->saturation = 1;  // the portrait is grey if there was no ad when the screen opened
    // The portrait flies in the overlay, above the slots. Only on arrival does it become a child
    // of the seat, where position 0, 0 is the seat's centre.
    guest->moveTo(*overlay_);
    owner_.tween(guest, ms(500), {.x = place.x, .y = place.y}, {.ease = Ease::inBack})
        .then([guest, seat] {
            seat->insert(guest, 1);  // behind the strip that says "guest"
            guest->setPosition({});
        });
    game_.sounds.playSound("ui_win_button");
    // Timed to the portrait's landing, as its flight takes 500 ms too.
    owner_.after(ms(500), [this] { game_.sounds.playSound("putCardSlot"); });
    const bool canInviteMore = guests.size() < MOST_GUESTS;
    if (canInviteMore) return;
    // Once the last seat is taken, the remaining offers end. Without a sign, a tap on such a hero
    // makes `watchAdFor` return at once.
    for (const Ref<TrayItem>& item : heroes_->items()) {
        if (!adSignOf(*item)) continue;
        removeAdSign(*item);
        heroes_->lock(*item);
    }
}

/// Seats heroes whose ads began before this screen was opened.
void Guests::seatLateGuests() {
    // Goes through a copy, so that the loop doesn't depend on the list staying unchanged
    // meanwhile. Guests who have already left the tray are skipped by `seatGuest`.
    for (const std::string& guest : std::vector(game_.nextBattle->adsHeros)) seatGuest(guest);
}

}  // namespace ravel
