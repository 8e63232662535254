#include "screens/map/MapEventsManager.h"

#include "screens/map/MapSigns.h"
#include "services/events/MapEvents.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float BUTTON_STEP = 120;
constexpr Duration REST = ms(900);

bool isSame(const MapNotice& a, const MapNotice& b) {
    return a.name == b.name && a.image == b.image && a.text == b.text;
}

/// A thumb learns where a room's button is. So each keeps the slot that it got when its room
/// opened, in whatever order they come at a later visit.
float slotOf(std::vector<std::string>& opened, const std::string& name) {
    const auto known = std::ranges::find(opened, name);
    const auto slot = static_cast<float>(known - opened.begin());
    if (known == opened.end()) opened.push_back(name);
    return slot;
}

}  // namespace

template <class Sign>
bool MapEventsManager::Column<Sign>::has(const MapNotice& notice) const {
    const auto isIt = [&](const MapNotice& other) { return isSame(notice, other); };
    return std::ranges::any_of(waiting, isIt) ||
           std::ranges::any_of(shown, isIt, [](const Ref<Sign>& sign) { return sign->notice; });
}

template <class Sign>
void MapEventsManager::Column<Sign>::add(Game& game, const MapNotice& notice) {
    waiting.push_back(notice);
    if (!resting.isActive()) update(game);
}

/// One of those that wait gets its turn, and is dropped if its time is over.
template <class Sign>
void MapEventsManager::Column<Sign>::update(Game& game) {
    if (waiting.empty() || shown.size() >= most) return;
    const MapNotice notice = waiting.front();
    waiting.erase(waiting.begin());
    if (notice.time && *notice.time <= game.data.getTime()) return;
    const auto slot = static_cast<int>(shown.size());
    shown.push_back(group->add<Sign>(game, notice, slot));
}

template <class Sign>
void MapEventsManager::Column<Sign>::remove(Game& game, Scope& scope, const std::string& name) {
    std::erase_if(waiting, [&](const MapNotice& notice) { return notice.name == name; });
    const auto found =
        std::ranges::find(shown, name, [](const Ref<Sign>& sign) { return sign->notice.name; });
    if (found == shown.end()) return;
    (*found)->close();
    shown.erase(found);
    resting.cancel();
    resting = scope.after(REST, [this, &game] { closeUp(game); });
}

template <class Sign>
void MapEventsManager::Column<Sign>::closeUp(Game& game) {
    for (std::size_t i = 0; i < shown.size(); ++i) shown[i]->setPosition(static_cast<int>(i));
    while (!waiting.empty() && shown.size() < most) update(game);
}

MapEventsManager::MapEventsManager(Game& game) : Scoped(game.scope), game_(game) {
    const ScreenGeometry& screen = game.screen;
    const float left = screen.left() + screen.SAFE_X;
    const float right = screen.right() - screen.SAFE_X;
    const float foot = GH - 30 - screen.SAFE_Y;
    alerts_.group = addAt<Group>({right - AlertButton::FROM_EDGE, 150});
    offers_.group = addAt<Group>({left + 100, 100});
    row_ = addAt<Group>({left + 80, foot});
    corner_ = addAt<Group>({right - 100, foot});
    for (const auto& group : {alerts_.group, corner_}) keepAtEdge(game, *group, Edge::Right);
    for (const auto& group : {offers_.group, row_}) keepAtEdge(game, *group, Edge::Left);

    Observer& news = game.observer;
    news.addEventListener(scope, ADD_MAP_ALLERT,
                          [this](const MapNotice& it) { eventAddAlert(it); });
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

void MapEventsManager::eventAddAlert(const MapNotice& notice) {
    if (alerts_.has(notice)) return;
    if (const Ref<MapMenuButton> button = getButtonByName(notice.name)) button->addAlert();
    if (notice.back) alerts_.add(game_, notice);
}

void MapEventsManager::eventRemoveAlert(const std::string& name) {
    if (const Ref<MapMenuButton> button = getButtonByName(name)) button->removeAlert();
    alerts_.remove(game_, scope, name);
}

void MapEventsManager::eventAddButton(const MapNotice& notice) {
    if (getButtonByName(notice.name)) return;
    const bool isShop = notice.name == MapMenuButton::SHOP;
    const auto button = (isShop ? corner_ : row_)->add<MapMenuButton>(game_, notice);
    if (!isShop) button->x = BUTTON_STEP * slotOf(game_.data.mapButtons, notice.name);
    scope.tweenFrom(button, ms(300), {.alpha = 0});
    buttons_.push_back(button);
}

}  // namespace ravel
