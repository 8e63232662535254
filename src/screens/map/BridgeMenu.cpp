/*
 * Runs a window that ends a portal's wait by gems or by ads and tells its opener how that went.
 * The constructor goes to showWait(), which puts a SkipWait into the body and hands it three
 * callbacks. A finished wait and a completed payment both lead to finish(), which answers true
 * before it closes the window. A window that closes in another way answers false in onClose().
 */
#include "screens/map/BridgeMenu.h"

#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/PortalWaits.h"
#include "screens/map/SkipWait.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "ui/Pay.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{700, 480};
constexpr float FOOT = SIZE.y / 2 - 16;
constexpr Vec2 PORTAL{-170, 76};
constexpr Vec2 COUNTDOWN{-170, 132};

// Finds the portal by its name, so this needs nothing from the window that started the payment.
void skipPortalWait(Game& game, const std::string& portal) {
    endWait(game, game.levels.getLevelDataFile(portal));
    game.analytics.send(DataSender::BRIDGE_SKIP);
}

}  // namespace

BridgeMenu::BridgeMenu(Game& game, const NodeData& portal, std::function<void(bool)> answer)
    : Window(game, SIZE, game.texts.getText("bridge_boost_name"),
             {.darkness = 0.5F, .sounds = SILENT}),
      portal_(portal),
      answer_(std::move(answer)) {
    game.effects.createAnim(*body, "MapPortal", PORTAL, "run")->setScale(1.45F);
    body->addAt<Text>({130, -6}, game.texts.getText("bridge_boost_description"),
                      game.texts.brown(27).wrapped(270).evened().fitted(270, 260));
    addCloseButton();
    closeOnTouchBeside(Beside::Tapped);
    showWait();
    game.analytics.send(DataSender::BRIDGE_OPEN);
}

void BridgeMenu::showWait() {
    if (portalWait(game, portal_) == 0) {
        // A window can't close in its constructor, so it closes a moment later.
        whileOpen.after(frames(1), [this] { finish(); });
        return;
    }
    const SkipWait::Look look{.countdown = COUNTDOWN,
                              .buttonsY = FOOT,
                              .text = game.texts.getText("b_skip"),
                              .placement = "Rew_PortalTime"};
    const SkipWait::Answers answers{
        .pay = [this] { payGems(); },
        .filmSeen = [this](int) { game.analytics.send(DataSender::BRIDGE_ADS); },
        .over = [this] { finish(); }};
    body->add<SkipWait>(game, portal_, PORTAL_WAIT, look, answers);
}

void BridgeMenu::payGems() {
    // The price is worked out when the quote is called, not once in advance. If the wait has ended
    // by then, there is no price.
    const auto quote = [this]() -> std::optional<Price> {
        if (portalWait(game, portal_) == 0) return std::nullopt;
        return Price{.gems = portalSkipPrice(game, portal_),
                     .itemType = DataSender::type_wait,
                     .itemId = portal_.name};
    };
    pay(game, whileOpen, Quote(quote),
        {Grant(skipPortalWait, portal_.name), whileOpen, [this] { finish(); }});
}

// The answer must come before close(): onClose() answers false, and the first answer is the one
// that counts.
void BridgeMenu::finish() {
    answerOnce(true);
    close();
}

// Clears answer_ before the call, so a second call, even from within the answer itself, finds
// nothing to call. The local copy keeps the function alive meanwhile.
void BridgeMenu::answerOnce(bool isReady) {
    const auto answer = answer_;
    answer_ = nullptr;
    if (answer) answer(isReady);
}

void BridgeMenu::onClose() {
    answerOnce(false);
    game.analytics.send(DataSender::BRIDGE_CLOSE);
}

}  // namespace ravel
