/*
 * Gives testers buttons that replace the game, add gems or send the save to the server, and the
 * questions that guard the risky ones. A replacement runs through askToReplaceGame, which asks,
 * closes the window and then calls showAll or startAnew. Both build on newGameRecord, which resets
 * the live data and returns a record that still has to be loaded.
 */
#include "screens/settings/TesterTools.h"

#include "model/cards/CardDefinitions.h"
#include "model/cards/CardManager.h"
#include "model/map/LevelBattle.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "services/Localization.h"
#include "services/constants/NewGame.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Returns the save of a new game. It keeps the lists of downloaded content, which stays on the
/// device.
Json newGameRecord(Game& game) {
    // The old save is taken out before the reset, because its two lists are put back into the new
    // record below.
    const Json oldSave = member(game.saves.getDataToSave(), "save");
    game.saves.resetData();
    game.data.isShowHelp = true;
    Json record = game.saves.getDataToSave();
    for (const char* list : {"updates", "zips"}) record["save"][list] = entries(oldSave, list);
    return record;
}

// Walks the map depth first and ends where addSuccessors returns no names. A place is changed
// before its successors are added.
void openAllFrom(LevelsManager& levels, const std::string& name) {
    NodeRecord& place = *levels.getLevelData(name);
    const bool hasStars = place.type == NodeKind::level || place.type == NodeKind::pudgeIslend;
    // The last level of the world is left out, so it keeps the progress it has in the new game.
    if (hasStars && name != levels.definitions.world().lastLevel) place.progress = 1;
    if (place.type == NodeKind::starBridge) place.isOpen = true;
    for (const std::string& next : levels.addSuccessors(name)) openAllFrom(levels, next);
}

void giveEveryCard(Game& game) {
    int filledSlots = 0;
    for (const auto& [name, definition] : game.cardDefinitions.all()) {
        const Card card{name, definition->cardType};
        // The first two magic cards fill "slot1" and "slot2". With magic cards A, B and C in this
        // order, C goes to addNewCard like the cards of other kinds.
        const bool isSlotFree = filledSlots < 2;
        if (card.type == CardKind::Magic && isSlotFree) {
            ++filledSlots;
            game.cards.addMagicCard("slot" + std::to_string(filledSlots), card);
        } else {
            game.cards.addNewCard(card);
        }
    }
}

void showAll(Game& game) {
    Json record = newGameRecord(game);
    record["saveData"]["time"] = 0;  // so that the daily chest is ready
    // The record is loaded before the places are opened and the cards given, since those steps
    // change the loaded game and a later load would replace their work.
    game.saves.loadThisData(std::move(record));
    openAllFrom(game.levels, FIRST_LEVEL);
    giveEveryCard(game);
    game.observer.dispatchEvent(SHOW_MENU, MENU_COMIX_MAP);
}

void startAnew(Game& game) {
    game.saves.loadThisData(newGameRecord(game));
    startBattle(game, FIRST_LEVEL);
}

}  // namespace

Question askDeveloper(const Game& game, std::string_view warning) {
    return {.title = game.texts.getText("are_you_developer"),
            .text = game.texts.getText(warning),
            .isFinal = true};
}

void offerTesterReset(Game& game, Scope& place, Callback reset) {
    // Outside a test build nothing is asked and the reset is never called.
    if (!game.flags.isTest) return;
    const Question question{.title = game.texts.getText("are_you_developer"),
                            .text = "This button reset time.. Is it ok?"};
    place.own(game.stage.add<YesNoMenu>(game, question, [reset = std::move(reset)](bool isYes) {
        if (isYes) reset();
    }));
}

TesterTools::TesterTools(Window& window) : window_(window) {
    // Centres lie 280 apart and the buttons are 270 wide, which leaves a gap of 10 between the
    // columns.
    constexpr float X = 140;
    constexpr float Y = 39;
    addButton({-X, -Y}, {"btn-red", "map", "Show All"},
              [this] { askToReplaceGame("settings_show_all_description", showAll); });
    addButton({X, -Y}, {"btn-gold", "gem", "+1000"},
              [this] { window_.game.observer.dispatchEvent(ADD_GEM, 1000); });
    addButton({-X, Y}, {"btn-red", "restart", "Start SAVE"},
              [this] { askToReplaceGame("settings_reset_description", startAnew); });
    saveButton_ = addButton({X, Y}, {"btn-blue", "language", "Save"}, [this] { saveToServer(); });
}

Ref<BtnNew> TesterTools::addButton(Vec2 place, Caption caption, Callback action) {
    caption.width = 270;
    const auto button = addAt<BtnNew>(place, window_.game, caption, std::move(action));
    button->name = caption.text;
    return button;
}

void TesterTools::askToReplaceGame(std::string_view warning, void (*replace)(Game&)) {
    Game& game = window_.game;
    const auto answer = [this, &game, replace](bool isYes) {
        if (!isYes) return;
        // Spans both the closing of the window and the replacement. After the close only the
        // captured game and function are used, not this object, which belongs to the window.
        const SaveScope once(game.saves);
        window_.close();
        replace(game);
    };
    window_.scope.own(game.stage.add<YesNoMenu>(game, askDeveloper(game, warning), answer));
}

void TesterTools::saveToServer() {
    Game& game = window_.game;
    // The answer may come late, and it uses this object and its button, so it is tied to the time
    // in which the window is open.
    game.saves.saveToServer(window_.whileOpen.whileActive([this, &game](bool hasServer) {
        if (hasServer) return saveButton_->lock();
        window_.scope.own(game.stage.add<InfoMenu>(
            game, "Save", "There is no server. Saves stay on this device."));
    }));
}

}  // namespace ravel
