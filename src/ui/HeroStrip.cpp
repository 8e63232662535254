/*
 * Shows the heroes' portraits in a row that scrolls sideways, slides in when created and is laid
 * out again when the screen changes. Portraits are found by the name that `addIcon` gives them, so
 * selecting, blinking and scrolling need a name that was added before. Touches are only reported
 * through the two signals: the selection frame stays where it is until the owner calls `select`.
 */
#include "ui/HeroStrip.h"

#include "model/heroes/HeroDataManager.h"
#include "services/sound/SoundManager.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float ICONS_Y = 70;
constexpr float STEP = 120;
constexpr float LEFT_MARGIN = 90;
constexpr Vec2 FRAME{118, 128};

}  // namespace

HeroStrip::HeroStrip(Game& game, float rightMargin)
    : Scoped(game.screenScope), game_(game), rightMargin_(rightMargin) {
    const Picture& board = game.pictures.get("rail");
    rail_ = addAt<Panel>({0, board.frame.height() / 2}, board, Vec2{});
    row_ = addAt<Group>({0, ICONS_Y});
    strip_ = row_->add<Scroller>(game, Vec2{}, Axis::X);
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES) addIcon(hero);
    followScreen(game, *this, [this] { layOut(); });
    scope.every(frames(1), [this] { fadeEnds(); });
    scope.tweenFrom(row_, ms(1000), {.x = 160}, {.ease = Ease::outBack});
}

void HeroStrip::layOut() {
    // The strip is placed by its middle, so unequal margins shift it by half their difference.
    // With a width of 1000 and a right margin of 150, it is 760 wide around -30 and reaches from
    // -410 to 350, which leaves 90 and 150 free.
    const float width = game_.screen.GWS - 2 * game_.screen.SAFE_X;
    rail_->size.x = game_.screen.GWS;
    strip_->x = (LEFT_MARGIN - rightMargin_) / 2;
    strip_->setSize({width - LEFT_MARGIN - rightMargin_, 140});
}

void HeroStrip::fadeEnds() {
    const float left = strip_->offset(), right = left + strip_->window.width();
    const auto fade = [left, right](Node& part) {
        const Rect box = part.bounds();
        // Negative for a portrait completely outside, hence the limit of 0 below. A portrait from
        // 950 to 1050 with the window ending at 1000 gets an alpha of 0.5.
        const float seen = std::min(box.right, right) - std::max(box.left, left);
        part.alpha = std::max(0.F, seen / box.width());
    };
    for (const Ref<Node>& icon : icons_) fade(*icon);
    // Blinking frames are left out, because their tween sets their alpha.
    if (selectionFrame_) fade(*selectionFrame_);
}

void HeroStrip::addIcon(const std::string& name) {
    const std::string portrait = "mapMenu/heroRoom/heroBacks/";
    // `length_` is the right end of the row so far: the first portrait is centred at 60, the
    // second at 180.
    const auto icon = strip_->content->addAt<Image>(
        {length_ + STEP / 2, ICONS_Y},
        game_.pictures.get(portrait + (game_.pictures.has(portrait + name) ? name : "Hero1")));
    icon->name = name;
    icon->onTouch([this, name](const Touch& touch) {
        if (touch.isBegan()) pressed.emit(name);
        return false;
    });
    icon->onTap([this, name] { tapped.emit(name); });
    icons_.push_back(icon);
    length_ += STEP;
    strip_->setLength(length_);
    layOut();
}

Ref<Panel> HeroStrip::addFrame(const std::string& hero) {
    return strip_->content->addAt<Panel>(strip_->content->find(hero)->position(),
                                         game_.pictures.get("mapMenu/heroRoom/SelectIcon"), FRAME);
}

void HeroStrip::fadeStrangers() {
    // Goes through the defined heroes only, so other icons added by `addIcon` keep their colours.
    for (const std::string& name : game_.heroDefinitions.HERO_NAMES)
        strip_->content->find(name)->saturation = game_.heroes.isMyHero(name) ? 1 : 0.5F;
}

void HeroStrip::select(const std::string& hero) {
    if (selectionFrame_) selectionFrame_->removeSelf();
    selectionFrame_ = addFrame(hero);
    reveal(hero);
}

void HeroStrip::reveal(const std::string& hero) {
    strip_->reveal(strip_->content->find(hero)->x, STEP);
}

Rect HeroStrip::show(const std::string& hero) {
    const Ref<Node> icon = strip_->content->find(hero);
    // The hand may begin to point at this hero because a finger has just selected another one.
    const bool mayScroll = !strip_->isHeld();
    // `fadeEnds` sets this alpha in every frame, so a value below 1 means that part of the
    // portrait is outside the window.
    if (icon->alpha < 1 && mayScroll) reveal(hero);
    return icon->contentBounds();
}

void HeroStrip::blink(const std::string& hero) {
    const Ref<Panel> frame = addFrame(hero);
    frame->alpha = 0;
    frame->setScale(1.3F);
    scope.tween(frame, ms(500), {.scale = 1, .alpha = 1},
                {.ease = Ease::outBack, .runs = Motion::FOR_EVER, .isPingPong = true});
    // Frames are collected, so several heroes can blink together until `stopBlinking` removes
    // them.
    blinking_.push_back(frame);
}

void HeroStrip::stopBlinking() {
    for (const Ref<Node>& frame : blinking_) frame->removeSelf();
    blinking_.clear();
}

}  // namespace ravel
