/*
 * Lets the player pick, start or delete a saved game in a window with one icon per slot. An icon
 * draws itself from the slot's record and hands taps to the window, which alone changes the saves.
 * Choosing loads the slot, saves, closes and then tells the caller; if loading fails, the window
 * stays open with an error. Deleting asks first, inside the icon, and redraws just that slot.
 */
#include "screens/start/SaveSystem.h"

#include "services/Localization.h"
#include "services/outside/Notifications.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "services/state/GameData.h"
#include "ui/Dialogs.h"

namespace ravel {
namespace {

constexpr Vec2 SLOT_SIZE{580, 136};
// Slots are 136 high, so 14 remain free between them.
constexpr float SLOT_STEP = 150;

/// Calls `change`, which replaces the game in memory, but keeps the sound switches, because they
/// belong to the player and not to one of his saved games.
bool keepSwitches(GameData& data, const std::function<bool()>& change) {
    // `std::pair` holds copies here, so the values survive while `change` replaces the data. They
    // are put back after a failure too, since the data may have been touched by then.
    const std::pair switches{data.isMusicOn, data.isSoundOn};
    const bool isDone = change();
    std::tie(data.isMusicOn, data.isSoundOn) = switches;
    return isDone;
}

}  // namespace

/// One slot. It always shows what its files contain, even if a change has failed.
class SaveSystem::SaveIcon final : public Group {
public:
    SaveIcon(SaveSystem& window, int slot) : window_(window), game_(window.game), slot_(slot) {
        showSlot();
    }

private:
    void showSlot() {
        // The icon switches between its three looks, empty, saved game and question, by removing
        // all children and building anew, so no look has to tidy up after another.
        removeChildren();
        const std::optional<Json> record = game_.saves.getSlotData(slot_);
        if (record) return showGame(*record);
        add<Panel>(game_.pictures.get("note-wait"), SLOT_SIZE);
        const Caption caption{"btn-green", "plus", game_.texts.getText("saves_new"), 320};
        setNameAndSound(*add<BtnNew>(game_, caption, [this] { window_.choose(slot_); }), "new");
    }

    void showGame(const Json& record) {
        const auto button = add<BtnNew>(game_, [this] { window_.choose(slot_); });
        setNameAndSound(*button, "continue");
        Group& note = button->getModel();
        note.add<Panel>(game_.pictures.get("note"), SLOT_SIZE);

        const std::vector<std::string> heroes = textsAt(record, "selectedHeros");
        const std::string face = heroes.empty() ? "" : "heroIcons/" + heroes.front();
        // A save may lack fields or name things that the game doesn't have, and the slot must
        // still be drawn. A hero without a picture is shown as Hero1, and a level without a name
        // gets the text "b_continue".
        const bool hasFace = game_.pictures.has(face);
        note.addAt<Image>({-218, 0}, game_.pictures.get(hasFace ? face : "heroIcons/Hero1"), 1.4F);
        const auto level = valueOr<std::string>(member(record, "lastPlayedLevel"), "name", "");
        const bool hasName = game_.texts.has("Levels." + level + ".name");
        note.addAt<Text>(
            {-150, -26},
            hasName ? game_.texts.getName(level, "Levels") : game_.texts.getText("b_continue"),
            game_.texts.brown(28, Face::Title).aligned(Align::Left).fitted(340));
        addNumber(note, -132, "gem", valueOr(record, "gems", 0));
        addNumber(note, 10, "cards", valueOr(record, "progress", 0));
        // A missing mode counts as 1, and one outside the range is pulled into it: 7 shows as 3.
        addNumber(note, 140, "duel", std::clamp(valueOr(record, "gameMode", 1), 1, 3));

        setNameAndSound(*addAt<BtnNew>({238, 0}, game_, "buttons/close", [this] { askToDelete(); }),
                        "delete");
    }

    void addNumber(Group& note, float x, std::string_view icon, int number) {
        note.addAt<Image>({x, 26}, game_.pictures.get(icon), 0.6F);
        note.addAt<Text>({x + 26, 26}, std::to_string(number),
                         game_.texts.brown(26, Face::Counter).aligned(Align::Left).fitted(82));
    }

    void askToDelete() {
        removeChildren();
        add<Panel>(game_.pictures.get("note"), SLOT_SIZE);
        addAt<Text>({0, -36}, game_.texts.getText("saves_delete"),
                    game_.texts.brown(24).fitted(SLOT_SIZE.x - 60));
        // "No" appears where the player has just tapped, so a double tap deletes nothing.
        const Caption yes{"btn-red", "check", game_.texts.getText("btnYes")};
        const Caption no{"btn-blue", "close", game_.texts.getText("btnNo")};
        const auto clear = [this] {
            window_.clear(slot_);
            // Redraws from the files whether or not the deletion worked, so after a failure the
            // saved game is back in its slot.
            showSlot();
        };
        const auto agree = addAt<BtnNew>({-135, 22}, game_, yes, clear);
        agree->setTapGuard(TapGuard::Unseen);
        setNameAndSound(*agree, "yes");
        setNameAndSound(*addAt<BtnNew>({135, 22}, game_, no, [this] { showSlot(); }), "no");
    }

    void setNameAndSound(BtnNew& button, const std::string& action) const {
        // The slot number keeps the names apart, as in "yes 1" and "yes 2".
        button.name = action + " " + std::to_string(slot_);
        button.sound = "sndButtonOwer";
    }

    SaveSystem& window_;
    Game& game_;
    int slot_;
};

SaveSystem::SaveSystem(Game& game, Callback onChosen)
    : Window(game, {720, 600}, game.texts.getText("saves_title"),
             {.way = Opening::Way::Fades, .backdrop = 300, .body = 300, .sounds = SILENT}),
      onChosen_(std::move(onChosen)) {
    // Slot 2 is the middle one: slots 1, 2 and 3 get y = -146, 4 and 154. Another `SLOT_COUNT`
    // would need other positions and a different window height.
    for (int slot = 1; slot <= LoadSave::SLOT_COUNT; ++slot)
        body->addAt<SaveIcon>({0, static_cast<float>(slot - 2) * SLOT_STEP + 4}, *this, slot);
    addCloseButton();
}

void SaveSystem::choose(int slot) {
    // The window takes time to fade out, and a tap in that time must not load another slot.
    if (isClosing()) return;
    const bool isLoaded = keepSwitches(game.data, [&] { return game.saves.selectSlot(slot); });
    if (!isLoaded) return showError(LoadSave::textOf(game.saves.writeTrouble()));
    game.notifications.init();
    // Saves after `keepSwitches` has put the switches back, so the chosen game is stored with the
    // player's current sound settings.
    game.saves.save();
    close();
    onChosen_();
}

void SaveSystem::clear(int slot) {
    if (isClosing()) return;
    // Clearing a slot is wrapped like loading one, so the sound switches stay as they are if it
    // resets the game in memory.
    const bool isDeleted = keepSwitches(game.data, [&] { return game.saves.clearSlot(slot); });
    if (!isDeleted) showError("fail_delete");
}

void SaveSystem::showError(std::string_view key) {
    // The dialog is placed on the stage, but this window's scope owns it. The text receives the
    // documents folder as its parameter, so it can tell the player where the files are.
    scope.own(
        game.stage.add<InfoMenu>(game, "", game.texts.getText(key, {game.folders.documents})));
}

}  // namespace ravel
