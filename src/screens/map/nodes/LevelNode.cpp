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

constexpr std::array<Vec2, 3> STAR_POINTS{{{-12, -38}, {0, -41}, {13, -38}}};
constexpr Vec2 BADGE_POINT{0, -62};
constexpr Vec2 ENEMY_BANNER{-2, -64};
constexpr Vec2 OWN_BANNER{-2, -89};
/// A banner flutters through 4 pictures.
constexpr int BANNER_PICTURES = 4;

}  // namespace

LevelNode::LevelNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing), look_(add<Group>()) {
    const NodeRecord& record = saveData();
    const auto shown = record.shown.value_or(ShownWins{record.progress, record.mod});
    showState(shown.progress, shown.mod);
    if (record.progress > 0) showWays();
    // Wider than the banner, so that a thumb finds it.
    listenToTaps({-48, -110, 48, 30});
    if (!isNew) return;
    scope.tweenFrom(look_, ms(1000), {.scale = 0.3F}, {.ease = Ease::outElastic});
}

bool LevelNode::isLastLevel() const {
    return levelData.name == game.levels.definitions.world().lastLevel;
}

void LevelNode::showState(int stars, int mod) {
    const bool isWon = saveData().progress > 0;
    if (!isWon && !isLastLevel()) {
        const auto ring =
            game.effects.createAnimation(*look_, "anim/GoldRing", {0, 4}, {.scale = 1.5F});
        ring->setFrame(game.random.integer(1, ring->numFrames()));
        scope.tweenFrom(ring, ms(300), {.alpha = 0}, {.delay = 500});
    }
    const auto base =
        look_->add<Image>(game.pictures.get(isWon ? "map/MapSwordSheild" : "map/MapSword"), 0.5F);
    if (isLastLevel()) {
        base->saturation = 0;
        return addEndOfRoad();
    }
    addBanner(isWon ? "own" : "foe", isWon ? OWN_BANNER : ENEMY_BANNER);
    if (mod > 0) badge_ = addBadge(mod);
    for (int star = 1; star <= stars; ++star) addStar(star);
}

void LevelNode::addBanner(std::string_view owner, Vec2 place) {
    const std::string name = "map/banner-" + std::string(owner) + "-";
    const auto banner = look_->addAt<Image>(place, game.pictures.get(name + "1"));
    const int first = game.random.integer(0, BANNER_PICTURES - 1);
    scope.every(ticks(4), [this, banner, name, shown = first]() mutable {
        shown = (shown + 1) % BANNER_PICTURES;
        banner->setPicture(game.pictures.get(name + std::to_string(shown + 1)));
    });
}

Ref<Image> LevelNode::addStar(int star) {
    const auto image = look_->addAt<Image>(STAR_POINTS[star - 1], game.pictures.get("map/star"));
    image->name = "star " + std::to_string(star);
    return image;
}

Ref<Image> LevelNode::addBadge(int mod) {
    return look_->addAt<Image>(BADGE_POINT,
                               game.pictures.get(mod == 1 ? "map/badge-fist" : "map/badge-skull"));
}

void LevelNode::addEndOfRoad() {
    const auto sign = look_->addAt<Group>({0, -120});
    const auto words = std::make_shared<Text>(game.texts.getText("coming_soon"),
                                              game.texts.brown(22, Face::Title).colored(BLACK));
    const auto plate = sign->add<Shape>(words->bounds().size() + Vec2{20, 20}, WHITE, 20.F);
    plate->strokeWidth = 3;
    sign->insert(words);
    game.observer.dispatchEvent(NO_MORE_LEVELS);
}

void LevelNode::showMenu() {
    if (!isLastLevel()) return MapNode::showMenu();
    if (!saying_.isActive()) saying_ = scope.start(sayGoodbye());
}

Task LevelNode::sayGoodbye() {
    // Mirrored, the octopus faces the other speaker.
    const Story story{
        {.text = "story_last_level_1", .anim = "HelpHeroShocked"},
        {.text = "story_last_level_2", .anim = "BossOctopus", .isLeft = false, .scale = -1},
        {.text = "story_last_level_3", .anim = "HelpHeroShocked"},
        {.text = "story_last_level_4", .anim = "BossOctopus", .isLeft = false, .scale = -1}};
    co_await tell(story);
    RateMenu::check(game, [&game = game] { game.phone.openURL(game.settings.donationPage); });
}

Task LevelNode::showStartAnimations() {
    const NodeRecord& record = saveData();
    ShownWins& shown = *saveData().shown;
    if (shown.progress == 0) co_await tell(levelData.WIN_STORY);
    while (shown.progress < record.progress) {
        const int star = ++shown.progress;
        popUp(addStar(star), "ui_win_star" + std::to_string(star));
        if (star < record.progress) co_await ticks(15);
    }
    if (record.mod > shown.mod) {
        shown.mod = record.mod;
        if (badge_) {
            scope.tween(badge_, ms(200), {.alpha = 0.1F}).then([old = badge_] {
                old->removeSelf();
            });
        }
        badge_ = addBadge(record.mod);
        popUp(badge_, "ui_win_exp");
    }
}

void LevelNode::popUp(const Ref<Node>& sign, const std::string& sound) {
    scope.tweenFrom(sign, ms(1000), {.scale = 0.1F}, {.ease = Ease::outElastic});
    game.observer.dispatchEvent(ADD_STAR);
    game.sounds.playSound(sound);
}

}  // namespace ravel
