/*
 * Draws a battle on the map and then replays the wins that the player hasn't seen there yet. The
 * constructor draws what the save records as shown, and showStartAnimations() raises that record
 * star by star to the saved result, then changes the badge. Both go through addStar() and
 * addBadge(), so drawn and animated signs land in the same places. The last level leaves this path
 * early: it gets a colourless picture and a sign, and a tap plays a dialog.
 */
#include "screens/map/nodes/LevelNode.h"

#include "engine/Shape.h"
#include "model/map/MapDefinitions.h"
#include "screens/settings/RateMenu.h"
#include "services/Localization.h"
#include "services/events/MapEvents.h"
#include "services/outside/Phone.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

// Star 1 uses the first entry and star 3 the last, so star numbers must stay within 1 to 3.
constexpr std::array<Vec2, 3> STAR_POINTS{{{-12, -38}, {0, -41}, {13, -38}}};
constexpr Vec2 BADGE_POINT{0, -62};
constexpr Vec2 ENEMY_BANNER{-2, -64};
constexpr Vec2 OWN_BANNER{-2, -89};
/// Number of pictures in the animation of a banner.
constexpr int BANNER_PICTURES = 4;

}  // namespace

LevelNode::LevelNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), model_(add<Group>()) {
    const NodeRecord& record = saveData();
    const ShownWins allWins{record.progress, record.mod};
    // Without a record of shown wins, all wins count as seen. With 3 stars won and 1 shown, one
    // star is drawn here and showStartAnimations() adds stars 2 and 3.
    const ShownWins shown = record.shown.value_or(allWins);
    showState(shown.progress, shown.mod);
    if (record.progress > 0) showWays();
    // Wider than the banner, so that a thumb can hit it.
    listenToTaps({-48, -110, 48, 30});
    if (!isOpeningNow) return;
    scope.tweenFrom(model_, ms(1000), {.scale = 0.3F}, {.ease = Ease::outElastic});
}

bool LevelNode::isLastLevel() const {
    return levelData.name == game.levels.definitions.world().lastLevel;
}

void LevelNode::showState(int stars, int mod) {
    // Asks the save and not `stars`: after a first win that is still to be shown, the shield and
    // the player's banner are already there while `stars` is 0.
    const bool isWon = saveData().progress > 0;
    if (!isWon && !isLastLevel()) {
        const auto ring =
            game.effects.createAnimation(*model_, "anim/GoldRing", {0, 4}, {.scale = 1.5F});
        // Frames count from 1. The random start keeps the rings of several levels from moving in
        // step.
        ring->setFrame(game.random.integer(1, ring->numFrames()));
        scope.tweenFrom(ring, ms(300), {.alpha = 0}, {.delay = 500});
    }
    const char* basePicture = isWon ? "map/MapSwordSheild" : "map/MapSword";
    const auto base = model_->add<Image>(game.pictures.get(basePicture), 0.5F);
    if (isLastLevel()) {
        base->saturation = 0;
        // Returns before the banner, the badge and the stars, so `badge_` stays null for the last
        // level.
        return addEndOfRoad();
    }
    addBanner(isWon ? "own" : "foe", isWon ? OWN_BANNER : ENEMY_BANNER);
    if (mod > 0) badge_ = addBadge(mod);
    for (int star = 1; star <= stars; ++star) addStar(star);
}

void LevelNode::addBanner(std::string_view owner, Vec2 position) {
    const std::string name = "map/banner-" + std::string(owner) + "-";
    const auto banner = model_->addAt<Image>(position, game.pictures.get(name + "1"));
    // The index counts from 0, the pictures from 1. Picture 1 stands until the first timer step,
    // which already moves on: a start of 3 becomes (3 + 1) % 4 = 0 and shows picture 1.
    const int start = game.random.integer(0, BANNER_PICTURES - 1);
    scope.every(ticks(4), [this, banner, name, index = start]() mutable {
        index = (index + 1) % BANNER_PICTURES;
        banner->setPicture(game.pictures.get(name + std::to_string(index + 1)));
    });
}

Ref<Image> LevelNode::addStar(int star) {
    const auto image = model_->addAt<Image>(STAR_POINTS[star - 1], game.pictures.get("map/star"));
    image->name = "star " + std::to_string(star);
    return image;
}

Ref<Image> LevelNode::addBadge(int mod) {
    // Every mode other than 1 gets the skull, so showState() must not ask for a badge when the
    // mode is 0.
    const char* picture = mod == 1 ? "map/badge-fist" : "map/badge-skull";
    return model_->addAt<Image>(BADGE_POINT, game.pictures.get(picture));
}

void LevelNode::addEndOfRoad() {
    const auto sign = model_->addAt<Group>({0, -120});
    // The text is made first because the plate takes its size from it, but it is inserted after
    // the plate so that it lies on top.
    const auto words = std::make_shared<Text>(game.texts.getText("coming_soon"),
                                              game.texts.brown(22, Face::Title).colored(BLACK));
    const auto plate = sign->add<Shape>(words->bounds().size() + Vec2{20, 20}, WHITE, 20.F);
    plate->strokeWidth = 3;
    sign->insert(words);
    // This runs inside the constructor, so a listener must be registered before the node is built.
    game.observer.dispatchEvent(NO_MORE_LEVELS);
}

void LevelNode::showMenu() {
    if (!isLastLevel()) return MapNode::showMenu();
    // A tap during the dialog does nothing. Once the dialog has ended, the next tap starts it
    // again.
    if (!goodbye_.isActive()) goodbye_ = scope.start(sayGoodbye());
}

Task LevelNode::sayGoodbye() {
    // The octopus is mirrored to face the other speaker.
    const Story story{
        {.text = "story_last_level_1", .anim = "HelpHeroShocked"},
        {.text = "story_last_level_2", .anim = "BossOctopus", .isLeft = false, .scale = -1},
        {.text = "story_last_level_3", .anim = "HelpHeroShocked"},
        {.text = "story_last_level_4", .anim = "BossOctopus", .isLeft = false, .scale = -1}};
    co_await playStory(story);
    RateMenu::check(game, [&game = game] { game.phone.openURL(game.settings.donationPage); });
}

Task LevelNode::showStartAnimations() {
    const NodeRecord& record = saveData();
    // A reference into the save, so each step below changes the stored record. `shown` must hold a
    // value by now.
    ShownWins& shown = *saveData().shown;
    if (shown.progress == 0) co_await playStory(levelData.WIN_STORY);
    while (shown.progress < record.progress) {
        // The record goes up before the star appears and before the wait, so a star isn't replayed
        // if the task stops in between. From 1 shown to 3 won: star 2, 15 ticks, star 3, no
        // further wait.
        ++shown.progress;
        const int star = shown.progress;
        popUp(addStar(star), "ui_win_star" + std::to_string(star));
        const bool isLastStar = star == record.progress;
        if (!isLastStar) co_await ticks(15);
    }
    if (record.mod <= shown.mod) co_return;
    shown.mod = record.mod;
    // Null when no badge was drawn before. The local copy is needed because `badge_` points to the
    // new badge long before the old one has faded.
    if (const Ref<Node> oldBadge = badge_) {
        scope.tween(oldBadge, ms(200), {.alpha = 0.1F}).then([oldBadge] {
            oldBadge->removeSelf();
        });
    }
    badge_ = addBadge(record.mod);
    popUp(badge_, "ui_win_exp");
}

void LevelNode::popUp(const Ref<Node>& sign, const std::string& sound) {
    scope.tweenFrom(sign, ms(1000), {.scale = 0.1F}, {.ease = Ease::outElastic});
    // A closed StarLock listens to this event, so its counter rises while the star pops up.
    game.observer.dispatchEvent(ADD_STAR);
    game.sounds.playSound(sound);
}

}  // namespace ravel
