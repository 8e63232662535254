/*
 * Lets the player lay out a duel deck on a row of slots and start a duel with it. The cards appear
 * after the server has sent their values: `eventCards` reads them into a table, and `fill` puts
 * the deck into the slots and the other cards into the tray. From then on `laidIn` and `takenOut`
 * of the tray keep `game.duelDeck` in step with the slots, and `updateStart` locks the start
 * button unless the deck is full.
 */
#include "screens/minigames/DuelDeckMenu.h"

#include <numeric>

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/minigames/DuelCardView.h"
#include "services/Localization.h"
#include "ui/Edges.h"
#include "ui/Room.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

constexpr float SLOTS_Y = 330;
constexpr float SLOT_STEP = 150;
constexpr Vec2 RULES{GW / 2, 436};
constexpr Vec2 START{GW / 2, 502};
/// The values of a card for which the server sends none.
constexpr DuelValues WORTHLESS{1, 1, 1, 1};

int sumOf(const DuelValues& values) { return std::accumulate(values.begin(), values.end(), 0); }

}  // namespace

DuelDeckMenu::DuelDeckMenu(Game& game, Group& parent) : Screen(game, parent), server_(game) {
    // Cards that the player no longer has must leave the deck before `updateStart` judges whether
    // it is full.
    game.duelDeck.dropUnowned(game.cards);
    addRoom();
    addTray();
    updateStart();
    server_.getCards(scope, [this](const BackEndReply& reply) { eventCards(reply); });
}

void DuelDeckMenu::addRoom() {
    addWall(game, *view, "tent", SCREEN_CENTRE);
    view->addAt<Ribbon>({GW / 2, 44}, game, game.texts.getText("chooseYouDesk"), 400, 520);

    const auto player = view->addAt<Group>({GW / 2, 158});
    player->add<Panel>(game.pictures.get("mapMenu/cardGame/TopPanel"), Vec2{460, 120});
    player->addAt<Image>({-160, 0}, game.pictures.get("mapMenu/cardGame/FaceBack"), 0.85F);
    player->addAt<Image>({-160, 0}, game.pictures.get("mapMenu/cardGame/icons/1"), 0.72F);
    playerName_ = player->addAt<Text>({50, 0}, game.texts.getText("cg_player"),
                                      game.texts.light(30).fitted(290));

    view->addAt<Text>(RULES, game.texts.getText("cg_rules"), game.texts.light(22).fitted(840));

    const auto leave = [this] { game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP); };
    addCorner(game, *view)->addAt<BtnNew>({-42, 44}, game, "buttons/close", leave);
    view->onBack(leave);

    const Caption caption{.icon = "duel", .text = game.texts.getText("b_start"), .width = 240};
    start_ = view->addAt<BtnNew>(START, game, caption, [this] {
        game.duelDeck.pickCard();
        game.observer.dispatchEvent(SHOW_MENU, MENU_CARD_GAME);
    });
    start_->name = "start duel";
}

void DuelDeckMenu::addTray() {
    // The order of adding sets what covers what: the seats lie under the shelf and the tray, and
    // `overlay`, which the tray gets as well, comes on top.
    const auto seats = view->add<Group>();
    const auto overlay = std::make_shared<Group>();
    addShelf(game, *view);
    hint_ = view->addAt<Text>({GW / 2, SHELF_Y}, "", game.texts.light(26).fitted(800));
    tray_ = view->addAt<CardTray>({GW / 2, SHELF_Y}, game, overlay, CardTray::Look{.step = 110});
    tray_->name = "duel tray";
    view->insert(overlay);
    for (int place = 0; place < DuelDeck::SIZE; ++place) {
        // Centres the row: with five slots, place 0 is 2 * 150 = 300 left of the middle and place
        // 4 as far to the right.
        const float x = GW / 2 + SLOT_STEP * static_cast<float>(place - DuelDeck::SIZE / 2);
        const auto seat = seats->addAt<Group>({x, SLOTS_Y});
        seat->name = "duel slot " + std::to_string(place + 1);
        seat->add<Image>(game.pictures.get("seat-card"), 1.1F);
        tray_->addSlot({.view = seat});
    }
    tray_->laidIn.connect(scope, [this](const TrayItem& item, const TraySlot&) {
        game.duelDeck.add(item.card());
        updateStart();
    });
    tray_->takenOut.connect(scope, [this](const TrayItem& item, const TraySlot&) {
        game.duelDeck.remove(item.card());
        updateStart();
    });
    tray_->tapped.connect(
        scope, [this](const TrayItem& item) { view->add<CardInfoMenu>(game, item.card()); });
}

void DuelDeckMenu::updateStart() { start_->lock(!game.duelDeck.isFull()); }

// ---- the values from the server

void DuelDeckMenu::eventCards(const BackEndReply& reply) {
    if (const auto name = reply.field<std::string>("name"); name && !name->empty())
        playerName_->setText(*name);
    const ValueTable table = readTable(reply.data);
    // If no card has usable values, the tray stays empty and the hint takes its place.
    if (table.empty()) return hint_->setText(game.texts.getText("cg_none_text"));
    fill(table);
    scope.tweenFrom(tray_, ms(1000), {.x = 3 * GW / 2}, {.ease = Ease::outBack});
}

// If the values of one card are broken, only that card is left out.
DuelDeckMenu::ValueTable DuelDeckMenu::readTable(const Record& reply) const {
    ValueTable table;
    try {
        for (const auto& [name, levels] : reply["cards"].members()) {
            // Names that the game's own definitions don't have are passed over.
            if (!game.cardDefinitions.find(name)) continue;
            try {
                std::vector<DuelValues> valuesOfLevels;
                for (const Record& level : levels.items()) {
                    if (const auto values = readDuelValues(level))
                        valuesOfLevels.push_back(*values);
                }
                // A card without a single readable level stays out of the table, so each list in
                // it has at least one entry. `valuesOf` relies on that.
                if (!valuesOfLevels.empty()) table[name] = std::move(valuesOfLevels);
            } catch (const DataError& error) {
                game.log.warning(std::string("A card of the server can't be read: ") +
                                 error.what());
            }
        }
    } catch (const DataError&) {
        // If the list as a whole is broken, the cards read so far are dropped too, and
        // `eventCards` shows the hint.
        table.clear();
    }
    return table;
}

void DuelDeckMenu::fill(const ValueTable& table) {
    struct ValuedCard {
        Card card;
        DuelValues values;
    };
    const auto valuesOf = [&table](const Card& card) {
        const auto found = table.find(card.name);
        if (found == table.end()) return WORTHLESS;
        const std::vector<DuelValues>& levels = found->second;
        // Levels count from 1, and a level beyond the lists uses the nearest one: with 4 lists,
        // level 7 takes index 3 and level 0 takes index 0.
        const int level = std::clamp<int>(card.level, 1, static_cast<int>(levels.size()));
        return levels[level - 1];
    };
    const auto addToTray = [this](const ValuedCard& added) {
        return tray_->addItem(std::make_shared<DuelCardView>(game, added.card, added.values),
                              added.card);
    };

    const std::vector<Card>& deck = game.duelDeck.cards();
    for (int place = 0; place < std::ssize(deck); ++place) {
        const auto item = addToTray({deck[place], valuesOf(deck[place])});
        // A card's place in the deck is also the number of its slot.
        tray_->put(item, tray_->slots()[place]);
    }

    std::vector<ValuedCard> rest;
    for (const Card& card : game.cards.getMyCards()) {
        // A further copy of a card in the deck isn't offered.
        const bool isInDeck = std::ranges::count(deck, card) > 0;
        // Unlike cards of the deck, which fall back to `WORTHLESS`, a card without values from the
        // server isn't offered.
        if (!isInDeck && table.contains(card.name)) rest.push_back({card, valuesOf(card)});
    }
    // The strongest cards come first, by the sum of their four values. A stable sort keeps cards
    // with equal sums in the order of `getMyCards`.
    std::ranges::stable_sort(rest, std::greater(),
                             [](const ValuedCard& each) { return sumOf(each.values); });
    for (const ValuedCard& each : rest) addToTray(each);
}

}  // namespace ravel
