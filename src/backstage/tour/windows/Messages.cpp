// Questions, messages, and windows that a desktop shows where a phone would use its own services.
#include "backstage/tour/WordedWindows.h"
#include "screens/desktop/DesktopWindows.h"
#include "services/Localization.h"
#include "ui/Dialogs.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/HelpElements.h"
#include "ui/Veils.h"

namespace ravel {
namespace {

// Fills the table MESSAGES with questions, notices and windows for paying, sharing and ads. The
// case in `s.caseName` is mostly a text key, which an opener looks up and puts into a window made
// with `s.add`. `failure` builds the text for both "info" and "alert", so the two show the same
// words for a key. The callbacks are empty or null, so an answer in these windows sets off nothing
// here.
Ref<Node> questionWithCost(Showing& s) {
    return s.add<YesNoMenu>(
        s.game, Question{.text = s.text("areYouSureRestart"), .energyCost = 5, .gemCost = 120});
}

Ref<Node> longText(Showing& s) {
    std::string text;
    // Puts ten level descriptions into one text, each followed by an empty line.
    for (int level = 1; level <= 10; ++level)
        text += s.game.texts.getDescription("level" + std::to_string(level), "Levels") + "\n\n";
    return s.add<TextMenu>(s.game, text);
}

std::string failure(const Showing& s) {
    const auto& settings = s.game.settings;
    // Picks what the text mentions: the privacy page for "fail_link", a sample folder for
    // "fail_save_folder", and the support address for all other keys. A new key falls into the
    // last group unless it gets a branch.
    const std::string mentioned = s.caseName == "fail_link" ? settings.privacyPage
                                  : s.caseName == "fail_save_folder"
                                      ? "/home/player/.local/share/ravelmoor"
                                      : settings.supportAddress;
    return s.game.texts.getText(s.caseName, {mentioned});
}

Ref<Node> toll(Showing& s) {
    // Only the title changes with the case. The price is fixed at 25 gems, and the grant does
    // nothing with the game it receives.
    const Toll toll{.titleKey = s.caseName,
                    .textKey = "restartCost",
                    .picture = "quest",
                    .price = fixedToll({.gems = 25})};
    return s.add<ForCrystalsMenu>(s.game, toll, Grant([](Game&) {}));
}

Ref<Node> alert(Showing& s) {
    return s.add<AlertWindow>(s.game, Alert{.title = {}, .text = failure(s)}, nullptr);
}

Ref<Node> share(Showing& s) {
    return s.add<ShareWindow>(s.game, Share{s.text("share_text"), s.game.settings.storePage},
                              nullptr);
}

Ref<Node> houseAd(Showing& s) {
    // The case must be a number, or `std::stoi` throws.
    const auto ad = s.add<HouseAd>(s.game, std::stoi(s.caseName), nullptr);
    s.tour.wait(ms(600));
    return ad;
}

Ref<Node> hint(Showing& s) {
    const auto help = std::make_shared<HelpElements>(s.game, s.scope, s.game.stage);
    // Keeps the helper alive after the return, since the caller gets only the node found under
    // "help".
    s.owner = help;
    help->showKnight();
    help->showText(s.text(s.caseName));
    return s.game.stage.find("help");
}

const std::vector TIMES{7384, 615, 59};

// `hint` serves two rows, which differ just in the keys they list: "hint" takes those for "help",
// "end-of-road" those for "story_last_level".
const WordedWindows MESSAGES{
    WordedWindows::Over::Map,
    {
        {"question",
         [](Showing& s) {
             return s.add<YesNoMenu>(s.game,
                                     Question{.text = s.text(s.caseName), .picture = "exit"});
         },
         eachOf({"slose_app_text", "go_to_link", "areYouSureQ", "areYouSureStreak",
                 "areYouSureArena"})},
        {"cost", questionWithCost},
        {"info", [](Showing& s) { return s.add<InfoMenu>(s.game, s.text("pause"), failure(s)); },
         eachKeyLike("fail_")},
        {"message",
         [](Showing& s) {
             // Every `lock_` text is given the name of level1 as its value to fill in.
             const std::string battle = s.game.texts.getName("level1", "Levels");
             return s.add<MessageMenu>(s.game, "", s.game.texts.getText(s.caseName, {battle}));
         },
         eachKeyLike("lock_")},
        {"long-text", longText},
        {"gems-or-film", toll, eachOf({"skipTask", "hero_room_reset"})},
        {"no-connection",
         [](Showing& s) { return s.scope.own(getConnectionMessage(s.game, s.game.stage)); }},
        {"alert", alert, eachKeyLike("fail_")},
        {"purchase",
         [](Showing& s) {
             // The price is a finished text, currency sign included, and no number to be
             // formatted.
             return s.add<PurchaseWindow>(s.game, s.text(s.caseName), "$29.99", nullptr);
         },
         eachOf({"gems1pack3", "shop_info_def_items"})},
        {"share", share},
        {"ad", houseAd, eachOf({"0", "1", "2", "3"})},
        {"records", [](Showing& s) { return s.add<RankingWindow>(s.game, TIMES); }},
        {"hint", hint, eachKeyLike("help")},
        {"end-of-road", hint, eachKeyLike("story_last_level")},
    }};

}  // namespace
}  // namespace ravel
