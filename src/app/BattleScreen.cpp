#include "app/BattleScreen.h"

#include "battle/AdsGameHelper.h"
#include "battle/FieldTouches.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/CutScene.h"
#include "battle/units/GameUnit.h"
#include "engine/Blur.h"
#include "engine/Device.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/NodeKinds.h"
#include "screens/results/BattleMenus.h"
#include "screens/results/Wasted.h"
#include "screens/settings/TesterTools.h"
#include "services/Localization.h"
#include "services/state/GameData.h"
#include "ui/Btn.h"
#include "ui/HelpElements.h"
#include "ui/Pay.h"
#include "ui/StoryShower.h"
#include "ui/Window.h"

namespace ravel {
namespace {

constexpr std::string_view HELP_NEW_T_ICON = "HELP_NEW_T_ICON";

/// Returns the scene that shows the story. If the story is empty, this is an empty function, and
/// not a scene that shows nothing.
BattleStory::Scene sceneOf(GameEngine& battle, const Story& story) {
    if (story.empty()) return {};
    return [&battle, story](const Callback& done) {
        battle.scope.start(showStory(battle.game, battle.mcMenuContainer, story)).then(done);
    };
}

Task explainUpgradeIcon(GameEngine& battle, Ref<Node> icon) {
    const Token pause = battle.pauseGame();
    HelpElements help(battle.game, battle.scope, *battle.mcMenuContainer);
    help.isViewMoving = [&zoom = battle.touches().zoom] { return zoom.isMoving(); };
    help.showKnight();
    help.showText(battle.game.texts.getText("h_new_icon"));
    const Token hand = help.getFinger(liveRectOf(icon));
    co_await help.addClickBack(liveRectOf(icon));
    battle.game.data.markSeen(HELP_NEW_T_ICON);
}

}  // namespace

BattleScreen::BattleScreen(Game& game, Group& parent)
    : Screen(game, parent), battle(game, *view, setupFor(game, *game.nextBattle), *this) {
    // A comic that the player hasn't read after an earlier victory is left out now. Otherwise it
    // would be shown after this battle.
    game.levels.comicAfter.clear();
    game.device.suspended.connect(scope, [this] {
        battle.settle();
        pauseForAbsence();
    });
    game.device.exiting.connect(scope, [this] { battle.settle(); });
    // The back key works like the pause button, also while a lesson or a story has paused the
    // battle.
    view->onBack([this] { battle.showPauseMenu(); });
    // Ends the battle before its layers are removed. Otherwise a script whose scene is cut off
    // would go on, and start the first wave.
    scope.onEnd([this] { battle.scope.end(); });
}

void BattleScreen::onCurtain(Curtain curtain) {
    if (curtain == Curtain::Closing) pauseBehindCurtain_ = battle.pauseGame();
    if (curtain != Curtain::Gone) return;
    pauseBehindCurtain_.reset();
    if (isPauseMenuDue_) pauseForAbsence();
}

void BattleScreen::pauseForAbsence() {
    const bool isBehindCurtain = pauseBehindCurtain_ != nullptr;
    isPauseMenuDue_ = isBehindCurtain;
    if (isBehindCurtain) return;
    // If only a scene has paused the battle, the end of the scene could let the battle continue
    // without the player.
    const bool isScene = battle.cutScene().isShown() && !isWindowOpen(game);
    if (!battle.isPause() || isScene) battle.showPauseMenu();
}

BattleMusic BattleScreen::music() const {
    BattleMusic music;
    // `battle` can't be used here, since its constructor calls this function.
    if (const NodeData* node = game.levels.definitions.find(game.nextBattle->node)) {
        music.start = node->START_MUSIC.value_or(music.start);
        music.game = node->GAME_MUSIC.value_or(music.game);
        music.last = node->LAST_MUSIC.value_or(music.last);
    }
    return music;
}

void BattleScreen::showPauseMenu(const Token& pause) {
    // The menu is on the stage, above cut scenes and duels, since these take all touches, even
    // during a pause.
    const auto menu = scope.own(game.stage.add<PauseMenu>(game, stateOf(battle), pause));
    if (game.flags.isTest) addTesterTools(*menu);
}

void BattleScreen::addTesterTools(PauseMenu& menu) {
    snapshots_.showMenu(*menu.body, Vec2{50, 70} - SCREEN_CENTRE);
    constexpr int DEADLY = 999'999'999;
    const auto winAtOnce = [this, &menu](bool isYes) {
        if (!isYes || menu.isClosing()) return;
        battle.decide(true);
        bigBumCommand(battle, {}, [](GameUnit& enemy) { enemy.haveDemage({.damage = DEADLY}); });
        flashScreen(battle, {.alpha = 0.3F, .fadeIn = 200, .hold = 400, .fadeOut = 500});
        menu.close();
    };
    menu.body->addAt<Btn>({0, 310}, game, "startBattle", "Win level", [this, &menu, winAtOnce] {
        menu.add<YesNoMenu>(game, askDeveloper(game), winAtOnce);
    });
}

Callback BattleScreen::settleResult(const BattleResult& result) {
    const Callback show = ravel::settleResult(game, battle, result);
    return [this, show] {
        const auto blur = battle.mcMenuContainer->add<Blur>(battle.subBackModel);
        blur->toBack();
        scope.tweenFrom(blur, ms(400), {.alpha = 0});
        show();
    };
}

void BattleScreen::showGemShop(const Callback& closed) { openGemShop(game, closed); }

void BattleScreen::showWasted(const Callback& done) { ravel::showWasted(battle, done); }

std::optional<BattleStory> BattleScreen::story() {
    const NodeData* node = game.levels.definitions.find(battle.setup.node);
    const bool isMainBattle = node && node->level == battle.setup.level;
    if (!isMainBattle) return std::nullopt;
    const bool hasStory = !node->STORY.pre.empty() || !node->STORY.after.empty();
    if (!hasStory) return std::nullopt;
    return BattleStory{.pre = sceneOf(battle, node->STORY.pre),
                       .after = sceneOf(battle, node->STORY.after),
                       .node = node->name};
}

void BattleScreen::showUnitHelp(int type) { newEnemies_.showHelp(battle, type); }

void BattleScreen::showUpgradeHelp(Node& icon) {
    const bool wasShown = game.data.hasSeen(HELP_NEW_T_ICON);
    // Towers aren't bought during the fireworks at the end, and the explanation would interrupt
    // these.
    if (battle.isEnding() || wasShown) return;
    battle.scope.start(explainUpgradeIcon(battle, icon.shared_from_this()));
}

void BattleScreen::startOffers() { AdsGameHelper::start(battle); }

}  // namespace ravel
