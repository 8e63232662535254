/*
 * Builds a tray whose slots stand in columns, one for each graded unit and one for magic, and
 * keeps the player's training data in step with it. The stored slots and the cards for the shelf
 * are laid out first. After that, each card that is taken out or laid in is written to the data at
 * once through the tray's signals, so closing the room has nothing to save.
 */
#include "screens/equipment/UnitItemsMenu.h"

#include "model/cards/CardDefinitions.h"
#include "model/heroes/Equipment.h"
#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "ui/Shelf.h"
#include "ui/TrayLesson.h"

namespace ravel {
namespace {

constexpr std::array<float, 3> ROWS{213, 352, 492};
// One x for each entry of `GRADED_UNITS`, in the same order. If that list grew, the array would
// grow with it and the new column would stand at 0 until it gets a value here.
constexpr std::array<float, GRADED_UNITS.size()> COLUMNS{244, 381, 519};
constexpr float MAGIC_COLUMN = 777;

/// Returns the name of the column for this kind of fighter. Pictures and slots are named after it.
std::string columnOf(UnitType type) {
    return type == UnitType::NONE ? "magic" : std::string(nameOf(type));
}

/// Sorts the cards by column and name, so that equal cards lie side by side.
std::vector<Card> sortedCards(const Game& game) {
    std::vector<Card> cards = game.cards.getCardsByType(CardKind::Grade);
    std::ranges::copy(game.cards.getCardsByType(CardKind::Magic), std::back_inserter(cards));
    std::ranges::sort(cards, {}, [&](const Card& card) {
        // The minus puts higher levels first among cards of the same name: levels 1, 3 and 2 come
        // out as 3, 2, 1.
        return std::tuple(card.type, trainedBy(game, card), card.name, -card.level);
    });
    return cards;
}

}  // namespace

UnitItemsMenu::UnitItemsMenu(Game& game)
    : Room(game, "library", game.texts.getText("unitItemsMenu")), teacher_(game, scope, *this) {
    game.analytics.send(DataSender::UNIT_ITEMS_OPEN);
    game.analytics.progressEvent("41_grades_open");
    closeOnTouchBeside(Beside::Tapped, 0);
    // Must exist before `addCards`, because `addColumn` hangs the slots on it.
    stand_ = body->addAt<Group>(CORNER);
    addCards();
    // Connected only after the stored cards lie in their slots, so that laying them there can't
    // write them to the data again.
    listenToCards();
    // Scrolls to a card that fits an empty slot, because an alert on the map may have told the
    // player about it.
    if (const auto possibleMove = cards_->nextMove()) cards_->lookAt(*possibleMove->item);
    const TrayLesson lesson{.spoken = "HELP_UNIT_ITEMS_2",
                            .silent = "HELP_UNIT_ITEMS",
                            .hello = "helpUnitsFirst",
                            .task = "helpUnitsLats",
                            .praise = "helpUnitsDidIt",
                            .steps = {"42_grades_startHelp", "43_grades_takeCard",
                                      "44_grades_dropCard", "45_grades_endClose"},
                            .findMove = &CardTray::firstMove};
    whileOpen.start(teachTray(*this, cards_, teacher_, lesson));
}

void UnitItemsMenu::addCards() {
    const auto shelf = body->addAt<Group>(CORNER);
    cards_ = addCardShelf(game, *shelf, std::make_shared<Group>(), CardTray::Return::BesideLike,
                          "unitItemsEmpty");
    for (std::size_t i = 0; i < COLUMNS.size(); ++i) addColumn(GRADED_UNITS[i], COLUMNS[i]);
    addColumn(UnitType::NONE, MAGIC_COLUMN);
    for (const Card& card : sortedCards(game)) cards_->addCard(card);
    game.observer.addEventListener(whileOpen, ADD_NEW_CARD,
                                   [this] { cards_->addMissing(sortedCards(game)); });
    slideIn(game, scope, cards_);
}

void UnitItemsMenu::addColumn(UnitType type, float x) {
    const std::string column = columnOf(type);
    const Slots& filled = trainingSlots(game, type);
    for (int row = 0; row < SLOTS_COUNT; ++row) {
        const std::string name = "slot" + std::to_string(row + 1);
        const auto seat = stand_->addAt<Group>({x, ROWS.at(row)});
        // `fits` compares this name, so both must be put together in the same way, for example
        // "magic slot1".
        seat->name = column + " " + name;
        seat->add<Image>(game.pictures.get("mapMenu/grade/" + column + "Back"));
        TraySlot& slot = cards_->addSlot({.view = seat, .name = name});
        // A slot without an entry in the data stays empty.
        if (const auto card = filled.find(name); card != filled.end())
            cards_->put(cards_->addCard(card->second), slot);
    }
}

void UnitItemsMenu::listenToCards() {
    // Slot names repeat in each column, so the row can't tell where a card belongs. A magic card
    // gets "magic slot2" for the second slot, which matches the view's name only in the magic
    // column.
    cards_->fits = [this](const TrayItem& item, const TraySlot& slot) {
        const std::string column = columnOf(trainedBy(game, item.card()));
        return slot.view->name == column + " " + slot.name;
    };
    cards_->tapped.connect(
        scope, [this](const TrayItem& item) { game.stage.add<CardInfoMenu>(game, item.card()); });
    cards_->takenOut.connect(scope, [this](const TrayItem& item, const TraySlot& slot) {
        takeFromSlot(game, slot.name, item.card());
    });
    cards_->laidIn.connect(scope, [this](const TrayItem& item, const TraySlot& slot) {
        addToSlot(game, slot.name, item.card());
        // Sent after the data has changed, so that listeners find the card in its slot.
        game.observer.dispatchEvent(ADD_UNIT_CARD,
                                    {slot.name, item.card(), trainedBy(game, item.card())});
    });
}

void UnitItemsMenu::onClose() {
    cards_->setActive(false);
    game.analytics.send(DataSender::UNIT_ITEMS_CLOSE);
}

}  // namespace ravel
