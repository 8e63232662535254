// Shows the limited-time offers on the map. Each running offer has a sign that opens its window.
// The sign returns when the window closes, if the offer can still be bought.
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

/// From now on, shows the timed offers and the server's sales whenever the map opens. A timed offer
/// that the player hasn't seen lately, or that has run out, opens its window by itself when the
/// player is free.
void showOffersOnMap(Game& game);

/// Returns what the offer's window shows and does. `end` is 0 if the offer has run out and is shown
/// one last time.
OfferShow showOf(Game& game, const TimedOffer& offer, Seconds end);
OfferShow showOf(Game& game, const CloudSale& sale);

/// Until the scope ends, starts each event sale when its event happens. No screen calls this yet.
void offerEventSales(Game& game, Scope& scope);

/// Downloads a sale's picture unless it is there already. `done` gets true if the picture is there,
/// or if the sale has none.
void downloadImage(Game& game, const CloudSale& sale, std::function<void(bool isThere)> done = {});
/// The path of the sale's downloaded picture.
std::string imagePath(const Game& game, const CloudSale& sale);

}  // namespace ravel
