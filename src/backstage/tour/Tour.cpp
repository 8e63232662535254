#include "backstage/tour/Tour.h"

#include "backstage/DeveloperScreens.h"
#include "backstage/FakeServer.h"
#include "backstage/gallery/Gallery.h"
#include "backstage/theatre/Theatre.h"
#include "backstage/tour/TextChecks.h"
#include "battle/towers/Tower.h"
#include "model/map/NodeData.h"
#include "screens/comics/ComixMenu.h"
#include "screens/map/MapMenu.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

std::map<std::string, const TourChapter*>& chapters() {
    static std::map<std::string, const TourChapter*> all;
    return all;
}

}  // namespace

TourChapter::TourChapter(std::string name, std::function<void(Tour&)> play, Shapes shapes)
    : name(std::move(name)), play(std::move(play)), shapes(shapes) {
    chapters()[this->name] = this;
}

const std::map<std::string, const TourChapter*>& TourChapter::all() { return chapters(); }

Tour::Tour(Platform platform, Camera camera)
    : platform_(std::move(platform)),
      camera_(std::move(camera)),
      server_(std::make_unique<FakeServer>()) {
    setGoodDay(*server_);
    platform_.logSink = [this, sink = platform_.logSink](Log::Level level,
                                                         const std::string& text) {
        if (level == Log::Level::Error) errors_.push_back(text);
        if (sink) sink(level, text);
    };
}

Tour::~Tour() = default;

FakeServer& Tour::server() {
    platform_.providers.backEnd = server_.get();
    return *server_;
}

void Tour::start(const std::string& level, const std::string& screen) {
    app_.reset();
    app_ = std::make_unique<Application>(platform_, Shortcut{level, screen}, addDeveloperScreens);
    game().data.isShowHelp = isShowHelp;
}

void Tour::startAtMap() {
    start({}, std::string(MENU_COMIX_MAP.name));
    waitFor("the curtain closes", [&] { return app_->menus.isSwitching(); });
    waitFor("the map is shown", [&] { return !app_->menus.isSwitching(); });
}

void Tour::skipComic() {
    const auto isShown = [&] {
        return !app_->menus.isSwitching() && dynamic_cast<ComixMenu*>(app_->menus.screen());
    };
    waitFor("a comic is shown", isShown);
    for (int taps = 0; isShown(); ++taps) {
        expect(taps < 20, "the comic ends");
        tap(SCREEN_CENTRE);
    }
}

GameEngine& Tour::battle() const {
    expect(app_->battle() != nullptr, "a battle is shown");
    return *app_->battle();
}

void Tour::expect(bool isSo, const std::string& what) const {
    if (!errors_.empty()) throw std::runtime_error("The log has an error: " + errors_.front());
    if (!isSo) throw std::runtime_error("Expected: " + what);
}

// Loading takes no game time here, so the tour runs the same on every machine, with or without
// pictures.
void Tour::step() {
    game().frame();
    game().pictures.waitUntilReady();
    expect(true, {});
}

void Tour::wait(Duration time) {
    for (int left = time.steps(); left > 0; --left) step();
}

void Tour::waitFor(const std::string& what, const std::function<bool()>& condition,
                   Duration limit) {
    for (int left = limit.steps(); !condition(); --left) {
        expect(left > 0, what);
        step();
    }
}

Ref<Node> Tour::waitFor(const std::string& name, Duration limit) {
    waitFor(
        name + " is shown", [&] { return !app_->menus.isSwitching() && game().stage.find(name); },
        limit);
    return game().stage.find(name);
}

void Tour::tap(const std::string& name) {
    const Ref<Node> node = waitFor(name);
    const auto isSeen = [&] {
        const Node* seen = node.get();
        while (seen && seen->alpha > 0) seen = seen->parent();
        return !seen;
    };
    Vec2 place{-1000, -1000};
    waitFor(name + " comes to rest", [&] {
        if (!isSeen()) return false;
        const Vec2 now = node->localToContent({});
        return std::exchange(place, now) == now && game().screen.visible().contains(now);
    });
    tap(place);
}

void Tour::tap(Vec2 onScreen) {
    game().stage.touch(Touch::Phase::Began, 0, onScreen);
    wait(frames(2));
    game().stage.touch(Touch::Phase::Ended, 0, onScreen);
    step();
}

Tower& Tour::openMenu(std::size_t spot) {
    Tower& tower = *battle().towerArray().at(spot);
    tap(tower.mcTower->localToContent({0, -40}));
    wait(ms(600));
    return tower;
}

void Tour::choose(std::size_t spot, const std::string& control) {
    openMenu(spot);
    tap(control);
    tap(control);
    wait(ms(400));
}

void Tour::drag(Vec2 from, Vec2 to) {
    constexpr int STEPS = 10;
    game().stage.touch(Touch::Phase::Began, 0, from);
    for (int i = 1; i <= STEPS; ++i) {
        step();
        game().stage.touch(Touch::Phase::Moved, 0, lerp(from, to, static_cast<float>(i) / STEPS));
    }
    game().stage.touch(Touch::Phase::Ended, 0, to);
    step();
}

void Tour::lookAt(const std::string& place) {
    auto& map = dynamic_cast<MapMenu&>(*app_->menus.screen());
    map.ground.lookAt(game().levels.getLevelDataFile(place).position);
    wait(ms(2500));
}

void Tour::pressBack() {
    for (const bool isDown : {true, false}) game().stage.key({Key::Name::Back, isDown});
}

void Tour::keep(const Stage& stage, const std::string& name) {
    const std::string number = std::to_string(++pictureCount_);
    if (camera_) camera_(stage, (number.size() < 2 ? "0" : "") + number + "-" + name);
}

void Tour::film(const std::string& name, const Take& take) {
    std::optional<Film> film;
    if (platform_.textures) film.emplace(game(), *platform_.textures, take);
    for (int shot = 0; shot < take.shots; ++shot) {
        if (film) film->shoot();
        for (int frame = 0; frame < take.framesApart; ++frame) step();
    }
    if (film) keep(film->sheet(), name);
}

void Tour::picture(const std::string& name, Duration settling) {
    wait(settling);
    keep(game().stage, name);
    if (settling.count > 0) checkReach(game().stage);
    checkTexts(name, settling.count > 0);
}

void Tour::pictureOnly(const std::string& name) {
    keep(game().stage, name);
    checkReach(game().stage);
}

void Tour::checkTexts(const std::string& picture, bool isAtRest) const {
    const Screen* screen = app_->menus.screen();
    const bool isForPlayers =
        !dynamic_cast<const Gallery*>(screen) && !dynamic_cast<const Theatre*>(screen);
    const Stage& stage = game().stage;
    const auto found =
        isAtRest && isForPlayers ? textFaults(game(), stage) : missingCharacters(stage);
    std::string faults;
    for (const std::string& fault : found) faults += "\n" + fault;
    expect(faults.empty(), "the texts of " + picture + " are sound" + faults);
}

void Tour::checkReach(const Node& node) const {
    const auto* group = dynamic_cast<const Group*>(&node);
    if (!node.isVisible || node.alpha <= 0 || (group && group->isScrolling)) return;
    const Rect box = node.contentBounds();
    const Rect screen = game().screen.visible();
    const bool isBackdrop = box.contains(screen.grown(-1));
    if (node.isTouchable() && !box.isEmpty() && !isBackdrop) {
        expect(screen.grown(1).contains(box),
               "the control \"" + node.name + "\" lies on the screen");
    }
    if (!group) return;
    for (const Ref<Node>& child : group->children()) checkReach(*child);
}

}  // namespace ravel
