/*
 * Builds the world map and plays what is new on it. The constructor lists the unseen places, then
 * adds the known places, the fog and the weather; this order matters, because the fog reads the
 * places, and new places later cut holes into it. Then `start` sets the view and runs the news in
 * sequence: gifts, wins not yet shown, ways to unseen places. The news runs in `newsScope_`, which
 * can end before the screen does, and waits in `mapUncovered` while a window or the curtain is in
 * the way.
 */
#include "screens/map/MapMenu.h"

#include "animation/Rain.h"
#include "engine/Device.h"
#include "model/map/LevelBattle.h"
#include "model/map/MapDefinitions.h"
#include "model/online/Gifts.h"
#include "model/shop/PassManager.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/map/Decorations.h"
#include "screens/map/DrowDots.h"
#include "screens/map/MapEventsManager.h"
#include "screens/map/MapLessons.h"
#include "screens/map/MapNode.h"
#include "screens/map/TopPanel.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "screens/shop/PassChests.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/CardEvents.h"
#include "services/events/MapEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Attention.h"
#include "ui/Dialogs.h"
#include "ui/Edges.h"
#include "ui/StoryShower.h"

namespace ravel {
namespace {

/// Ticks in which a new way grows, unless it has many dots.
constexpr int WAY_TICKS = 60;
/// As long as the map is new to the player, the view begins in the middle of the land.
constexpr Vec2 FIRST_VIEW{1840, GH / 2};
constexpr int RANDOM_HOLES = 10;

std::vector<std::string> placesWhere(const Game& game,
                                     const std::function<bool(const NodeRecord&)>& isWanted) {
    std::vector<std::string> names;
    for (const NodeRecord* record : game.levels.getLevelsByType()) {
        if (isWanted(*record)) names.push_back(record->name);
    }
    return names;
}

// The waiting win is stored before the records are read, so that whatever it changes in them is
// already in this list.
std::vector<std::string> unseenPlaces(Game& game) {
    storeWaitingWin(game);
    return placesWhere(game, [](const NodeRecord& record) { return record.isUnseen; });
}

// A record keeps `shown`, the result that the map still displays, until the news has played the
// newer one.
bool hasNewWins(const NodeRecord& record) { return record.shown.has_value(); }

}  // namespace

MapMenu::MapMenu(Game& game, Group& parent)
    : Screen(game, parent),
      ground(game, scope, *view),
      newPlaces_(unseenPlaces(game)),
      newsScope_(scope),
      ways_(ground.view->add<Group>()),
      things_(ground.view->add<Group>()) {
    ways_->name = "ways";
    // The player counts as busy until `start` begins the map's news, so that the places that are
    // added before that don't show him anything yet.
    const Token attention = keepAttention(game);
    game.data.checkPayType();
    const std::vector<NodeRecord const*> open = game.levels.getLevelsByType();
    game.analytics.send(DataSender::MAP_SHOW, {{"levels_count", static_cast<int>(open.size())}});

    view->add<MapEventsManager>(game);
    addDecorations(*this);
    addPlaces();
    things_->sortByY();
    addClouds();
    view->add<TopPanel>(game, shownStars());
    addSettingsButton();
    addWeather();
    PassChests::check(game, *view);
    start();
    lessons_ = std::make_unique<MapLessons>(*this);

    game.observer.addEventListener(scope, CLOSE_APP_TOUCH, [this] { eventCloseApp(); });
    game.observer.addEventListener(scope, VIP_PASS_BUY_EVENT, [this] {
        const std::string& place = *this->game.passes.data(PASS_VIP).node;
        if (!getLevelByName(place)) showLevel(place, Standing::New);
    });
    // Another save was loaded, in which places of this map may be closed. They stay visible until
    // the curtain has closed, but everything that runs on them ends now.
    game.saves.replaced.connect(scope, [this] {
        newsScope_.end();
        for (const Ref<MapNode>& node : nodes_) node->scope.end();
    });
    game.observer.dispatchEvent(MAP_SHOWED);
}

// Defined here because the header only declares `MapLessons`, and `std::unique_ptr` needs the
// complete type to delete it.
MapMenu::~MapMenu() = default;

/// While the curtain covers the map, it counts as a window. Otherwise gifts, offers and new stars
/// would appear behind it.
void MapMenu::onCurtain(Curtain curtain) {
    if (curtain == Curtain::Closing) curtainToken_ = countAsWindow(game);
    if (curtain == Curtain::Gone) curtainToken_.reset();
}

// Starts from the total, which includes the new wins, and takes off what each level has yet to
// show. With a total of 20 and one level that went from progress 1 to 3 and from mod 0 to 1, it
// returns 20 - (2 + 1) = 17.
int MapMenu::shownStars() const {
    int stars = game.levels.getStars();
    for (const NodeRecord* record : game.levels.getLevelsByLevelType(NodeKind::level)) {
        const auto& shown = record->shown;
        if (!shown) continue;
        const int newStars = record->progress - shown->progress;
        const int newModes = record->mod - shown->mod;
        stars -= newStars + newModes;
    }
    return stars;
}

// ---- places

bool MapMenu::isOpenedNow(const std::string& place) const {
    // `newPlaces_` is fixed when the map is built. So this stays true after the place has
    // appeared, and stays false for places that are opened later in the visit.
    return std::ranges::count(newPlaces_, place) > 0;
}

bool MapMenu::isNewToPlayer() const {
    const std::string& goal = game.levels.definitions.world().firstGoal;
    return !game.levels.getLevelData(goal) || isOpenedNow(goal);
}

void MapMenu::addPlaces() {
    // Places that open during this visit appear later, with an animation. Until then, some of them
    // are shown as previews.
    const auto isShown = [this](const std::string& place) {
        return game.levels.getLevelData(place) && !isOpenedNow(place);
    };
    // A new place on this list stands as a preview until `reveal` reaches it. A new place that
    // isn't on the list can't be seen at all until then.
    for (const std::string& place : game.levels.definitions.world().previews) {
        if (!isShown(place)) showLevel(place, Standing::Preview);
    }
    for (const NodeRecord* record : game.levels.getLevelsByType()) {
        if (isShown(record->name)) showLevel(record->name, Standing::Open);
    }
}

void MapMenu::showLevel(const std::string& place, Standing standing) {
    const NodeData& data = game.levels.getLevelDataFile(place);
    const NodeScreens::Maker& make = screensOf(data.type).node;
    if (!make) return;
    // The preview is matched by the address of its data, not by name, so `getLevelDataFile` has to
    // return the same object for a place at every call.
    const auto preview = std::ranges::find(
        previews_, &data, [](const Ref<MapNode>& node) { return &node->levelData; });
    if (preview != previews_.end()) {
        (*preview)->removeSelf();
        previews_.erase(preview);
    }
    const Ref<MapNode> node = make(*this, data, standing);
    things_->insert(node);
    std::vector<Ref<MapNode>>& shown = standing == Standing::Preview ? previews_ : nodes_;
    shown.push_back(node);
    // What follows needs `clouds_`, which doesn't exist yet while the constructor adds places.
    // Before `addClouds`, only the other standings may be used.
    if (standing != Standing::New) return;
    things_->sortByY();
    clouds_->removeCloudPos({data.position, Clouds::LEVEL_RANGE});
    game.observer.dispatchEvent(MAP_LEVEL_ADDED, place);
    game.sounds.playSound("ui_win_card");
    newsScope_.start(welcome(node));
}

/// Introduces a new place. If the player leaves the map before the end, the place appears as new
/// again at the next visit.
Task MapMenu::welcome(Ref<MapNode> node) {
    const Token attention = keepAttention(game);
    // `reveal` reports its end only when no welcome holds such a token any more.
    const Token welcome = runningWelcomes_.take();
    co_await mapUncovered();
    co_await node->presentToPlayer();
    node->saveData().isUnseen = false;
    // `presentToPlayer` may return while the view still glides. Without this wait,
    // MAP_ANIMATIONS_ENDED could be sent in the middle of the glide.
    co_await until([this] { return !ground.isGliding(); });
}

Ref<MapNode> MapMenu::getLevelByName(std::string_view name) const {
    const auto found = std::ranges::find(
        nodes_, name, [](const Ref<MapNode>& node) { return node->levelData.name; });
    return found == nodes_.end() ? nullptr : *found;
}

void MapMenu::showDots(const NodeData& place) { drowDots(game, scope, *ways_, place.dots, 0); }

// The ways grow one after another, but each welcome runs beside this loop as a task of its own,
// and only the end waits for them. An empty list goes straight to that end, so the event is sent
// even if nothing opened. The names are taken by value because the task goes on after the call
// returns.
Task MapMenu::reveal(std::vector<std::string> names) {
    for (const std::string& name : names) {
        co_await mapUncovered();
        const NodeData& place = game.levels.getLevelDataFile(name);
        // The fog opens ahead of the dots.
        int delay = 0;
        for (const NodeData::Dot& dot : place.dots) {
            // The holes open one tick apart, for three dots at ticks 1, 2 and 3.
            ++delay;
            scope.after(ticks(delay), [this, point = dot.position] { removeCloudsPos(point); });
        }
        const int growthTicks = drowDots(game, scope, *ways_, place.dots, WAY_TICKS);
        co_await ticks(growthTicks);
        showLevel(name, Standing::New);
    }
    co_await until([this] { return !runningWelcomes_.isHeld(); });
    game.observer.dispatchEvent(MAP_ANIMATIONS_ENDED);
}

Wait MapMenu::mapUncovered() {
    return until([this] { return !isWindowOpen(game); });
}

void MapMenu::revealBehind(std::vector<std::string> names) {
    newsScope_.start(revealUndisturbed(std::move(names)));
}

Task MapMenu::revealUndisturbed(std::vector<std::string> names) {
    const Token attention = keepAttention(game);
    co_await reveal(std::move(names));
}

// ---- weather

void MapMenu::addClouds() {
    std::vector<Clouds::Clearing> clearings;
    for (const Vec2 point : game.levels.definitions.world().clearPoints)
        clearings.push_back({point, Clouds::LEVEL_RANGE});
    // Previews aren't in `nodes_`, so they get no hole of their own and stay in the fog unless
    // another clearing reaches them.
    for (const Ref<MapNode>& node : nodes_) {
        clearings.push_back({node->position(), Clouds::LEVEL_RANGE});
        for (const NodeData::Dot& dot : node->levelData.dots) clearings.push_back({dot.position});
    }
    for (int i = 0; i < RANDOM_HOLES; ++i) {
        const float x = GW + game.random.offset(1, static_cast<int>(PaintedMap::SIZE.x - GW));
        const float y = game.random.offset(1, static_cast<int>(PaintedMap::SIZE.y));
        clearings.push_back({{x, y}});
    }
    const bool isRaining = game.levels.isConditionMet("rain");
    const float light = isRaining ? 0.4F : 1;
    clouds_ = ground.view->add<Clouds>(game, PaintedMap::SIZE, clearings, light);
}

void MapMenu::addWeather() {
    const World& world = game.levels.definitions.world();
    const bool isRaining = game.levels.isConditionMet("rain");
    game.sounds.playMusic(isRaining ? world.rainMusic : world.music);
    if (!isRaining) return;
    ground.view->saturation = 0.5F;
    startRain(scope, game.effects, game.random, game.screen, *view, ways_,
              {.isFollowingView = true});
}

// ---- the course of a visit

void MapMenu::start() {
    const NodeData& last = game.levels.getLevelDataFile(game.levels.lastPlayedLevel().name);
    if (isNewToPlayer()) {
        ground.lookAt(FIRST_VIEW);
        glideFromFirstView(last.position);
        // The delay equals REST + GLIDE in `glideFromFirstView`, 2000 + 1000. If the glide is made
        // longer, this must grow too, or the news would begin before the view arrives.
        newsScope_.start(showNews(3000));
    } else {
        ground.lookAt(last.position);
        newsScope_.start(showNews(1000));
    }
    // The view must be at the same position in two samples, so a rest is noticed after 3 to 6
    // seconds. If the player stops at second 4, the sample at 6 differs from the one at 3, but the
    // one at 9 matches, and the view leaves after 5 seconds of rest.
    scope.every(ms(3000), [this, before = Vec2{}]() mutable {
        const Vec2 now = ground.view->position();
        const bool isResting = now == before && !ground.isMoving() && isPlayerFree(game);
        before = now;
        if (isResting) leadOutOfFog();
    });
}

/// Shows the first view for a while, then glides to the player's place. Touches are blocked
/// meanwhile, because a touch would stop the glide, and the player would not find his place.
void MapMenu::glideFromFirstView(Vec2 goal) {
    constexpr int REST = 2000, GLIDE = 1000;
    ground.goToPoint(goal, GLIDE, REST);
    const auto shield = view->add<TouchArea>();
    shield->swallowTouches();
    scope.after(ms(REST + GLIDE), [shield] { shield->removeSelf(); });
}

void MapMenu::leadOutOfFog() {
    // The margin lets a place just beyond the edge of the screen count as in sight.
    const Rect sight = game.screen.visible().grown(Clouds::LEVEL_RANGE / 2);
    const auto isInSight = [&](const Ref<MapNode>& place) {
        return sight.contains(place->localToContent({}));
    };
    const auto distance = [](const Ref<MapNode>& place) {
        return dist2(place->localToContent({}), SCREEN_CENTRE);
    };
    // The empty list must be caught here, because the smallest element of an empty range is its
    // end, which can't be dereferenced.
    if (nodes_.empty() || std::ranges::any_of(nodes_, isInSight)) return;
    ground.goToPoint((*std::ranges::min_element(nodes_, {}, distance))->position(), 1000);
}

Task MapMenu::showNews(int delay) {
    const Token attention = keepAttention(game);
    co_await ms(delay);
    co_await mapUncovered();
    co_await handOutGifts();
    for (const std::string& place : placesWhere(game, hasNewWins)) {
        const Ref<MapNode> node = getLevelByName(place);
        // A place without a node keeps its `shown`, so a level's new stars stay missing from
        // `shownStars`.
        if (!node) continue;
        co_await mapUncovered();
        co_await node->showStartAnimations();
        // Reset only after the animation, so that a player who leaves during it sees it again at
        // the next visit.
        node->saveData().shown.reset();
    }
    co_await reveal(newPlaces_);
}

Task MapMenu::handOutGifts() {
    // Both lists are emptied before the first wait, so the next map can't pay the same gifts
    // again.
    const std::vector<std::string> texts = std::exchange(game.data.textArray, {});
    const std::vector<std::string> gifts = std::exchange(game.data.prizeArray, {});
    Story story;
    for (const std::string& text : texts)
        story.push_back({.text = text, .anim = "HelpPrincesHappy", .isLeft = false});
    // Paid before anything is shown, so the player keeps the gifts even if he leaves during the
    // story.
    const std::vector<CardRecord> cards = payGifts(game, gifts);
    if (!story.empty()) co_await showStory(game, view, story, {.isSimpleText = true});
    co_await cardsShown(game, cards);
}

void MapMenu::addSettingsButton() {
    const ScreenGeometry& screen = game.screen;
    const auto button = view->addAt<BtnNew>(
        {screen.right() - screen.SAFE_X - 40, screen.SAFE_Y + 40}, game, "buttons/settings",
        [this] { scope.own(game.stage.add<SettingsMenu>(game)); });
    keepAtEdge(game, *button, Edge::Right);
}

void MapMenu::eventCloseApp() {
    // The flag stays set from the rating menu through to the answer about quitting, so repeated
    // requests don't pile up windows.
    if (isAskingToQuit_) return;
    isAskingToQuit_ = true;
    if (!RateMenu::showRateOnClose(game)) return askToQuit();
    scope.own(game.stage.add<RateMenu>(game))->closed.connect(scope, [this] {
        // This writes to the setting itself, so the next request goes straight to the question.
        RateMenu::showRateOnClose(game) = false;
        askToQuit();
    });
}

void MapMenu::askToQuit() {
    // Saved before the question appears, so the save doesn't depend on the answer.
    game.saves.save();
    const Question question{.text = game.texts.getText("slose_app_text"), .picture = "exit"};
    scope.own(game.stage.add<YesNoMenu>(game, question, [this](bool isYes) {
        isAskingToQuit_ = false;
        if (isYes) game.device.quit();
    }));
}

}  // namespace ravel
