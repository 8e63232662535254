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

/// How long a new way takes to grow to its end.
constexpr int WAY_TICKS = 60;
/// The player's first look at the map begins in the middle of the land.
constexpr Vec2 FIRST_VIEW{1840, GH / 2};
constexpr int HOLE_COUNT = 10;

std::vector<std::string> placesWhere(const Game& game,
                                     const std::function<bool(const NodeRecord&)>& isWanted) {
    std::vector<std::string> names;
    for (const NodeRecord* record : game.levels.getLevelsByType()) {
        if (isWanted(*record)) names.push_back(record->name);
    }
    return names;
}

std::vector<std::string> unseenPlaces(Game& game) {
    storeWaitingWin(game);
    return placesWhere(game, [](const NodeRecord& record) { return record.isUnseen; });
}

bool isChanged(const NodeRecord& record) { return record.shown.has_value(); }

}  // namespace

MapMenu::MapMenu(Game& game, Group& parent)
    : Screen(game, parent),
      ground(game, scope, *view),
      opened_(unseenPlaces(game)),
      telling_(scope),
      ways_(ground.view->add<Group>()),
      things_(ground.view->add<Group>()) {
    ways_->name = "ways";
    const Token announced = keepAttention(game);  // its places ask before it tells its news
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
    // Another save was loaded, in which places of this map may not be open. So all that runs on
    // them ends at once, though they stand there until the curtain has closed.
    game.saves.replaced.connect(scope, [this] {
        telling_.end();
        for (const Ref<MapNode>& node : nodes_) node->scope.end();
    });
    game.observer.dispatchEvent(MAP_SHOWED);
}

MapMenu::~MapMenu() = default;

/// Else gifts and offers would open before shut doors, and the first stars fly behind them.
void MapMenu::onCurtain(Curtain curtain) {
    if (curtain == Curtain::Closing) hidden_ = countAsWindow(game);
    if (curtain == Curtain::Gone) hidden_.reset();
}

int MapMenu::shownStars() const {
    int stars = game.levels.getStars();
    for (const NodeRecord* record : game.levels.getLevelsByLevelType(NodeKind::level)) {
        const auto& shown = record->shown;
        if (shown) stars -= record->progress - shown->progress + record->mod - shown->mod;
    }
    return stars;
}

// ---- places

bool MapMenu::isOpenedNow(const std::string& place) const {
    return std::ranges::count(opened_, place) > 0;
}

bool MapMenu::isNewToPlayer() const {
    const std::string& goal = game.levels.definitions.world().firstGoal;
    return !game.levels.getLevelData(goal) || isOpenedNow(goal);
}

void MapMenu::addPlaces() {
    // What the player hasn't seen yet appears later, before his eyes.
    const auto isShown = [this](const std::string& place) {
        return game.levels.getLevelData(place) && !isOpenedNow(place);
    };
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
    std::erase_if(previews_, [&data](const Ref<MapNode>& preview) {
        if (&preview->levelData != &data) return false;
        preview->removeSelf();
        return true;
    });
    const Ref<MapNode> node = make(*this, data, standing);
    things_->insert(node);
    (standing == Standing::Preview ? previews_ : nodes_).push_back(node);
    if (standing != Standing::New) return;
    things_->sortByY();
    clouds_->removeCloudPos({data.position, Clouds::LEVEL_RANGE});
    game.observer.dispatchEvent(MAP_LEVEL_ADDED, place);
    game.sounds.playSound("ui_win_card");
    telling_.start(welcome(node));
}

/// Whoever leaves before he has been told all about a place sees it open again.
Task MapMenu::welcome(Ref<MapNode> node) {
    const Token announced = keepAttention(game), welcome = welcomes_.take();
    co_await inSight();
    co_await node->arrive();
    node->saveData().isUnseen = false;
    co_await until([this] { return !ground.isGliding(); });
}

Ref<MapNode> MapMenu::getLevelByName(std::string_view name) const {
    const auto found = std::ranges::find(
        nodes_, name, [](const Ref<MapNode>& node) { return node->levelData.name; });
    return found == nodes_.end() ? nullptr : *found;
}

void MapMenu::showDots(const NodeData& place) { drowDots(game, scope, *ways_, place.dots, 0); }

Task MapMenu::reveal(std::vector<std::string> names) {
    for (const std::string& name : names) {
        co_await inSight();
        const NodeData& place = game.levels.getLevelDataFile(name);
        // The fog opens ahead of the dots.
        for (int i = 0; i < std::ssize(place.dots); ++i) {
            scope.after(ticks(i + 1),
                        [this, point = place.dots[i].position] { removeCloudsPos(point); });
        }
        const int length = drowDots(game, scope, *ways_, place.dots, WAY_TICKS);
        co_await ticks(length);
        showLevel(name, Standing::New);
    }
    co_await until([this] { return !welcomes_.isHeld(); });
    game.observer.dispatchEvent(MAP_ANIMATIONS_ENDED);
}

Wait MapMenu::inSight() {
    return until([this] { return !isWindowOpen(game); });
}

void MapMenu::revealBehind(std::vector<std::string> names) {
    telling_.start(tellAfter(std::move(names)));
}

Task MapMenu::tellAfter(std::vector<std::string> names) {
    const Token announced = keepAttention(game);
    co_await reveal(std::move(names));
}

// ---- weather

void MapMenu::addClouds() {
    std::vector<Clouds::Clearing> clearings;
    for (const Vec2 point : game.levels.definitions.world().clearPoints)
        clearings.push_back({point, Clouds::LEVEL_RANGE});
    for (const Ref<MapNode>& node : nodes_) {
        clearings.push_back({node->position(), Clouds::LEVEL_RANGE});
        for (const NodeData::Dot& dot : node->levelData.dots) clearings.push_back({dot.position});
    }
    for (int i = 0; i < HOLE_COUNT; ++i) {
        const float x = GW + game.random.offset(1, static_cast<int>(PaintedMap::SIZE.x - GW));
        clearings.push_back({{x, game.random.offset(1, static_cast<int>(PaintedMap::SIZE.y))}});
    }
    const float light = game.levels.holds("rain") ? 0.4F : 1;
    clouds_ = ground.view->add<Clouds>(game, PaintedMap::SIZE, clearings, light);
}

void MapMenu::addWeather() {
    const World& world = game.levels.definitions.world();
    const bool isRaining = game.levels.holds("rain");
    game.sounds.playMusic(isRaining ? world.rainMusic : world.music);
    if (!isRaining) return;
    ground.view->saturation = 0.5F;
    startRain(scope, game.effects, game.random, game.screen, *view, ways_,
              {.isFollowingView = true});
}

// ---- the course of a visit

void MapMenu::start() {
    const NodeData& last = game.levels.getLevelDataFile(game.levels.lastPlayedLevel().name);
    ground.lookAt(isNewToPlayer() ? FIRST_VIEW : last.position);
    if (isNewToPlayer()) showTheWorld(last.position);
    telling_.start(showNews(isNewToPlayer() ? 3000 : 1000));
}

/// Rests on the first view, and then glides to where the player is. Touches are kept away
/// meanwhile: one would stop the glide, and leave him lost in a far country.
void MapMenu::showTheWorld(Vec2 here) {
    constexpr int REST = 2000, GLIDE = 1000;
    ground.goToPoint(here, GLIDE, REST);
    const auto shield = view->add<TouchArea>();
    shield->swallowTouches();
    scope.after(ms(REST + GLIDE), [shield] { shield->removeSelf(); });
}

Task MapMenu::showNews(int delay) {
    const Token announced = keepAttention(game);
    co_await ms(delay);
    co_await inSight();
    co_await handOutGifts();
    for (const std::string& place : placesWhere(game, isChanged)) {
        const Ref<MapNode> node = getLevelByName(place);
        if (!node) continue;
        co_await inSight();
        co_await node->showStartAnimations();
        node->saveData().shown.reset();
    }
    co_await reveal(opened_);
}

Task MapMenu::handOutGifts() {
    Story story;
    for (const std::string& text : std::exchange(game.data.textArray, {}))
        story.push_back({.text = text, .anim = "HelpPrincesHappy", .isLeft = false});
    const auto cards = payGifts(game, std::exchange(game.data.prizeArray, {}));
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
    if (std::exchange(isAsking_, true)) return;
    if (!RateMenu::showRateOnClose(game)) return askToQuit();
    scope.own(game.stage.add<RateMenu>(game))->closed.connect(scope, [this] {
        RateMenu::showRateOnClose(game) = false;
        askToQuit();
    });
}

void MapMenu::askToQuit() {
    game.saves.save();
    const Question question{.text = game.texts.getText("slose_app_text"), .picture = "exit"};
    scope.own(game.stage.add<YesNoMenu>(game, question, [this](bool isYes) {
        isAsking_ = false;
        if (isYes) game.device.quit();
    }));
}

}  // namespace ravel
