/*
 * Shows the reward cards beside a banner, with fireworks, and a button that opens the phone's
 * sharing. The reward can come in two ways: when the game resumes or when the phone answers that
 * the game was shared. Both lead to `giveSome`, which pays, closes this window and shows the cards
 * won.
 */
#include "screens/shop/ShareMenu.h"

#include "engine/Device.h"
#include "model/shop/ShareReward.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/settings/Support.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Btn.h"
#include "ui/CardModel.h"
#include "ui/Fireworks.h"
#include "ui/Toasty.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{600, 460};
constexpr float FOOT = SIZE.y / 2 - 16;
constexpr Vec2 CARD{184, 70};

}  // namespace

ShareMenu::ShareMenu(Game& game) : Window(game, SIZE, game.texts.getText("share")) {
    body->addAt<Text>(
        {0, -116}, game.texts.getText("share_it"),
        game.texts.brown(27).wrapped(SIZE.x - 130).evened().fitted(SIZE.x - 130, 110));
    const auto banner = body->addAt<Image>({0, 60}, game.pictures.file("scenes/banner.jpg"), 0.46F);
    body->addAt<Panel>({0, 60}, game.pictures.get("frame"), banner->bounds().size() + Vec2{12, 12});
    // The layout is for two cards: the first stands at x -184, turned by -20 degrees, and the next
    // at 184, turned by 20. Further cards would lie on the second.
    float side = -1;
    for (const CardRecord& card : shareReward(game)) {
        const auto model = body->addAt<CardModel>({CARD.x * side, CARD.y}, game, card);
        model->rotation = 20 * side;
        side = 1;
    }
    body->addAt<Btn>(
        {0, FOOT}, game, "share", game.texts.getText("share"), [this] { eventShare(); }, 270);
    addCloseButton();
    closeOnTouchBeside(Beside::Tapped);
    showFireWorks();
}

void ShareMenu::showFireWorks() {
    game.sounds.playSound("ui_win_fireworks");
    // Captures the game itself rather than `this`, so the toast doesn't need the window.
    scope.after(ms(100), [&game = game] { showToasty(game); });
    const auto sky = add<Group>();
    const int rocketCount = 10 + game.random.integer(1, 10);
    for (int i = 0; i < rocketCount; ++i) {
        // Random delays of up to 60 ticks spread the rockets out instead of bursting them
        // together.
        whileOpen.after(ticks(game.random.integer(1, 60)),
                        [this, sky] { burstRocket(game.effects, game.random, *sky); });
    }
}

void ShareMenu::eventShare() {
    // Connected only on the first press, or one return to the game would call `giveSome` once for
    // each press. It happens before sharing starts, so the return can't be missed.
    if (!hasShared_) game.device.resumed.connect(whileOpen, [this] { giveSome(); });
    hasShared_ = true;
    game.analytics.send(DataSender::SHARE_CLICK, {{"level", game.data.level}});
    // If sharing doesn't leave the game, `resumed` never comes. Then the phone's answer brings the
    // reward.
    game.phone.share(whileOpen, invitation(game), [this](bool isShared) {
        if (isShared) giveSome();
    });
}

// Closing also guards the payment: both ways to get here depend on `whileOpen`, so the later one
// must not find the window still open. The window with the cards is added to the stage and so
// doesn't close with this one.
void ShareMenu::giveSome() {
    payForSharing(game);
    close();
    game.stage.add<ShowCardsMenu>(game, shareReward(game));
}

}  // namespace ravel
