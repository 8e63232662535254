// Old Mumblebark, a tree who has forgotten what he wants to tell. He is only a figure and takes no
// part in the fights.
#include "battle/GameEngine.h"
#include "battle/commands/Impacts.h"
#include "battle/hud/CutScene.h"
#include "levels/Stories.h"
#include "levels/magicforest/MagicForest.h"
#include "model/levels/BattleSetup.h"
#include "services/constants/Clips.h"

namespace ravel::levels {
namespace {

/// Returns an x beyond the right edge of the screen, however wide it is.
float outsideX(const GameEngine& battle) {
    // With an INDENT of 50 this adds 200, since 170 is less. With an INDENT of 100 it adds 220.
    return GW + std::max(200.F, battle.game.screen.INDENT + 120);
}

// The figure belongs to the scope of the battle, not to this object. The tasks below use the
// object while they run, so it must live until they end; the scenes ensure this by awaiting them.
class OldTree {
public:
    // `figure` is declared before `battle_` and so is initialised first. That's why its
    // initialiser uses the parameter.
    OldTree(GameEngine& battle, float y)
        : figure(battle.scope.own(battle.effects.createAnim(*battle.mcUnitsContainer, "TrentBig",
                                                            {outsideX(battle), y}, ANIM_RUN))),
          battle_(battle) {
        // He enters from the right, so he must face left.
        turn();
    }

    const Ref<BoneSprite> figure;

    void turn() { figure->xScale *= -1; }

    // The running clip stays on after the arrival, so a caller who wants him to stand must set
    // another clip.
    Task walkTo(Vec2 place, int time) {
        figure->setSequence(ANIM_RUN);
        co_await battle_.scope.tween(figure, ticks(time), {.x = place.x, .y = place.y});
    }

    Handle speak(std::string_view key, Vec2 mouth) {
        return say(battle_, Speaker(figure, mouth), key);
    }

    /// Shows the text and moves his branches. The task ends with the movement, while the text can
    /// still be read.
    Task speakUp(std::string_view key, Vec2 mouth) {
        speak(key, mouth);
        figure->playOnce("say");
        co_await clipEnd(figure);
    }

    // Turns him back to the right, so this expects him to face left, as he does since the
    // constructor.
    Task leave(float y, int time) {
        turn();
        co_await walkTo({outsideX(battle_), y}, time);
        figure->removeSelf();
    }

private:
    GameEngine& battle_;
};

// ---- MagicForest6, after the win

Task comeAndForget(GameEngine& battle) {
    co_await won(battle);
    // Lives until this task returns, so the end of the battle is held back through the whole
    // scene.
    const Token held = battle.holdEnd();
    co_await tell(battle, {{.text = "magic_forest_6_5_1", .anim = "HelpHero"},
                           {.text = "magic_forest_6_5_2", .anim = "HelpPrinces", .isLeft = false},
                           {.text = "magic_forest_6_5_3", .anim = "HelpHeroShocked"}});
    OldTree tree(battle, GH / 2 + 50);
    co_await tree.walkTo({GW - 50, GH / 2 + 50}, 120);
    // Started without waiting, so that the others talk while the tree speaks and leaves. The last
    // line of this task waits for them, or the end would be released in the middle of their talk.
    const Handle told = battle.scope.start(
        tell(battle, {{.text = "magic_forest_6_5_4", .anim = "HelpHero"},
                      {.text = "magic_forest_6_5_5", .anim = "HelpPrinces", .isLeft = false}}));
    co_await tree.speakUp("magic_forest_6_ent", {0, -110});
    co_await tree.leave(GH / 2 + 50, 60);
    co_await told;
}

// ---- MagicForest7

/// The ground shakes under four of his steps.
Task stamp(GameEngine& battle) {
    // The waits are 54, 44, 54 and 44 ticks, 196 together, so the steps fit into the walks of 210
    // ticks beside which this task is started.
    for (const int pause : {55, 45, 55, 45}) {
        co_await ticks(pause - 1);
        shaker(battle);
        battle.playSound("minotaur_land");
    }
}

/// The texts appear alternately on his left and on his right.
Task mumble(OldTree& tree, std::vector<std::string_view> lines) {
    // Four lines appear at -70, 70, -70 and 70. Each call begins on the left again.
    float side = -70;
    for (const std::string_view line : lines) {
        co_await tree.speak(line, {side, -150});
        side = -side;
    }
}

Task warn(GameEngine& battle) {
    CutScene& bars = battle.cutScene();
    bars.addRect();
    co_await ticks(60);
    OldTree tree(battle, GH / 2 + 100);
    battle.scope.start(stamp(battle));
    co_await tree.walkTo({GW - 300, GH / 2 + 150}, 210);
    tree.figure->setSequence(ANIM_STAY);
    co_await ticks(60);
    co_await mumble(tree, {"magic_forest_7_1_1", "magic_forest_7_1_2", "magic_forest_7_1_3",
                           "magic_forest_7_1_4"});
    co_await tree.speakUp("magic_forest_7_1_5", {0, -180});

    // The bars are away while the others talk, and come back for the rest of the tree's speech.
    bars.removeRect();
    co_await tell(battle, {{.text = "magic_forest_7_1_6", .anim = "HelpPrinces"},
                           {.text = "magic_forest_7_1_7", .anim = "HelpHero", .isLeft = false},
                           {.text = "magic_forest_7_1_8", .anim = "HelpPrinces"}});
    bars.addRect();
    co_await mumble(tree, {"magic_forest_7_1_9", "magic_forest_7_1_9_1"});
    co_await tree.speakUp("magic_forest_7_1_10", {0, -180});
    bars.removeRect();
    battle.scope.start(stamp(battle));
    co_await tree.leave(GH / 2, 210);
}

// Not a coroutine itself: it hands on the task of tellAfterWin, and so has the form that playOnce
// takes, like `warn`.
Task makePeace(GameEngine& battle) {
    return tellAfterWin(
        battle, {{.text = "magic_forest_7_end_1", .anim = "HelpPrinces"},
                 {.text = "magic_forest_7_end_2", .anim = "HelpHeroCool", .isLeft = false}});
}

}  // namespace

void oldTreeVisit(GameEngine& battle, Scope& scope) { scope.start(comeAndForget(battle)); }

void oldTreeWarns(GameEngine& battle, Scope& scope) {
    // The two suffixes give the opening and the ending separate keys, so that having seen one
    // doesn't count as having seen the other.
    scope.start(playOnce(battle, battle.setup.level + "_S_START", warn));
    scope.start(playOnce(battle, battle.setup.level + "_S_END", makePeace));
    scope.start(bark(battle, {.texts = {"magic_forest_7_ents_1", "magic_forest_7_ents_2",
                                        "magic_forest_7_ents_3", "magic_forest_7_ents_4",
                                        "magic_forest_7_ents_5"},
                              .answers = {"magic_forest_7_knights_1", "magic_forest_7_knights_2",
                                          "magic_forest_7_knights_3", "magic_forest_7_knights_4",
                                          "magic_forest_7_knights_5"},
                              .delay = 180,
                              .rest = 900,
                              .isOnce = true}));
}

}  // namespace ravel::levels
