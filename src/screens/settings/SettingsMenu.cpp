/*
 * Builds the settings window and connects its controls to the phone, the saves and the account.
 * The constructor puts the controls on `panel_`, so `addPanel` has to run first. The account comes
 * later, once the server has replied, and `showAccount` then adds its row and, on some devices,
 * the button for the games service. A new language or a restored game both end in
 * `leaveForNewMap`.
 */
#include "screens/settings/SettingsMenu.h"

#include "engine/Device.h"
#include "screens/settings/Support.h"
#include "screens/settings/TesterTools.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/ScreenEvents.h"
#include "services/online/BackEndClient.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"
#include "ui/LanguageMenu.h"
#include "ui/Scroller.h"
#include "ui/SoundMenu.h"

namespace ravel {
namespace {

constexpr float PRIVACY_Y = 2;

Task spinNowAndThen(Scope& scope, Random& random, Ref<Node> node) {
    while (true) {
        co_await ms(5000);
        // One full turn to the left or to the right, at random.
        const float turn = 360.F * static_cast<float>(random.sign());
        co_await scope.tween(node, ms(2000), {.rotation = turn}, {.ease = Ease::inOutBack});
        // A full turn looks the same as none. Without this reset, the next turn in the same
        // direction would start at its own target and not move.
        node->rotation = 0;
    }
}

}  // namespace

SettingsMenu::SettingsMenu(Game& game)
    : Window(game, {680, 560}, game.texts.getText("settings_text"), {.sounds = SILENT}) {
    addPanel();
    addCloseControls();
    addRoundButtons();
    addPrivacyButton(0, 340);
    addWideButton({0, 80}, {"btn-blue", "support", "(= SUPPORT =)", 340},
                  [&game] { game.phone.composeMail(helpMail(game)); });
    addNotificationsSwitch();
    panel_->addAt<LanguageMenu>({-241, -194}, game, [this](const std::string&) {
        // The choice is saved before the window gives way to the map.
        this->game.saves.save();
        leaveForNewMap();
    });
    panel_->addAt<Text>({270, 210}, versionText(),
                        game.texts.brown(20).colored(SOFT_BROWN).aligned(Align::Right));
    askForAccount();
}

// In the test mode the panel lies in a scroller, with the tester's tools below it. `VIEW / 2` puts
// its origin in the middle of the view, so the other methods can use the same coordinates in both
// cases.
void SettingsMenu::addPanel() {
    if (!game.flags.isTest) {
        panel_ = body->add<Group>();
        return;
    }
    constexpr Vec2 VIEW{600, 456};
    const auto scroller = body->add<Scroller>(game, VIEW, Axis::Y);
    scroller->isElastic = false;
    // The content is longer than the view by exactly the height of the tools. If they were 200
    // high, their middle would be at 228 + 328 = 556 in the content, so they would begin at 456,
    // right where the panel ends.
    scroller->setLength(VIEW.y + TesterTools::HEIGHT);
    panel_ = scroller->content->addAt<Group>(VIEW / 2);
    panel_->addAt<TesterTools>({0, (VIEW.y + TesterTools::HEIGHT) / 2}, *this);
}

void SettingsMenu::addCloseControls() {
    closeOnTouchBeside(Beside::Lifted, 100);
    corner_ = addCorner(game, *this);
    addCloseButton(*corner_);
    // The corner fades by itself, here and in `onClose`.
    scope.tweenFrom(corner_, ms(300), {.alpha = 0});
}

void SettingsMenu::onClose() {
    // The window may be closed while the corner is still fading in, and the two tweens would then
    // work against each other.
    corner_->stopTweens();
    scope.tween(corner_, ms(300), {.alpha = 0});
}

Ref<BtnNew> SettingsMenu::addRoundButton(Vec2 place, const std::string& icon, Callback action) {
    const auto button = panel_->addAt<BtnNew>(place, game, std::move(action));
    button->name = icon;
    button->getModel().addAt<Image>({0, 2}, game.pictures.get("round-blue"));
    // The icon has to be added last: the button for sharing finds the part that spins as the last
    // child of its model.
    button->getModel().addAt<Image>({0, -2}, game.pictures.get(icon), 0.54F);
    return button;
}

void SettingsMenu::addRoundButtons() {
    constexpr float Y = -112;
    // Distance between the buttons. It is a little less than between the sound switches, because
    // the row would otherwise touch the frame.
    constexpr float STEP = 124;
    // With a step of 124 the sound switches are centred at -186, and the buttons follow at 0, 124
    // and 248.
    panel_->addAt<SoundMenu>({-1.5F * STEP, Y}, game);
    addRoundButton({0, Y}, "community",
                   [this] { game.phone.openURL(game.settings.communityPage); });
    const auto share = addRoundButton({STEP, Y}, "share", [this] {
        game.analytics.send(DataSender::SHARE_CLICK, {{"level", "MAP"}});
        game.phone.share(scope, invitation(game), [&log = game.log](bool isShared) {
            log.info(isShared ? "The game was shared" : "The game was not shared");
        });
    });
    // Only the icon turns, not the light on the button.
    scope.start(spinNowAndThen(scope, game.random, share->getModel().children().back()));
    addRoundButton({2 * STEP, Y}, "like", [this] {
        game.phone.openURL(game.settings.socialPage);
        game.analytics.send(DataSender::SOCIAL_CLICK);
    });
}

Ref<BtnNew> SettingsMenu::addWideButton(Vec2 place, const Caption& caption, Callback action) {
    const auto button = panel_->addAt<BtnNew>(place, game, caption, std::move(action));
    button->name = caption.icon;
    return button;
}

// Called a second time when the games button needs room, so it removes the earlier button first.
// The wide one in the middle then gives way to one of 270 at x = 140; with its neighbour at -140,
// a gap of 10 remains between them.
void SettingsMenu::addPrivacyButton(float x, float width) {
    if (privacy_) privacy_->removeSelf();
    const Caption caption{"btn-blue", "privacy", game.texts.getText("policyPrivate"), width};
    privacy_ = addWideButton({x, PRIVACY_Y}, caption,
                             [this] { game.phone.openURL(game.settings.privacyPage); });
}

void SettingsMenu::addNotificationsSwitch() {
    const auto row = panel_->addAt<Group>({0, 166});
    row->name = "notifications";
    // Makes the whole row react to a tap, not just the switch.
    row->add<TouchArea>(Rect::around({}, {600, 76}));
    row->addAt<Image>({-250, 0}, game.pictures.get("notification"), 0.72F);
    row->addAt<Text>({-214, 0}, game.texts.getText("Notifications"),
                     game.texts.brown(21).aligned(Align::Left).fitted(330));
    row->addAt<Image>({225, 0}, game.pictures.get("switch"));
    const auto on = row->addAt<Image>({225, 0}, game.pictures.get("switch-on"));
    on->alpha = game.data.notifications ? 1 : 0;
    row->onTap([this, on] {
        game.notifications.setOn(!game.data.notifications);
        on->stopTweens();
        // The target is read from the data after `setOn`, so the switch shows the stored state and
        // not merely the player's wish.
        scope.tween(on, ms(300), {.alpha = game.data.notifications ? 1.F : 0.F});
    });
}

void SettingsMenu::askForAccount() {
    // A test start shows a made-up account and sends no request.
    if (game.flags.isTestStart()) {
        const std::string& chosen = game.data.displayName;
        return showAccount({"test", chosen.empty() ? "Tester" : chosen});
    }
    game.backEnd.getAccountDetails(whileOpen, [this](const BackEndReply& reply) {
        const auto userId = reply.field<std::string>("userId");
        // Without an account the window stays usable: the row and the games button are missing,
        // and the privacy button keeps its full width.
        if (reply.isError() || !userId) return;
        // A missing name becomes an empty one, and `AccountRow` then asks the player for it.
        showAccount({*userId, reply.field<std::string>("displayName").value_or("")});
    });
}

void SettingsMenu::showAccount(const AccountDetails& account) {
    constexpr float X = 140;
    constexpr float WIDTH = 270;
    panel_->add<AccountRow>(*this, account);
    const DeviceFacts& device = game.device.facts;
    const bool hasGamesService = device.isWin || device.isAndroid || device.isSimulator;
    if (!hasGamesService) return;
    // If linking brings back another saved game, the map has to be shown anew, as after a change
    // of language.
    panel_->addAt<GamesButton>({-X, PRIVACY_Y}, *this, WIDTH, [this] { leaveForNewMap(); });
    addPrivacyButton(X, WIDTH);
}

void SettingsMenu::leaveForNewMap() {
    close();
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
}

}  // namespace ravel
