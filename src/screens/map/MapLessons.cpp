#include "screens/map/MapLessons.h"

#include "model/heroes/Equipment.h"
#include "model/map/MapDefinitions.h"
#include "model/map/PrizeLadder.h"
#include "screens/map/MapNode.h"
#include "screens/map/MapSigns.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/MapEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/outside/AdNetwork.h"
#include "services/state/GameData.h"
#include "ui/Attention.h"
#include "ui/Window.h"

namespace ravel {
namespace {

constexpr const char* HELP_MAP_1 = "HELP_MAP_1";
constexpr const char* HELP_START_LEVEL = "HELP_START_LEVEL";
constexpr const char* HELP_START_LEVEL2 = "HELP_START_LEVEL2";
constexpr const char* HELP_USE_MODS = "HELP_USE_MODS";
/// The lesson in the room where heroes get their equipment. The map's first lesson leads there.
constexpr const char* HELP_HERO_ITEMS_2 = "HELP_HERO_ITEMS_2";
/// The value in `GameData::data` that marks a lesson as due.
constexpr const char* WAITS = "WAITS";
constexpr int PAN = 1000;

}  // namespace

MapLessons::MapLessons(MapMenu& map)
    : game_(map.game), map_(map), teacher_(map.game, map.scope, *map.view) {
    teacher_.isViewMoving = [&ground = map.ground] { return ground.isMoving(); };
    teacher_.corner = 150;  // room for the shop's button
    const GameData& data = game_.data;
    if (map.isOpenedNow(game_.levels.definitions.world().firstGoal)) makeDue(HELP_MAP_1);
    if (data.isShowHelp) startDueLesson();
    const Ref<MapNode> first = findFirst(NodeKind::level);
    const bool hasOnlyPlainWin =
        first && first->saveData().mod < 1 && first->saveData().progress == 3;
    if (!data.hasSeen(HELP_USE_MODS) && game_.levels.isConditionMet("modesHelp") && hasOnlyPlainWin)
        map.scope.start(teachModes(first));
}

void MapLessons::startDueLesson() {
    if (game_.levels.isConditionMet("ladderLesson") && !game_.data.hasSeen(HELP_START_LEVEL2)) {
        map_.scope.start(teachLadder());
    } else if (!game_.levels.isConditionMet("firstLessons")) {
        // The player has won the next battle without these lessons, so they are over. The alert on
        // the equipment button stays.
        for (const char* lesson : {HELP_MAP_1, HELP_START_LEVEL}) {
            if (isDue(lesson)) finish(lesson);
        }
    } else if (isDue(HELP_MAP_1)) {
        map_.scope.start(teachEquipment());
    } else if (isDue(HELP_START_LEVEL)) {
        map_.scope.start(sendToNextBattle());
    }
}

// ---- the lessons

/// Sends the player to the equipment room, where another lesson shows him how to equip a hero.
Task MapLessons::teachEquipment() {
    game_.analytics.progressEvent("28_map_show");
    Token attention = keepAttention(game_);
    co_await ms(5000);  // until the view has come to rest
    attention.reset();
    // False if the player has finished the lesson in the equipment room, or has nothing to put on.
    // Both can be so from the start, because he may have quit the game in that room.
    const auto mustTeach = [this] {
        return !game_.data.hasSeen(HELP_HERO_ITEMS_2) && !findFreeSlotHero(game_).empty();
    };
    // Doesn't wait for the map's news to end, because the player might start the next battle before
    // that.
    co_await until([this] { return !isWindowOpen(game_); });
    if (mustTeach()) {
        speak("helpLatsLookWeapon");
        game_.analytics.progressEvent("29_map_help_show");
        co_await teacher_.addClickBack();
    }
    // If the player leaves the equipment room without finishing its lesson, he is sent back, as
    // long as there is something to put on.
    while (mustTeach()) {
        hide();
        co_await playerFree(game_);
        if (!mustTeach()) break;  // the player has been there meanwhile
        speak("helpTapItemsShop");
        pointAt(findFirst(NodeKind::heroItemsShop));
        // Points at the button last, so that the speaker's text appears beside the button. Unlike
        // the place on the map, the button can't be dragged out of sight.
        if (const Ref<Node> button = map_.view->find("HERO_ITEMS_MENU")) {
            hands_.push_back(teacher_.keepClear({liveRectOf(button)}));
            hands_.push_back(teacher_.getFinger(iconOf(button)));
        }
        co_await game_.observer.heard(HERO_ITEMS_MENU);
        hide();
        game_.analytics.progressEvent("30_map_go_items");
        co_await game_.observer.heard(CLOSE_HERO_ITEMS);
        game_.analytics.progressEvent("31_map_items_back");
    }
    finish(HELP_MAP_1);
    makeDue(HELP_START_LEVEL);
    if (isDue(HELP_START_LEVEL)) co_await sendToNextBattle();
}

Task MapLessons::teachLadder() {
    const bool isAdReady = game_.ads.isReady();
    co_await game_.observer.heard(CLOSE_UNIT_ITEMS);
    co_await playerFree(game_);
    const Ref<MapNode> ladder = findFirst(NodeKind::kazanova);
    // If the player has climbed the ladder already, he would only find a countdown there.
    const bool isOpen = ladder && ladderState(game_, ladder->levelData) == LadderState::Open;
    if (isOpen && isAdReady) {
        game_.analytics.progressEvent("sukkub_1");
        Scope leading(map_.scope);
        leading.start(leadTo(ladder, "kazanovaOpenHelp", {.anim = "SukkubMenu", .isLeft = false}));
        // If the player goes to a battle instead, this lesson is over.
        const bool hasLeftMap =
            co_await firstOf(game_.observer.heard(OPEN_KAZANOVA), playerLeavesMap()) == 1;
        if (hasLeftMap) co_return finish(HELP_START_LEVEL2);
        game_.analytics.progressEvent("sukkub_2_open");
        leading.end();
        hide();
        co_await game_.observer.heard(CLOSE_KAZANOVA);
        game_.analytics.progressEvent("sukkub_3_close");
    }
    finish(HELP_START_LEVEL2);
    co_await pointAtNextLevel();
}

Task MapLessons::sendToNextBattle() {
    map_.scope.start(pointAtNextLevel());
    co_await playerLeavesMap();
    finish(HELP_START_LEVEL);
}

Task MapLessons::teachModes(Ref<MapNode> level) {
    co_await playerFree(game_);
    speak("helpMapMod1");
    pointAt(level);
    level->saturation = 0;
    map_.ground.goToPoint(level->position(), PAN);
    co_await teacher_.addClickBack(level->pointingArea());
    hide();
    finish(HELP_USE_MODS);
}

Task MapLessons::pointAtNextLevel() {
    co_await playerFree(game_);
    const NodeRecord* last = game_.levels.getLastLevel();
    const Ref<MapNode> level = last ? map_.getLevelByName(last->name) : nullptr;
    if (!level) co_return;
    game_.analytics.progressEvent(
        game_.levels.isConditionMet("firstLessons") ? "help_start_first" : "help_start_second");
    co_await leadTo(level, "helpTapLevel");
}

/// The hand appears only when the map stands still, because the speaker steps aside for the place
/// at which the hand points. Touches are ignored while the map glides there, because a touch would
/// stop the map before the place is in sight.
Task MapLessons::leadTo(Ref<MapNode> place, const char* textKey, StoryLine speaker) {
    // If the map stands still for this long and the place isn't in sight, the player needs help.
    constexpr int LOST = 15 * FRAMES_PER_SECOND;
    const LiveRect area = place->pointingArea();
    const auto isInReach = [&] {
        return map_.ground.zoom.isInReach(fingertipOn(area, game_.screen));
    };
    int restTicks = LOST;  // how long the map has not moved
    while (true) {
        speak(textKey, speaker);
        if (restTicks >= LOST) {
            map_.ground.goToPoint(place->position(), PAN);
            const Token held = map_.ground.zoom.suspend();
            co_await ms(PAN);
        }
        pointAt(place);
        co_await until([&] { return !isInReach() && !isWindowOpen(game_); });
        hide();
        const Token attention = keepAttention(game_);
        restTicks = 0;
        Vec2 before;
        // Waits until the map stands still, because the text says "here" and would refer to any
        // place that glides past.
        co_await until([&] {
            const Vec2 now = area().centre();
            const bool isResting = now == before && !isWindowOpen(game_);
            before = now;
            restTicks = isResting ? restTicks + 1 : 0;
            return restTicks >= LOST || (isResting && isInReach());
        });
    }
}

Wait MapLessons::playerLeavesMap() {
    return game_.observer.heard(SHOW_MENU, [](ScreenId id) { return id != MENU_COMIX_MAP; });
}

// ---- which lessons are due

void MapLessons::makeDue(const char* lesson) {
    if (!game_.data.hasSeen(lesson)) game_.data.data[lesson] = WAITS;
}

bool MapLessons::isDue(const char* lesson) const { return game_.data.isMarked(lesson, WAITS); }

void MapLessons::finish(const char* lesson) {
    game_.data.data.erase(lesson);
    game_.data.markSeen(lesson);
}

// ---- speaker and hand

void MapLessons::speak(const char* textKey, const StoryLine& speaker) {
    hide();
    teacher_.showKnight(speaker);
    teacher_.showText(game_.texts.getText(textKey));
}

Ref<MapNode> MapLessons::findFirst(NodeKind kind) const {
    const std::vector<const NodeRecord*> open = game_.levels.getLevelsByLevelType(kind);
    return open.empty() ? nullptr : map_.getLevelByName(open.front()->name);
}

void MapLessons::pointAt(const Ref<MapNode>& place) {
    if (place) hands_.push_back(teacher_.getFinger(place->pointingArea()));
}

void MapLessons::hide() {
    hands_.clear();
    teacher_.hideKnight();
}

}  // namespace ravel
