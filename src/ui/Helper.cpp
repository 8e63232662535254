#include "ui/Helper.h"

#include "services/Localization.h"
#include "ui/Attention.h"
#include "ui/Edges.h"
#include "ui/LargeFigure.h"
#include "ui/SmallHelpManager.h"
#include "ui/Window.h"

namespace ravel {
namespace {

/// Every player gets this time to read a text.
constexpr Duration READING = ms(1000);
constexpr Duration FADE = ms(300);

/// Data that all lessons of a game share.
struct Lessons {
    struct Clear {
        std::weak_ptr<std::vector<LiveRect>> spots;
        std::weak_ptr<Group> layer;  ///< the layer of the helper who avoids these areas
    };
    std::vector<Clear> kept;
};

/// Position of texts that aren't about any object on the field or map.
constexpr Vec2 WORDS{GW / 2, GH - 120};
/// Free space around everything that the text must not cover.
constexpr float GAP = 8;
/// Area of the prompt "Tap to go on", below the text.
constexpr Rect PROMPT = Rect::around({GW / 2, GH - 44}, {260, 34});

Task pulse(Scope& scope, Ref<Node> node) {
    while (true) {
        co_await scope.tween(node, ms(300), {.alpha = 0.6F}, {.delay = 200});
        co_await scope.tween(node, ms(300), {.alpha = 1}, {.delay = 200});
    }
}

/// Adds the areas of all controls and texts in the group, except those in `own`.
void collectControls(const Group& group, const Node& own, std::vector<Rect>& boxes) {
    for (const Ref<Node>& node : group.children()) {
        if (node.get() == &own || !node->isVisible || node->alpha <= 0) continue;
        const bool isControl = node->isControl && node->isTouchable();
        if (isControl || dynamic_cast<const Text*>(node.get()))
            boxes.push_back(node->contentBounds());
        if (const auto* inner = dynamic_cast<const Group*>(node.get()))
            collectControls(*inner, own, boxes);
    }
}

/// Adds the areas of everything visible in a room or window, except `own`. Controls are added
/// twice, to give them more weight. Pictures larger than a portrait are treated as background; only
/// their children count.
void collectVisible(const Group& group, const Node& own, std::vector<Rect>& boxes) {
    constexpr Vec2 LARGEST{340, 270};
    for (const Ref<Node>& node : group.children()) {
        if (node.get() == &own || !node->isVisible || node->alpha <= 0) continue;
        const Rect box = node->contentBounds();
        const bool isSmall = box.width() <= LARGEST.x && box.height() <= LARGEST.y;
        if (isSmall || dynamic_cast<const Text*>(node.get())) {
            boxes.insert(boxes.end(), node->isControl ? 2 : 1, box);
        } else if (const auto* inner = dynamic_cast<const Group*>(node.get())) {
            collectVisible(*inner, own, boxes);
        }
    }
}

/// The screen, room or window that contains the layer.
const Group& screenOf(const Group& layer, const Stage& stage) {
    const Group* group = &layer;
    while (group->parent() && group->parent() != &stage) group = group->parent();
    return *group;
}

/// Tries positions in a grid and returns the one with the lowest cost. `place` wins if no other is
/// better.
template <class Cost>
Vec2 placeWithLowestCost(const Rect& room, Vec2 size, float step, Vec2 place, const Cost& costOf) {
    float least = costOf(place);
    for (float x = room.left + size.x / 2; x <= room.right - size.x / 2; x += step) {
        for (float y = room.top + size.y / 2; y <= room.bottom - size.y / 2; y += step) {
            const float cost = costOf({x, y});
            if (cost >= least) continue;
            least = cost;
            place = {x, y};
        }
    }
    return place;
}

}  // namespace

LiveRect liveRectOf(Ref<Node> node) {
    return [node = std::move(node)] { return node->contentBounds(); };
}

Helper::Helper(Game& game, Scope& parent, Group& layer)
    : game_(game), scope_(parent), layer_(scope_.own(layer.add<Group>())), speaking_(scope_) {
    layer_->setClock(scope_.clockOf(ticks(1)));
    // Checked repeatedly, because the target of the hand may move.
    scope_.every(frames(10), [this] { stepAside(); });
    scope_.every(frames(1), [this] { showTextAtRest(); });
    followScreen(game, *layer_, [this] { layOut(); });
}

void Helper::showKnight(const StoryLine& speaker) {
    if (knight_) knight_->removeSelf();
    layer_->toFront();
    const auto knight = addLargeFigure(game_, *layer_, speaker.anim);
    knight->name = "helper";
    knight->setSequence(speaker.move);
    knight->play();
    knightSize_ = knight->bounds().size();
    knight->xScale *= speaker.isLeft ? speaker.scale : -speaker.scale;
    knight->yScale *= std::abs(speaker.scale);
    knight_ = knight;
    stand(speaker.isLeft);
    holdLesson();
    rise();
    stepAside();
}

bool Helper::isInRoomOrWindow() const { return isInRoom || !windowsAround().empty(); }

std::vector<Window*> Helper::windowsAround() const {
    std::vector<Window*> windows;
    for (Group* group = layer_->parent(); group; group = group->parent()) {
        if (auto* window = dynamic_cast<Window*>(group)) windows.push_back(window);
    }
    return windows;
}

/// x position of the helper at the left side, if nothing is in his way.
float Helper::leftmost() const {
    /// Larger figures are partly outside the screen; all others are completely visible, even on
    /// narrow screens.
    constexpr float MOST = 150;
    const float left = game_.screen.left();
    const float edge = isInRoomOrWindow() ? left + game_.screen.SAFE_X : 0;
    const float half = knightSize_.x / 2;
    const float free = corner > 0 ? corner + half : std::min(half, MOST);
    return std::max(edge + half / 2 + 50, left + free);
}

void Helper::stand(bool isLeft) { knight_->x = isLeft ? leftmost() : GW - leftmost(); }

/// After a change of the screen's size, places the helper and his text again, one frame later than
/// all other objects.
void Helper::layOut() {
    if (!knight_ && !text_) return;
    scope_.after(frames(0), [this] {
        if (knight_) {
            knight_->stopTweens();
            knight_->y = ground;
            stand(knight_->x < GW / 2);
        }
        textPlace_.reset();
        stepAside();
    });
}

/// Lets the helper rise from below the screen.
void Helper::rise() {
    knight_->stopTweens();
    knight_->y = ground;
    scope_.tweenFrom(knight_, ms(500), {.y = GH + knightSize_.y});
}

Rect Helper::knightAt(float x) const {
    return Rect::around({x, ground - knightSize_.y / 2}, knightSize_);
}

Ref<Node> Helper::showText(const std::string& text) {
    hideText();
    const auto box = layer_->addAt<Group>(WORDS);
    box->name = "help";
    // There is less free space in a room than on a field.
    const float width = isInRoomOrWindow() ? 280 : 440;
    const auto words = box->add<Text>(text, game_.texts.light(25).wrapped(width).evened());
    addPlate(*box, Rect::around({}, words->localBounds().size() + Vec2{36, 30}), 10);
    text_ = box;
    isTextWaiting_ = isViewMoving != nullptr;
    box->alpha = 0;
    if (!isTextWaiting_) scope_.tween(box, FADE, {.alpha = 1});
    holdLesson();
    textPlace_.reset();
    stepAside();
    return box;
}

void Helper::showTextAtRest() {
    /// Distance per frame. Units on the field are slower, the buttons of an opening menu aren't.
    constexpr float SLOW = 6;
    const Spots pointedAt = pointedAt_.lock();
    const Vec2 target = pointedAt ? pointedAt->front()().centre() : Vec2{};
    const bool isTargetMoving = dist2(target, targetBefore_) > SLOW * SLOW;
    targetBefore_ = target;
    if (!isTextWaiting_ || isTargetMoving || isViewMoving()) return;
    isTextWaiting_ = false;
    textPlace_.reset();
    stepAside();
    scope_.tween(text_, FADE, {.alpha = 1});
}

/// While the helper or his text is visible, a lesson counts as running, so nothing else opens by
/// itself.
void Helper::holdLesson() {
    speaking_.clear();
    if (!knight_ && !text_) return;
    speaking_.keep(keepAttention(game_));
    // On a wide screen the helper may stand beside the room. A tap on him must not close the room.
    for (Window* room : windowsAround()) speaking_.keep(room->restBeside());
}

void Helper::stepAside() {
    if (isViewMoving && isViewMoving()) return;
    constexpr float FINGERTIP = 60;
    std::vector<Lessons::Clear>& kept = game_.shared<Lessons>().kept;
    std::erase_if(kept, [](const Lessons::Clear& clear) {
        return clear.spots.expired() || clear.layer.expired();
    });
    const Group& screen = screenOf(*layer_, game_.stage);
    std::vector<Rect> taken;
    for (const Lessons::Clear& clear : kept) {
        if (&screenOf(*clear.layer.lock(), game_.stage) != &screen) continue;
        for (const LiveRect& spot : *clear.spots.lock()) {
            const Rect box = spot();
            const Rect shown = box.united(Rect::around(box.centre(), {FINGERTIP, FINGERTIP}));
            taken.push_back(layer_->contentTransform().inverse() * shown.grown(GAP));
        }
    }
    if (knight_) moveKnight(taken);
    if (text_) moveText(taken);
    if (prompt_ && !prompt_->isRemoved()) movePrompt();
}

/// Moves the helper only if he covers something.
void Helper::moveKnight(const std::vector<Rect>& taken) {
    constexpr float STEP = 40;
    const float left = leftmost(), before = knight_->x;
    std::vector<float> places{before, GW - before};
    // Close to the edge of the screen, there may be just enough space beside the room's content.
    const float wall = game_.screen.left() + knightSize_.x / 2;
    if (isInRoomOrWindow()) places.insert(places.end(), {wall, GW - wall});
    for (float x = left; x <= GW - left; x += STEP) places.push_back(x);
    const float best = *std::ranges::min_element(
        places, {}, [&](float x) { return hiddenArea(knightAt(x), taken); });
    if (best == before) return;
    if ((best < GW / 2) != (before < GW / 2)) knight_->xScale *= -1;
    knight_->x = best;
    rise();
}

/// The part of the helper that the text must not cover. For very wide figures this is only their
/// middle, because there is no space beside them on narrow screens.
Rect Helper::body() const {
    constexpr float WIDEST = 600;
    const Rect all = knightAt(knight_->x);
    return Rect::around(all.centre(), {std::min(all.width(), WIDEST), all.height()});
}

std::vector<Rect> Helper::othersOnScreen() const {
    std::vector<Rect> others = inUse ? inUse() : std::vector<Rect>{};
    const Group& screen = screenOf(*layer_, game_.stage);
    if (isInRoomOrWindow()) {
        collectVisible(screen, *layer_, others);
    } else if (!pointedAt_.expired()) {
        collectControls(screen, *layer_, others);
    }
    const Affine toLayer = layer_->contentTransform().inverse();
    for (Rect& other : others) other = toLayer * other;
    return others;
}

/// Moves the text only if it now covers more than when it was placed, or if its target has moved
/// away.
void Helper::moveText(std::vector<Rect> taken) {
    constexpr float STEP = 20, MARGIN = 10, TARGET_MAY_MOVE = 80;
    /// How many units farther from its target the text may be placed to avoid covering one square
    /// unit of other things.
    constexpr float WORTH = 0.05F;
    constexpr float SLIGHT = 400;
    const Affine toLayer = layer_->contentTransform().inverse();
    const Spots pointedAt = pointedAt_.lock();
    taken.push_back(PROMPT);
    Vec2 target = WORDS;
    if (knight_) {
        taken.push_back(body());
        if (isInRoomOrWindow()) target = {body().centre().x, body().top};
    }
    if (pointedAt) {
        const Vec2 place = pointedAt->front()().centre();
        if (game_.screen.visible().contains(place)) target = toLayer * place;
    }
    const Vec2 size = text_->localBounds().size();
    const std::vector<Rect> others = othersOnScreen();
    if (textPlace_ &&
        (!pointedAt || dist2(target, textTarget_) < TARGET_MAY_MOVE * TARGET_MAY_MOVE)) {
        const Rect box = Rect::around(*textPlace_, size);
        const float hidden = hiddenArea(box, others);
        // Objects that only pass by are ignored: they must be there in two checks.
        const bool hidesMore = std::min(hidden, hidden_) > accepted_ + SLIGHT;
        hidden_ = hidden;
        // The gap may become smaller, so that the text doesn't move for a button that only swings.
        if (!hidesMore && hiddenArea(box.grown(-GAP), taken) == 0) return;
    }

    const auto cost = [&](Vec2 place) {
        const Rect box = Rect::around(place, size);
        return (place - target).length() + hiddenArea(box, taken) + WORTH * hiddenArea(box, others);
    };
    const Rect screen = (toLayer * game_.screen.visible()).grown(-MARGIN - game_.screen.SAFE_X);
    const Vec2 first = textPlace_.value_or(target + Rect::around(target, size).shiftInto(screen));
    const Vec2 best = placeWithLowestCost(screen, size, STEP, first, cost);
    textTarget_ = target;
    hidden_ = accepted_ = hiddenArea(Rect::around(best, size), others);
    if (best == textPlace_) return;
    const bool isSeen = textPlace_ && text_->alpha > 0.3F;
    textPlace_ = best;
    if (!isSeen) return text_->setPosition(best);
    scope_.tween(text_, ms(200), {.x = best.x, .y = best.y}, {.ease = Ease::outQuad});
}

Task Helper::showPromptOnceRead(Scope& scope) {
    co_await until([this] { return !isTextWaiting_; }, frames(1));
    co_await READING;
    prompt_ = scope.own(layer_->addAt<Group>(PROMPT.centre()));
    prompt_->name = "help";
    const auto text =
        prompt_->add<Text>(game_.texts.getText("tapToContinue"), game_.texts.light(24).fitted(600));
    addPlate(*prompt_, Rect::around({}, {text->localBounds().width() + 30, PROMPT.height()}), 8);
    scope.tweenFrom(prompt_, ms(500), {.alpha = 0});
    scope.start(pulse(scope, text));
    movePrompt();
}

/// Places the prompt as close to its normal position as possible without covering the helper, his
/// text or a control.
void Helper::movePrompt() {
    constexpr float STEP = 10, ASIDE = 300, HIGHEST = 220, FROM_HELPER = 12;
    std::vector<Rect> taken;
    collectControls(screenOf(*layer_, game_.stage), *layer_, taken);
    const Affine toLayer = layer_->contentTransform().inverse();
    for (Rect& box : taken) box = toLayer * box;
    if (knight_) taken.push_back(body().grown(FROM_HELPER));
    if (textPlace_) taken.push_back(Rect::around(*textPlace_, text_->localBounds().size()));
    const Vec2 size = prompt_->localBounds().size();
    const Vec2 home = PROMPT.centre();
    Rect room = Rect::around(home, size + Vec2{2 * ASIDE, 0});
    room.top -= HIGHEST;
    prompt_->setPosition(placeWithLowestCost(room, size, STEP, home, [&](Vec2 place) {
        return (place - home).length() + hiddenArea(Rect::around(place, size), taken);
    }));
}

void Helper::hideText() {
    const Ref<Group> text = text_;
    if (!text) return;
    text_ = nullptr;
    textPlace_.reset();
    isTextWaiting_ = false;
    // Ends the lesson's hold on the player's attention, unless the helper is still there.
    holdLesson();
    text->name.clear();
    text->stopTweens();
    scope_.tween(text, FADE, {.alpha = 0}).then([text] { text->removeSelf(); });
}

void Helper::hideKnight() {
    hideText();
    if (knight_) knight_->removeSelf();
    knight_ = nullptr;
    holdLesson();
}

Token Helper::keepShown(Ref<Node> node) {
    layer_->toFront();
    return {node.get(), [node](void*) { node->removeSelf(); }};
}

Helper::Spots Helper::keep(std::vector<LiveRect> spots) {
    Spots kept = std::make_shared<std::vector<LiveRect>>(std::move(spots));
    game_.shared<Lessons>().kept.push_back({kept, layer_});
    return kept;
}

Token Helper::keepClear(std::vector<LiveRect> spots) {
    Token kept = keep(std::move(spots));
    stepAside();
    return kept;
}

Token Helper::pointAt(std::vector<LiveRect> spots) {
    Spots kept = keep(std::move(spots));
    pointedAt_ = kept;
    stepAside();
    return kept;
}

}  // namespace ravel
