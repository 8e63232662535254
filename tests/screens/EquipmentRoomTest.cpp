/*
 * Opens the room in which heroes put on their items and checks where cards and slots lie, which
 * cards are usable, and how the lesson leads the player. The tests first set up cards and heroes
 * in the game's model, then open HeroItemsMenu and find its parts on the stage by name. Positions
 * are compared as boxes in the coordinates of the stage's content, after enough frames for the
 * room to settle where it moves.
 */
#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/heroes/Equipment.h"
#include "model/heroes/HeroDataManager.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "services/events/CardEvents.h"
#include "services/state/GameData.h"
#include "support/CopyHand.h"

namespace ravel {
namespace {

struct EquipmentRoom : testing::Test {
    // Keeps the lessons away from the other tests; the one about the lesson switches help on again
    // before it opens the room.
    EquipmentRoom() { game.data.isShowHelp = false; }

    Rect boxOf(const std::string& name) const {
        const Ref<Node> node = game.stage.find(name);
        // An ASSERT can't be used in a function that returns a value. A missing object is reported
        // here, and the test goes on with an empty box.
        EXPECT_TRUE(node) << name;
        return node ? node->contentBounds() : Rect{};
    }

    TestGame game;
};

TEST_F(EquipmentRoom, CardsForANewHeroBecomeUsableInTheirPlaces) {
    for (const char* item : {"KnightSword", "StaffAngel", "KnightHead"})
        game.cards.addNewCard({item, CardKind::Item});
    HeroItemsMenu::open(game, "Hero1");
    game.run(60);
    // Held across the purchase, so the very card that was grey has to gain its colour; a new card
    // in its place wouldn't change this one.
    const Ref<Node> staff = game.stage.find("StaffAngel");
    const auto fromLeft = [this] {
        std::vector<std::string> items{"KnightSword", "StaffAngel", "KnightHead"};
        std::ranges::sort(items, {}, [this](const auto& item) { return boxOf(item).centre().x; });
        return items;
    };
    const auto before = fromLeft();
    EXPECT_EQ(staff->saturation, 0);
    game.heroes.addHeroByName("Hero4");
    game.cards.addNewCard({"KnightArmor", CardKind::Item});
    // The room is already open and has to take in both the hero and the new card. Both are in the
    // model before the event is sent.
    game.observer.dispatchEvent(BUY_HERO, "Hero4");
    game.run(60);
    EXPECT_EQ(staff->saturation, 1);
    EXPECT_TRUE(game.stage.find("KnightArmor")) << "a card that came with the hero is shown, too";
    EXPECT_EQ(fromLeft(), before);
}

TEST_F(EquipmentRoom, ItsLessonLeadsBackFromAHeroWhoCanWearNothing) {
    game.data.isShowHelp = true;
    game.heroes.addHeroByName("Hero4");
    game.cards.addNewCard({"KnightSword", CardKind::Item});
    // Leaves Hero1 a free slot for the sword, which the lesson must get filled in the end,
    // although the test strays to Hero4 in between.
    game.cards.clearHeroSlot("Hero1", "sword");
    HeroItemsMenu::open(game, "Hero1");
    Copier copier(game);
    copier.watch(90);
    game.tapOn("Hero4");
    copier.watch(300);
    EXPECT_TRUE(game.cards.getHeroCardsByName("Hero1").contains("sword"));
    EXPECT_TRUE(game.data.hasSeen("HELP_HERO_ITEMS_2"));
}

TEST_F(EquipmentRoom, OpensAtTheCardsForTheHerosFreeSlots) {
    for (const auto& [name, card] : game.cardDefinitions.all()) {
        const Card item{name, card->cardType};
        if (item.type != CardKind::Item || !canWear(game, "Hero1", item)) continue;
        game.cards.addNewCard(item);
        const std::string& place = game.cardDefinitions.item(name).place;
        // Fills each place with the first item that fits, but puts on no sword. The swords are
        // merely added to the cards, so the list has to open at them, and BaseballBat has to be in
        // view.
        if (place != "sword" && !game.cards.getHeroCardsByName("Hero1").contains(place))
            putOn(game, "Hero1", item);
    }
    HeroItemsMenu::open(game, "Hero1");
    game.run(60);
    EXPECT_TRUE(game.screen.visible().contains(boxOf("BaseballBat")));
}

TEST_F(EquipmentRoom, NoHerosWeaponIsHiddenBehindTheSlots) {
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) {
        game.heroes.addHeroByName(hero);
        for (const auto& [name, card] : game.cardDefinitions.all()) {
            const Card item{name, card->cardType};
            if (item.type != CardKind::Item || !canWear(game, hero, item)) continue;
            const std::string& place = game.cardDefinitions.item(name).place;
            if (place != "sword" && place != "staff") continue;
            game.cards.addNewCard(item);
            putOn(game, hero, item);
            HeroItemsMenu& room = HeroItemsMenu::open(game, hero);
            const Rect figure = boxOf("figure");
            EXPECT_GE(figure.left, boxOf("place armor").right) << hero << " " << name;
            EXPECT_LE(figure.right, boxOf("place head").left) << hero << " " << name;
            // Each weapon gets a fresh room and an empty place, so the figure is measured with
            // this weapon alone.
            room.removeSelf();
            clearPlace(game, hero, place);
        }
    }
}

}  // namespace
}  // namespace ravel
