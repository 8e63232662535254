#include "ui/HeroStrip.h"

#include "model/heroes/HeroDataManager.h"
#include "services/sound/SoundManager.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float ICONS_Y = 70;
constexpr float STEP = 120;
constexpr float LEFT = 80;
constexpr Vec2 FRAME{118, 128};

}  // namespace

HeroStrip::HeroStrip(Game& game, float free) : Scoped(game.screenScope), game_(game) {
    const Picture& board = game.pictures.get("rail");
    const auto rail = addAt<Panel>({0, board.frame.height() / 2}, board, Vec2{});
    strip_ = addAt<Scroller>({(LEFT - free) / 2, ICONS_Y}, game, Vec2{}, Axis::X);
    followScreen(game, *this, [this, free, rail = rail.get()] {
        const ScreenGeometry& screen = game_.screen;
        rail->size.x = screen.GWS;
        strip_->setSize({screen.GWS - 2 * screen.SAFE_X - LEFT - free, 140});
    });
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) addIcon(hero);
    scope.tweenFrom(strip_, ms(1000), {.x = strip_->x + 160}, {.ease = Ease::outBack});
}

void HeroStrip::addIcon(const std::string& name) {
    const auto icon = strip_->content->addAt<Image>(
        {length_ + STEP / 2, ICONS_Y}, game_.pictures.get("mapMenu/heroRoom/heroBacks/" + name));
    icon->name = name;
    icon->onTap([this, name] { tapped.emit(name); });
    length_ += STEP;
    strip_->setLength(length_);
}

Ref<Panel> HeroStrip::addFrame(const std::string& hero) {
    return strip_->content->addAt<Panel>(strip_->content->find(hero)->position(),
                                         game_.pictures.get("mapMenu/heroRoom/SelectIcon"), FRAME);
}

void HeroStrip::select(const std::string& hero) {
    for (const std::string& name : game_.heroDefinitions.HERO_NAMES)
        strip_->content->find(name)->saturation = game_.heroes.isMyHero(name) ? 1 : 0;
    if (mark_) mark_->removeSelf();
    mark_ = addFrame(hero);
    strip_->glideTo(mark_->x);
}

void HeroStrip::blink(const std::string& hero) {
    const Ref<Panel> frame = addFrame(hero);
    frame->alpha = 0;
    frame->setScale(1.3F);
    scope.tween(frame, ms(500), {.scale = 1, .alpha = 1},
                {.ease = Ease::outBack, .runs = Motion::FOR_EVER, .isPingPong = true});
    blinking_.push_back(frame);
}

void HeroStrip::stopBlinking() {
    for (const Ref<Node>& frame : std::exchange(blinking_, {})) frame->removeSelf();
}

}  // namespace ravel
