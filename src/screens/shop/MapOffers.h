// Puts on the map what is sold for a limited time: a sign that opens its window, and comes back
// when that closes, as long as there is something to sell.
#pragma once

#include <functional>
#include <string>

#include "services/state/Calendar.h"

namespace ravel {

class Game;
class Scope;
struct CloudSale;
struct OfferShow;
struct TimedOffer;

/// From now on the timed offers and the server's sales are there whenever the map is shown. One
/// that has just begun or run out opens by itself, once the map has nothing else to tell.
void showOffersOnMap(Game& game);

/// What its window shows, and what comes of it. With an end of 0 it is the last chance.
OfferShow showOf(Game& game, const TimedOffer& offer, Seconds end);
OfferShow showOf(Game& game, const CloudSale& sale);

/// Begins those sales that wait for something to happen, as long as the scope lasts. No screen
/// calls this yet.
void offerEventSales(Game& game, Scope& scope);

/// Fetches a sale's picture unless it is there. Answers whether it is; a sale without one has all
/// that it needs.
void downloadImage(Game& game, const CloudSale& sale, std::function<void(bool isThere)> done = {});
/// Where it lies.
std::string imagePath(const Game& game, const CloudSale& sale);

}  // namespace ravel
