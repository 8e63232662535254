// Buttons that call the services outside the game, and a line that shows their answers.
#include "backstage/gallery/Gallery.h"
#include "services/Localization.h"
#include "services/online/BackEndClient.h"
#include "services/online/CloudManager.h"
#include "services/outside/AdNetwork.h"
#include "services/outside/GamesService.h"
#include "services/outside/Notifications.h"
#include "services/outside/Phone.h"
#include "services/outside/Store.h"

namespace ravel::gallery {
namespace {

using Say = std::function<void(const std::string& answer)>;

// Adds the buttons that use the phone. Each callback that reports an answer holds its own copy of
// `say`, because the caller's object is gone by the time of a tap. The requests that answer take
// the page's scope as well. Link, Mail, Rating and Reminder report nothing, so the line keeps its
// last answer after them.
void askPhone(GalleryPage& page, const Say& say) {
    Game& game = page.game;
    page.button("Alert", [&game, &page, say] {
        game.phone.showAlert(
            page.scope,
            {.title = "=^_^=",
             .text = game.texts.getText("go_to_link"),
             .buttons = {game.texts.getText("btnNo"), game.texts.getText("btnYes")}},
            [say](int button) { say("button " + std::to_string(button)); });
    });
    page.button("Link", [&game] { game.phone.openURL(game.settings.privacyPage); });
    page.button("Mail", [&game] {
        game.phone.composeMail({game.settings.supportAddress, "Soup & more", "Two\nlines"});
    });
    page.button("Rating", [&game] { game.phone.showRating(); });
    page.button("Share", [&game, &page, say] {
        game.phone.share(page.scope, {game.texts.getText("share_text"), game.settings.storePage},
                         [say](bool isShared) { say(isShared ? "shared" : "not shared"); });
    });
    page.button("Reminder",
                [&game] { game.notifications.update("gallery", "notification_forge", 0); });
}

// Works like `askPhone`, for advertising, the shop, rankings and the network. Each result is
// reduced to one of two answers.
void askTheRest(GalleryPage& page, const Say& say) {
    Game& game = page.game;
    page.button("Ad", [&game, &page, say] {
        // Any result other than Earned counts as "not earned".
        game.ads.show(page.scope, [say](AdResult result) {
            say(result == AdResult::Earned ? "earned" : "not earned");
        });
    });
    page.button("Buy", [&game, &page, say] {
        constexpr std::string_view PRODUCT = "com.tavrune.1gems";
        // The price is read when the purchase starts and kept in the callback, so the answer names
        // the price from before the payment. The callback ignores the text that comes with the
        // result.
        game.store.buy(
            page.scope, PRODUCT,
            [say, price = game.store.priceText(PRODUCT)](Payment payment, const std::string&) {
                say(payment == Payment::Paid ? "paid " + price : "not paid");
            });
    });
    // Submits a random score from 60 to 900 first, then opens the same board, "gallery".
    page.button("Ranking", [&game] {
        game.gamesService.submitScore(game.random.integer(60, 900), "gallery");
        game.gamesService.showLeaderBoard("gallery");
    });
    page.button("Network", [&game, &page, say] {
        game.cloud.checkIsNetworkOn(page.scope,
                                    [say](bool isOn) { say(isOn ? "online" : "offline"); });
    });
    page.button("Server", [&game, &page, say] {
        // Only whether the reply is an error matters here; the time it may carry isn't read.
        game.backEnd.publishEvent(page.scope, "TIME_GET", {}, [say](const BackEndReply& reply) {
            say(reply.isError() ? "no server" : "a server");
        });
    });
}

}  // namespace

void services(GalleryPage& page) {
    page.setGrid(4, 6);
    // Made before the buttons, since `say` captures it and the buttons copy `say`. It lies in
    // `top`, outside the grid, and so takes no cell.
    const auto line = page.top->addAt<Text>({GW / 2, 600}, "", page.game.texts.light(32));
    const Say say = [line](const std::string& answer) {
        line->setText("Answer: " + answer);
        // The name is the bare answer, so the line can be found by it: after "button 1" the text
        // is "Answer: button 1" and the name "button 1".
        line->name = answer;
    };
    askPhone(page, say);
    askTheRest(page, say);
}

}  // namespace ravel::gallery
