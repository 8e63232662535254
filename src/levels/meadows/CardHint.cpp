// Shows how to cast a magic card whenever an enemy is about to reach the exit.
#include "battle/commands/UnitQueries.h"
#include "battle/hud/MagicManager.h"
#include "battle/units/GameUnit.h"
#include "levels/Lesson.h"
#include "levels/meadows/Meadows.h"

namespace ravel::levels {
namespace {

constexpr float CLOSE_TO_EXIT = 30;  ///< points of its road that an enemy still has before it
constexpr int TICKS_AHEAD = 30;      ///< a card takes effect a moment after it is cast

GameUnit* nearestToExit(GameEngine& battle) {
    return findUnit(battle, {.order = UnitOrder::Danger, .count = 1});
}

bool isEnemyNearExit(GameEngine& battle) {
    const GameUnit* enemy = nearestToExit(battle);
    return enemy && dangerOf(*enemy, SCREEN_CENTRE) < CLOSE_TO_EXIT;
}

MagicIcon* findReadyCard(const GameEngine& battle) {
    for (const auto& icon : battle.magic().icons()) {
        if (icon->count() > 0 && !icon->isReloading() && !icon->isOneClick()) return icon.get();
    }
    return nullptr;
}

}  // namespace

Task showCast(Lesson& lesson, const MagicIcon& icon, std::function<bool()> isDone) {
    GameEngine& battle = lesson.battle;
    const LiveRect target = [&battle] {
        const GameUnit* enemy = nearestToExit(battle);
        const Vec2 place = enemy ? enemy->getNextPosition(TICKS_AHEAD) : SCREEN_CENTRE;
        // An enemy who is about to leave may be beyond the screen's edge. The hand then points at
        // the nearest place on the screen.
        const Vec2 shown = battle.subBackModel->localToContent(place);
        const Rect room = battle.game.screen.visible().grown(-60);
        return Rect::around(shown + Rect::around(shown, {}).shiftInto(room), {});
    };
    const auto makeCardCopy = [&battle, &icon] {
        const auto card = std::make_shared<CardModel>(battle.game, icon.card, CardSide::Small);
        card->setScale(0.8F);
        card->alpha = 0.6F;
        return card;
    };
    co_await lesson.dragDemo(liveRectOf(icon.model), target, std::move(isDone), makeCardCopy);
}

Task hintAtMagic(GameEngine& battle) {
    constexpr int CHECK_PERIOD = 30, REST_AFTER_HINT = 180;
    while (true) {
        const MagicIcon* icon = isEnemyNearExit(battle) ? findReadyCard(battle) : nullptr;
        if (icon) {
            Lesson lesson(battle);
            co_await showCast(lesson, *icon, [&battle, icon] {
                return icon->isReloading() || !isEnemyNearExit(battle);
            });
        }
        co_await ticks(icon ? REST_AFTER_HINT : CHECK_PERIOD);
    }
}

}  // namespace ravel::levels
