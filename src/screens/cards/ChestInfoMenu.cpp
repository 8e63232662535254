/*
 * Lays out a chest's contents in a window whose size depends on them. contentsOf is called twice,
 * since the base class needs the size before the constructor's body can place anything. Positions
 * are counted from the window's upper edge and in shares of its width, so the upper part keeps its
 * layout in both widths.
 */
#include "screens/cards/ChestInfoMenu.h"

#include "model/Draws.h"
#include "model/cards/CardTypes.h"
#include "model/cards/Prizes.h"
#include "services/Localization.h"
#include "ui/CardModel.h"
#include "ui/Scroller.h"

namespace ravel {
namespace {

constexpr Color ORANGE = Color::hex(0xc96a12);
constexpr Color DARK_RED = Color::hex(0x9a2418);
constexpr float CHANCE_STEP = 112;
constexpr float STRIP_STEP = 104;
constexpr float STRIP_HEIGHT = 140;
/// Horizontal centres of the chest and of the list of its contents, relative to the window's width.
constexpr float CHEST_X = -0.3F;
constexpr float CONTENTS_X = 0.14F;

/// The best cards need a taller window, since they are shown in a strip below everything else.
Vec2 sizeOf(const ChestContents& contents) {
    // The tall window needs no extra height for guaranteed cards: their lines lie at 296 and 330
    // below the upper edge, and the heading of the strip follows at 384.
    if (!contents.bestCards.empty()) return {860, 610};
    return {700, contents.sure.empty() ? 350.F : 410.F};
}

}  // namespace

ChestInfoMenu::ChestInfoMenu(Game& game, const PrizeChest& chest, const Ref<Node>& picture)
    : Window(game, sizeOf(contentsOf(game, chest)), game.texts.getText(chest.name),
             {.backdrop = 300, .sounds = {"ui_set_buy_card", "ui_set_buy_card"}}),
      tips_(game, scope, body) {
    const ChestContents contents = contentsOf(game, chest);
    // The origin is the middle of the window. At a size of 860 by 610, top is -305, left is -258
    // and right is about 120.
    const float top = -size().y / 2;
    const float left = CHEST_X * size().x;
    const float right = CONTENTS_X * size().x;
    const Vec2 place{left, top + 138};
    // The caller's node itself is put into this window and moved, not a copy.
    if (picture) {
        body->insert(picture);
        picture->setPosition(place);
    } else {
        body->addAt<Image>(place, game.pictures.get(chest.image), 1.2F);
    }
    addWords({left, top + 240}, game.texts.getText("chestInfoTC"), 22);
    body->addAt<Text>({left, top + 276}, std::to_string(chest.cards.size()),
                      game.texts.brown(34, Face::Title));

    addWords({right, top + 74}, game.texts.getText("chestInfoWC"), 22);
    addChances({right, top + 164}, contents.chances);
    if (!contents.sure.empty()) {
        // A comma is added only when the line already has text, so a single rarity stands without
        // one.
        std::string line;
        for (const auto& [rarity, count] : contents.sure)
            line += (line.empty() ? "" : ", ") + game.texts.getText(rarity + "X", {count});
        addWords({right, top + 296}, game.texts.getText("chestInfoCl"), 22);
        addWords({right, top + 330}, line, 26);
    }
    if (!contents.bestCards.empty()) {
        addWords({0, top + 384}, game.texts.getText("chestInfoBPP"), 22);
        addBestCards({0, top + 486}, contents.bestCards);
    }
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Touched, 50);
}

// The sign of x tells the columns apart: words left of the middle must fit into 200, all others,
// including the centred heading of the strip, into 420.
void ChestInfoMenu::addWords(Vec2 place, const std::string& words, float size) {
    body->addAt<Text>(place, words, game.texts.brown(size).fitted(place.x < 0 ? 200 : 420));
}

void ChestInfoMenu::addChances(Vec2 middle, const Odds& chances) {
    // Centres the row: three chances start at -112 from the middle and go on at 0 and +112.
    float x = middle.x - CHANCE_STEP * static_cast<float>(chances.size() - 1) / 2;
    for (const auto& [rarity, share] : chances) {
        const Vec2 place{x, middle.y};
        x += CHANCE_STEP;
        // Only the back is shown, so it doesn't matter which card of the rarity is picked.
        const std::string sample =
            getCardByArray(game, game.cardTypes.getDeck(rarity)).names.front();
        const auto card = body->addAt<CardModel>(place, game, game.cardTypes.getCardByName(sample),
                                                 CardSide::Back);
        card->name = "chance " + rarity;
        tips_.explain(*card, game.texts.getText(rarity), 50);
        // Comparing addresses works because the loop binds references to the elements. The last
        // entry counts as the rarest, so the colour depends on the order of the odds.
        const bool isRarest = &share == &chances.back().share;
        body->addAt<Text>(place + Vec2{0, 80}, game.texts.getText("percent", {share * 100}),
                          game.texts.brown(24).colored(isRarest ? DARK_RED : ORANGE));
    }
}

void ChestInfoMenu::addBestCards(Vec2 middle, const Deck& cards) {
    const auto strip =
        body->addAt<Scroller>(middle, game, Vec2{size().x - 90, STRIP_HEIGHT}, Axis::X);
    const float length = STRIP_STEP * static_cast<float>(cards.size());
    // If the cards don't fill the strip, the rest is split between both ends. With a width of 770,
    // five cards take 520, so the first centre is at (250 + 104) / 2 = 177 and the last at 593,
    // which is 177 from the right. Eight cards take 832, so nothing is unused, the first centre is
    // at 52 and the strip scrolls.
    const float unusedWidth = std::max(0.F, strip->window.width() - length);
    float x = (unusedWidth + STRIP_STEP) / 2;
    int delay = 0;
    for (const std::string& name : cards) {
        const auto card = strip->content->addAt<CardModel>({x, STRIP_HEIGHT / 2}, game,
                                                           game.cardTypes.getCardByName(name));
        x += STRIP_STEP;
        delay += 33;
        scope.tweenFrom(card, ms(300), {.alpha = 0}, {.delay = delay});
    }
    strip->setLength(length);
}

}  // namespace ravel
