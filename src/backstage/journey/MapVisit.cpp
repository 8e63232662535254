// What the automatic player does between two battles: he taps the map's signs, fills his deck, and
// closes the game while he can only wait.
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

/// The part of the screen that has no counters, signs and buttons.
Rect middleOf(const ScreenGeometry& screen) {
    return {screen.left() + 150, 100, screen.right() - 130, GH - 150};
}

/// The player taps the same sign at most this often before he goes to the next place.
constexpr int MOST_TAPS = 3;

/// These signs lead to ads and to purchases for money. The player uses neither, so he never taps
/// them.
constexpr std::array IGNORED{"CHEST_MENU", "SHOP_MENU"};

bool isTempting(const std::string& sign) { return std::ranges::count(IGNORED, sign) == 0; }

/// The names of all visible alerts and of all visible buttons with a mark. The bottommost comes
/// first.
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

/// Called about once a second while the automatic player sees the map. Each call does one thing.
void Player::visitMap(MapMenu& map) {
    if (isLeaving_ || hasWonWantedPlace()) return;
    if (usesEverything() && improveCollection()) return;
    if (isStaying_) {
        hasNothingToImprove_ = true;
        return;
    }
    Game& game = session_.game();
    const std::string place = wantedPlace_.empty() ? nextPlace() : wantedPlace_;
    session_.expect(!place.empty(), "a place to go to, after " + diary_.lastBattle());
    const NodeData& data = game.levels.getLevelDataFile(place);
    const NodeRecord& record = *game.levels.getLevelData(place);
    if (data.type == NodeKind::bridge && record.time > game.data.getTime())
        return comeBackAfter(record.time - game.data.getTime());
    constexpr Seconds NIGHT = 8 * HOUR;  // restores much of the energy
    if (data.type == NodeKind::level && game.data.energy() < game.costs.START_LEVEL_ENERGY)
        return comeBackAfter(NIGHT);
    if (map.getLevelByName(place)) return travelTo(map, place);
    // The map may still have to show that the place has opened.
    constexpr int LONGEST_NEWS = 60;
    ++secondsWithoutPlace_;
    session_.expect(secondsWithoutPlace_ < LONGEST_NEWS, place + " on the map");
}

/// Does one thing that makes the player's cards or heroes stronger. Returns false if there is
/// nothing to do.
bool Player::improveCollection() {
    if (tapSign()) return true;
    const bool canPayForHero = !heroToHire().empty() || !heroToRaise().empty();
    if (canPayForHero) {
        ++timesTapped_["hall"];
        if (timesTapped_["hall"] <= MOST_TAPS && tapIf("HERO_ROOM")) return true;
    }
    // Before each trip the player opens this room once by himself, because no sign tells him that
    // he could swap a card for a better one.
    ++timesTapped_["workshop"];
    if (timesTapped_["workshop"] == 1 && tapIf("UNIT_ITEMS_MENU")) return true;
    const Seconds wait = forgeTime();
    if (wait > 0) comeBackAfter(wait);
    return wait > 0;
}

bool Player::isRoadDone() const {
    const LevelsManager& levels = session_.game().levels;
    return levels.getLevelData(levels.definitions.world().lastLevel) != nullptr;
}

/// A battle that the player repeats to win more stars; empty if there is none. He repeats his last
/// battle until he has won it three times. After the road's end, he also repeats each other battle
/// once.
std::string Player::placeForStars() const {
    const LevelsManager& levels = session_.game().levels;
    const auto lacksStars = [&](const std::string& place) {
        const NodeRecord* record = levels.getLevelData(place);
        return record && record->type == NodeKind::level && record->progress > 0 &&
               record->progress < character_.wantedStars;
    };
    const std::string& last = levels.lastPlayedLevel().name;
    if (lacksStars(last) && diary_.wins() < 3) return last;
    if (!isRoadDone()) return {};
    for (const NodeData& place : levels.definitions.all()) {
        if (lacksStars(place.name) && !replayed_.contains(place.name)) return place.name;
    }
    return {};
}

/// The place to go to next. This is a battle to repeat for stars, or else the first battle of the
/// road that isn't won, or else a portal that isn't open yet.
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

/// Time until the forge returns a tower card, which the player may need in battle; 0 if no tower
/// card is in the forge.
Seconds Player::forgeTime() const {
    const Game& game = session_.game();
    for (const NodeRecord* place : game.levels.getLevelsByLevelType(NodeKind::forge)) {
        NodeRecord& forge = *game.levels.getLevelData(place->name);
        if (stateOf(game, forge) == ForgeState::Working && forge.card->type == CardKind::Defender)
            return forge.time - game.data.getTime();
    }
    return 0;
}

bool Player::tapSign() {
    const std::vector<std::string> signs = signsIn(session_.game().stage);
    const auto next = std::ranges::find_if(
        signs, [this](const auto& sign) { return timesTapped_[sign] < MOST_TAPS; });
    if (next == signs.end()) return false;
    ++timesTapped_[*next];
    // Some signs disappear by themselves, perhaps before the player has tapped them.
    const Ref<Node> sign = session_.game().stage.find(*next);
    Vec2 position{};
    session_.waitFor(*next + " comes to rest", [&] {
        const Vec2 before = position;
        position = sign->localToContent({});
        return sign->isRemoved() || (position == before && !sign->isNew());
    });
    if (!sign->isRemoved()) session_.tap(position);
    return true;
}

void Player::travelTo(MapMenu& map, const std::string& place) {
    const Vec2 point = map.getLevelByName(place)->localToContent({0, -20});
    secondsWithoutPlace_ = 0;
    if (middleOf(session_.game().screen).contains(point)) {
        timesTapped_.clear();
        return session_.tap(point);
    }
    const Vec2 toCentre = SCREEN_CENTRE - point;
    const Vec2 scroll{std::clamp(toCentre.x, -350.F, 350.F), std::clamp(toCentre.y, -200.F, 200.F)};
    session_.drag(SCREEN_CENTRE - scroll * 0.5F, SCREEN_CENTRE + scroll * 0.5F, ms(300));
}

/// Closes the game, and starts it again after `time`.
void Player::comeBackAfter(Seconds time) {
    session_.game().exit();
    session_.game().calendar.advance(time);
    notedBattle_ = nullptr;
    start();
}

void Player::chooseDeck() {
    for (const Ref<CardTray>& tray : traysIn(session_.game().stage)) {
        if (usesEverything() && improveDeck(*tray)) return;
        if (fillFreeSlot(*tray)) return;
    }
    session_.tap("start");
}

/// Drags one card of the wanted deck into a free slot, or onto a card that isn't wanted. Returns
/// false if the deck needs no change.
bool Player::improveDeck(CardTray& tray) {
    std::vector<Card> cards;
    std::size_t openSlots = 0;
    for (const TraySlot& slot : tray.slots()) {
        if (slot.isOpen) ++openSlots;
        if (slot.item && !std::holds_alternative<Card>(slot.item->what)) return false;
        if (slot.item) cards.push_back(slot.item->card());
    }
    for (const Ref<TrayItem>& item : tray.items()) {
        if (!std::holds_alternative<Card>(item->what)) return false;
        if (!item->isLocked && !item->isOutOfStrip) cards.push_back(item->card());
    }
    if (cards.empty()) return false;
    const Game& game = session_.game();
    const std::vector<Card> wanted = wantedDeck(game, *game.nextBattle, cards, openSlots);
    const auto isWanted = [&](const Card& card) { return std::ranges::count(wanted, card) > 0; };
    for (const Ref<TrayItem>& item : tray.items()) {
        if (item->isLocked || item->isOutOfStrip || !isWanted(item->card())) continue;
        for (const TraySlot& slot : tray.slots()) {
            const bool isWellFilled = slot.item && isWanted(slot.item->card());
            if (!slot.isOpen || isWellFilled) continue;
            dragCard(*item->view, *slot.view);
            return true;
        }
    }
    return false;
}

}  // namespace ravel
