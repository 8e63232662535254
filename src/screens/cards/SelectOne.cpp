/*
 * Runs a card choice as a chain of coroutines. showAll lays out the offers and starts one enter
 * per card, half a second apart; enter makes its card touchable, and a touch leads to pick. pick
 * reports the card, ends offering_ and hands over to leave, which clears the row and closes the
 * window. Whatever must stop at the choice runs on offering_, while animations that must outlive
 * it run on scope.
 */
#include "screens/cards/SelectOne.h"

#include "screens/cards/CardInfoMenu.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"
#include "ui/CardModel.h"
#include "ui/Ribbon.h"

namespace ravel {
namespace {

constexpr float CARD_SCALE = 2;
constexpr float INFO_Y = -220;
constexpr float INFO_SCALE = 1.3F;
/// This title covers the title of the result window behind this window.
constexpr Vec2 TITLE{0, -314};
constexpr int BELOW_SCREEN = static_cast<int>(GH / 2 + CardModel::SIZE.y * CARD_SCALE);

}  // namespace

SelectOne::SelectOne(Game& game, Deck names, OnPick onPick)
    : Window(game, {}, {},
             {.way = Opening::Way::Fades, .isBackdropFirst = true, .body = 300, .sounds = SILENT}),
      onPick_(std::move(onPick)),
      offering_(scope) {
    body->addAt<Ribbon>(TITLE, game, game.texts.getText("select_card"), 360, 480);
    offering_.start(showAll(std::move(names)));
}

Task SelectOne::showAll(Deck names) {
    co_await ms(500);
    if (names.empty()) {
        onPick_(std::nullopt);
        close();
        co_return;
    }
    // Spreads the cards evenly around the middle: with three names the step is GW / 4 and x takes
    // the values -GW / 4, 0 and GW / 4.
    const float step = GW / static_cast<float>(names.size() + 1);
    float x = -step * static_cast<float>(names.size() - 1) / 2;
    // The glows lie behind all cards, so that no glow covers a neighbouring card.
    const auto lights = body->add<Group>();
    for (const std::string& name : names) {
        const auto glow = lights->addAt<Group>({x, 0});
        const auto view = body->addAt<Group>({x, 0});
        x += step;
        view->alpha = 0;
        const auto card = view->add<CardModel>(game, game.cardTypes.getCardByName(name));
        card->setScale(CARD_SCALE);
        game.sounds.tSound(offering_, "ui_set_buy_card", 250 * static_cast<int>(offers_.size()));
        offers_.push_back({.view = view, .card = card, .glow = glow});
    }
    // offers_ must not grow from here on, because enter keeps a reference into it.
    for (std::size_t index = 0; index < offers_.size(); ++index) {
        offering_.start(enter(index));
        co_await ms(500);
    }
}

Task SelectOne::enter(std::size_t index) {
    const Ref<Group> view = offers_[index].view;
    // Must come before tweenFrom, which animates from the given values to the current ones;
    // otherwise the card would stay invisible.
    view->alpha = 1;
    co_await scope.tweenFrom(view, ms(500), {.y = -GH / 2, .scale = 0.1F, .alpha = 0},
                             {.ease = Ease::outBack});
    Offer& offer = offers_[index];
    offer.info = view->addAt<BtnNew>({0, INFO_Y}, game, "buttons/info", [this, index] {
        game.stage.add<CardInfoMenu>(game, *offers_[index].card->card());
    });
    offer.info->setScale(INFO_SCALE);
    scope.tweenFrom(offer.info, ms(300), {.y = 0, .scale = 0.2F, .alpha = 0},
                    {.ease = Ease::outBack});
    game.sounds.playSound("ui_win_button");
    offering_.start(shineAgainAndAgain(offer.glow));
    offer.canBePicked = true;
    offer.card->setTapGuard(TapGuard::Unseen);  // the choice can't be undone
    offer.card->onTouch([this, index](const Touch& touch) {
        if (touch.isBegan() && offers_[index].canBePicked) pick(index);
        return true;
    });
}

Task SelectOne::shineAgainAndAgain(Ref<Group> glow) {
    for (float side = 1;; side = -side) {
        const auto light = glow->add<Image>(game.pictures.get("cards/GlowBig"));
        light->toBack();
        light->xScale = 0.8F * side;
        light->yScale = 0.5F;
        light->alpha = 0.4F;
        // A light lasts 2000 + 4000 ms and a new one starts every 1000 ms, so about six overlap.
        scope.start(shine(light, side));
        co_await ms(1000);
    }
}

Task SelectOne::shine(Ref<Node> light, float side) {
    co_await scope.tween(light, ms(2000), {.xScale = side, .yScale = 1, .alpha = 1},
                         {.ease = Ease::inBack});
    co_await scope.tween(light, ms(4000), {.xScale = 1.5F * side, .yScale = 1.5F, .alpha = 0},
                         {.ease = Ease::outBack});
    light->removeSelf();
}

void SelectOne::pick(std::size_t index) {
    onPick_(offers_[index].card->card());
    offering_.end();
    for (Offer& offer : offers_) {
        offer.canBePicked = false;
        // A card can be picked before the later ones have entered, and those have no info button
        // yet.
        if (!offer.info) continue;
        offer.info->disable();
        // Behind the card, so that the button disappears there when leave moves it to y = 0.
        offer.info->putBehind(*offer.card);
    }
    game.sounds.playSound("ui_win_card");
    scope.start(leave(index));
}

Task SelectOne::leave(std::size_t chosen) {
    int delay = 0;
    for (std::size_t index = 0; index < offers_.size(); ++index) {
        const auto& [view, card, glow, info, canBePicked] = offers_[index];
        // An entrance tween runs on scope, so it may still be moving a card after offering_ has
        // ended.
        view->stopTweens();
        scope.tween(glow, ms(500), {.alpha = 0}).then([glow] { glow->removeSelf(); });
        const bool isChosen = index == chosen;
        if (!isChosen) delay += 200;
        if (info) {
            scope.tween(info, ms(200), {.y = 0, .scale = 0.1F, .alpha = 0},
                        {.delay = isChosen ? 0 : delay});
        }
        if (isChosen) continue;
        game.sounds.tSound(scope, "ui_set_buy_card", delay);
        // y grows downwards, so the rejected cards leave over the top and the chosen one at the
        // bottom.
        scope.tween(view, ms(600), {.y = -BELOW_SCREEN, .scale = 0.1F, .alpha = 0},
                    {.delay = delay + 200});
    }
    // With the middle one of three cards chosen, the others start at 400 and 600 ms and the chosen
    // one at 950 ms, before the last has gone at 1200 ms.
    co_await ms(250 * static_cast<int>(offers_.size()) + 200);
    game.sounds.playSound("ui_card_take");
    const Ref<Group> view = offers_[chosen].view;
    scope.tween(view, ms(1000), {.x = 0}, {.ease = Ease::outQuad});
    co_await scope.tween(view, ms(1000), {.y = BELOW_SCREEN, .scale = 0.5F},
                         {.ease = Ease::inBack});
    close();
}

}  // namespace ravel
