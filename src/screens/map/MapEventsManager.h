// The signs at the edges of the map that call for the player: alerts on the right, offers on the
// left, and the buttons of features along the foot. Other code asks for them over the event bus,
// and asks anew whenever the map is shown; without a map the question goes unheard. A tap on a sign
// does not take it away; the code that has asked for it does. An alert of a feature also marks its
// button, if that is there by then. Buttons stand in the order in which their features have opened,
// and none ever moves.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "services/events/MapEvents.h"

namespace ravel {

class AlertButton;
class MapMenuButton;
class OfferButton;

class MapEventsManager final : public Scoped<> {
public:
    static constexpr std::size_t MAX_ALERTS = 5;
    static constexpr std::size_t MAX_OFFERS = 3;

    explicit MapEventsManager(Game& game);

    // Those that are shown, in the order of their slots.
    const std::vector<Ref<AlertButton>>& alerts() const { return alerts_.shown; }
    const std::vector<Ref<OfferButton>>& offers() const { return offers_.shown; }
    /// In the order in which they came this time.
    const std::vector<Ref<MapMenuButton>>& buttons() const { return buttons_; }
    /// Null if there is none of that name.
    Ref<MapMenuButton> getButtonByName(std::string_view name) const;

private:
    /// What doesn't fit into its column waits. Where one has gone the others stay for a moment, or
    /// they would move up under a thumb that means their neighbour.
    template <class Sign>
    struct Column {
        std::size_t capacity;
        Ref<Group> group{};
        std::vector<Ref<Sign>> shown{};
        std::vector<MapNotice> waiting{};
        Handle gapRest{};

        void add(Game& game, const MapNotice& notice);
        void remove(Game& game, Scope& scope, const std::string& name);
        void closeGaps(Game& game);
        void showNextWaiting(Game& game);
        bool has(const MapNotice& notice) const;
    };

    void eventAddAlert(const MapNotice& notice);
    void eventRemoveAlert(const std::string& name);
    void eventAddButton(const MapNotice& notice);

    Game& game_;
    Column<AlertButton> alerts_{MAX_ALERTS};
    Column<OfferButton> offers_{MAX_OFFERS};
    std::vector<Ref<MapMenuButton>> buttons_;
    Ref<Group> row_, corner_;
};

}  // namespace ravel
