#include "screens/map/nodes/OutpostNode.h"

#include "engine/Shape.h"
#include "model/map/Outposts.h"
#include "services/Localization.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

constexpr const char* AVANPOST_MENU = "AVANPOST_MENU";
constexpr std::array SHOTS{"effBBangOB", "effBBang", "effBMBang", "effFMBang", "effFMDust"};

}  // namespace

OutpostNode::OutpostNode(MapMenu& map, const NodeData& data, Standing standing)
    : MapNode(map, data, standing) {
    addLock(addFigure("Avanpost"), {30, 0});
    if (isPreview) return;
    listenToTaps();
    showPhase();
}

void OutpostNode::showPhase() {
    const auto [state, end] = phaseOf(game, levelData);
    if (state == OutpostState::Resting) addCountdown({0, 40}, end, [this] { showPhase(); });
    if (state == OutpostState::Attacked) callForHelp();
}

void OutpostNode::callForHelp() {
    addAlert(AVANPOST_MENU, "alert_avanpost", {}, AVANPOST_MENU);
    call_ = add<Group>();
    call_->addAt<Image>({0, -122}, game.pictures.get("mapMenu/map/KnightHelp"), 0.38F);
    const auto words =
        std::make_shared<Text>(game.texts.getText("avanpostNeedHelp"), game.texts.light(26));
    const float width = words->bounds().width() + 24;
    const auto bubble = call_->add<Group>();
    followScreen(game, *bubble, [&game = game, &bubble = *bubble, width] {
        // On a narrow screen, the notes at its edge would hide what is said beside him.
        bubble.setPosition(hasSides(game.screen) ? Vec2{50 + width / 2, -128} : Vec2{0, -222});
    });
    bubble->add<Shape>(Vec2{width, 50}, BLACK.withAlpha(0.5F), 10.F);
    bubble->insert(words);
    shelling_ = scope.start(shell(call_));
}

Task OutpostNode::shell(Ref<Group> call) {
    for (;;) {
        const Vec2 place{static_cast<float>(game.random.integer(-50, 100)), 30};
        const float scale = 0.5F + 0.5F * static_cast<float>(game.random.real());
        game.effects.createEffect(*call, game.random.pick(SHOTS), place, {.scale = scale});
        co_await ms(1000 + game.random.integer(1, 1000));
    }
}

/// The attack may be over by the time the window closes.
void OutpostNode::menuCallBack() {
    if (!call_ || phaseOf(game, levelData).state == OutpostState::Attacked) return;
    shelling_.cancel();
    std::exchange(call_, nullptr)->removeSelf();
}

void OutpostNode::showMenu() {
    removeAlert(AVANPOST_MENU);
    map.ground.goToPoint(levelData.position, 1000);
    MapNode::showMenu();
}

}  // namespace ravel
