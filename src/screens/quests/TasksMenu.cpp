/*
 * Draws the quest slots as rows and the keys below them, and rebuilds both from the game's state
 * instead of updating them in place. A row picks its contents by the state of its slot. Claiming,
 * skipping or the end of a wait changes the board first and then calls `onChange`, which redraws
 * rows and keys a little later. The row width must be known before the rows are built, so the
 * screen callback sets it and then draws them.
 */
#include "screens/quests/TasksMenu.h"

#include "engine/Shape.h"
#include "model/quests/QuestBoard.h"
#include "model/quests/TasksManager.h"
#include "screens/quests/PriceWindow.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/constants/Colors.h"
#include "services/outside/AdNetwork.h"
#include "services/sound/SoundManager.h"
#include "ui/Ads.h"
#include "ui/Countdown.h"
#include "ui/Edges.h"
#include "ui/ForCrystalsMenu.h"

namespace ravel {
namespace {

/// On a wide screen the rows are longer, and their text is larger.
constexpr float SHORTEST_ROW = 740, LONGEST_ROW = 1240;
constexpr float ROW_HEIGHT = 136;
constexpr float ROW_STEP = 150;
// Rows are placed by their middles: levels 1, 2 and 3 lie at -200, -50 and 100, with 150 - 136 =
// 14 free between two rows.
constexpr float FIRST_ROW = -200;
constexpr Vec2 FRAME{60, 54};
constexpr float CONTROL_Y = 24;
/// Widths of the columns at the ends of a row. The left one contains the icon, the right one the
/// keys and the button. The texts lie between them.
constexpr float ICON_COLUMN = 140, BUTTON_COLUMN = 220;
/// Free space on both sides of a column, so that the texts touch nothing.
constexpr float COLUMN_MARGIN = 20;
constexpr Vec2 KEYS{0, 274};

void endWaitByAd(Game& game, int level) {
    endQuestWait(game, level);
    game.analytics.send(DataSender::TASK_ADS);
}

// The name is read before `skipQuest` changes the slot, so that the report names the skipped quest
// and not its successor.
void skipAndReport(Game& game, int level) {
    const Facts quest{{"name", game.tasks.slot(level)->data.name}, {"level", level}};
    skipQuest(game, level);
    game.analytics.send(DataSender::TASK_SKIPED_PAY, quest);
}

/// Returns nothing if the quest can't be skipped, or if another quest has taken its place.
std::optional<Price> skipPrice(Game& game, int level, const std::string& quest) {
    // The name is compared because the price may be asked for after the row was drawn. Without it,
    // the player could pay to skip a quest that he hasn't seen.
    if (!canSkip(game, level) || game.tasks.slot(level)->data.name != quest) return std::nullopt;
    return Price{.gems = game.tasks.definitions.keyChests.RESET_TASK_GEMS,
                 .itemType = DataSender::type_pay_for,
                 .itemId = std::string(DataSender::TASK_RESET)};
}

/// Shows one quest of the board. Another quest may take its place while the row is shown.
class QuestRow final : public Scoped<> {
public:
    /// `board` is the scope of the quest board, which lasts longer than the row, because `onChange`
    /// replaces all rows. If `isAdOffered`, the player can end the wait for the next quest with an
    /// ad.
    QuestRow(Game& game, Scope& board, float width, int level, bool isAdOffered, Callback onChange)
        : Scoped(game.screenScope),
          game_(game),
          textX_(ICON_COLUMN - width / 2),
          buttonPlace_((width - BUTTON_COLUMN) / 2, CONTROL_Y),
          textWidth_(width - ICON_COLUMN - BUTTON_COLUMN),
          stretch_((width - SHORTEST_ROW) / (LONGEST_ROW - SHORTEST_ROW)),
          level_(level),
          data_(game.tasks.slot(level)->data),
          board_(board),
          onChange_(std::move(onChange)) {
        name = "quest " + std::to_string(level);
        const Quest& quest = *game.tasks.slot(level);
        const SlotState state = stateOf(game, quest);
        const bool hasQuest = state == SlotState::Running || state == SlotState::Done;
        // The paper for waiting is also used for an empty slot, and only a finished quest gets its
        // own.
        const char* paper = "note-wait";
        if (hasQuest) paper = "note";
        if (state == SlotState::Done) paper = "note-done";
        add<Panel>(game.pictures.get(paper), Vec2{width, ROW_HEIGHT});
        const Vec2 place{(ICON_COLUMN - width) / 2, -14};
        const auto icon = addAt<Image>(
            place, game.pictures.get("mapMenu/tasks/Icon" + std::to_string(level)), 1.15F);
        if (!hasQuest) icon->saturation = 0.3F;
        addAt<Text>({place.x, 45}, game.texts.getText("slot" + std::to_string(level)),
                    game.texts.brown(19, Face::Title).fitted(ICON_COLUMN - 2 * COLUMN_MARGIN));
        switch (state) {
            case SlotState::Waiting: showWait(quest.timer, isAdOffered); break;
            case SlotState::Empty: showNothing(); break;
            case SlotState::Done: showDone(); break;
            case SlotState::Running: showRunning(quest.count()); break;
        }
    }

private:
    Ref<Text> addLine(float y, const std::string& text, const TextStyle& style) {
        return addAt<Text>({textX_, y}, text, style);
    }

    /// Shows the text of the quest and the keys that it pays. The keys are smaller if there is a
    /// button below them.
    void showQuest(bool isSkippable) {
        Localization& texts = game_.texts;
        const std::string& quest = data_.name;
        addLine(
            -42 + 4 * stretch_, texts.getName(quest, "Tasks"),
            texts.brown(25 + 3 * stretch_, Face::Title).aligned(Align::Left).fitted(textWidth_));
        // The text gets the number to reach and a second part that is empty when the quest can't
        // be skipped.
        addLine(-5 + 5 * stretch_,
                texts.getText("Tasks." + quest + ".description",
                              {data_.maxCount, isSkippable ? texts.getText("questOrSkip") : ""}),
                texts.brown(19 + 4 * stretch_)
                    .colored(SOFT_BROWN)
                    .aligned(Align::Left)
                    .wrapped(textWidth_)
                    .evened()
                    .fitted(textWidth_, 50));
        const float keySize = isSkippable ? 0.7F : 1;
        const float keysY = isSkippable ? -38.F : 0.F;
        // The level is also the number of keys, so level 3 shows three. At full size they lie at
        // -56, 0 and 56 from the middle of the column; above a button the step shrinks to 56 * 0.7
        // = 39.2.
        const int keyCount = level_;
        for (int key = 0; key < keyCount; ++key) {
            const float fromMiddle = static_cast<float>(key) - (keyCount - 1) / 2.F;
            const float x = buttonPlace_.x + 56 * keySize * fromMiddle;
            addAt<Image>({x, keysY}, game_.pictures.get("key"), keySize);
        }
    }

    void showWait(Seconds end, bool isAdOffered) {
        Localization& texts = game_.texts;
        const auto words = addLine(0, texts.getText("nextTaskTime"),
                                   texts.brown(23).aligned(Align::Left).fitted(230));
        // The countdown is placed by its middle, so half its width is added to the end of the
        // translated words and a gap of 16.
        const float right = words->bounds().right + 16 + Countdown::SIZE.x / 2;
        addAt<Countdown>({right, 0}, game_, end, [this] {
            endQuestWait(game_, level_);
            onChange_();
        });
        if (!isAdOffered) return;
        const Caption caption{.icon = "watch-film", .width = 140};
        // The ad ends the wait through `endQuestWait`, just as the countdown does. The deed gets
        // the board's scope and its own copy of `onChange_`, so it doesn't depend on this row,
        // which may be replaced in the meantime.
        addAt<AdButton>({buttonPlace_.x, 0}, game_, caption, "Rew_HeroTasks",
                        Deed(Grant(endWaitByAd, level_), board_, onChange_))
            ->name = "film";
    }

    void showNothing() {
        addAt<Text>({30, 0}, game_.texts.getText("noMoreQuests"),
                    game_.texts.brown(22).fitted(600));
    }

    void showDone() {
        showQuest(false);
        addLine(
            40, game_.texts.getText("completteQuest"),
            game_.texts.brown(21).colored(Color::hex(0x3f8f2f)).aligned(Align::Left).fitted(560));
        // The whole row acts as the button. The quest is claimed before `onChange_`, so that the
        // redrawn row shows the new state of the slot.
        onRelease([this] {
            game_.sounds.playSound("ui_button");
            claimQuest(game_, level_);
            onChange_();
        });
    }

    void showRunning(int count) {
        const bool isSkippable = canSkip(game_, level_);
        showQuest(isSkippable);
        const auto bar =
            game_.effects.createSprite(*this, "newMenu/smallProgress", {textX_ + 190, 43});
        // One side is converted before the division; whole numbers would give 0 until the quest is
        // complete. A count of 3 out of 4 gives 0.75.
        bar->setProgress(static_cast<double>(count) / data_.maxCount);
        addAt<Text>(bar->position(), std::to_string(count) + "/" + std::to_string(data_.maxCount),
                    game_.texts.light(18, Face::Counter));
        if (!isSkippable) return;
        const Caption caption{"btn-blue", "", game_.texts.getText("b_skip"),
                              BUTTON_COLUMN - 2 * COLUMN_MARGIN};
        addAt<BtnNew>(buttonPlace_, game_, caption, [this] { askToSkip(); })->name =
            "skip " + std::to_string(level_);
    }

    void askToSkip() {
        // The price is passed as a function bound to this level and quest name, not as a fixed
        // sum. `skipPrice` can therefore withdraw the offer if the slot changes while the window
        // is open.
        const Toll toll{.titleKey = "skipTask",
                        .textKey = "restartCost",
                        .picture = "quest",
                        .price = TollPrice(skipPrice, level_, data_.name),
                        .gemsReport = DataSender::TASK_SKIPED_GEMS,
                        .adReport = DataSender::TASK_SKIPED_ADS};
        game_.stage.add<ForCrystalsMenu>(game_, toll,
                                         Deed(Grant(skipAndReport, level_), board_, onChange_));
    }

    Game& game_;
    // The left edge of the texts, measured from the row's middle. A row of 740 has it at 140 - 370
    // = -230, a text width of 380 and the button's middle at 260.
    const float textX_;
    const Vec2 buttonPlace_;  ///< the middle of the button or the keys, at the right end
    const float textWidth_;
    const float stretch_;  ///< 0 for the shortest rows, 1 for the longest
    const int level_;
    const TaskDefinition& data_;
    Scope& board_;
    Callback onChange_;
};

}  // namespace

TasksMenu::TasksMenu(Game& game) : Room(game, "yard", game.texts.getText("menuNameQuest")) {
    game.tasks.addDefaultTasks();
    // Must run before the rows are built, or they would show waits that are already over.
    game.tasks.isNewTask();  // replaces the quests whose wait is over
    const auto board =
        body->addAt<Panel>({0, FIRST_ROW + ROW_STEP}, game.pictures.get("board"), Vec2{});
    board->swallowTouches();  // a tap on the ends of the board would otherwise close the room
    followScreen(game, *board, [this, board = board.get()] {
        const ScreenGeometry& screen = this->game.screen;
        // The margin counts on both sides, and the clamp keeps `stretch_` in the rows between 0
        // and 1. A row width of 740 makes the board 800 wide and 2 * 150 + 136 + 54 = 490 high.
        const float width = screen.GWS - 2 * (screen.SAFE_X + FRAME.x);
        rowWidth_ = std::clamp(width, SHORTEST_ROW, LONGEST_ROW);
        board->size = Vec2{rowWidth_, 2 * ROW_STEP + ROW_HEIGHT} + FRAME;
        showRows();
    });
    showKeys();
    closeOnTouchBeside(Beside::Tapped, 0);
    // A payment that is completed late may change a quest without its row calling `onChange`, so
    // the rows are redrawn here too.
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] { showRows(); });
    game.analytics.send(DataSender::QUESTS_OPEN);
}

// May be called at any time after `rowWidth_` is set, since it removes the old rows first. A level
// without a slot leaves its place free; the others don't move up.
void TasksMenu::showRows() {
    if (rows_) rows_->removeSelf();
    rows_ = body->add<Group>();
    for (int level = 1; level <= TASK_LEVELS; ++level) {
        if (!game.tasks.slot(level)) continue;
        const bool isWaiting = stateOf(game, *game.tasks.slot(level)) == SlotState::Waiting;
        std::optional<bool>& isAdOffered = isAdOffered_.at(level - 1);
        if (!isWaiting) isAdOffered.reset();
        // The ad network is asked once per wait and the answer is kept, so redrawing doesn't make
        // the ad button appear or vanish. Leaving the waiting state clears the answer, and the
        // next wait asks again.
        if (isWaiting && !isAdOffered) isAdOffered = game.ads.isReady();
        const float y = FIRST_ROW + ROW_STEP * static_cast<float>(level - 1);
        // Waits until the row's own code has run, because `showRows` removes the row.
        const auto refreshLater = [this] {
            // Runs in the window's scope, not the row's, because the row that asked for the redraw
            // is removed by it.
            scope.after(frames(0), [this] {
                showRows();
                showKeys();
            });
        };
        rows_->addAt<QuestRow>({0, y}, game, scope, rowWidth_, level, isAdOffered == true,
                               refreshLater);
    }
}

void TasksMenu::showKeys() {
    if (keys_) keys_->removeSelf();
    keys_ = body->addAt<Group>(KEYS);
    keys_->add<Shape>(Vec2{600, 100}, INK_COLOR.withAlpha(0.6F), 14.F);
    // With enough keys the button replaces the whole progress display, hence the early return.
    if (isChestPaid(game)) {
        const Caption caption{.icon = "chest", .text = game.texts.getText("btnGetIt")};
        keys_->add<BtnNew>(game, caption, [this] { openChest(); })->name = "key chest";
        return;
    }
    const int ownedKeys = game.tasks.partsCount;
    const int neededKeys = game.tasks.getMaxPartsCount();
    keys_->addAt<Image>({-244, 0}, game.pictures.get("key"), 1.3F);
    const auto bar = game.effects.createSprite(*keys_, "newMenu/bigProgress", {});
    bar->setProgress(static_cast<double>(ownedKeys) / neededKeys);
    keys_->add<Text>(std::to_string(ownedKeys) + "/" + std::to_string(neededKeys),
                     game.texts.light(20, Face::Counter));
    keys_->addAt<Image>({246, -12}, game.pictures.get("large-chest"), 0.85F);
}

void TasksMenu::openChest() {
    // If the player closes the chest's window before it bursts, nothing is emitted and the keys
    // shown here are still right.
    game.stage.add<PriceWindow>(game)->opened.connect(scope, [this] { showKeys(); });
}

void TasksMenu::onClose() { game.analytics.send(DataSender::QUESTS_CLOSE); }

}  // namespace ravel
