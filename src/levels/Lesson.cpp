/*
 * Teaches by repetition: a step loops over its instructions and checks the real state of the tower
 * or unit in each round, so a closed menu only leads to another round. The constructor gives the
 * helper functions that ask the battle anew at each call, because towers, icons and the view
 * change during a lesson. Areas of the field pass through onField() before they are compared with
 * anything on the screen. Tokens in local variables keep a mark or a block until the glide or the
 * round that needs it is over.
 */
#include "levels/Lesson.h"

#include "battle/FieldTouches.h"
#include "battle/Waves.h"
#include "battle/commands/Celebrations.h"
#include "battle/hud/EnemysShowIcon.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerMenu.h"
#include "battle/units/GameUnit.h"
#include "model/levels/BattleSetup.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/BattleEvents.h"
#include "services/state/GameData.h"

namespace ravel::levels {
namespace {

constexpr float CLOSE_UP = 1.5F;

int levelOf(const Tower& tower) { return tower.card() ? tower.card()->currentLevel : 1; }

/// Returns the right edge of the icon as the place for the pointing hand, so that the hand doesn't
/// cover the price below the icon.
LiveRect besidePrice(Ref<Node> icon) {
    constexpr float INSIDE = 14;
    return [icon = std::move(icon)] {
        const Rect box = icon->contentBounds();
        // The rectangle is empty, so it marks a point. An icon 80 wide with its left edge at 100
        // and its top at 200 gives (166, 220).
        return Rect::around({box.right - INSIDE, box.top + box.width() / 4}, {});
    };
}

}  // namespace

bool isLessonDue(const GameEngine& battle, std::string_view help) {
    const GameData& data = battle.game.data;
    return data.isShowHelp && !data.hasSeen(help) && battle.setup.startWave == 1;
}

void finishLesson(const GameEngine& battle, std::string_view help) {
    battle.game.data.markSeen(help);
}

void reportProgress(const GameEngine& battle, std::string_view step) {
    battle.game.analytics.progressEvent(step);
}

Lesson::Lesson(GameEngine& battle)
    : HelpElements(battle.game, battle.scope, *battle.mcMenuContainer),
      battle(battle),
      listening_(battle.scope) {
    isViewMoving = [&zoom = battle.touches().zoom] { return zoom.isMoving(); };
    alwaysFree = [&hud = battle.timeController()] { return hud.getPauseArea(); };
    // The shared pointer joins both holds into one object: zooming and the countdown to the next
    // wave are released together, when its last owner lets go.
    holdStill = [&battle] {
        return std::make_shared<std::array<Token, 2>>(
            std::array{battle.touches().zoom.suspend(), battle.waves().holdCountdown()});
    };
    // These are screen areas as they are now. The second pair of brackets after onField() calls
    // the function it returns, which applies the current zoom to the tower's box.
    inUse = [this] {
        std::vector<Rect> boxes;
        for (const auto& tower : this->battle.towerArray())
            boxes.push_back(onField(tower->tapBox())());
        for (const Ref<Node>& icon : this->battle.waves().icons().getShowedButtons())
            boxes.push_back(icon->contentBounds());
        return boxes;
    };
    // Keeps the helper away from the list of coming enemies. While the field has no such list, this
    // returns the area of the pause button, which must stay free anyway.
    list_ = keepClear({[this, &field = *battle.mcTowersContainer] {
        const Ref<Node> list = field.find("enemys");
        return list ? list->contentBounds() : alwaysFree();
    }});
    // The listeners use `this`, so they belong to the lesson's own scope and not directly to the
    // battle's: they mustn't outlive the lesson.
    for (const auto& news : {TOWER_SHOW_MENU, TOWER_HIDE_MENU})
        battle.game.observer.addEventListener(listening_, news,
                                              [this](const Tower&) { keepOffRings(); });
    // A menu may already be open when the lesson begins, and no event would report it.
    keepOffRings();
}

void Lesson::keepOffRings() {
    std::vector<LiveRect> rings;
    for (const auto& tower : battle.towerArray()) {
        if (tower->menu().isMenuShowed()) rings.push_back(liveRectOf(tower->menu().ring()));
    }
    // The new token replaces the one from the last call, so rings of closed menus stop counting.
    // With no open menu the list is empty.
    ring_ = keepClear(std::move(rings));
}

void Lesson::hint(const Hint& hint) {
    if (!isKnightShown()) showKnight();
    battle.room.take(showText(battle.game.texts.getText(hint.text)), ScreenRoom::Use::Passing);
    if (!hint.step.empty()) reportProgress(battle, hint.step);
}

Task Lesson::lookAt(Vec2 point, float scale, int time) {
    // The token lives in this task, so touches stay blocked until the glide has ended, and are
    // freed too if the task is cancelled.
    const Token blocked = addBackRect();
    co_await battle.touches().zoom.glideTo(battle.scope, point, scale, ticks(time));
}

Task Lesson::showField(int time) { return lookAt(SCREEN_CENTRE, 0, time); }

void Lesson::giveCoins(const Tower& tower, int enough) {
    if (battle.money() >= enough) return;
    // Tops the purse up to `enough` instead of adding to it: with 40 coins and a price of 70, the
    // player then has 70, not 110.
    battle.setMoney(enough);
    battle.playSound("archer_eagle_coins");
    tossCoins(battle, tower.spot, tower.spot);
}

Task Lesson::buyLevel(Tower& tower, std::string card, Hint tap, Hint pick, Hint again) {
    Observer& observer = battle.game.observer;
    const int levelBefore = levelOf(tower);
    // Only a changed level ends the loop. If the player closes the menu without buying, the next
    // round sees the closed menu and begins again with the first hint.
    while (levelOf(tower) == levelBefore) {
        if (!tower.menu().isMenuShowed()) {
            hint(tap);
            co_await openMenu(tower);
        }
        giveCoins(tower, priceOf(tower, card));
        // The icon is looked up in each round, after the menu is open, because a reopened menu may
        // have new icons. If the card isn't there, the step gives up with a warning, so that the
        // lesson can go on.
        const Ref<Node> icon = battle.mcMenuContainer->find(card);
        if (!icon) co_return battle.game.log.warning("The ring has no card " + card);

        hint(pick);
        const Token hole = addRect(liveRectOf(icon));
        const Token hand = getFinger(besidePrice(icon), {.isFront = true}),
                    clear = keepClear({liveRectOf(icon)});
        // Gives the position of the event that came first: 0 is the first tap on a card, 1 a
        // purchase and 2 a closed menu. After 1 or 2 there is no second tap to wait for, so the
        // loop checks the level at once.
        const int event =
            co_await firstOf(observer.heard(TOWER_SHOW_HELP), observer.heard(TOWER_GRADE_UNIT),
                             observer.heard(TOWER_HIDE_MENU));
        const bool needsSecondTap = event == 0;
        if (!needsSecondTap) continue;
        if (!again.text.empty()) hint(again);
        co_await firstOf(observer.heard(TOWER_GRADE_UNIT), observer.heard(TOWER_HIDE_MENU));
    }
}

void Lesson::clearField() { battle.touches().clearField(); }

Task Lesson::openMenu(Tower& tower) {
    clearField();
    co_await lookAt(tower.tapBox().centre(), CLOSE_UP, 30);
    co_await addHideRect(onField(tower.tapBox()),
                         [this, &tower] { return onField(tower.menu().markerBox())(); });
    // This must come after clearField(), which would close the menu again.
    tower.menu().showMenu();
}

Task Lesson::moveDemo(const GameUnit& man, Vec2 post, Vec2 to, float atLeast) {
    // The hand points at the unit's feet, so that it covers neither this unit nor its neighbours.
    // If a touch at the feet would select another unit, the hand points at this unit's heart.
    const LiveRect start = [this, &man] {
        const bool canGrabFeet = battle.touches().ownUnitAt(man.position()) == &man;
        return onField(Rect::around(canGrabFeet ? man.position() : man.hartPoint(), {}))();
    };
    const LiveRect goal = onField(Rect::around(to, {}));
    // One of the two places may be hidden, because the player has zoomed in or opened a tower's
    // menu.
    const auto isVisible = [this, start, goal] {
        return battle.touches().zoom.isInReach(start().centre()) &&
               battle.game.screen.visible().contains(goal().centre());
    };
    // Compares squares, which saves a root. With `atLeast` 50, a place 30 to the right and 40
    // below `post` counts: 900 + 1600 is just 2500.
    const auto isFarFromPost = [post, atLeast](Vec2 place) {
        return dist2(place, post) >= atLeast * atLeast;
    };
    const auto isDone = [&man, isFarFromPost] {
        // An order changes pointToStay at once, but the position only when the unit has walked.
        // Asking for both leaves out a unit that has only been ordered and one that has only
        // chased an enemy. A dead unit is still read here, so the object must outlive the step.
        return man.isDead || (isFarFromPost(man.pointToStay) && isFarFromPost(man.position()));
    };
    while (!isDone()) {
        clearField();
        co_await showField(30);
        // Made anew in each round, so time for which the places were hidden before doesn't count
        // against the next demonstration. When it ends the demonstration, the loop clears the
        // field and zooms out again.
        const auto isHiddenForLong = forLong([isVisible] { return !isVisible(); });
        co_await dragDemo(start, goal,
                          [isDone, isHiddenForLong] { return isDone() || isHiddenForLong(); });
    }
}

// A tower that has a card is priced by that card and its current level, whatever `card` says. An
// empty one takes the price at level 1 from the battle's cards. A card that isn't among them costs
// 0, so giveCoins() has nothing to add.
int Lesson::priceOf(const Tower& tower, std::string_view card) const {
    if (tower.card()) return tower.card()->getUnitCost(tower.card()->currentLevel);
    const auto towerCard = std::ranges::find(battle.setup.towerCards, card, &Card::name);
    if (towerCard == battle.setup.towerCards.end()) return 0;
    return TowerCard(battle.game.cardDefinitions, *towerCard).getUnitCost(1);
}

LiveRect Lesson::onField(const Rect& box) const {
    // The box is copied, but the transform is read at each call, which keeps the answer right
    // after a pan or zoom.
    return [&field = *battle.subBackModel, box] { return field.contentTransform() * box; };
}

}  // namespace ravel::levels
