/*
 * Queues enemy types that the player hasn't seen and introduces them one page at a time.
 * showHelp() adds a type and asks for a button on the next tick; a touch on the button leads to
 * openPage(), which takes the oldest type, marks it as seen and pauses the battle. A page either
 * closes, which ends the pause and brings back the button if types are waiting, or asks for the
 * next page, which keeps the same pause.
 */
#include "screens/enemies/HelpShowIcon.h"

#include "battle/EdgeRoom.h"
#include "battle/GameEngine.h"
#include "battle/Waves.h"
#include "battle/hud/EnemysShowIcon.h"
#include "screens/enemies/GuideMenu.h"
#include "screens/enemies/UnitInfo.h"
#include "services/Localization.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"
#include "ui/UnitFigure.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{780, 650};
constexpr Vec2 PORTRAIT{0, -109};
constexpr UnitInfo::Places INFO{.kin = -236, .description = 118, .numbers = 36};

Task pulse(Scope& scope, Ref<Node> button) {
    // The full size is read once, before the first tween. Reading it in the loop could take a size
    // in mid-pulse as the new full size.
    const float full = button->yScale;
    while (!button->isRemoved()) {
        co_await scope.tween(button, ticks(20), {.scale = 0.9F * full});
        co_await scope.tween(button, ticks(20), {.scale = full});
    }
}

}  // namespace

void HelpShowIcon::showHelp(GameEngine& battle, int type) {
    // A type is marked as seen only when its page opens, so until then the queue itself has to be
    // searched for duplicates.
    const bool isWaiting = std::ranges::count(waiting_, type) > 0;
    if (isWaiting || GuideMenu::isMet(battle.game, type)) return;
    waiting_.push_back(type);
    // Waits until the next tick, because the button must not cover the icons of the waves, and
    // these may not exist yet.
    battle.scope.after(ticks(0), [this, &battle] {
        // While a page holds the pause, no button is needed: closing that page calls showButton()
        // for whatever is waiting.
        if (!pause_) showButton(battle);
    });
}

void HelpShowIcon::showButton(GameEngine& battle) {
    // One button stands for the whole queue, so a second type that arrives while it is shown only
    // joins the queue.
    if (button_ || waiting_.empty()) return;
    Game& game = battle.game;
    // The slot carries the place and scale on the screen, and the image inside it carries the
    // slide and the pulse. So a new layout can't disturb a running animation.
    const auto slot = battle.scope.own(battle.mcMenuContainer->add<Scoped<>>(battle.scope));
    const auto button = slot->add<Image>(game.pictures.get("timeContriller/Hint"));
    button->name = "new enemy";
    button->setTapGuard(TapGuard::Unseen);
    battle.room.take(slot, ScreenRoom::Use::Staying, button->bounds());
    button_ = slot;
    const auto layOut = [&battle, slot = slot.get(), size = button->bounds().size()] {
        const ScreenGeometry& screen = battle.game.screen;
        const float scale = hasSides(screen) ? 0.8F : 0.5F;
        // At a scale of 0.8 the wanted height is 320, at 0.5 it is 200. freeHeight() has the last
        // word on the height, while x is kept as it is.
        const Vec2 wanted{100 * scale - screen.INDENT + screen.SAFE_X, 400 * scale};
        slot->setPosition({wanted.x, freeHeight(battle, *slot, wanted, size * scale)});
        slot->setScale(scale);
    };
    followScreen(game, *slot, layOut);
    // The icons of the waves can be placed again later, so the button then looks for a free height
    // once more.
    battle.waves().icons().placed.connect(slot->scope, layOut);
    game.sounds.playSound("ui_hint");
    // The button reacts to touches only after it has slid in, and starts to pulse at the same
    // moment.
    battle.scope.tweenFrom(button, ticks(10), {.x = -200}).then([this, &battle, button] {
        battle.scope.start(pulse(battle.scope, button));
        button->isControl = true;
        button->onTouch([this, &battle](const Touch& touch) {
            if (touch.isBegan()) openPage(battle);
            return true;
        });
    });
}

void HelpShowIcon::openPage(GameEngine& battle) {
    if (button_) button_->removeSelf();
    button_ = nullptr;
    // A next page finds the pause already held and keeps it, so the battle doesn't run between two
    // pages.
    if (!pause_) pause_ = battle.pauseGame();
    // The queue can't be empty here: the button is only made if a type is waiting, and a page only
    // offers the next one if another was left.
    const int type = waiting_.front();
    waiting_.erase(waiting_.begin());
    battle.game.data.markSeen(std::to_string(type));
    const bool hasNext = !waiting_.empty();
    const auto page = battle.mcTopMenuLevel->add<NewEnemyMenu>(battle.game, type, hasNext);
    page->closed.connect(battle.scope, [this, &battle] {
        pause_.reset();
        showButton(battle);
    });
    page->nextWanted.connect([this, &battle, page = page.get()] {
        // The old page closes right after this signal. With its listeners still connected, that
        // would end the pause and show the button although the next page is open.
        page->closed.clear();
        openPage(battle);  // while this page still fades, so that the field stays dark
    });
}

NewEnemyMenu::NewEnemyMenu(Game& game, int type, bool hasNext)
    : Window(game, SIZE, UnitInfo::nameOfUnit(game, type),
             {.way = Opening::Way::Fades, .isBackdropFirst = true, .backdrop = 300, .body = 300}),
      tips_(game, scope, add<Group>()) {
    body->addAt<Image>(PORTRAIT, game.pictures.get("mapMenu/help/UnitBack"));
    addUnitFigure(game, *body, type, PORTRAIT, {230, 200}, ANIM_STAY, 2)->pause();
    body->add<UnitInfo>(game, type, SIZE.x - 120, tips_, INFO);
    allowClosing();
    const auto leave = [this] { close(); };
    // The last page has a single answer in the middle. Otherwise the player can skip, which leaves
    // the remaining types in the queue behind a new button, or go on.
    if (!hasNext) {
        addAnswer(0, {.text = game.texts.getText("b_done")}, leave);
        return;
    }
    const Caption skip{.back = "btn-blue", .text = game.texts.getText("b_skip")};
    addAnswer(-150, skip, leave)->name = "skip";
    const Caption next{.text = game.texts.getText("b_next")};
    const auto showNext = whileOpen.whileActive([this] {
        // Has to come before close(), because the listener first detaches itself from this page's
        // closing.
        nextWanted.emit();
        close();
    });
    addAnswer(150, next, showNext)->name = "next";
}

Ref<BtnNew> NewEnemyMenu::addAnswer(float x, const Caption& caption, Callback onTap) {
    const auto button = body->addAt<BtnNew>({x, 240}, game, caption, std::move(onTap));
    button->sound.clear();
    // A default name; the pages with two answers replace it with their own.
    button->name = "done";
    return button;
}

}  // namespace ravel
