// What the player does between two battles: he follows the signs of the map, sleeps when there is
// nothing to do but wait, and lays out his deck.
#include "backstage/Sight.h"
#include "backstage/journey/Player.h"
#include "model/Costs.h"
#include "model/map/Forge.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/MapMenu.h"
#include "screens/map/MapNode.h"
#include "screens/map/MapSigns.h"
#include "services/state/GameData.h"
#include "ui/CardTray.h"

namespace ravel {
namespace {

/// Free of the counters, signs and buttons at the edges.
Rect middleOf(const ScreenGeometry& screen) {
    return {screen.left() + 150, 100, screen.right() - 130, GH - 150};
}

/// Films, and what money buys, are not for him.
constexpr std::array IGNORED{"CHEST_MENU", "SHOP_MENU"};

bool isTempting(const std::string& sign) { return std::ranges::count(IGNORED, sign) == 0; }

/// Names to tap of all that he sees calling for him.
std::vector<std::string> signsIn(const Group& group) {
    std::vector<std::string> signs;
    forEachShown(group, [&signs](const Node& node) {
        if (const auto* sign = dynamic_cast<const AlertButton*>(&node);
            sign && isTempting(sign->notice.image))
            signs.push_back("alert " + sign->notice.name);
        if (const auto* button = dynamic_cast<const MapMenuButton*>(&node);
            button && button->hasAlert() && isTempting(button->name))
            signs.push_back(button->name);
    });
    std::ranges::reverse(signs);
    return signs;
}

}  // namespace

void Player::visitMap(MapMenu& map) {
    if (isLeaving_ || hasWhatHeWants() || (usesEverything() && improve())) return;
    if (isStaying_) return void(isReady_ = true);
    Game& game = session_.game();
    const std::string place = wantedPlace_.empty() ? nextPlace() : wantedPlace_;
    session_.expect(!place.empty(), "a place to go to, after " + diary_.lastBattle());
    const NodeData& data = game.levels.getLevelDataFile(place);
    const NodeRecord& record = *game.levels.getLevelData(place);
    if (data.type == NodeKind::bridge && record.time > game.data.getTime())
        return sleep(record.time - game.data.getTime());
    if (data.type == NodeKind::level && game.data.energy() < game.costs.START_LEVEL_ENERGY)
        return sleep(8 * HOUR);
    if (map.getLevelByName(place)) return goTo(map, place);
    session_.expect(++idleOnMap_ < 60, place + " on the map");
}

/// One step towards a stronger collection, if there is any.
bool Player::improve() {
    if (followSign()) return true;
    const bool canPayForHero = !heroToHire().empty() || !heroToRaise().empty();
    if (canPayForHero && ++followed_["hall"] <= 3 && tapIf("HERO_ROOM")) return true;
    // Nobody calls him when he could swap a card for a better one.
    if (++followed_["workshop"] == 1 && tapIf("UNIT_ITEMS_MENU")) return true;
    const Seconds wait = forgeTime();
    if (wait > 0) sleep(wait);
    return wait > 0;
}

bool Player::isRoadDone() const {
    const LevelsManager& levels = session_.game().levels;
    return levels.getLevelData(levels.definitions.world().lastLevel) != nullptr;
}

/// A battle that he plays again because he wants more stars: at once, as long as he has won it only
/// twice, and once more when he is as strong as he will ever be.
std::string Player::placeForStars() const {
    const LevelsManager& levels = session_.game().levels;
    const auto lacksStars = [&](const std::string& place) {
        const NodeRecord* record = levels.getLevelData(place);
        return record && record->type == NodeKind::level && record->progress > 0 &&
               record->progress < who_.wantedStars;
    };
    const std::string& last = levels.lastPlayedLevel().name;
    if (lacksStars(last) && diary_.wins() < 3) return last;
    if (!isRoadDone()) return {};
    for (const NodeData& place : levels.definitions.all()) {
        if (lacksStars(place.name) && !visitedAgain_.contains(place.name)) return place.name;
    }
    return {};
}

/// The first battle of the road that he hasn't won, or else what keeps him from the next.
std::string Player::nextPlace() const {
    if (const std::string place = placeForStars(); !place.empty()) return place;
    const LevelsManager& levels = session_.game().levels;
    for (const NodeData& place : levels.definitions.all()) {
        const NodeRecord* record = levels.getLevelData(place.name);
        if (!record || place.type != NodeKind::level) continue;
        if (record->progress == 0 && place.name != levels.definitions.world().lastLevel)
            return place.name;
    }
    for (const NodeRecord* record : levels.getLevelsByType()) {
        const bool isBridge = record->type == NodeKind::bridge && record->time != 0;
        if (isBridge || (record->type == NodeKind::starBridge && !record->isOpen))
            return record->name;
    }
    return {};
}

/// Until the forge gives back a tower card that he may miss in battle; 0 if it has none.
Seconds Player::forgeTime() const {
    const Game& game = session_.game();
    for (const NodeRecord* place : game.levels.getLevelsByLevelType(NodeKind::forge)) {
        NodeRecord& forge = *game.levels.getLevelData(place->name);
        if (stateOf(game, forge) == ForgeState::Working && forge.card->type == CardKind::Defender)
            return forge.time - game.data.getTime();
    }
    return 0;
}

bool Player::followSign() {
    const std::vector<std::string> signs = signsIn(session_.game().stage);
    const auto next =
        std::ranges::find_if(signs, [this](const auto& sign) { return followed_[sign] < 3; });
    if (next == signs.end()) return false;
    ++followed_[*next];
    // Some go again by themselves, and may do so while he reaches for them.
    const Ref<Node> sign = session_.game().stage.find(*next);
    Vec2 place{};
    session_.waitFor(*next + " comes to rest", [&] {
        const Vec2 now = sign->localToContent({});
        return sign->isRemoved() || (std::exchange(place, now) == now && !sign->isNew());
    });
    if (!sign->isRemoved()) session_.tap(place);
    return true;
}

void Player::goTo(MapMenu& map, const std::string& place) {
    const Vec2 point = map.getLevelByName(place)->localToContent({0, -20});
    idleOnMap_ = 0;
    if (middleOf(session_.game().screen).contains(point)) {
        followed_.clear();
        return session_.tap(point);
    }
    const Vec2 way = SCREEN_CENTRE - point;
    const Vec2 step{std::clamp(way.x, -350.F, 350.F), std::clamp(way.y, -200.F, 200.F)};
    session_.drag(SCREEN_CENTRE - step * 0.5F, SCREEN_CENTRE + step * 0.5F, ms(300));
}

/// He ends the game, and comes back later.
void Player::sleep(Seconds time) {
    session_.game().exit();
    session_.game().calendar.advance(time);
    seenResult_ = nullptr;
    start();
}

void Player::chooseDeck() {
    for (const Ref<CardTray>& tray : traysIn(session_.game().stage)) {
        if ((usesEverything() && changeDeck(*tray)) || layInNext(*tray)) return;
    }
    session_.tap("start");
}

/// One step towards the deck that he wants: a card that is missing into a free slot, or in place of
/// one that he doesn't need.
bool Player::changeDeck(CardTray& tray) {
    std::vector<Card> cards;
    std::size_t places = 0;
    for (const TraySlot& slot : tray.slots()) {
        places += slot.isOpen ? 1 : 0;
        if (slot.item && !std::holds_alternative<Card>(slot.item->what)) return false;
        if (slot.item) cards.push_back(slot.item->card());
    }
    for (const Ref<TrayItem>& item : tray.items()) {
        if (!std::holds_alternative<Card>(item->what)) return false;
        if (!item->isLocked && !item->isFree) cards.push_back(item->card());
    }
    if (cards.empty()) return false;
    const Game& game = session_.game();
    const std::vector<Card> wanted = wantedDeck(game, *game.nextBattle, cards, places);
    const auto isWanted = [&](const Card& card) { return std::ranges::count(wanted, card) > 0; };
    for (const Ref<TrayItem>& item : tray.items()) {
        if (item->isLocked || item->isFree || !isWanted(item->card())) continue;
        for (const TraySlot& slot : tray.slots()) {
            if (slot.isOpen && !(slot.item && isWanted(slot.item->card()))) {
                dragCard(*item->view, *slot.view);
                return true;
            }
        }
    }
    return false;
}

}  // namespace ravel
