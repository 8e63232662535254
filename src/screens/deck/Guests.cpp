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

/// From the side of the design area to the guest there.
constexpr float GUEST_X = 150;

/// The sign of the film for which he comes, if there is one.
Ref<Node> filmFor(const TrayItem& hero) {
    return static_cast<const Group&>(*hero.view).find("film");
}

}  // namespace

Guests::Guests(Game& game, Scope& owner, Ref<Group> seats, Ref<Group> overlay, Ref<CardTray> heroes)
    : game_(game),
      owner_(owner),
      seats_(std::move(seats)),
      overlay_(std::move(overlay)),
      heroes_(std::move(heroes)) {
    addSeats();
    game.shared<PayDoors>().missed.connect(owner, [this] { showLate(); });
}

void Guests::addSeats() {
    const float y = heroes_->slots().front().view->y;
    for (const float x : {GUEST_X, GW - GUEST_X}) {
        const auto seat = places_.emplace_back(seats_->addAt<Group>({x, y}));
        seat->name = "guest " + std::to_string(places_.size());
        seat->isVisible = false;
        seat->add<Image>(game_.pictures.get("seat-hero"));
        seat->addAt<Panel>({0, 49}, game_.pictures.get("strip-red"), Vec2{124, 0});
        seat->addAt<Text>({0, 48}, game_.texts.getText("guest"), game_.texts.light(20).fitted(84));
    }
}

void Guests::offer(const TrayItem& hero) {
    if (!game_.ads.isReady()) return;
    static_cast<Group&>(*hero.view).addAt<AdBadge>({30, 34}, game_)->name = "film";
    hero.view->saturation = 1;
}

void Guests::withdraw(const TrayItem& hero) {
    if (const auto film = filmFor(hero)) film->removeSelf();
}

void Guests::invite(const TrayItem& hero) {
    const Ref<Node> film = filmFor(hero);
    if (!film || !game_.ads.isReady() || !game_.stage.canMean(*film)) return;
    game_.analytics.send(DataSender::AVANPOST_HERO_ADS, {{"hero", hero.hero()}});
    watchAd(game_, "Rew_SelectCards_Hero",
            {Grant(inviteGuest, hero.hero()), owner_, [this, name = hero.hero()] { bring(name); }});
}

void Guests::bring(const std::string& name) {
    const Ref<TrayItem> hero = heroes_->findHero(name);
    const std::vector<std::string>& guests = game_.nextBattle->adsHeros;
    const auto number = std::ranges::find(guests, name) - guests.begin();
    if (!hero || number == std::ssize(guests)) return;
    const Ref<Group> seat = places_.at(number);
    const Vec2 place = seat->position();
    seat->isVisible = true;
    owner_.tweenFrom(seat, ms(500), {.scale = 0.1F}, {.ease = Ease::outBack});
    game_.effects.createEffect(*seats_, "effNinjaBang", place);
    withdraw(*hero);
    const Ref<Node> guest = heroes_->release(*hero);
    guest->saturation = 1;  // he is there, even if no film could bring him now
    guest->moveTo(*overlay_);
    owner_.tween(guest, ms(500), {.x = place.x, .y = place.y}, {.ease = Ease::inBack})
        .then([guest, seat] {
            seat->insert(guest, 1);  // under the strip
            guest->setPosition({});
        });
    game_.sounds.playSound("ui_win_button");
    owner_.after(ms(500), [this] { game_.sounds.playSound("putCardSlot"); });
    if (guests.size() < MOST_GUESTS) return;
    for (const Ref<TrayItem>& item : heroes_->items()) {
        if (!filmFor(*item)) continue;
        withdraw(*item);
        heroes_->lock(*item);
    }
}

/// Whom films have brought that began before this screen was opened.
void Guests::showLate() {
    for (const std::string& guest : std::vector(game_.nextBattle->adsHeros)) bring(guest);
}

}  // namespace ravel
