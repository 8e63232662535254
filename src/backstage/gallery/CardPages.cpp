// Cards, the windows that show them, and a tray.
#include "backstage/gallery/Gallery.h"
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/ChestInfoMenu.h"
#include "screens/cards/SelectOne.h"
#include "screens/cards/ShowCardsMenu.h"
#include "ui/CardModel.h"
#include "ui/CardTray.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/Shelf.h"

namespace ravel::gallery {

// Fills 17 stands: seven different cards, four states of one knight, and a back and face for each
// of six rarities. The buttons after them open windows on `page.top`, above the stands. Their
// callbacks hold references to the page and the game, so both must outlive the buttons.
void cards(GalleryPage& page) {
    page.setGrid(8, 4);
    Game& game = page.game;
    for (const char* name : {"Knight", "Naruto", "WarriorArmor", "RabitFall", "G50", "E5", "S3"})
        page.stand(name).add<CardModel>(game, game.cardTypes.getCardByName(name));
    const Card knight{.name = "Knight", .level = 7};
    page.stand("select").add<CardModel>(game, knight)->select();
    page.stand("lock").add<CardModel>(game, knight)->lock();
    page.stand("Back").add<CardModel>(game, knight, CardSide::Back);
    page.stand("Secret").add<CardModel>(game, knight, CardSide::Secret);
    for (int rarity = 1; rarity <= 6; ++rarity) {
        const std::string& name = game.cardTypes.rarityName(rarity);
        // The first card of the deck represents its rarity, so no rarity's deck may be empty.
        const CardRecord card = game.cardTypes.getCardByName(game.cardTypes.getDeck(name).front());
        Group& stand = page.stand(name);
        // The centres are 60 apart, and the smaller scale lets back and face share one stand.
        stand.addAt<CardModel>({-30, 0}, game, card, CardSide::Back)->setScale(0.6F);
        stand.addAt<CardModel>({30, 0}, game, card)->setScale(0.6F);
    }
    page.button("Reveal", [&page, &game] {
        const Deck names{"Naruto", "G50", "KnightHead", "RabitFall"};
        page.top->add<ShowCardsMenu>(game, game.cardTypes.getCards(names));
    });
    page.button("Pick one", [&page, &game] {
        // The callback ignores the choice, so picking a card has no effect here.
        page.top->add<SelectOne>(game, Deck{"Knight", "G50", "Ufo"}, [](const auto&) {});
    });
    page.button("Chest", [&page, &game] {
        const auto& event = game.levels.getLevelDataFile("timeEvent1").as<node::TimeEvent>();
        // Shows the chest in the last `combo` entry of the last event. Neither list may be empty.
        page.top->add<ChestInfoMenu>(game, event.events.back().combo.rbegin()->second);
    });
    for (const char* name : {"Knight", "KnightHead", "RabitFall", "G50"}) {
        // `name` is captured by value because the loop variable is gone when the button is
        // pressed. The text it points to is a literal and stays.
        page.button(std::string("show ") + name, [&page, &game, name] {
            page.top->add<CardInfoMenu>(game, game.cardTypes.getCardByName(name));
        });
    }
    page.button("Gems or film", [&page, &game] {
        const Toll toll{
            .titleKey = "skipTask", .textKey = "restartCost", .price = fixedToll({.gems = 25})};
        // The grant does nothing, so the window can be tried without giving the player anything.
        page.top->add<ForCrystalsMenu>(game, toll, Grant([](Game&) {}));
    });
}

// A simple screen for cards: a shelf, a strip of cards, and slots that accept only certain cards.
void tray(GalleryPage& page) {
    Game& game = page.game;
    addShelf(game, *page.top);
    // The group passed to the tray is added to the page first, and therefore lies below the tray.
    const auto tray = page.top->addAt<CardTray>(
        {GW / 2, SHELF_Y}, game, page.top->add<Group>(),
        CardTray::Look{
            .step = 100, .pileStep = 14, .tilt = 5, .returnTo = CardTray::Return::BesideLike});
    for (const char* name : {"head", "armor", "sword", "shield"}) {
        // The position follows from the slots added so far, which puts the four seats at x 250,
        // 420, 590 and 760.
        const float x = 250 + 170 * static_cast<float>(tray->slots().size());
        const auto seat = page.top->addAt<Group>({x, 300});
        // The tray already exists, so a new seat would otherwise lie above it and its cards.
        seat->toBack();
        seat->name = std::string("slot ") + name;
        seat->add<Image>(game.pictures.get(std::string("seat-") + name));
        // The slot gets the bare name, such as "head", because `fits` compares it with the item's
        // place. Only the view is called "slot head".
        tray->addSlot({.view = seat, .name = name});
    }
    // Looks up each card as an item, so the tray should hold only cards that have an item
    // definition.
    tray->fits = [&game](const TrayItem& item, const TraySlot& slot) {
        return game.cardDefinitions.item(item.card().name).place == slot.name;
    };
    tray->tapped.connect(
        [&page, &game](const TrayItem& item) { page.top->add<CardInfoMenu>(game, item.card()); });
    for (const char* name : {"KnightHead", "RedHead", "KnightSword", "KnightShield", "KnightArmor",
                             "RedSword", "RedShield", "RedArmor"}) {
        // Throws if the name belongs to another kind of record than `Card`.
        const auto card = std::get<Card>(game.cardTypes.getCardByName(name));
        // Adds 24 cards, three of each name. The conversion to `std::string` makes the comparison
        // look at the text; two plain pointers would be compared by address. The last argument is
        // true for RedArmor only.
        for (int copy = 0; copy < 3; ++copy) tray->addCard(card, name == std::string("RedArmor"));
    }
}

}  // namespace ravel::gallery
