/*
 * Drives a running game with touches and events, and checks what appears on its stage. `show`
 * dispatches an event and then waits in `waitForScreen`; `enterBattle` first stores its plan in
 * the game and then takes the same path. Single pictures and films go through `savePicture`, which
 * shares one running number between them. `picture` adds the checks of controls and texts, which
 * work on the live stage and not on the saved picture. Chapters enter themselves in a map that
 * `TourChapter::all` hands out.
 */
#include "backstage/tour/Tour.h"

#include "backstage/DeveloperScreens.h"
#include "backstage/gallery/Gallery.h"
#include "backstage/theatre/Theatre.h"
#include "backstage/tour/TextChecks.h"
#include "battle/towers/Tower.h"
#include "engine/Device.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/comics/ComixMenu.h"
#include "screens/map/MapMenu.h"
#include "services/Localization.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

// The map is built at its first use. Chapters are constants in several source files, and C++
// doesn't fix the order in which these are constructed, so a plain global map might not exist yet.
std::map<std::string, const TourChapter*>& chapters() {
    static std::map<std::string, const TourChapter*> all;
    return all;
}

}  // namespace

TourChapter::TourChapter(std::string name, std::function<void(Tour&)> play, Shapes shapes)
    : name(std::move(name)), play(std::move(play)), shapes(shapes) {
    // Uses the member because the parameter `name` has been moved from. The map keeps a bare
    // pointer, so a chapter must live as long as the map is used, and a second chapter of the same
    // name would replace the first.
    chapters()[this->name] = this;
}

const std::map<std::string, const TourChapter*>& TourChapter::all() { return chapters(); }

Tour::Tour(Platform platform, Camera camera)
    : Session(std::move(platform)), camera_(std::move(camera)) {}

void Tour::start(const std::string& level, const std::string& screen) {
    restart({level, screen}, [](Game& game) {
        addDeveloperScreens(game);
        // Without this, the game would follow the device's language only for some languages at its
        // first start. The tour needs all languages.
        game.texts.setLanguage(game.device.facts.language);
    });
    // The flag is copied only here. A change to the tour's own flag reaches the game at the next
    // `start`.
    game().data.isShowHelp = isShowHelp;
}

void Tour::startAtMap() {
    start({}, std::string(MENU_COMIX_MAP.name));
    waitForScreen();
}

void Tour::show(ScreenId screen) {
    game().observer.dispatchEvent(SHOW_MENU, screen);
    waitForScreen();
}

void Tour::waitForScreen() {
    // The switch may not have begun yet. Without this first wait, the second one would succeed at
    // once, with the old screen still shown.
    waitFor("the curtain closes", [&] { return app().menus.isSwitching(); });
    waitFor("the curtain opens", [&] { return !app().menus.isSwitching(); }, ms(30'000));
    // When a new player sees the map, it first scrolls by itself and ignores touches.
    const auto* map = dynamic_cast<MapMenu*>(app().menus.screen());
    if (map && map->isNewToPlayer()) wait(ms(3000));
}

BattlePlan Tour::planWithoutScript(const std::string& level) const {
    // This is a copy, so clearing `Elements` leaves the definitions as they are.
    BattlePlan plan = game().levelDefinitions.planOf(level);
    plan.rules.Elements.clear();
    return plan;
}

void Tour::enterBattle(BattlePlan plan) {
    game().nextBattle = std::make_shared<BattlePlan>(std::move(plan));
    show(MENU_COMIX_GAME);
    expect(app().battle() != nullptr, "a battle is shown");
}

void Tour::winRoad(int battles) {
    for (int number = 1; number <= battles; ++number)
        winLevel(game(), planLevel(game(), "level" + std::to_string(number)), 3);
    LevelsManager& levels = game().levels;
    levels.comicAfter.clear();
    for (const NodeRecord* record : levels.getLevelsByType()) {
        // The list gives read-only records, so each one is looked up again by its name to change
        // it.
        NodeRecord& place = *levels.getLevelData(record->name);
        place.isUnseen = false;
        place.shown.reset();
    }
}

void Tour::skipComic() {
    // False during a switch as well, so the loop below stops tapping as soon as the last page
    // starts to leave.
    const auto isShown = [&] {
        return !app().menus.isSwitching() && dynamic_cast<ComixMenu*>(app().menus.screen());
    };
    waitFor("a comic is shown", isShown);
    for (int taps = 0; isShown(); ++taps) {
        // Allows 20 taps, counted from 0 to 19. If the comic is still there after these, the tour
        // fails instead of tapping forever.
        expect(taps < 20, "the comic ends");
        tap(SCREEN_CENTRE);
    }
}

GameEngine& Tour::battle() const {
    expect(app().battle() != nullptr, "a battle is shown");
    return *app().battle();
}

Tower& Tour::openTowerMenu(std::size_t spot) {
    // `at` throws if there is no such spot.
    Tower& tower = *battle().towerArray().at(spot);
    tap(tower.mcTower->localToContent({0, -40}));
    wait(ms(600));
    return tower;
}

void Tour::chooseAtTower(std::size_t spot, const std::string& control) {
    openTowerMenu(spot);
    tap(control);
    tap(control);
    wait(ms(400));
}

void Tour::buyForMoney(const std::string& name) {
    tap(name);
    tap("buy now");
}

void Tour::closeWindows() {
    while (game().stage.find("buttons/close")) {
        pressBack();
        // Gives the window time to go. Otherwise the next search could find the same button and
        // press back once too often.
        wait(ms(900));
    }
}

void Tour::lookAt(const std::string& place) {
    // The cast to a reference throws `std::bad_cast` if the current screen isn't the map.
    auto& map = dynamic_cast<MapMenu&>(*app().menus.screen());
    map.ground.lookAt(game().levels.getLevelDataFile(place).position);
    wait(ms(2500));
}

void Tour::savePicture(const Stage& stage, const std::string& name) {
    // Counts even without a camera. The zero keeps names in order: the third picture becomes
    // "03-mine", the twelfth "12-mine".
    ++pictureCount_;
    const std::string zero = pictureCount_ < 10 ? "0" : "";
    if (camera_) camera_(stage, zero + std::to_string(pictureCount_) + "-" + name);
}

void Tour::film(const std::string& name, const Take& take) {
    std::optional<Film> film;
    if (platform().textures) film.emplace(game(), *platform().textures, take);
    for (int shot = 0; shot < take.shots; ++shot) {
        if (film) film->shoot();
        // The steps run even if no film can be made, so the game moves on equally far with and
        // without textures. Each shot comes before its steps, so the first one shows the game as
        // it was when called.
        for (int frame = 0; frame < take.framesApart; ++frame) step();
    }
    if (film) savePicture(film->sheet(), name);
}

void Tour::picture(const std::string& name, Duration settling) {
    const bool isAtRest = settling.count > 0;
    wait(settling);
    // Saves before it checks, so that the picture is there to look at if a check throws.
    savePicture(game().stage, name);
    if (isAtRest) checkControlsOnScreen(game().stage);
    checkTexts(name, isAtRest);
}

void Tour::pictureWithoutTextCheck(const std::string& name) {
    savePicture(game().stage, name);
    checkControlsOnScreen(game().stage);
}

void Tour::checkTexts(const std::string& picture, bool isAtRest) const {
    const Screen* screen = app().menus.screen();
    const bool isForPlayers =
        !dynamic_cast<const Gallery*>(screen) && !dynamic_cast<const Theatre*>(screen);
    const Stage& stage = game().stage;
    // The strict check is for resting screens that players see. The gallery, the theatre and
    // moving screens are checked only for missing characters.
    const std::vector<std::string> faults =
        isAtRest && isForPlayers ? textFaults(game(), stage) : missingCharacters(stage);
    std::string list;
    for (const std::string& fault : faults) list += "\n" + fault;
    expect(faults.empty(), "the texts of " + picture + " are sound" + list);
}

void Tour::checkControlsOnScreen(const Node& node) const {
    const auto* group = dynamic_cast<const Group*>(&node);
    // Leaves out the whole branch below a hidden, transparent or scrolling node, since the
    // recursion ends here.
    if (!node.isVisible || node.alpha <= 0 || (group && group->isScrolling)) return;
    const Rect box = node.contentBounds();
    const Rect screen = game().screen.visible();
    // A touchable area that covers the screen, give or take one unit, may reach beyond it.
    const bool isBackdrop = box.contains(screen.grown(-1));
    if (node.isTouchable() && !box.isEmpty() && !isBackdrop) {
        // One unit of tolerance: a control that sticks out by half a unit passes, one that sticks
        // out by five fails.
        expect(screen.grown(1).contains(box),
               "the control " + node.describe() + " lies on the screen");
    }
    if (!group) return;
    for (const Ref<Node>& child : group->children()) checkControlsOnScreen(*child);
}

}  // namespace ravel
