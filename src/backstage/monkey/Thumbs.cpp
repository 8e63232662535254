#include "backstage/monkey/Thumbs.h"

#include "backstage/Sight.h"
#include "model/Game.h"
#include "ui/BtnNew.h"
#include "ui/CardTray.h"

namespace ravel {
namespace {

/// Where a slot blinks for what a finger has taken up, as most players would.
std::optional<Vec2> invitation(const Stage& stage, Random& dice) {
    std::vector<Vec2> places;
    for (const Ref<CardTray>& tray : traysIn(stage)) {
        for (const TraySlot& slot : tray->slots()) {
            if (slot.mark) places.push_back(slot.view->localToContent({}));
        }
    }
    return places.empty() ? std::nullopt : std::optional(dice.pick(places));
}

/// On a card like one that lies in a slot: a forge wants pairs.
std::optional<Vec2> twin(const Stage& stage) {
    for (const Ref<CardTray>& tray : traysIn(stage)) {
        for (const TraySlot& slot : tray->slots()) {
            for (const Ref<TrayItem>& item : tray->items()) {
                if (slot.item && !item->isFree && item->what == slot.item->what)
                    return item->view->localToContent({});
            }
        }
    }
    return std::nullopt;
}

/// Buttons, and what is as large as a card, a slot, a tower or a place of the map: in what scrolls,
/// and outside.
struct Temptations {
    std::vector<Vec2> buttons, inStrips, outside;

    void add(const Node& node, const Rect& screen, bool isInStrip = false) {
        if (!node.isVisible || node.alpha <= 0) return;
        const Rect box = node.contentBounds();
        const Vec2 size = box.size();
        const bool isButton = dynamic_cast<const BtnNew*>(&node);
        if (std::min(size.x, size.y) > (isButton ? 20 : 50) && std::max(size.x, size.y) < 300 &&
            screen.contains(box.centre())) {
            (isButton ? buttons : isInStrip ? inStrips : outside).push_back(box.centre());
        }
        const auto* group = dynamic_cast<const Group*>(&node);
        if (!group) return;
        for (const Ref<Node>& child : group->children())
            add(*child, screen, isInStrip || group->isScrolling);
    }
};

}  // namespace

/// Mostly on what lies on top.
Vec2 Thumbs::somewhere(const Game& game) {
    const Rect screen = game.screen.visible();
    const auto& layers = game.stage.children();
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        Temptations found;
        found.add(**layer, screen);
        const std::array all{&found.buttons, &found.inStrips, &found.outside};
        const auto* places = dice_.pick(all);
        if (!places->empty() && !dice_.chance(0.1)) return dice_.pick(*places);
    }
    const float x = dice_.offset(static_cast<int>(screen.left), static_cast<int>(screen.right));
    return {x, dice_.offset(0, static_cast<int>(GH))};
}

void Thumbs::move(Game& game, int id) {
    Stage& stage = game.stage;
    auto& [tap, way, frame] = fingers_[id];
    if (!tap) {
        if (dice_.integer(1, 3) > 1) return;
        ++touches_;
        std::optional<Vec2> pair;
        if (dice_.integer(1, 4) == 1) pair = twin(stage);
        const Vec2 aim = pair ? *pair : somewhere(game);
        tap.emplace(aim, dice_);
        frame = 0;
        stage.touch(Touch::Phase::Began, id, tap->at(0));
        const int whim = dice_.integer(1, 6);
        const Vec2 goal = whim == 1   ? aim
                          : whim == 2 ? somewhere(game)
                                      : invitation(stage, dice_).value_or(aim);
        way = goal - aim;
        return;
    }
    const float share = static_cast<float>(++frame) / static_cast<float>(tap->frames());
    const Vec2 place = tap->at(frame) + way * share;
    stage.touch(Touch::Phase::Moved, id, place);
    if (frame < tap->frames()) return;
    tap.reset();
    const bool isCancelled = dice_.integer(1, 6) == 1;
    stage.touch(isCancelled ? Touch::Phase::Cancelled : Touch::Phase::Ended, id, place);
}

void Thumbs::play(Game& game) {
    for (const int id : {0, 1}) move(game, id);
    if (dice_.integer(1, 100) == 1) game.stage.key({Key::Name::Back, true});
    if (dice_.integer(1, 100) == 1) game.stage.key({Key::Name::Back, false});
    if (dice_.integer(1, 200) == 1) game.suspend(), game.resume();
}

}  // namespace ravel
