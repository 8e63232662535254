#include "battle/EdgeRoom.h"

#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/GameScenario.h"
#include "battle/Waves.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/towers/Tower.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

float freeHeight(const GameEngine& battle, Vec2 place, Vec2 size, std::string_view other) {
    constexpr Vec2 EXIT{100, 130};  // with its flags
    constexpr Vec2 AIR{16, 16};
    size = size + AIR;
    std::vector<Rect> taken;
    for (const auto& icon : battle.waves().icons().getShowedButtons())
        taken.push_back(icon->bounds());
    for (const Vec2 exit : exitsOf(battle)) taken.push_back(Rect::around(exit, EXIT));
    for (const auto& tower : battle.towerArray()) taken.push_back(tower->tapBox());
    // On the screen while all of the field is in view: how closely the player looks at it just now
    // doesn't matter.
    const Affine toScreen = battle.touches().zoom.widest();
    for (Rect& box : taken) box = toScreen * box;
    for (const Ref<Node>& node : battle.mcMenuContainer->children()) {
        if (node->name.starts_with("icon ")) taken.push_back(node->contentBounds());
    }
    if (const Ref<Node> node = battle.mcMenuContainer->find(other)) {
        const Rect box = node->contentBounds();  // it may still be sliding in
        taken.push_back(Rect::around({place.x, box.centre().y}, box.size()));
    }
    std::vector<float> heights{place.y};
    for (const Rect& box : taken)
        heights.insert(heights.end(), {box.bottom + size.y / 2, box.top - size.y / 2});
    std::erase_if(heights, [&](float y) { return y < size.y / 2 || y > GH - size.y / 2; });
    return *std::ranges::min_element(heights, {}, [&](float y) {
        const float hidden = hiddenArea(Rect::around({place.x, y}, size), taken);
        return std::pair(hidden < 1 ? 0 : hidden, std::abs(y - place.y));
    });
}

}  // namespace ravel
