/*
 * Builds three windows for places without a battle: cards that a lock asks for, the hero that it
 * asks for, and a story picture with its text. Each is put together entirely in its constructor
 * and changes nothing about the place. Only the hero's window leads on, to that hero's room.
 */
#include "screens/map/LockMenus.h"

#include "engine/Shape.h"
#include "model/cards/CardManager.h"
#include "model/map/NodeData.h"
#include "screens/heroes/HeroRoom.h"
#include "services/Localization.h"
#include "ui/CardModel.h"
#include "ui/WideScene.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{560, 380};
constexpr float CARD_STEP = 120;

void addWords(Window& window, const std::string& textKey) {
    window.body->addAt<Text>({0, 98 - SIZE.y / 2}, window.game.texts.getText(textKey),
                             window.game.texts.brown(25).wrapped(SIZE.x - 120).evened());
}

}  // namespace

bool isOwned(const Game& game, const Card& card) {
    return std::ranges::count(game.cards.getMyCards(), card.name, &Card::name) > 0;
}

CardBridgeMenu::CardBridgeMenu(Game& game, std::span<const Card> cards)
    : Window(game, SIZE, {}, {.darkness = 0.5F, .sounds = SILENT}) {
    addWords(*this, "lock_cards");
    addCloseButton();
    // Centres the row: three cards stand at -120, 0 and 120, and a single one at 0.
    float x = -CARD_STEP * static_cast<float>(cards.size() - 1) / 2;
    for (const Card& card : cards) {
        body->addAt<CardModel>({x, 40}, game, card);
        if (isOwned(game, card)) body->addAt<Image>({x + 34, 84}, game.pictures.get("check"), 0.7F);
        x += CARD_STEP;
    }
}

HeroBridgeMenu::HeroBridgeMenu(Game& game, const NodeData& lock)
    : Window(game, SIZE, {}, {.darkness = 0.5F, .sounds = SILENT}) {
    addWords(*this, lock.text.empty() ? "lock_hero" : lock.text);
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted);
    // The place must be a lock, since its hero is read from the lock's own data.
    const std::string& hero = lock.as<node::Lock>().hero;
    const auto portrait = body->addAt<Image>({0, 64}, game.pictures.get("heroBacks/" + hero));
    portrait->name = hero;
    // Copies the hero's name, because the tap comes long after the constructor has returned.
    portrait->onTap([this, hero] {
        HeroRoom::open(this->game, hero);
        close();
    });
}

StoryMenu::StoryMenu(Game& game, const NodeData& place)
    : Window(game, {}, {}, {.way = Opening::Way::Fades, .sounds = SILENT}) {
    addWideScene(game, *body, {}, place.image);
    // The text is made first, as the dark plate takes its size from it, with 20 units to spare on
    // each side. It is inserted after the plate so that it lies on top.
    const auto words = std::make_shared<Text>(game.texts.getText(place.text),
                                              game.texts.light(30).wrapped(GW - 160).evened());
    words->y = GH / 2 - 100;
    body->addAt<Shape>(words->position(), words->bounds().size() + Vec2{40, 40},
                       BLACK.withAlpha(0.7F), 20.F);
    body->insert(words);
    // The window was given no size, so a touch anywhere counts as beside it.
    closeOnTouchBeside(Beside::Lifted);
}

}  // namespace ravel
