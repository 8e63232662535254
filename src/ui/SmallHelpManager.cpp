#include "ui/SmallHelpManager.h"

#include "engine/Device.h"
#include "engine/Shape.h"
#include "model/Game.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"

namespace ravel {
namespace {

constexpr Duration FOLDING = ticks(10);
constexpr Duration READING = ms(2500);
/// The smallest scale of a bubble. A smaller text would be unreadable.
constexpr float LEAST_SCALE = 0.7F;
/// Distance between a bubble and the edge of the screen.
constexpr float MARGIN = 8;

Rect roomOn(const Game& game) { return game.screen.visible().grown(-MARGIN); }

Ref<Text> createRemark(const std::string& text, const TextStyle& style) {
    auto words = std::make_shared<Text>(text, style.evened());
    words->name = "remark";
    return words;
}

}  // namespace

void addPlate(Group& group, Rect box, float cornerRadius) {
    const auto plate =
        group.addAt<Shape>(box.centre(), box.size(), INK_COLOR.withAlpha(0.92F), cornerRadius);
    plate->stroke = Color::hex(0xe0b060);
    plate->strokeWidth = 2;
    plate->toBack();
}

float hiddenArea(const Rect& bubble, const std::vector<Rect>& others) {
    float area = 0;
    for (const Rect& other : others) {
        const Vec2 hidden = bubble.intersected(other).size();
        area += hidden.x * hidden.y;
    }
    return area;
}

Vec2 freePlace(const Rect& wanted, const Rect& room, const std::vector<Rect>& taken) {
    const Vec2 first = wanted.centre() + wanted.shiftInto(room);
    const auto hiddenAt = [&](Vec2 place) {
        // Rounded down, because a rounding error can make boxes overlap that only touch.
        return std::floor(hiddenArea(Rect::around(place, wanted.size()), taken));
    };
    if (hiddenAt(first) == 0) return first;
    const Vec2 half = wanted.size() / 2 + Vec2{2, 2};
    std::vector<float> xCandidates{first.x}, yCandidates{first.y};
    for (const Rect& box : taken) {
        xCandidates.insert(xCandidates.end(), {box.left - half.x, box.right + half.x});
        yCandidates.insert(yCandidates.end(), {box.top - half.y, box.bottom + half.y});
    }
    std::vector<Vec2> candidates;
    for (const float x : xCandidates) {
        for (const float y : yCandidates)
            candidates.push_back(Vec2{x, y} + Rect::around({x, y}, wanted.size()).shiftInto(room));
    }
    const auto cost = [&](Vec2 place) { return std::pair(hiddenAt(place), dist2(place, first)); };
    return *std::ranges::min_element(candidates, {}, cost);
}

SmallHelpManager::SmallHelpManager(Game& game, Scope& scope, Ref<Group> layer)
    : game_(game), scope_(scope), layer_(std::move(layer)) {}

Ref<Node> SmallHelpManager::wordsOf(const std::string& text, float width) const {
    if (game_.texts.characterCount(text) < 16) width = 0;
    return createRemark(text, game_.texts.light(22).wrapped(width));
}

Ref<Group> SmallHelpManager::addBubble(const Ref<Node>& content) {
    const auto bubble = scope_.own(layer_->add<Group>());
    bubble->name = "help";
    bubble->insert(content);
    content->setPosition(content->position() - content->bounds().centre());
    return bubble;
}

void SmallHelpManager::put(Node& bubble, const Place& place) const {
    bubble.setPosition(layer_->contentToLocal(place.centre));
    bubble.setScale(place.scale);
}

Props SmallHelpManager::foldedAt(Vec2 anchor) const {
    const Vec2 point = layer_->contentToLocal(anchor);
    return {.x = point.x, .y = point.y, .scale = 0.1F, .alpha = 0};
}

void SmallHelpManager::open(const Ref<Group>& bubble, const Place& place) {
    put(*bubble, place);
    open_.push_back({bubble, place, {}});
    scope_.tweenFrom(bubble, FOLDING, foldedAt(place.anchor), {.ease = Ease::outBack});
    // A new size of the window moves the explained control away from its bubble.
    game_.device.resized.connect(scope_, [this] { clearIt(); });
}

void SmallHelpManager::showHelp(const Node& control, const std::string& text, const Node* menu) {
    const float width = std::floor(30 * std::sqrt(static_cast<float>(text.size())));
    const TextStyle style = game_.texts.light(20).wrapped(std::max(100.F, width));
    showHelp(control, createRemark(text, style), menu);
}

void SmallHelpManager::showHelp(const Node& control, const Ref<Node>& content, const Node* menu) {
    constexpr Vec2 AIR{60, 40};
    constexpr float GAP = 6;
    const Ref<Group> bubble = addBubble(content);
    const Vec2 fullSize = content->bounds().size() + AIR;
    addPlate(*bubble, Rect::around({}, fullSize), 20);

    const Node& beside = menu ? *menu : control;
    const bool isOnLeftHalf = beside.localToContent({}).x < GW / 2;
    auto findPlace = [=, this, &control, &beside, isRight = isOnLeftHalf]() mutable -> Place {
        const Vec2 middle = beside.localToContent({});
        const Rect box = control.contentBounds();
        // While the field shakes, a menu in the middle of the screen keeps its bubble on one side.
        constexpr float SHAKE = 60;
        if (std::abs(middle.x - GW / 2) > SHAKE) isRight = middle.x < GW / 2;
        const bool isDown = control.localToContent({}).y < GH / 2;
        const Vec2 anchor{isRight ? box.right : box.left, isDown ? box.bottom : box.top};
        const Rect wide = beside.contentBounds().grown(GAP);
        const Rect screen = roomOn(game_);
        // Shrinks the bubble if it would cover the menu.
        const float free = isRight ? screen.right - wide.right : wide.left - screen.left;
        const float scale = menu ? std::clamp(free / fullSize.x, LEAST_SCALE, 1.F) : 1;
        const Vec2 size = fullSize * scale;
        const Vec2 place{isRight ? wide.right + size.x / 2 : wide.left - size.x / 2,
                         menu ? middle.y : anchor.y + (isDown ? size.y : -size.y) / 2};
        std::vector<Rect> taken = inUse ? inUse(beside) : std::vector<Rect>{};
        taken.push_back(wide);
        return {freePlace(Rect::around(place, size), screen, taken), anchor, scale};
    };
    open(bubble, findPlace());
    if (!menu) return;
    open_.back().findPlace = findPlace;
    following_ = scope_.every(frames(1), [this] { followMenus(); });
}

void SmallHelpManager::followMenus() {
    /// The bubble doesn't sway with the figures in the menu, which change its size a little.
    constexpr float SWAY = 2;
    for (Bubble& bubble : open_) {
        const Place place = bubble.findPlace ? bubble.findPlace() : bubble.place;
        if (dist2(place.centre, bubble.place.centre) < SWAY * SWAY) continue;
        bubble.place = place;
        bubble.view->stopTweens();  // it may still be opening
        bubble.view->alpha = 1;
        put(*bubble.view, place);
    }
}

void SmallHelpManager::showAbove(const Node& control, const Ref<Node>& content, float above) {
    constexpr Vec2 AIR{28, 28};
    const Ref<Group> bubble = addBubble(content);
    const Vec2 size = content->bounds().size() + AIR;
    addPlate(*bubble, Rect::around({}, size), 20);
    const Rect icon = control.contentBounds();
    const Vec2 anchor{icon.centre().x, icon.top - above};
    const Vec2 place = anchor - Vec2{0, size.y / 2};
    open(bubble, {place + Rect::around(place, size).shiftInto(roomOn(game_)), anchor});
}

void SmallHelpManager::tell(const Node& control, const std::string& text) {
    clearIt();
    showHelp(control, text);
    hideOnceRead(false);
}

void SmallHelpManager::hideOnceRead(bool isHeld) {
    isHeld_ = isHeld;
    reading_ = scope_.after(READING, [this] {
        if (!isHeld_) hideHelp();
    });
}

void SmallHelpManager::explain(Node& control, std::string text, float above, float width) {
    control.onTouch([this, &control, text = std::move(text), above, width](const Touch& touch) {
        if (touch.isBegan()) {
            clearIt();
            showAbove(control, wordsOf(text, width), above);
            hideOnceRead(true);
            // The next touch may be for an object behind the bubble, so it closes the bubble.
            game_.stage.touched.connect(scope_, [this](const Touch& next) {
                if (next.isBegan() && !isHeld_) hideHelp();
            });
            game_.stage.setFocus(touch.id, control.shared_from_this());
        } else if (touch.isOver()) {
            isHeld_ = false;
            if (!reading_.isActive()) hideHelp();
        }
        return true;
    });
}

void SmallHelpManager::hideHelp() {
    reading_.cancel();  // the timer belongs to these bubbles
    following_.cancel();
    const std::vector<Bubble> closing = std::move(open_);
    open_.clear();
    for (const Bubble& bubble : closing) {
        bubble.view->stopTweens();
        scope_.tween(bubble.view, FOLDING, foldedAt(bubble.place.anchor), {.ease = Ease::inBack})
            .then([view = bubble.view] { view->removeSelf(); });
    }
}

void SmallHelpManager::clearIt() {
    open_.clear();
    scope_.clear();
}

}  // namespace ravel
