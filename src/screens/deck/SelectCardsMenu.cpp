/*
 * Lets the player prepare the next battle by moving towers and heroes between two trays and their
 * slots, with ads for extras. The constructor makes sure that there is a battle plan, resets the
 * choices, fits the deck to the level's rules, and then adds the slots before it fills them. From
 * then on the trays report each move, and `listenToTrays` writes it to `game.cards` or
 * `game.heroes` at once. The battle gets its copy of the deck only in `goToBattle`, after up to
 * two questions about places left free.
 */
#include "screens/deck/SelectCardsMenu.h"

#include "model/Costs.h"
#include "model/cards/CardManager.h"
#include "model/heroes/HeroDataManager.h"
#include "model/levels/LevelDefinitions.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "model/map/Outposts.h"
#include "model/map/TowerDeck.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/deck/DeckLessons.h"
#include "screens/enemies/SpyMenu.h"
#include "screens/equipment/UnitItemsMenu.h"
#include "screens/heroes/HeroRoom.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Ads.h"
#include "ui/Attention.h"
#include "ui/CardModel.h"
#include "ui/Counter.h"
#include "ui/Dialogs.h"
#include "ui/Room.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

constexpr float SEAT_STEP = 127;
// Tower seats stand at 258, 385, 512 and so on. The heroes' row begins one step further right, at
// 385.
constexpr float FIRST_SEAT_X = 258;
constexpr float CARDS_Y = 354;
constexpr float HEROES_Y = 214;
constexpr float HERO_STRIP_Y = 70;
constexpr float BUTTONS_Y = 520;
constexpr float TITLE_Y = 456;
constexpr Vec2 WALL_MAP{GW / 2, 288};
/// Distance between the outermost seat and the edge of the map on the wall.
constexpr float WALL_MAP_MARGIN = 104;
constexpr float POSTS_WIDTH = 40;
constexpr const char* AD_FOR_COINS = "film for coins";

/// The reward of both ads in the row of towers: more coins at the start of the battle.
void earnGold(Game& game) {
    // The bonus is set and not added, so a second ad doesn't raise it further. The function needs
    // nothing of the screen, so the reward doesn't depend on it.
    changeChoice(game, [&game](BattleChoice& choice) {
        choice.startGoldBonus = game.costs.ADS_START_BONUS;
    });
}

/// Adds a few words and an icon at the bottom of a seat: what opens the seat, or what its ad gives.
void addPrice(Game& game, Group& seat, const char* icon, const std::string& words) {
    const auto text =
        seat.addAt<Text>({13, 48}, words, game.texts.light(21, Face::Counter).fitted(54));
    addIconBefore(game, seat, *text, icon, 0.4F);
}

}  // namespace

SelectCardsMenu::SelectCardsMenu(Game& game, Group& parent)
    : Screen(game, parent), teacher_(game, scope, *view) {
    // Without a chosen battle, the screen prepares the one for the player's current level.
    if (!game.nextBattle) {
        const BattlePlan level = game.levelDefinitions.planOf(game.data.level);
        game.nextBattle = std::make_shared<BattlePlan>(withFreshSeed(game, level));
    }
    // A deck or bonus left from an earlier visit must not carry over. The deck is set again in
    // `goToBattle`, the bonus only by an ad.
    changeChoice(game, [](BattleChoice& choice) {
        choice.deck.reset();
        choice.startGoldBonus = 0;
    });
    // The screen keeps its own share of the plan, so the reference that `rules` returns doesn't
    // depend on `game.nextBattle`.
    plan_ = game.nextBattle;
    game.analytics.send(DataSender::SELECT_CARDS_OPEN, {{"level", plan_->level}});

    view->swallowTouches();
    teacher_.isInRoom = true;
    addRoom();
    seats_ = view->add<Group>();
    addButtons();
    addShelf(game, *view);
    // The trays need the overlay when they are created, but it is inserted after them, so that
    // whatever is moved into it appears above both.
    overlay_ = std::make_shared<Group>();
    cards_ = view->addAt<CardTray>({GW / 2, SHELF_Y}, game, overlay_, CardTray::Look{});
    heroes_ = view->addAt<CardTray>(
        {GW / 2, HERO_STRIP_Y}, game, overlay_,
        CardTray::Look{.isOverSlots = true, .ifEmpty = "", .mark = "mapMenu/heroRoom/SelectIcon"});
    view->insert(overlay_);
    for (const Ref<CardTray>& tray : {cards_, heroes_}) tray->markAlpha = 1;

    // Must come before the trays are filled, because `fillTowers` and `fillHeroes` give each
    // chosen card or hero the next slot and rely on there being enough.
    fitDeck(game, rules());
    addTowerSlots();
    addHeroSlots();
    // Comes after `addHeroSlots`, because the guests' seats take their height from the first hero
    // slot, and before `fillHeroes`, which adds the ad signs through `guests_`.
    if (game.levels.lastPlayedLevel().type == NodeKind::avanpost && !rules().notUseHeros)
        guests_.emplace(game, scope, seats_, overlay_, heroes_);
    // By now all seats exist, including those of guests, so the map's width takes them into
    // account.
    followScreen(game, *wallMap_, [this] { fitWallMapToSeats(); });
    fillTowers();
    fillHeroes();
    listenToTrays();
    // Cards and heroes can arrive while this screen is open, because the player can open the shop
    // from here, and earlier purchases may be confirmed at any time.
    game.observer.addEventListener(scope, ADD_NEW_CARD, [this] { fillTowers(); });
    game.observer.addEventListener(scope, BUY_HERO,
                                   [this](const std::string& hero) { unlockHero(hero); });
    for (const Ref<CardTray>& tray : {cards_, heroes_})
        scope.tweenFrom(tray, ms(1000), {.x = 3 * GW / 2}, {.ease = Ease::outBack});
}

void SelectCardsMenu::onCurtain(Curtain curtain) {
    if (curtain == Curtain::Gone) scope.start(teachIfDue());
}

Task SelectCardsMenu::teachIfDue() {
    // What is due is decided only after this wait, because the trays may have changed in the
    // meantime. At most one lesson runs for each call.
    co_await playerFree(game);
    if (isCardLessonDue(game, *cards_)) {
        co_await teachCards(game, cards_, buttons_, teacher_);
    } else if (isHeroLessonDue(game, *cards_, *heroes_)) {
        co_await teachHeroes(game, heroes_, teacher_);
    }
}

const LevelRules& SelectCardsMenu::rules() const { return plan_->rules; }

// ---- the room

void SelectCardsMenu::addRoom() {
    room_ = view->add<Group>();
    addWall(game, *room_, "tent", SCREEN_CENTRE);
    // Created without a width, which `fitWallMapToSeats` sets once the seats are known.
    wallMap_ = room_->addAt<Panel>(WALL_MAP, game.pictures.get("plan"), Vec2{});
    west_ = room_->addAt<Image>(WALL_MAP, game.pictures.get("plan-west"));
    east_ = room_->addAt<Image>(WALL_MAP, game.pictures.get("plan-east"));
    const Picture& board = game.pictures.get("rail");
    // Half the board's height as y puts its upper edge at 0, and the width follows the screen.
    const auto rail = room_->addAt<Panel>({GW / 2, board.frame.height() / 2}, board, Vec2{});
    followScreen(game, *rail, [this, rail = rail.get()] { rail->size.x = game.screen.GWS; });
}

/// Makes the map on the wall wide enough for all seats.
void SelectCardsMenu::fitWallMapToSeats() {
    float farthestSeat = 0;
    for (const Ref<Node>& seat : seats_->children())
        farthestSeat = std::max(farthestSeat, std::abs(seat->x - WALL_MAP.x));
    // The map stays centred, so the farther side decides: a seat 420 from the centre needs 2 *
    // (420 + 104) = 1048. A screen 1024 wide leaves only 944 between the posts, and then that is
    // used.
    const float widthForSeats = 2 * (farthestSeat + WALL_MAP_MARGIN);
    const float freeWidth = game.screen.GWS - 2 * POSTS_WIDTH;
    wallMap_->size.x = std::min(widthForSeats, freeWidth);
    // Puts the outer edge of each end piece on the edge of the map: with a map of 1048 and a piece
    // of 100, its centre lies 474 from the map's.
    west_->x = WALL_MAP.x - (wallMap_->size.x - west_->localBounds().width()) / 2;
    east_->x = WALL_MAP.x + (wallMap_->size.x - east_->localBounds().width()) / 2;
}

void SelectCardsMenu::addButtons() {
    constexpr float GAP = 10, ROOM_BUTTON_WIDTH = 192;
    buttons_ = view->addAt<Group>({0, BUTTONS_Y});
    float nextLeft = 0;
    // Buttons are placed from left to right starting at 0, and the whole row is centred at the
    // end. The first, 166 wide, has its centre at 83, and the next begins at 176.
    const auto add = [&](const char* name, const Caption& caption, Callback action) {
        const auto button = buttons_->addAt<BtnNew>({nextLeft + caption.width / 2, 0}, game,
                                                    caption, std::move(action));
        button->name = name;
        nextLeft += caption.width + GAP;
        return button;
    };
    Localization& texts = game.texts;
    const std::string title = texts.getText("sel_prepare");
    const NodeKind kind = game.levels.lastPlayedLevel().type;
    const auto back =
        add("back", {"btn-blue", "home", texts.getText("b_back"), 166}, [this] { goBack(); });
    back->lock(kind == NodeKind::tournament);
    // This is a second way to the same action, so it has to respect the lock itself.
    back->onBack([this, back = back.get()] {
        if (!back->isDisabled()) goBack();
    });
    if (game.levels.isConditionMet("deckDoors")) {
        const auto addRoomButton = [&](const char* name, const char* icon, const char* text,
                                       Callback open) {
            const auto button = add(
                name, {"btn-blue", icon, texts.getText(text), ROOM_BUTTON_WIDTH}, std::move(open));
            button->sound.clear();
            return button;
        };
        // A room that isn't available in this kind of level keeps its button, only locked, so the
        // row stays equally wide.
        addRoomButton("scout", "scout", "b_scout", [this] {
            view->add<SpyMenu>(game, *plan_);
        })->lock(kind == NodeKind::tournament || kind == NodeKind::survivalLevel);
        addRoomButton("grade", "workshop", "b_grade", [this] { view->add<UnitItemsMenu>(game); });
        addRoomButton("hero", "heroes", "b_heroe", [this] {
            openHeroRoom();
        })->lock(kind == NodeKind::avanpost);
        room_->addAt<Ribbon>({GW / 2, TITLE_Y}, game, title, 700)->setScale(Ribbon::SMALL);
    } else {
        // Until the buttons of the other rooms are unlocked, the title takes up their space. So the
        // start button never moves, and no new button appears where the player is used to tapping
        // "start".
        constexpr float ROOM_BUTTONS_WIDTH = 3 * (ROOM_BUTTON_WIDTH + GAP);
        // The three buttons would take 3 * 202 = 606, from 176 to 782. The title is centred in
        // that space without the last gap, at 474, and "start" begins at 782 in both cases.
        buttons_->addAt<Ribbon>({nextLeft + (ROOM_BUTTONS_WIDTH - GAP) / 2, 0}, game, title, 400);
        nextLeft += ROOM_BUTTONS_WIDTH;
    }
    add("start", {.icon = "duel", .text = texts.getText("b_start"), .width = 212},
        [this] { start(); });
    // The last button has added a gap too, which must not count when the row is centred.
    const float rowWidth = nextLeft - GAP;
    buttons_->x = (GW - rowWidth) / 2;
}

// ---- the deck

void SelectCardsMenu::addTowerSlots() {
    const int openCount = openDeckPlaces(game);
    for (int place = 0; place < DECK_PLACES; ++place) {
        const auto seat =
            seats_->addAt<Group>({FIRST_SEAT_X + SEAT_STEP * static_cast<float>(place), CARDS_Y});
        seat->name = "slot " + std::to_string(place + 1);
        // `offerSlotForAd` keeps this reference until its ad has been watched, while further slots
        // are added, so it relies on the slot staying where it is.
        TraySlot& slot = cards_->addSlot({.view = seat, .isOpen = place < openCount});
        // Only one slot at a time is offered for an ad. With three open places, the fourth gets
        // the offer and the rest show how many stars they need.
        const bool isFirstLocked = place == openCount;
        if (slot.isOpen) {
            seat->add<Image>(game.pictures.get("seat-card"));
        } else if (isFirstLocked && game.ads.isReady()) {
            offerSlotForAd(slot);
        } else {
            addLockedSlot(slot, place);
        }
    }
    // Coins alone are offered only when no slot is left to open, so the row never has both ads.
    const bool areAllOpen = openCount == DECK_PLACES;
    if (areAllOpen && game.ads.isReady()) offerGoldForAd();
}

void SelectCardsMenu::addLockedSlot(const TraySlot& slot, int place) {
    slot.view->add<Image>(game.pictures.get("seat-locked"));
    const int stars = game.levels.definitions.world().SLOTS_STARS_OPEN[place];
    addPrice(game, *slot.view, "star", std::to_string(stars));
}

void SelectCardsMenu::offerSlotForAd(TraySlot& slot) {
    // Runs after the ad and turns the offered slot into an ordinary open one, which the tray can
    // then fill.
    const auto open = [this, &slot] {
        slot.view->find("seat-film")->removeSelf();
        // The picture lies behind the slot's mark, which blinks while the player holds a card.
        slot.view->add<Image>(game.pictures.get("seat-card"))->toBack();
        slot.isOpen = true;
        slot.isOffered = false;
    };
    // The ad also brings coins. These are stored with the battle, but the slot stays open only
    // during this visit.
    const auto button = slot.view->add<AdButton>(game, "seat-film", "Rew_SelectCards_Slot_2",
                                                 Deed(Grant(earnGold), scope, open));
    // The price belongs to the button and not to the seat, so it disappears when `open` removes
    // the button.
    addPrice(game, button->getModel(), "cards", "+1");
    slot.isOffered = true;
    constexpr int ADDS_SLOT = 1;
    reportClicks(*button, ADDS_SLOT);
}

// The button takes the place right after the last tower slot, as if it were one more.
void SelectCardsMenu::offerGoldForAd() {
    const auto button = seats_->addAt<AdButton>(
        {FIRST_SEAT_X + SEAT_STEP * DECK_PLACES, CARDS_Y}, game, "seat-film",
        "Rew_SelectCards_Slot_1", Deed(Grant(earnGold), scope, [this] { hideGoldOffer(); }));
    // `hideGoldOffer` finds the button by this name.
    button->name = AD_FOR_COINS;
    // The bonus is a share, shown in percent: 0.25 becomes 25.
    addPrice(game, button->getModel(), "coin",
             "+" + game.texts.getText("percent", {100 * game.costs.ADS_START_BONUS}));
    constexpr int ADDS_NO_SLOT = 0;
    reportClicks(*button, ADDS_NO_SLOT);
}

void SelectCardsMenu::hideGoldOffer() {
    const Ref<Node> button = seats_->find(AD_FOR_COINS);
    if (!button) return;
    // Without its name the button can't be found again, so a second call during the animation does
    // nothing.
    button->name.clear();
    scope.tween(button, ms(300), {.scale = 0.1F}, {.ease = Ease::inBack}).then([this, button] {
        button->removeSelf();
        game.effects.createEffect(*seats_, "effNinjaBang", button->position());
    });
}

// Puts a report in front of the button's own action. The old action is copied first, because the
// new one replaces it and then calls it.
void SelectCardsMenu::reportClicks(BtnNew& adButton, int addSlot) {
    const Callback onClick = adButton.returnFunction;
    adButton.returnFunction = [this, addSlot, onClick] {
        game.analytics.send(DataSender::SELECT_CARDS_ADS_CLICK,
                            {{"level", plan_->level}, {"addSlot", addSlot}});
        onClick();
    };
}

void SelectCardsMenu::addHeroSlots() {
    for (int place = 0; place < HeroDataManager::MOST_SELECTED; ++place) {
        const auto seat = seats_->addAt<Group>(
            {FIRST_SEAT_X + SEAT_STEP * static_cast<float>(place + 1), HEROES_Y});
        seat->name = "hero slot " + std::to_string(place + 1);
        seat->add<Image>(game.pictures.get("seat-hero"));
        // If the level forbids heroes, the seats are still shown, but locked and closed to the
        // tray.
        if (rules().notUseHeros) seat->add<Image>(game.pictures.get("lock"));
        heroes_->addSlot({.view = seat, .isOpen = !rules().notUseHeros});
    }
}

// Rebuilds the whole tray, so that it can run again whenever a new card arrives. Without clearing
// it first, each card would appear twice.
void SelectCardsMenu::fillTowers() {
    cards_->clear();
    std::size_t nextSlot = 0;
    for (const Card& card : game.cards.towerTypes()) {
        cards_->put(cards_->addCard(card), cards_->slots()[nextSlot]);
        ++nextSlot;
    }
    // Cards that aren't in the deck get no slot and wait in the tray, locked if the level's rules
    // say so.
    for (const Card& card : cardsBesideDeck(game, rules()))
        cards_->addCard(card, isCardLocked(game, rules(), card));
}

void SelectCardsMenu::fillHeroes() {
    // The tray stays empty, so `nextMove` has no hero to suggest and `askForHero` goes straight to
    // the battle.
    if (rules().notUseHeros) return;
    std::size_t nextSlot = 0;
    const std::vector<std::string>& chosen = game.heroes.selectedHeros;
    for (const std::string& hero : chosen) {
        heroes_->put(heroes_->addItem(trayView(game, hero), hero), heroes_->slots()[nextSlot]);
        ++nextSlot;
    }
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        // Chosen heroes already have an item in a slot, and a second one would show them twice.
        const bool isInSlot = std::ranges::count(chosen, hero) > 0;
        if (isInSlot) continue;
        const bool isMine = game.heroes.isMyHero(hero);
        const Ref<TrayItem> item = heroes_->addItem(trayView(game, hero), hero, !isMine);
        // `guests_` exists only at an outpost where heroes are allowed. Elsewhere a hero whom the
        // player doesn't own is just locked.
        if (!isMine && guests_) guests_->addAdSign(*item);
    }
}

void SelectCardsMenu::listenToTrays() {
    cards_->takenOut.connect(scope, [this](const TrayItem& item, const TraySlot&) {
        game.cards.removeTowerCard(item.card());
    });
    cards_->laidIn.connect(scope, [this](const TrayItem& item, const TraySlot&) {
        // The card is added before the event, so that listeners already find it in the deck.
        game.cards.addTowerCard(item.card());
        game.observer.dispatchEvent(ADD_TOWER_CARD, item.card());
    });
    cards_->tapped.connect(scope, [this](const TrayItem& item) {
        if (!item.isLocked) view->add<CardInfoMenu>(game, item.card());
    });

    heroes_->tapped.connect(scope, [this](const TrayItem& item) {
        if (!item.isLocked) return;
        // At an outpost a locked hero can only be borrowed, so the tap never leads to the hero
        // room.
        if (guests_) return guests_->watchAdFor(item);
        if (!game.levels.isConditionMet("newHeroes")) return;
        game.analytics.send(DataSender::SELECT_CARDS_HERO_CLICK, {{"hero", item.hero()}});
        openHeroRoom(item.hero());
    });
    // A reference to the game's own list, which the callbacks below change directly, so a hero's
    // move takes effect at once.
    std::vector<std::string>& chosen = game.heroes.selectedHeros;
    // Called after the list has changed, so `inCount` is the new number: 1 after one of two heroes
    // has been taken out.
    const auto report = [this, &chosen](std::string_view event, const std::string& hero) {
        game.analytics.send(event,
                            {{"hero", hero},
                             {"inCount", static_cast<int>(chosen.size())},
                             {"count", static_cast<int>(game.heroes.getHeroNames().size())}});
    };
    // The last chosen hero can't be taken out, so the player doesn't empty the slots by hand.
    heroes_->mayTakeOut = [&chosen](const TraySlot&) { return chosen.size() > 1; };
    heroes_->takenOut.connect(scope, [&chosen, report](const TrayItem& item, const TraySlot&) {
        std::erase(chosen, item.hero());
        report(DataSender::HERO_GET_OUT, item.hero());
    });
    heroes_->laidIn.connect(scope, [this, &chosen, report](const TrayItem& item, const TraySlot&) {
        chosen.push_back(item.hero());
        game.observer.dispatchEvent(ADD_HERO, item.hero());
        report(DataSender::HERO_GET_IN, item.hero());
    });
}

void SelectCardsMenu::unlockHero(const std::string& name) {
    const Ref<TrayItem> hero = heroes_->findHero(name);
    // The hero may have no item in the tray, for example after taking a guest's seat, and then
    // there is nothing to unlock.
    if (!hero) return;
    Guests::removeAdSign(*hero);
    heroes_->lock(*hero, false);
}

void SelectCardsMenu::openHeroRoom(const std::string& hero) {
    // A hero hired in that room can make the lesson about heroes due, so this is checked again on
    // return.
    HeroRoom::open(game, hero).closed.connect(scope, [this] { scope.start(teachIfDue()); });
}

// ---- leaving

void SelectCardsMenu::start() {
    game.analytics.progressEvent("sel_c_5");
    const bool canAddCard = cards_->nextMove().has_value();
    // Asks only if a free slot could still be filled. A "no" to either question leaves the player
    // on this screen, and a "yes" here leads on to the question about heroes.
    if (!canAddCard) return askForHero();
    const Question question{.title = game.texts.getText("menu_select_cards_freeCard"),
                            .text = game.texts.getText("menu_select_cards_freeCardText"),
                            .picture = "cards",
                            .isFinal = true};
    view->add<YesNoMenu>(game, question, [this](bool isYes) {
        if (isYes) askForHero();
    });
}

void SelectCardsMenu::askForHero() {
    const bool canAddHero = heroes_->nextMove().has_value();
    // The same check for heroes. It also covers levels without heroes, whose tray has no possible
    // move.
    if (!canAddHero) return goToBattle();
    const Question question{.title = game.texts.getText("menu_select_cards_freeHero"),
                            .text = game.texts.getText("menu_select_cards_freeHeroText"),
                            .picture = "heroes",
                            .isFinal = true};
    view->add<YesNoMenu>(game, question, [this](bool isYes) {
        if (isYes) goToBattle();
    });
}

void SelectCardsMenu::goToBattle() {
    game.analytics.progressEvent("sel_c_6");
    // The deck is copied at the last moment, so that it includes every move made on this screen.
    changeChoice(game, [this](BattleChoice& choice) { choice.deck = game.cards.towerTypes(); });
    game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

void SelectCardsMenu::goBack() {
    // Guests and energy are settled before the event, which opens another screen.
    dismissGuests(game);
    game.analytics.send(DataSender::SELECT_CARDS_BACK);
    returnEnergy(game);
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
}

}  // namespace ravel
