/*
 * Dresses a hero by moving cards between a shelf and the places around the hero's figure.
 * selectHero() is the central refresh: it rebuilds the places, locks, figure, highlights and set
 * offers from the game's data, and is called again for the same hero whenever a purchase or a
 * hired hero may have changed that data. Moving a card takes a shorter path, in which the tray's
 * signals write the change to the data and only the figure and its strength are redrawn. A bought
 * set first flies in as temporary cards, then the same refresh shows the real ones.
 */
#include "screens/equipment/HeroItemsMenu.h"

#include "model/cards/CardDefinitions.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/CardSets.h"
#include "screens/equipment/SetsMenu.h"
#include "screens/heroes/BuyHeroMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "screens/heroes/OpenForHero.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"
#include "ui/HeroFigure.h"
#include "ui/Pay.h"
#include "ui/Shelf.h"
#include "ui/StatRow.h"
#include "ui/TrayLesson.h"

namespace ravel {
namespace {

constexpr const char* OPEN_MENU = "hero items";

constexpr float LEFT = -154;
constexpr float RIGHT = 154;
/// Positions of the places for equipment, in the order in which the hero's data lists them.
constexpr std::array PLACE_POSITIONS{Vec2{RIGHT, 354}, Vec2{LEFT, 221}, Vec2{RIGHT, 221},
                                     Vec2{LEFT, 354},  Vec2{LEFT, 487}, Vec2{RIGHT, 487}};
constexpr Vec2 FEET{0, 406};
/// Small enough to leave room for the hero's weapon and pet between the places.
constexpr float FIGURE_SCALE = 0.82F;
/// Wider figures are drawn smaller, so that no card hides the hero's face.
constexpr float MAX_FIGURE_WIDTH = 198;
constexpr float STAT_X = 50;
constexpr float STATS_Y = 444;
constexpr float STAT_STEP = 42;
/// The hero's position beside the sets, and how far the hero moves to the right if no sets are
/// shown.
constexpr float HERO_X = -206;
constexpr float SHIFT_WITHOUT_SETS = 200;
constexpr Vec2 SETS_POSITION{252, -22};

/// Sorts the cards by place and name. Cards that none of the player's heroes can wear come last.
std::vector<Card> sortedItems(const Game& game) {
    std::vector<Card> items = game.cards.getCardsByType(CardKind::Item);
    // Compares the parts from left to right. False sorts before true, so wearable cards come
    // first, and the negative level puts the higher of two equal cards in front: level 3 counts as
    // -3 and precedes level 1 as -1.
    std::ranges::sort(items, {}, [&](const Card& item) {
        return std::tuple(!isWearable(game, item), game.cardDefinitions.item(item.name).place,
                          item.name, -item.level);
    });
    return items;
}

}  // namespace

HeroItemsMenu& HeroItemsMenu::open(Game& game, const std::string& hero) {
    return openForHero<HeroItemsMenu>(game, OPEN_MENU, hero, DataSender::HERO_ITEMS_OPEN);
}

HeroItemsMenu::HeroItemsMenu(Game& game, const std::string& hero)
    : Room(game, "armoury"), tips_(game, scope, add<Group>()), teacher_(game, scope, *this) {
    name = OPEN_MENU;
    closeOnTouchBeside(Beside::Tapped, 0);
    heroes_ = std::make_shared<HeroStrip>(game, 100.F);
    heroes_->y = CORNER.y;
    body->insert(heroes_, 1);  // in front of the wall, behind the close button
    heroes_->tapped.connect(scope, [this](const std::string& name) {
        // Heroes of the player are selected at once. For others the heroes' room opens if the new
        // heroes are unlocked; otherwise the tap does nothing.
        if (this->game.heroes.isMyHero(name)) {
            this->game.sounds.playSound("ui_tap");
            selectHero(name);
        } else if (this->game.levels.isConditionMet("newHeroes")) {
            // In the heroes' room the player can hire this hero, who may bring new cards.
            HeroRoom::open(this->game, name).closed.connect(whileOpen, [this] {
                selectHero(hero_);
            });
        }
    });
    stand_ = body->addAt<Group>({0, CORNER.y});
    addCards();
    listenToCards();
    // Comes after the stand, the cards and their listeners, since it uses the shelf and the stand
    // without checking them.
    selectHero(hero);
    game.observer.addEventListener(whileOpen, BUY_HERO,
                                   [this](const std::string&) { selectHero(hero_); });
    // A payment can be completed after the purchase itself was left, so this also has to refresh
    // the room.
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] { selectHero(hero_); });
    const TrayLesson lesson{
        .spoken = "HELP_HERO_ITEMS_2",
        .silent = "HELP_HERO_ITEMS",
        .hello = "helpHIYouFind",
        .task = "helpHIDrug",
        .praise = "helpHILatsCheck",
        .steps = {"30_1_items_open", "30_2_take_card", "30_3_drop_slot_card", "30_4_items_closed"},
        .elsewhere = [this] {
            // If no hero has a free place, the lesson gets an empty area instead of one to point
            // at.
            const std::string hero = findFreeSlotHero(this->game);
            return hero.empty() ? Rect{} : heroes_->show(hero);
        }};
    whileOpen.start(teachTray(*this, cards_, teacher_, lesson));
}

// ---- the cards

void HeroItemsMenu::addCards() {
    const auto shelf = body->addAt<Group>(CORNER);
    cards_ = addCardShelf(game, *shelf, std::make_shared<Group>(), CardTray::Return::BesideLike);
    cards_->markAlpha = 1;
    // The cards go in already sorted, and selectHero() later passes the same order to
    // addMissing().
    for (const Card& item : sortedItems(game)) cards_->addCard(item);
    slideIn(game, scope, cards_);
}

void HeroItemsMenu::listenToCards() {
    // A card can be laid into a place only if the hero is the player's, can wear it, and the place
    // is the one that the card is made for. The slots are named after the places in the hero's
    // data, which makes the last comparison possible.
    cards_->fits = [this](const TrayItem& item, const TraySlot& slot) {
        return game.heroes.isMyHero(hero_) && canWear(game, hero_, item.card()) &&
               game.cardDefinitions.item(item.card().name).place == slot.name;
    };
    // The places of a hero who isn't the player's can be looked at, but not emptied.
    cards_->mayTakeOut = [this](const TraySlot&) { return game.heroes.isMyHero(hero_); };
    cards_->tapped.connect(
        scope, [this](const TrayItem& item) { game.stage.add<CardInfoMenu>(game, item.card()); });
    cards_->pressed.connect(scope, [this](const TrayItem& item) { markWhereItFits(item.card()); });
    // Undoes what pressing has marked: the blinking heroes stop, and the highlights are worked out
    // again from what is worn now.
    cards_->released.connect(scope, [this] {
        heroes_->stopBlinking();
        highlightUseful();
    });
    cards_->lifted.connect(
        scope, [](const TrayItem& item) { dynamic_cast<CardModel&>(*item.view).select(false); });
    cards_->takenOut.connect(scope, [this](const TrayItem&, const TraySlot& slot) {
        // The data changes first, because showHero() reads the hero's setup from the game and
        // would otherwise still show the old equipment.
        clearPlace(game, hero_, slot.name);
        showHero();
    });
    cards_->laidIn.connect(scope, [this](const TrayItem& item, const TraySlot& slot) {
        putOn(game, hero_, item.card());
        showHero();
        // Sent last, so that listeners find the card already worn.
        game.observer.dispatchEvent(ADD_HERO_CARD, {slot.name, item.card(), hero_});
    });
}

void HeroItemsMenu::markWhereItFits(const Card& item) {
    // A card that the selected hero can wear marks its place here. Any other card makes the heroes
    // who can wear it blink in the strip, so that the player knows where to go.
    if (canWear(game, hero_, item)) {
        const std::string& place = game.cardDefinitions.item(item.name).place;
        for (TraySlot& slot : cards_->slots()) {
            if (slot.name == place) cards_->showMark(slot);
        }
        return;
    }
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        if (canWear(game, hero, item)) heroes_->blink(hero);
    }
}

void HeroItemsMenu::highlightUseful() {
    const Slots& worn = game.cards.getHeroCardsByName(hero_);
    for (const Ref<TrayItem>& item : cards_->items()) {
        const std::string& place = game.cardDefinitions.item(item->card().name).place;
        // Only cards for empty places are highlighted. A card that could replace a worn one isn't,
        // even if it has a higher level.
        const bool isPlaceEmpty = !worn.contains(place);
        const bool isUseful = isPlaceEmpty && canWear(game, hero_, item->card());
        dynamic_cast<CardModel&>(*item->view).select(isUseful);
    }
}

// ---- the hero

void HeroItemsMenu::selectHero(const std::string& hero) {
    // The old hero's slots have to go before addPlaces() adds the new ones, or slots of two heroes
    // with the same place name would be mixed.
    cards_->removeSlots();
    // Compared before the member is overwritten. A mere refresh keeps the shelf where the player
    // has scrolled it.
    const bool isAnother = hero != hero_;
    hero_ = hero;
    heroes_->select(hero);
    heroes_->fadeStrangers();
    addPlaces();
    cards_->addMissing(sortedItems(game));
    // Locks are set anew for every card, because a newly hired hero can make cards wearable that
    // weren't before.
    for (const Ref<TrayItem>& item : cards_->items())
        cards_->lock(*item, !isWearable(game, item->card()));
    showHero();
    highlightUseful();
    showSets();
    const auto possibleMove = cards_->nextMove();
    // Brings a card that can be used next into view, but only on a change of hero.
    if (isAnother && possibleMove) cards_->lookAt(*possibleMove->item);
}

void HeroItemsMenu::addPlaces() {
    const Slots& worn = game.cards.getHeroCardsByName(hero_);
    const auto& places = game.heroDefinitions.getHeroDataFile(hero_).places;
    for (std::size_t i = 0; i < places.size(); ++i) {
        // There are six positions, so a hero with more places would make at() throw instead of
        // reading past the end.
        const auto seat = stand_->addAt<Group>(PLACE_POSITIONS.at(i));
        // showCardsArriving() finds the place by this name to let a card fly there.
        seat->name = "place " + places[i];
        seat->add<Image>(game.pictures.get("mapMenu/heroItems/slots/" + places[i]));
        TraySlot& slot = cards_->addSlot({.view = seat, .name = places[i]});
        // Worn cards are added to the tray and put straight into their slot, so that they can be
        // taken out like those from the shelf.
        if (const auto card = worn.find(places[i]); card != worn.end())
            cards_->put(cards_->addCard(card->second), slot);
    }
}

void HeroItemsMenu::showHero() {
    tips_.clearIt();
    // The figure and the strength share one group, so removing it clears both. The tips are
    // cleared before it, since they explain rows in that group.
    if (about_) about_->removeSelf();
    about_ = stand_->add<Group>();
    // The figure stands behind the cards, so that a swinging weapon or a pet never hides one.
    about_->toBack();
    const HeroSetup hero = getHeroSetup(game, hero_);
    const auto figure = about_->addAt<HeroFigure>(FEET, game, hero);
    figure->name = "figure";
    figure->setScale(FIGURE_SCALE);
    // Measured at the normal scale. A figure 264 wide gives 198 / 264 = 0.75 and ends at a scale
    // of 0.615; one that is narrow enough keeps 0.82.
    const float shrinking = std::min(1.F, MAX_FIGURE_WIDTH / figure->bounds().width());
    figure->setScale(FIGURE_SCALE * shrinking);
    // A weapon or pet can make the figure lopsided, so its drawn area is centred, not its origin.
    // This has to follow the final scale, which changes the bounds.
    figure->x -= figure->bounds().centre().x;
    showStrength(hero);
}

void HeroItemsMenu::showStrength(const HeroSetup& hero) {
    const std::vector<ShownValue> values = getHeroStrength(
        game, hero, {Stat::maxHp, Stat::damage, Stat::armor, Stat::magicArmor, Stat::hpRegen});
    for (std::size_t i = 0; i < values.size(); ++i) {
        // Fills two columns row by row. Five values take rows at 444, 486 and 528, and the fifth,
        // which has no neighbour, is moved to the middle.
        const bool isInLeftColumn = i % 2 == 0;
        const bool isAloneInRow = isInLeftColumn && i + 1 == values.size();
        const float columnX = isInLeftColumn ? -STAT_X : STAT_X;
        const float x = isAloneInRow ? 0 : columnX;
        const float y = STATS_Y + STAT_STEP * static_cast<float>(i / 2);
        about_->addAt<StatRow>({x, y}, game, std::vector{values[i]})->explain(tips_);
    }
}

// ---- sets

void HeroItemsMenu::showSets() {
    if (sets_) sets_->removeSelf();
    sets_ = nullptr;
    // Only sets that are on sale count. Without any, or before sets are unlocked, the stand moves
    // from -206 to -6, near the middle of the room.
    const std::vector<SetOffer> offers = onSale(game, game.heroSets.getSetOffers(hero_));
    const bool areSetsOffered = !offers.empty() && game.levels.isConditionMet("sets");
    stand_->x = areSetsOffered ? HERO_X : HERO_X + SHIFT_WITHOUT_SETS;
    if (!areSetsOffered) return;
    sets_ = body->addAt<SetsMenu>(SETS_POSITION, game, hero_, offers);
    sets_->bought.connect(scope, [this](const SetOffer& offer) { buySet(offer); });
}

void HeroItemsMenu::buySet(const SetOffer& offer) {
    game.sounds.playSound("ui_set_buy");
    // The name is copied, because the payment may finish after the offer that was passed in is
    // gone.
    buyProduct(game, orderOf(game, hero_, offer), whileOpen, [this, set = offer.name](const auto&) {
        scope.start(showCardsArriving(game.heroSets.cardsOf(set)));
    });
}

// The place on the shelf for cards that aren't put on, converted from screen edges to the body's
// coordinates, whose origin is in the middle.
Vec2 HeroItemsMenu::shelfStart() const { return {100 - game.screen.GWS / 2, SHELF_Y - GH / 2}; }

Task HeroItemsMenu::showCardsArriving(std::vector<std::string> items) {
    // Blocks touches until the task ends, so that the hero and the places can't change while cards
    // fly towards them.
    const Token touchesBlocked = teacher_.addBackRect();
    std::vector<Ref<Node>> flying;
    Handle lastFlight;
    for (const std::string& item : items) {
        const Card card{item, CardKind::Item};
        const auto view =
            body->addAt<CardModel>({game.screen.GWS / 2 + 50, 600 - GH / 2}, game, card);
        const std::string& place = game.cardDefinitions.item(item).place;
        const Ref<Node> placeView = find("place " + place);
        // Decides where the card lands and which effects follow. It is taken once at the start of
        // the flight, and the callback below uses the same answer.
        const bool isWorn = placeView && game.heroes.isMyHero(hero_) && canWear(game, hero_, card);
        const Vec2 goal = isWorn ? placeView->pointIn(*body) : shelfStart();
        scope.after(ms(500), [this] { game.sounds.playSound("ui_set_buy_card"); });
        // The times of the five legs add up to 2300 for every card, whichever goal it has.
        const std::vector<FlightLeg> way{
            {.to = {-GW / 8, 0}, .time = 500, .x = Ease::outQuad, .y = Ease::inQuad},
            {.to = {GW / 8, -3 * GH / 8}, .time = 700, .x = Ease::inQuad, .y = Ease::outQuad},
            {.to = {3 * GW / 8, 0}, .time = 600, .x = Ease::outQuad, .y = Ease::inQuad},
            {.to = {0, GH / 4}, .time = 300, .x = Ease::inQuad, .y = Ease::outQuad},
            {.to = goal, .time = 200, .x = Ease::outQuad, .y = Ease::inQuad}};
        // Replaced in each round. As all flights take equally long and start one after another,
        // the last one started is also the last to land.
        lastFlight = scope.start(flyCard(game, scope, view, way, {.count = 36}));
        lastFlight.then([this, goal, isWorn, place] {
            game.effects.createEffect(*body, "towers/TowerCreateEffect", goal, {.scale = 1.5F});
            if (isWorn) {
                game.effects.createEffect(*body, "zerg/CardBack", goal);
                // Must run while the slot still holds the old card, which is until selectHero()
                // rebuilds the places at the end.
                showReplacedCard(place, goal);
            }
            game.sounds.playSound(isWorn ? "putCardSlot" : "ui_card_take");
        });
        flying.push_back(view);
        co_await ms(300);
    }
    // The loop has only waited for the starts, which are 300 ms apart, so several cards are still
    // in the air here.
    co_await lastFlight;
    // The flying cards are only pictures. They are removed just before the refresh puts the real
    // cards on the shelf and into the places.
    for (const Ref<Node>& view : flying) view->removeSelf();
    selectHero(hero_);
}

void HeroItemsMenu::showReplacedCard(const std::string& place, Vec2 from) {
    const Vec2 goal = shelfStart();
    for (const TraySlot& slot : cards_->slots()) {
        if (slot.name != place || !slot.item) continue;
        // Moves a copy to the shelf and leaves the card in its slot alone. An empty slot has
        // nothing to replace and is skipped above.
        const auto card = body->addAt<CardModel>(from, game, slot.item->card());
        scope
            .tween(card, ms(700), {.x = goal.x, .y = goal.y},
                   {.ease = Ease::inOutSine, .delay = 300})
            .then([card] { card->removeSelf(); });
    }
}

void HeroItemsMenu::onClose() {
    // The cards stop reacting as soon as the room starts to close.
    cards_->setActive(false);
    game.analytics.send(DataSender::HERO_ITEMS_CLOSE);
}

}  // namespace ravel
