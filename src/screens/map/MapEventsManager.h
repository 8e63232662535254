// Shows the signs at the edges of the map: alerts on the right, offers on the left, and the buttons
// of features at the bottom. Other code adds the signs with events each time the map is shown, and
// removes them in the same way; a tap alone removes none. An alert with the name of a button also
// marks that button, if the button is there already.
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

    // The signs that are shown, in the order of their slots.
    const std::vector<Ref<AlertButton>>& alerts() const { return alerts_.shown; }
    const std::vector<Ref<OfferButton>>& offers() const { return offers_.shown; }
    /// The buttons of features, in the order in which they were added since the map opened.
    const std::vector<Ref<MapMenuButton>>& buttons() const { return buttons_; }
    /// Returns null if there is no button of that name.
    Ref<MapMenuButton> getButtonByName(std::string_view name) const;

private:
    /// A column of signs. Signs that don't fit wait. When a sign leaves, the others stay in place
    /// for a moment: otherwise one could move under a thumb that is about to tap another.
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
        void showWaiting(Game& game);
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
