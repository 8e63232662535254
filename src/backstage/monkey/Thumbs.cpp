#include "backstage/monkey/Thumbs.h"

#include "backstage/Sight.h"
#include "model/Game.h"
#include "ui/BtnNew.h"
#include "ui/CardTray.h"

namespace ravel {
namespace {

/// While a card is dragged, the slots into which it fits blink. Returns the middle of a random one
/// of these slots; nothing if there is none.
std::optional<Vec2> pickMarkedSlot(const Stage& stage, Random& dice) {
    std::vector<Vec2> markedSlots;
    for (const Ref<CardTray>& tray : traysIn(stage)) {
        for (const TraySlot& slot : tray->slots()) {
            if (slot.mark) markedSlots.push_back(slot.view->localToContent({}));
        }
    }
    return markedSlots.empty() ? std::nullopt : std::optional(dice.pick(markedSlots));
}

/// The forge needs two equal cards. If one lies in a slot already, returns the middle of a card
/// that equals it.
std::optional<Vec2> findTwinOfLaidCard(const Stage& stage) {
    for (const Ref<CardTray>& tray : traysIn(stage)) {
        for (const TraySlot& slot : tray->slots()) {
            for (const Ref<TrayItem>& item : tray->items()) {
                if (slot.item && !item->isOutOfStrip && item->what == slot.item->what)
                    return item->view->localToContent({});
            }
        }
    }
    return std::nullopt;
}

/// Points that a player might touch: the middles of buttons, and of other objects that are about as
/// large as a card or a tower. Those inside scrollers are listed separately, except buttons.
struct TouchTargets {
    std::vector<Vec2> buttons, inScrollers, outside;

    void add(const Node& node, const Rect& screen, bool isInScroller = false) {
        if (!node.isVisible || node.alpha <= 0) return;
        const Rect box = node.contentBounds();
        const Vec2 size = box.size();
        const bool isButton = dynamic_cast<const BtnNew*>(&node);
        const float smallest = isButton ? 20 : 50, largest = 300;
        const bool hasRightSize =
            std::min(size.x, size.y) > smallest && std::max(size.x, size.y) < largest;
        if (hasRightSize && screen.contains(box.centre())) {
            std::vector<Vec2>& targets = isButton ? buttons : isInScroller ? inScrollers : outside;
            targets.push_back(box.centre());
        }
        const auto* group = dynamic_cast<const Group*>(&node);
        if (!group) return;
        for (const Ref<Node>& child : group->children())
            add(*child, screen, isInScroller || group->isScrolling);
    }
};

}  // namespace

/// Returns a point to touch. Usually this is an object in one of the topmost layers that have
/// something to touch.
Vec2 Thumbs::pickTarget(const Game& game) {
    const Rect screen = game.screen.visible();
    const auto& layers = game.stage.children();
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        TouchTargets found;
        found.add(**layer, screen);
        const std::array kinds{&found.buttons, &found.inScrollers, &found.outside};
        const auto* targets = dice_.pick(kinds);
        if (!targets->empty() && !dice_.chance(0.1)) return dice_.pick(*targets);
    }
    const float x = dice_.offset(static_cast<int>(screen.left), static_cast<int>(screen.right));
    return {x, dice_.offset(0, static_cast<int>(GH))};
}

void Thumbs::putDown(Game& game, int id) {
    Finger& finger = fingers_[id];
    ++touches_;
    std::optional<Vec2> twin;
    if (dice_.integer(1, 4) == 1) twin = findTwinOfLaidCard(game.stage);
    const Vec2 aim = twin ? *twin : pickTarget(game);
    finger.tap.emplace(aim, dice_);
    finger.frame = 0;
    game.stage.touch(Touch::Phase::Began, id, finger.tap->at(0));

    Vec2 goal = aim;
    const int whim = dice_.integer(1, 6);
    if (whim == 2) goal = pickTarget(game);
    if (whim > 2) goal = pickMarkedSlot(game.stage, dice_).value_or(aim);
    finger.dragged = goal - aim;
}

void Thumbs::move(Game& game, int id) {
    Finger& finger = fingers_[id];
    ++finger.frame;
    const int frames = finger.tap->frames();
    const float share = static_cast<float>(finger.frame) / static_cast<float>(frames);
    const Vec2 position = finger.tap->at(finger.frame) + finger.dragged * share;
    game.stage.touch(Touch::Phase::Moved, id, position);
    if (finger.frame < frames) return;
    finger.tap.reset();
    const bool isCancelled = dice_.integer(1, 6) == 1;
    game.stage.touch(isCancelled ? Touch::Phase::Cancelled : Touch::Phase::Ended, id, position);
}

void Thumbs::play(Game& game) {
    for (const int id : {0, 1}) {
        if (fingers_[id].tap) {
            move(game, id);
        } else if (dice_.integer(1, 3) == 1) {
            putDown(game, id);
        }
    }
    if (dice_.integer(1, 100) == 1) game.stage.key({Key::Name::Back, true});
    if (dice_.integer(1, 100) == 1) game.stage.key({Key::Name::Back, false});
    if (dice_.integer(1, 200) == 1) {
        game.suspend();
        game.resume();
    }
}

}  // namespace ravel
