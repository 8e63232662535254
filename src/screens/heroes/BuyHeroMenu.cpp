#include "screens/heroes/BuyHeroMenu.h"

#include "model/cards/CardDefinitions.h"
#include "model/levels/Loadout.h"
#include "screens/cards/CardSets.h"
#include "screens/shop/Discount.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/outside/Store.h"
#include "ui/Edges.h"
#include "ui/HeroFigure.h"
#include "ui/Pay.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

constexpr Vec2 PANEL{540, 620};
constexpr float GAP = 20;
constexpr float STEP = PANEL.x + GAP;
constexpr float FEET_Y = -16;
/// The hero stands lower if the offer has no cards.
constexpr float FEET_Y_WITHOUT_CARDS = 60;
constexpr float CARDS_Y = 62;
constexpr float STATS_Y = 148;
constexpr float OLD_PRICE_Y = 188;
constexpr float PRICE_Y = 241;
constexpr Vec2 SEAL{180, 226};

/// Removes a pet that isn't part of the offer, so that the figure doesn't show it. If no sword is
/// part of the offer, the hero strikes with his hand.
HeroSetup withOnlySoldItems(const Game& game, HeroSetup hero,
                            const std::vector<std::string>& items) {
    const auto isSold = [&](std::string_view place) {
        return std::ranges::any_of(items, [&](const std::string& item) {
            return game.cardDefinitions.item(item).place == place;
        });
    };
    if (!isSold("sword")) hero.items.erase("sword");
    if (!isSold("pet")) hero.itemGains.pets.clear();
    return hero;
}

}  // namespace

std::vector<SetOffer> onSale(const Game& game, std::vector<SetOffer> offers) {
    std::erase_if(offers, [&game](const SetOffer& offer) {
        return !offer.gems && !game.store.isOffered(offer.item);
    });
    return offers;
}

std::string priceTextOf(Game& game, const SetOffer& offer) {
    const std::string price = game.store.priceText(offer.item);
    return price.empty() ? game.texts.getText("free") : price;
}

BuyHeroMenu::BuyHeroMenu(Game& game, const std::string& hero, const std::vector<SetOffer>& offers,
                         std::size_t first)
    : Room(game, "hall"),
      hero_(hero),
      strip_(std::make_shared<Scroller>(game, Vec2{}, Axis::X)),
      tips_(game, scope, add<Group>()) {
    name = "sets";
    game.analytics.send(DataSender::BUY_HERO_OPEN,
                        {{"hero", hero}, {"set", static_cast<int>(first) + 1}});
    body->insert(strip_, 1);  // in front of the wall, behind the close button
    const auto row = strip_->content->add<Group>();
    float x = PANEL.x / 2;
    for (const SetOffer& offer : offers) {
        addOffer(*row, x, offer);
        x += STEP;
    }
    const float rowWidth = STEP * static_cast<float>(offers.size()) - GAP;
    followScreen(game, *strip_, [this, row = row.get(), rowWidth] {
        // Centres as many offers as fit on the screen, both at the beginning and at the end of the
        // row.
        const float screenWidth = this->game.screen.GWS;
        const float fittingCount = std::max(1.F, std::floor((screenWidth - GAP) / STEP));
        const float shownWidth = std::min(rowWidth, fittingCount * STEP - GAP);
        const float margins = screenWidth - shownWidth;
        row->x = margins / 2;
        strip_->setSize({screenWidth, GH});
        strip_->setLength(rowWidth + margins);
    });
    // Closes if an earlier purchase arrives only now, because these offers may then no longer be
    // valid.
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] { close(); });
    const float firstX = row->x + PANEL.x / 2 + STEP * static_cast<float>(first);
    strip_->jumpTo(firstX);
    scope.tweenFrom(row, ms(1500), {.x = row->x + game.screen.GWS}, {.ease = Ease::outBack});
}

void BuyHeroMenu::addOffer(Group& row, float x, const SetOffer& offer) {
    const auto panel = row.addAt<Group>({x, GH / 2 + 40});
    panel->add<Panel>(game.pictures.get("window"), PANEL);
    const Vec2 top{0, 2 - PANEL.y / 2};
    panel->addAt<Ribbon>(top, game, game.texts.getText(offer.name), 300, 430);

    const std::vector<std::string>& items = game.heroSets.cardsOf(offer.name);
    std::vector<CardRecord> sold;
    for (const std::string& item : items) sold.emplace_back(Card{item, CardKind::Item});
    const HeroSetup hero = dressedIn(game, hero_, sold);
    const Vec2 feet{0, items.empty() ? FEET_Y_WITHOUT_CARDS : FEET_Y};
    panel->addAt<Image>(feet, game.pictures.get("map/hero-stand"), 1.7F);
    panel->addAt<HeroFigure>(feet, game, withOnlySoldItems(game, hero, items));
    const Ref<Group> cards = makeCardFan(game, items);
    cards->y = CARDS_Y;
    panel->insert(cards);
    const std::vector<ShownValue> values =
        getHeroStrength(game, hero, {Stat::maxHp, Stat::damage, Stat::armor, Stat::magicArmor});
    panel->addAt<StatRow>({0, STATS_Y}, game, values)->explain(tips_);
    addPrice(*panel, offer);
}

void BuyHeroMenu::addPrice(Group& panel, const SetOffer& offer) {
    constexpr float WIDTH = 250;
    const Caption caption =
        offer.gems ? gemPrice(*offer.gems, WIDTH) : moneyPrice(priceTextOf(game, offer), WIDTH);
    const auto button =
        panel.addAt<BtnNew>({0, PRICE_Y}, game, caption, [this, offer] { choose(offer); });
    button->name = "buy " + offer.name;
    greyWhileOrdered(game, scope, button, [this, offer] { return orderOf(game, hero_, offer); });
    if (offer.sale == 0) return;
    addSaleSeal(game, panel, SEAL, offer.sale);
    addOldPrice(game, panel, {0, OLD_PRICE_Y}, offer.item, offer.sale,
                game.texts.brown(22, Face::Counter).colored(SOFT_BROWN));
}

/// Closes without an animation, because the room below shows what the purchase brings. `offer` is a
/// copy, since the original is deleted with the button.
void BuyHeroMenu::choose(SetOffer offer) {
    const Ref<Node> self = shared_from_this();
    isChosen_ = true;
    close();
    removeSelf();
    chosen.emit(offer);
}

void BuyHeroMenu::onClose() {
    if (!isChosen_) game.analytics.send(DataSender::BUY_HERO_CLOSE);
}

}  // namespace ravel
