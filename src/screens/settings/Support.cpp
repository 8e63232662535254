/*
 * Builds the texts of the two support mails, the invitation and the version line as plain values,
 * without sending any of them. Both mails take the device facts from systemLines and end with the
 * log of game.debuger, so a change in systemLines shows in both.
 */
#include "screens/settings/Support.h"

#include "engine/Device.h"
#include "model/Game.h"
#include "services/Debuger.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "services/constants/NewGame.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

std::string systemLines(const DeviceFacts& facts, const std::string& id) {
    return "\n platform = " + facts.platformName +
           "\n apiLevel = " + (facts.isAndroid ? facts.platformVersion : "nil") +
           "\n environment = " + facts.environment + "\n id = " + id;
}

/// On Android, the address tells the store to count the installations that it has brought.
std::string sharedStorePage(const Game& game) {
    const std::string& page = game.settings.storePage;
    if (!game.device.facts.isAndroid) return page;
    // A page that already has a query gets "&", so "page?id=x" becomes
    // "page?id=x&referrer=source%3Dsharing". The "%3D" is an encoded "=", which keeps
    // "source=sharing" together as the value of referrer.
    return page + (page.find('?') == std::string::npos ? '?' : '&') + "referrer=source%3Dsharing";
}

}  // namespace

std::string versionText() { return "Version : " + std::to_string(BUILD_ID); }

Mail loadingErrorMail(const Game& game) {
    // The game may fail before it has an id, and "nil" keeps the line from ending in a blank.
    const std::string id = game.data.id.empty() ? "nil" : game.data.id;
    return {
        game.settings.supportAddress, "Loading Error report",
        "Error on logo screen =( \n" + systemLines(game.device.facts, id) + game.debuger.getLog()};
}

Mail helpMail(const Game& game) {
    return {game.settings.supportAddress, "Help Me, Bro...",
            "[place your text here...] \n\n\n... SYSTEM DATA: ..." +
                systemLines(game.device.facts, game.data.id) +
                "\n level = " + numberText(game.data.getItemsSum()) +
                "\n BUILD_ID = " + std::to_string(BUILD_ID) + "\n\n... GAME DATA: ...\n" +
                game.debuger.getLog() + "\n\n [place your text here...]\n"};
}

Share invitation(const Game& game) {
    return {.message = game.texts.getText("share_text"),
            .url = sharedStorePage(game),
            .image = "scenes/banner.jpg"};
}

}  // namespace ravel
