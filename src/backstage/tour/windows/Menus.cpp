// The windows that open outside a battle.
#include "app/Gate.h"
#include "backstage/tour/WordedWindows.h"
#include "battle/commands/SayText.h"
#include "battle/towers/WarriorHelp.h"
#include "battle/units/HpOut.h"
#include "model/cards/CardTypes.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/cards/CardsMenu.h"
#include "screens/cards/ChangeMenu.h"
#include "screens/cards/ForgeMenu.h"
#include "screens/comics/ComicPage.h"
#include "screens/comics/Words.h"
#include "screens/deck/SelectCardsMenu.h"
#include "screens/desktop/Banners.h"
#include "screens/desktop/DesktopWindows.h"
#include "screens/enemies/GuideMenu.h"
#include "screens/enemies/SpyMenu.h"
#include "screens/map/LockMenus.h"
#include "screens/map/MineMenu.h"
#include "screens/map/StartLevelMenu.h"
#include "screens/online/NameMenu.h"
#include "screens/quests/PriceWindow.h"
#include "screens/quests/TaskAlertShower.h"
#include "screens/quests/TasksMenu.h"
#include "screens/results/BattleMenus.h"
#include "screens/settings/Policy.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "screens/start/CreditsMenu.h"
#include "screens/start/SaveSystem.h"
#include "screens/start/StartMenu.h"
#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"
#include "ui/ForCrystalsMenu.h"
#include "ui/HelpElements.h"
#include "ui/SmallHelpManager.h"
#include "ui/Veils.h"

namespace ravel {
namespace {

using Cases = WordedWindow::Cases;

// Fills the table MENUS, whose rows have a name, a function that opens something on the stage and,
// for some, a list of cases. An opener reads its case from `s.which`, as a text key, a card's name
// or a number, and returns the node of what it opened. Many build their window with `s.add`;
// others keep the object in `s.owner` or hand the node to `s.scope`. Where a window needs a tap, a
// pause or some saved progress first, the opener sees to it before it returns.
Cases comicPages(Game& game) { return listFiles(game.folders.assets + "/comics", ".json"); }

/// All that can be told about.
Cases cardNames(Game& game) {
    Cases names;
    for (const Card& card : game.cardTypes.getAllCards()) names.push_back(card.name);
    return names;
}

Ref<Node> curtain(Showing& s) {
    const auto gate = std::make_shared<Gate>(s.game);
    // Only a node is returned, so `owner` has to hold the gate itself: the local pointer ends with
    // this function.
    s.owner = gate;
    // The closing is started in the scope and not awaited, so it runs during the 600 ms below. The
    // text is changed only after that.
    s.scope.start(gate->close(Gate::Tips::Long));
    s.tour.wait(ms(600));
    gate->changeText(s.which, 0);
    s.game.observer.dispatchEvent(UPLOAD_PROGRESS, 1);
    return s.game.stage.find("gate");
}

Ref<Node> picker(Showing& s) {
    s.add<SettingsMenu>(s.game);
    s.tour.tap("language");
    // What the tap opens isn't made through `s.add`, so it is taken as the stage's last child and
    // handed to the scope here. If the tap inserted anything on top of it, that would be returned
    // instead.
    return s.scope.own(s.game.stage.children().back());
}

Ref<Node> account(Showing& s) {
    const auto settings = s.add<SettingsMenu>(s.game);
    settings->showAccount({"5f2c81d07a3e", "Soup Knight 14"});
    return settings;
}

// The case supplies the second text. `Question` is filled by position here, so the order of its
// fields matters.
Ref<Node> testersQuestion(Showing& s) {
    return s.add<YesNoMenu>(s.game, Question{s.text("are_you_developer"), s.text(s.which)});
}

Ref<Node> slots(Showing& s) {
    const auto window = s.add<SaveSystem>(s.game, [] {});
    // "choosing" needs no step of its own: it is the window as it opens.
    if (s.which == "deleting") s.tour.tap("delete 1");
    return window;
}

// Returns just the screen's `view`, so `owner` must keep the screen alive. Further arguments
// follow the game and the stage: StartMenu gets none, CreditsMenu an empty callback.
template <class S>
Ref<Node> overTheList(Showing& s, auto... arguments) {
    const auto shown = std::make_shared<S>(s.game, s.game.stage, arguments...);
    s.owner = shown;
    return shown->view;
}

Ref<Node> questionWithCost(Showing& s) {
    return s.add<YesNoMenu>(
        s.game, Question{.text = s.text("areYouSureQ"), .energyCost = 5, .gemCost = 120});
}

Ref<Node> longText(Showing& s) {
    std::string text;
    // Joins the descriptions of level1 to level10, with an empty line after each one, the last
    // included.
    for (int level = 1; level <= 10; ++level)
        text += s.game.texts.getDescription("level" + std::to_string(level), "Levels") + "\n\n";
    return s.add<TextMenu>(s.game, text);
}

// Gives the text one value to fill in: the support address for "fail_mail", the privacy page for
// every other key. A text that mentions something else needs a branch here.
std::string failure(const Showing& s) {
    const auto& settings = s.game.settings;
    return s.game.texts.getText(
        s.which, {s.which == "fail_mail" ? settings.supportAddress : settings.privacyPage});
}

/// At its highest level, where it has the most to tell.
Ref<Node> cardInfo(Showing& s) {
    // The result of `find` is used unchecked. The names come from `cardTypes`, so each card there
    // needs a definition, too.
    const CardDefinition& card = *s.game.cardDefinitions.find(s.which);
    return s.add<CardInfoMenu>(s.game, Card{card.name, card.cardType, card.maxLevel});
}

Ref<Node> cardHelp(Showing& s) {
    const CardDefinition& card = *s.game.cardDefinitions.find(s.which);
    // The group doesn't go through `s.add`, so it is owned, inserted and centred by hand. Unlike
    // `cardInfo`, this passes no level.
    const Ref<Group> help = s.scope.own(getCardHelp(s.game, {card.name, card.cardType}));
    s.game.stage.insert(help);
    help->setPosition(SCREEN_CENTRE);
    return help;
}

Ref<Node> toll(Showing& s) {
    // The case is the title's key; the text and the price of 25 gems are the same for all cases.
    // The callback ignores its answer, so nothing is granted.
    const Toll toll{.titleKey = s.which, .textKey = "restartCost", .price = {.gems = 25}};
    return s.add<ForCrystalsMenu>(s.game, toll, [](bool) {});
}

Ref<Node> alert(Showing& s) {
    return s.add<AlertWindow>(s.game, Alert{.title = {}, .text = failure(s)}, nullptr);
}

Ref<Node> share(Showing& s) {
    return s.add<ShareWindow>(s.game, Share{s.text("share_text"), s.game.settings.storePage},
                              nullptr);
}

Ref<Node> houseAd(Showing& s) {
    // `std::stoi` throws on a case that isn't a number, so the row "ad" may list only numbers.
    const auto ad = s.add<HouseAd>(s.game, std::stoi(s.which), nullptr);
    s.tour.wait(ms(600));
    return ad;
}

Ref<Node> reminder(Showing& s) {
    return s.scope.own(addBanner(s.game, {.icon = "notification", .text = s.text(s.which)}));
}

Ref<Node> achievement(Showing& s) {
    // Swaps the last part of the key: "Achievements.x.description" is cut at its last dot to
    // "Achievements.x" and becomes "Achievements.x.name". Dots further left stay as they are.
    const std::string name = s.which.substr(0, s.which.rfind('.')) + ".name";
    return s.scope.own(addBanner(s.game, {"trophy", s.text(name), s.text(s.which)}));
}

Ref<Node> questDone(Showing& s) {
    const auto banner = s.add<TaskAlertShower>(s.game, s.text(s.which));
    s.tour.wait(ms(300));
    return banner;
}

Ref<Node> comic(Showing& s) {
    const auto page = s.add<ComicPage>(s.game, s.which);
    page->reveal();
    page->insert(makePrompt(s.game.texts));
    return page;
}

Ref<Node> guide(Showing& s) {
    // These guides count as shown before the window opens, whichever case is chosen.
    for (const int type : {41, 49, 46, 90, 57, 80, 501, 58})
        s.game.data.setHelpShown(std::to_string(type));
    // Needed for "50", the one case that the list above lacks; for the others it repeats a mark.
    s.game.data.setHelpShown(s.which);
    return s.add<GuideMenu>(s.game, std::stoi(s.which));
}

Ref<Node> hint(Showing& s) {
    const auto help = std::make_shared<HelpElements>(s.game, s.scope, s.game.stage);
    // The returned node is looked up by name, so `owner` keeps the object that made it.
    s.owner = help;
    help->showKnight();
    help->showText(s.text(s.which));
    return s.game.stage.find("help");
}

const std::vector TIMES{7384, 615, 59};

// Each row's cases must suit its opener: "ad" and "guide" turn theirs into numbers, "achievement"
// needs a key with a dot, and the card rows need names that have definitions. Rows without cases
// must not depend on `s.which`.
const WordedWindows MENUS{
    WordedWindows::Over::Map,
    {
        {"list", shownScreen},
        {"curtain", curtain, keysLike("Gate")},
        {"consent", [](Showing& s) { return s.add<Policy>(s.game, [] {}); }},
        {"settings", plain<SettingsMenu>},
        {"picker", picker},
        {"account", account},
        {"name", plain<NameMenu>},
        {"tester", testersQuestion, keysLike("settings_", "_description")},
        {"title", [](Showing& s) { return overTheList<StartMenu>(s); }},
        {"slots", slots, oneOf({"choosing", "deleting"})},
        {"credits", [](Showing& s) { return overTheList<CreditsMenu>(s, [] {}); }},
        {"level",
         [](Showing& s) {
             return s.add<StartLevelMenu>(s.game, s.game.levels.getLevelDataFile(s.which));
         },
         oneOf({"level1", "level7"})},
        {"card-lock",
         [](Showing& s) {
             // The first card keeps the default kind; the second has to state that it is magic.
             return s.add<CardBridgeMenu>(
                 s.game, std::array<Card, 2>{{{"Knight"}, {"Ufo", CardKind::Magic}}});
         }},
        {"album", plain<CardsMenu>},
        {"swap", plain<ChangeMenu>},
        {"forge",
         [](Showing& s) { return s.add<ForgeMenu>(s.game, *s.game.levels.addLevel("forge1")); }},
        {"quests", plain<TasksMenu>},
        {"key-chest", plain<PriceWindow>},
        {"mine",
         [](Showing& s) {
             // Adds the mine to the player's levels before the window is built, because the window
             // itself is given only the place's data.
             s.game.levels.addLevel("mine1");
             return s.add<MineMenu>(s.game, s.game.levels.getLevelDataFile("mine1"));
         }},
        {"hero-lock",
         [](Showing& s) {
             // This place is made up on the spot: its settings hold a lock for "Hero2", and
             // nothing is read from the levels.
             NodeData lock;
             lock.settings.emplace<node::Lock>().hero = "Hero2";
             return s.add<HeroBridgeMenu>(s.game, lock);
         }},
        {"story",
         [](Showing& s) {
             return s.add<StoryMenu>(s.game, s.game.levels.getLevelDataFile("story_2face"));
         }},
        {"scout", [](Showing& s) { return s.add<SpyMenu>(s.game, playerSetup(s.game, "level7")); }},
        {"guide", guide, oneOf({"41", "50", "58", "80", "90", "501"})},
        {"rating", plain<RateMenu>},
        {"question",
         [](Showing& s) { return s.add<YesNoMenu>(s.game, Question{.text = s.text(s.which)}); },
         oneOf({"slose_app_text", "go_to_link"})},
        {"cost", questionWithCost},
        {"info", [](Showing& s) { return s.add<InfoMenu>(s.game, s.text("pause"), failure(s)); },
         keysLike("fail_")},
        {"message", [](Showing& s) { return s.add<MessageMenu>(s.game, "", s.text(s.which)); },
         keysLike("lock_")},
        {"long-text", longText},
        {"card", cardInfo, cardNames},
        {"card-help", cardHelp, cardNames},
        {"gems-or-film", toll, oneOf({"skipTask", "hero_room_reset"})},
        {"deck", [](Showing& s) { return overTheList<SelectCardsMenu>(s); }},
        {"no-connection",
         [](Showing& s) { return s.scope.own(getConnectionMessage(s.game, s.game.stage)); }},
        {"alert", alert, keysLike("fail_")},
        {"share", share},
        {"ad", houseAd, oneOf({"0", "1", "2", "3"})},
        {"records", [](Showing& s) { return s.add<RankingWindow>(s.game, TIMES); }},
        {"reminder", reminder, keysLike("notif")},
        {"achievement", achievement, keysLike("Achievements.", ".description")},
        {"quest", questDone, keysLike("Tasks.", ".name")},
        {"comic", comic, comicPages},
        {"hint", hint, keysLike("help")},
    }};

}  // namespace
}  // namespace ravel
