#include "battle/EdgeRoom.h"

#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/GameScenario.h"
#include "battle/Waves.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/towers/Tower.h"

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
    if (const Ref<Node> node = battle.mcMenuContainer->find(other)) {
        const Rect box = node->contentBounds();  // it may still be sliding in
        taken.push_back(Rect::around({place.x, box.centre().y}, box.size()));
    }
    std::ranges::sort(taken, {}, &Rect::top);
    for (const Rect& box : taken) {
        if (!box.intersected(Rect::around(place, size)).isEmpty())
            place.y = box.bottom + size.y / 2;
    }
    return place.y;
}

}  // namespace ravel
