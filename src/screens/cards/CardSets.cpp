/*
 * Arranges up to six item cards as a fan from a table of places, and moves a single card along a
 * list of legs. The two functions share no state: the fan is returned as a finished group, while
 * the flight is a task that ends with its last leg.
 */
#include "screens/cards/CardSets.h"

#include "screens/cards/CardInfoMenu.h"

namespace ravel {
namespace {

struct CardInHand {
    Vec2 place;
    float rotation;
};
/// The first row is for one card, the second for two cards, and so on.
const std::vector<std::vector<CardInHand>> FANS{
    {{{0, 0}, 0}},
    {{{-40, 0}, -5}, {{40, 0}, 5}},
    {{{-70, 4}, -10}, {{0, -3}, 0}, {{70, 4}, 10}},
    {{{-105, 6}, -15}, {{-35, -3}, -5}, {{35, -3}, 5}, {{105, 6}, 15}},
    {{{-140, 10}, -15}, {{-70, -1}, -8}, {{0, -5}, 0}, {{70, -1}, 8}, {{140, 10}, 15}},
    {{{-125, 10}, -15},
     {{-75, 1}, -10},
     {{-25, -4}, -5},
     {{25, -4}, 5},
     {{75, 1}, 10},
     {{125, 10}, 15}}};

}  // namespace

Ref<Group> makeCardFan(Game& game, const std::vector<std::string>& items) {
    const auto fan = std::make_shared<Group>();
    // An empty list must return here, because size() - 1 would wrap round to a huge index.
    if (items.empty()) return fan;
    // The table has six rows, so at() throws for more than six items.
    const std::vector<CardInHand>& places = FANS.at(items.size() - 1);
    for (std::size_t i = 0; i < items.size(); ++i) {
        const Card item{items[i], CardKind::Item};
        const auto card = fan->addAt<CardModel>(places[i].place, game, item, CardSide::Small);
        card->name = "offered " + item.name;  // named differently from cards that the player owns
        card->rotation = places[i].rotation;
        card->onTap([&game, item] { game.stage.add<CardInfoMenu>(game, item); });
    }
    return fan;
}

Task flyCard(Game& game, Scope& scope, Ref<CardModel> card, std::vector<FlightLeg> way,
             Sparks sparks) {
    constexpr int MS_PER_SPARK = 50, UNTURNED_END = 100;  // ms; the card lands without turning
    int totalTime = 0;
    for (const FlightLeg& leg : way) totalTime += leg.time;
    // Two full turns end 100 ms before the flight does: legs of 600 and 400 ms give 900 ms of
    // turning. The legs together must therefore last longer than 100 ms.
    scope.tween(card, ms(totalTime - UNTURNED_END), {.rotation = 720});
    const Handle sparkling = scope.every(ms(MS_PER_SPARK), [&game, card = card.get(), sparks] {
        const Vec2 offset = game.random.scatter(30);
        const float rotation = game.random.offset(1, 360);
        game.effects.createEffect(*card->parent(), "towers/TowerCreateEffect",
                                  card->position() + offset,
                                  {.scale = sparks.scale, .rotation = rotation});
    });
    // The number of sparks is set by time and not by the way's length: a count of 20 stops them
    // after 1000 ms.
    scope.after(ms(MS_PER_SPARK * sparks.count), [sparkling] { sparkling.cancel(); });
    for (const FlightLeg& leg : way) {
        // Height and sideways movement have the same duration but separate easing, which bends the
        // path. Awaiting one of them is enough to start the next leg on time.
        scope.tween(card, ms(leg.time), {.y = leg.to.y}, {.ease = leg.y});
        co_await scope.tween(card, ms(leg.time), {.x = leg.to.x, .scale = leg.scale},
                             {.ease = leg.x});
    }
}

}  // namespace ravel
