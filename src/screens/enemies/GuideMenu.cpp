/*
 * Filters a fixed list of enemy types down to those the player has seen, then splits these into
 * one tab for all and one for each kind that has any. showTab() rebuilds the row of slots, starts
 * a task that fills them with figures, and selects the last enemy. select() finds a slot by its
 * name, moves the light under it and replaces the description below. The row, the light and the
 * running task belong together, so a change of tab replaces all three.
 */
#include "screens/enemies/GuideMenu.h"

#include <ranges>

#include "model/units/Roster.h"
#include "screens/enemies/UnitInfo.h"
#include "services/Localization.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/constants/UnitType.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/UnitFigure.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{920, 650};
constexpr Vec2 BOARD_PLACE{0, -64};
constexpr Vec2 BOARD{802, 248};
constexpr float STRIP_WIDTH = BOARD.x - 40;
constexpr float TAB_STEP = 200;
constexpr float TAB_HEIGHT = 74;
/// The strip shows four and a half slots, so that the player sees that it can be scrolled.
constexpr Vec2 SLOT{STRIP_WIDTH / 4.5F, 220};
/// Where the enemies' feet are, measured from the middle of a slot.
constexpr float FEET_Y = 66;

constexpr UnitInfo::Places INFO{.name = 88, .kin = 120, .description = 168, .numbers = 236};

/// All types in the order of the guide, which leaves out most bosses.
constexpr int ENEMYS[] = {41, 54, 42,  43,  44,  45,  46,  47,  48,  49,  50,  51, 52, 55, 56,
                          57, 58, 59,  60,  61,  62,  63,  64,  65,  66,  67,  68, 71, 72, 73,
                          80, 81, 82,  83,  84,  85,  86,  87,  90,  91,  92,  93, 94, 95, 96,
                          97, 98, 501, 502, 503, 504, 505, 506, 507, 508, 509, 510};
constexpr UnitType KINDS[] = {UnitType::ORK, UnitType::MINOTAUR, UnitType::BIST,
                              UnitType::SEA, UnitType::FOREST,   UnitType::SPIDER,
                              UnitType::ELF, UnitType::THING};

/// Returns the middle of an entry in a strip with `count` entries. The entries are centred if they
/// don't fill the strip.
float xInStrip(std::size_t index, std::size_t count, float step, float width) {
    // With a width of 802 and a step of 200, three entries leave 202 unused, so the strip starts
    // at 101 and the first middle is at 201. Five entries would leave less than nothing; the start
    // then stays at 0, the first middle is at 100, and the strip scrolls.
    const float unusedWidth = width - step * static_cast<float>(count);
    const float start = std::max(0.F, unusedWidth / 2);
    return start + step * (static_cast<float>(index) + 0.5F);
}

}  // namespace

bool GuideMenu::isMet(const Game& game, int type) {
    return game.data.hasSeen(std::to_string(type));
}

GuideMenu::GuideMenu(Game& game, std::optional<int> type)
    : Window(game, SIZE, game.texts.getText("guidName"),
             {.way = Opening::Way::Fades, .body = 300, .darkness = 0.5F}),
      tips_(game, scope, add<Group>()) {
    std::vector<int> met;
    std::ranges::copy_if(ENEMYS, std::back_inserter(met),
                         [&game](int enemy) { return isMet(game, enemy); });

    // The first tab is there even if nothing has been met, so showTab(0) has a tab to show.
    std::vector<std::pair<std::string, std::vector<int>>> kinds{{"all", met}};
    for (const UnitType kind : KINDS) {
        std::vector<int> enemys;
        std::ranges::copy_if(met, std::back_inserter(enemys), [&](int enemy) {
            return game.roster.getData(enemy).unitType == kind;
        });
        // A kind without a met enemy gets no tab, which also avoids hinting at enemies still to
        // come.
        if (!enemys.empty()) kinds.emplace_back(nameOf(kind), std::move(enemys));
    }
    addTabs(std::move(kinds));

    // The board is added after the tabs, so that it covers their lower edges.
    body->addAt<Panel>(BOARD_PLACE, game.pictures.get("board"), BOARD);
    strip_ = body->addAt<Scroller>(BOARD_PLACE, game, Vec2{STRIP_WIDTH, SLOT.y}, Axis::X);
    addCloseButton()->sound.clear();
    // Needs the tabs and the strip, so it comes after both. It also selects the last enemy, which
    // the lines below may override.
    showTab(0);
    // A type that isn't in the first tab is ignored, and the default choice stays. If it is there,
    // select() has set the light by the time its position is read.
    if (type && std::ranges::count(met, *type) > 0) {
        select(*type);
        strip_->glideTo(groundLight_->x);
    }
}

void GuideMenu::addTabs(std::vector<std::pair<std::string, std::vector<int>>> kinds) {
    // Gives -217: the tabs' lower edge is then at -180, 8 below the board's upper edge at -188.
    const float y = BOARD_PLACE.y - (BOARD.y + TAB_HEIGHT) / 2 + 8;
    const auto strip = body->addAt<Scroller>({0, y}, game, Vec2{BOARD.x, TAB_HEIGHT}, Axis::X);
    strip->setLength(TAB_STEP * static_cast<float>(kinds.size()));
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        auto& [kind, enemys] = kinds[i];
        const Vec2 place{xInStrip(i, kinds.size(), TAB_STEP, BOARD.x), TAB_HEIGHT / 2};
        const Button::Look look{.text = game.texts.getText("guid_" + kind), .width = TAB_STEP - 6};
        const auto button =
            strip->content->addAt<Button>(place, game, look, [this, i] { showTab(i); });
        button->name = "tab " + kind;
        tabs_.push_back({std::move(enemys), button});
    }
}

void GuideMenu::showTab(std::size_t index) {
    game.sounds.playSound("ui_tap");
    for (std::size_t i = 0; i < tabs_.size(); ++i) tabs_[i].button->setActiv(i == index);
    // Stops the task that may still be adding figures to the old row, before that row is removed.
    adding_.cancel();
    if (row_) row_->removeSelf();
    row_ = strip_->content->add<Group>();
    scope.tweenFrom(row_, ms(1000), {.alpha = 0.1F});
    // The old light was in the old row and went with it, so select() must not try to remove it
    // again.
    groundLight_ = nullptr;

    const std::vector<int>& enemys = tabs_[index].enemys;
    strip_->setLength(SLOT.x * static_cast<float>(enemys.size()));
    for (std::size_t i = 0; i < enemys.size(); ++i) {
        const auto slot =
            row_->addAt<Group>({xInStrip(i, enemys.size(), SLOT.x, STRIP_WIDTH), SLOT.y / 2});
        // select() and addFigures() look slots up by this name, so it must be set before either
        // runs.
        slot->name = "enemy " + std::to_string(enemys[i]);
        slot->add<TouchArea>(Rect::around({}, SLOT))->onTap([this, type = enemys[i]] {
            select(type);
        });
    }
    adding_ = scope.start(addFigures(enemys));
    if (enemys.empty()) {
        row_->addAt<Text>({STRIP_WIDTH / 2, SLOT.y / 2}, game.texts.getText("guidEmpty"),
                          game.texts.light(26).fitted(STRIP_WIDTH - 40));
    } else {
        select(enemys.back());
    }
}

/// Adds one figure per frame, starting at the end of the strip, which is shown first.
Task GuideMenu::addFigures(std::vector<int> enemys) {
    // Holds the row that was current at the start, so that the task doesn't depend on the member
    // while it waits between frames.
    const Ref<Group> row = row_;
    constexpr float TOP = 4 - SLOT.y / 2;
    for (const int enemy : enemys | std::views::reverse) {
        // The result of find() is used unchecked, because showTab() has made a slot for each of
        // these enemies before it starts the task.
        auto& slot = static_cast<Group&>(*row->find("enemy " + std::to_string(enemy)));
        const auto figure =
            addUnitFigure(game, slot, enemy, {}, SLOT - Vec2{20, 40}, ANIM_RUN, MAX_SCALE);
        figure->y = FEET_Y;
        // Enemies who fly high would otherwise stick out at the top of their slot.
        const float isAboveBy = TOP - figure->bounds().top;
        if (isAboveBy > 0) figure->y += isAboveBy;
        co_await frames(0);
    }
}

void GuideMenu::select(int type) {
    const Ref<Node> slot = row_->find("enemy " + std::to_string(type));
    // Without a slot in the current row nothing changes, and the earlier selection stays.
    if (!slot) return;
    strip_->reveal(slot->x, SLOT.x);
    if (groundLight_) groundLight_->removeSelf();
    groundLight_ =
        game.effects.createAnimation(*row_, "effGroundLight", slot->position() + Vec2{0, FEET_Y});
    // The light is added after the slots, so it has to be moved behind them, or it would cover the
    // figure.
    groundLight_->toBack();

    // The tips are cleared before the description that they explain is replaced.
    tips_.clearIt();
    if (info_) info_->removeSelf();
    info_ = body->add<UnitInfo>(game, type, SIZE.x - 180, tips_, INFO);
}

}  // namespace ravel
