#include "battle/EdgeRoom.h"

#include "battle/FieldTouches.h"
#include "battle/GameEngine.h"
#include "battle/GameScenario.h"
#include "battle/Waves.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/towers/Tower.h"
#include "ui/SmallHelpManager.h"

namespace ravel {

float freeHeight(const GameEngine& battle, const Node& sign, Vec2 place, Vec2 size) {
    constexpr Vec2 EXIT{100, 130};  // size of an exit with its flags
    constexpr Vec2 MARGIN{16, 16};
    const Vec2 sizeWithMargin = size + MARGIN;
    std::vector<Rect> taken;
    for (const auto& icon : battle.waves().icons().getShowedButtons())
        taken.push_back(icon->bounds());
    for (const Vec2 exit : exitsOf(battle)) taken.push_back(Rect::around(exit, EXIT));
    for (const auto& tower : battle.towerArray()) taken.push_back(tower->tapBox());
    // Uses the screen coordinates at the widest zoom, so that the result doesn't depend on the
    // current zoom.
    const Affine toScreen = battle.touches().zoom.widest();
    for (Rect& box : taken) box = toScreen * box;
    const Rect wanted = Rect::around(place, sizeWithMargin);
    const std::vector<Rect> others = battle.room.takenFrom(sign, ScreenRoom::Use::Staying);
    taken.insert(taken.end(), others.begin(), others.end());
    const Rect column = Rect::around({place.x, GH / 2}, {sizeWithMargin.x, GH});
    return freePlace(wanted, column, taken).y;
}

}  // namespace ravel
