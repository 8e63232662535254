/*
 * Shows the outpost's present phase and keeps the call for help in step with it. showPhase()
 * starts either a countdown or the call, and the countdown leads back to showPhase(). A tap
 * removes only the alert; the knight and the shots stay until menuCallBack() finds that the attack
 * is over.
 */
#include "screens/map/nodes/OutpostNode.h"

#include "engine/Shape.h"
#include "model/map/Outposts.h"
#include "services/Localization.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

constexpr Vec2 ABOVE_KNIGHT{0, -222};
constexpr const char* AVANPOST_MENU = "AVANPOST_MENU";
constexpr std::array SHOTS{"effBBangOB", "effBBang", "effBMBang", "effFMBang", "effFMDust"};

}  // namespace

OutpostNode::OutpostNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLockUnlessOpen(addFigure("Avanpost"), {30, 0});
    if (isPreview) return;
    listenToTaps();
    showPhase();
}

void OutpostNode::showPhase() {
    const auto [state, end] = phaseOf(game, levelData);
    // The phase is read anew when the countdown ends, so an attack that begins while the map is
    // open is shown at once.
    if (state == OutpostState::Resting) addCountdown({0, 40}, end, [this] { showPhase(); });
    if (state == OutpostState::Attacked) callForHelp();
}

void OutpostNode::callForHelp() {
    addAlert(AVANPOST_MENU, "alert_avanpost", {}, AVANPOST_MENU);
    helpSign_ = add<Group>();
    helpSign_->addAt<Image>({0, -122}, game.pictures.get("mapMenu/map/KnightHelp"), 0.38F);
    const auto words =
        std::make_shared<Text>(game.texts.getText("avanpostNeedHelp"), game.texts.light(26));
    const float width = words->bounds().width() + 24;
    // Half the width is added so that the left edge stays at 50 for any text: a width of 224 puts
    // the centre at 162.
    const Vec2 besideKnight{50 + width / 2, -128};
    const auto bubble = helpSign_->add<Group>();
    followScreen(game, *bubble, [&game = game, &bubble = *bubble, besideKnight] {
        // On a narrow screen, the alerts at its edge would hide a bubble beside the knight.
        bubble.setPosition(hasSides(game.screen) ? besideKnight : ABOVE_KNIGHT);
    });
    bubble->add<Shape>(Vec2{width, 50}, BLACK.withAlpha(0.5F), 10.F);
    bubble->insert(words);
    shooting_ = scope.start(fireShots(helpSign_));
}

// Never ends by itself, so `shooting_` must be cancelled before the parent is removed. Shots
// follow each other after 1001 to 2000 ms, at half to full size.
Task OutpostNode::fireShots(Ref<Group> parent) {
    for (;;) {
        const Vec2 position{static_cast<float>(game.random.integer(-50, 100)), 30};
        const float scale = 0.5F + 0.5F * static_cast<float>(game.random.real());
        game.effects.createEffect(*parent, game.random.pick(SHOTS), position, {.scale = scale});
        co_await ms(1000 + game.random.integer(1, 1000));
    }
}

/// Removes the call for help if the attack has ended while the window was open.
void OutpostNode::menuCallBack() {
    if (!helpSign_ || phaseOf(game, levelData).state == OutpostState::Attacked) return;
    shooting_.cancel();
    helpSign_->removeSelf();
    // Null tells the next call that there is nothing left to remove.
    helpSign_ = nullptr;
}

void OutpostNode::showMenu() {
    removeAlert(AVANPOST_MENU);
    map.ground.goToPoint(levelData.position, 1000);
    MapNode::showMenu();
}

}  // namespace ravel
