/*
 * Listens for events that add or remove signs, and keeps the signs in two columns and a row of
 * buttons. Alerts and offers share the Column template: a notice goes into `waiting`, and
 * showWaiting() turns it into a sign when there is room. After a removal the column rests, and
 * then closeGaps() moves the signs up and fills the free slots. Buttons have no queue, and their
 * slots are kept in the game's data.
 */
#include "screens/map/MapEventsManager.h"

#include "screens/map/MapSigns.h"
#include "services/events/MapEvents.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float BUTTON_STEP = 120;
constexpr Duration GAP_REST = ms(900);

// Leaves out the time, so a notice that differs only in its end counts as the same one.
bool isSame(const MapNotice& a, const MapNotice& b) {
    return a.name == b.name && a.image == b.image && a.text == b.text;
}

/// Returns the slot of a feature's button. Each button keeps the slot that it got when its feature
/// opened, because players remember where it is.
float takeSlot(std::vector<std::string>& buttonNames, const std::string& name) {
    const auto known = std::ranges::find(buttonNames, name);
    // Both values are taken before push_back(), which can invalidate the iterator. A new name gets
    // the next free slot: after two known names, that is 2.
    const auto slot = static_cast<float>(known - buttonNames.begin());
    const bool isFirstTime = known == buttonNames.end();
    if (isFirstTime) buttonNames.push_back(name);
    return slot;
}

}  // namespace

// Looks among the waiting notices too, so a sign that has found no room yet isn't queued twice.
template <class Sign>
bool MapEventsManager::Column<Sign>::has(const MapNotice& notice) const {
    const auto isThisNotice = [&](const MapNotice& other) { return isSame(notice, other); };
    const auto isThisSign = [&](const Ref<Sign>& sign) { return isThisNotice(sign->notice); };
    return std::ranges::any_of(waiting, isThisNotice) || std::ranges::any_of(shown, isThisSign);
}

// During the rest after a removal the notice only waits. Say three signs stand in slots 0 to 2 and
// the first leaves: two are left in `shown`, so a new sign would be put in slot 2, where the third
// still stands.
template <class Sign>
void MapEventsManager::Column<Sign>::add(Game& game, const MapNotice& notice) {
    waiting.push_back(notice);
    if (!gapRest.isActive()) showWaiting(game);
}

/// Shows as many of the waiting signs as fit, and drops those whose time is over.
template <class Sign>
void MapEventsManager::Column<Sign>::showWaiting(Game& game) {
    while (!waiting.empty() && shown.size() < capacity) {
        const MapNotice notice = waiting.front();
        waiting.erase(waiting.begin());
        // A notice without a time never runs out. One that ends at this very moment is already
        // over.
        const bool isOver = notice.time && *notice.time <= game.data.getTime();
        if (isOver) continue;
        const auto slot = static_cast<int>(shown.size());
        shown.push_back(group->add<Sign>(game, notice, slot));
    }
}

template <class Sign>
void MapEventsManager::Column<Sign>::remove(Game& game, Scope& scope, const std::string& name) {
    std::erase_if(waiting, [&](const MapNotice& notice) { return notice.name == name; });
    const auto found =
        std::ranges::find(shown, name, [](const Ref<Sign>& sign) { return sign->notice.name; });
    // If the name was only waiting, no gap has appeared and no rest is needed.
    if (found == shown.end()) return;
    (*found)->close();
    shown.erase(found);
    // Each removal starts the rest anew, so the signs move up only when none has left for the
    // whole of GAP_REST.
    gapRest.cancel();
    gapRest = scope.after(GAP_REST, [this, &game] { closeGaps(game); });
}

// Brings each sign's place back in line with its index in `shown`. This must come before
// showWaiting(), which puts new signs right behind the last index.
template <class Sign>
void MapEventsManager::Column<Sign>::closeGaps(Game& game) {
    for (std::size_t i = 0; i < shown.size(); ++i) shown[i]->setPosition(static_cast<int>(i));
    showWaiting(game);
}

MapEventsManager::MapEventsManager(Game& game) : Scoped(game.scope), game_(game) {
    const ScreenGeometry& screen = game.screen;
    const float left = screen.left() + screen.SAFE_X;
    const float right = screen.right() - screen.SAFE_X;
    const float foot = GH - 30 - screen.SAFE_Y;
    alerts_.group = addAt<Group>({right - AlertButton::TO_EDGE, 150});
    offers_.group = addAt<Group>({left + 100, 100});
    row_ = addAt<Group>({left + 80, foot});
    corner_ = addAt<Group>({right - 100, foot});
    for (const auto& group : {alerts_.group, corner_}) keepAtEdge(game, *group, Edge::Right);
    for (const auto& group : {offers_.group, row_}) keepAtEdge(game, *group, Edge::Left);

    // The listeners come after the groups, because a handler adds its sign to a group without
    // checking that there is one.
    Observer& news = game.observer;
    news.addEventListener(scope, ADD_MAP_ALLERT,
                          [this](const MapNotice& notice) { eventAddAlert(notice); });
    news.addEventListener(scope, REMOVE_MAP_ALLERT,
                          [this](const std::string& name) { eventRemoveAlert(name); });
    news.addEventListener(scope, ADD_MAP_OFFER, [this](const MapNotice& notice) {
        if (!offers_.has(notice)) offers_.add(game_, notice);
    });
    news.addEventListener(scope, REMOVE_MAP_OFFER,
                          [this](const std::string& name) { offers_.remove(game_, scope, name); });
    news.addEventListener(scope, ADD_MAP_BUTTON,
                          [this](const MapNotice& notice) { eventAddButton(notice); });
}

Ref<MapMenuButton> MapEventsManager::getButtonByName(std::string_view name) const {
    const auto found = std::ranges::find(buttons_, name, &Node::name);
    return found == buttons_.end() ? nullptr : *found;
}

// The column's check comes first, so an alert that is already there doesn't mark its button again.
// A notice without `back` only marks the button and gets no sign in the column.
void MapEventsManager::eventAddAlert(const MapNotice& notice) {
    if (alerts_.has(notice)) return;
    if (const Ref<MapMenuButton> button = getButtonByName(notice.name)) button->addAlert();
    if (notice.back) alerts_.add(game_, notice);
}

// Clears the mark on the button even if the alert had no sign of its own; the column then simply
// finds nothing to remove.
void MapEventsManager::eventRemoveAlert(const std::string& name) {
    if (const Ref<MapMenuButton> button = getButtonByName(name)) button->removeAlert();
    alerts_.remove(game_, scope, name);
}

// Adds each name once. The shop's button stands alone in the corner and takes no slot, so it
// leaves no gap in the row. The others stand at their slot times 120, so slot 2 is at x = 240,
// even if the buttons before it are absent.
void MapEventsManager::eventAddButton(const MapNotice& notice) {
    if (getButtonByName(notice.name)) return;
    const bool isShop = notice.name == MapMenuButton::SHOP;
    const Ref<Group> parent = isShop ? corner_ : row_;
    const auto button = parent->add<MapMenuButton>(game_, notice);
    if (!isShop) button->x = BUTTON_STEP * takeSlot(game_.data.mapButtons, notice.name);
    scope.tweenFrom(button, ms(300), {.alpha = 0});
    buttons_.push_back(button);
}

}  // namespace ravel
