/*
 * Opens the Chest Road as a scrolling landscape and plays the walk after a spin. `offerSpin` leads
 * to `LuckyWheel`, whose result goes to `walk`; there each unreached chest counts down its
 * remaining steps in a `countDown` of its own. A chest that gets to 0 waits for a tap, and
 * `openChest` shows its prizes. `runningCountdowns_` and `unopenedPrizes_` hold back
 * `endWalkIfDone` until both are used up; it then sets the mark, allows closing and offers the
 * next spin.
 */
#include "screens/minigames/DayGameMenu.h"

#include "engine/Shape.h"
#include "screens/cards/ChestInfoMenu.h"
#include "screens/cards/ShowCardsMenu.h"
#include "screens/minigames/LuckyWheel.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Countdown.h"

namespace ravel {
namespace {

constexpr const char* DAY_GAME_MENU = "DAY_GAME_MENU";
/// The landscape is cut into tiles. It is as wide as a screen of 21:9.
constexpr int ROWS = 8;
constexpr int COLUMNS = 3;
constexpr Vec2 TILE{600, 384};
constexpr float CHEST_SIZE = 0.9F;
/// The steps of a whole spin are counted down in this many ticks.
constexpr int WALK_TICKS = 60;
constexpr Vec2 BUTTON{0, GH / 2 - 62};
/// Below the title, where the countdown doesn't cover the last chest.
constexpr Vec2 TIME{48, 102 - GH / 2};

void showSign(Game& game, Seconds end) {
    const auto open = [&game, end] {
        game.observer.dispatchEvent(REMOVE_MAP_ALLERT, DAY_GAME_MENU);
        const auto road = game.stage.add<DayGameMenu>(game, end);
        // If the road is closed before its time is over, the sign comes back, because opening the
        // road took it off the map.
        road->closed.connect(game.screenScope, [&game, end] {
            if (end > game.data.getTime()) showSign(game, end);
        });
    };
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = DAY_GAME_MENU,
                                                 .back = open,
                                                 .image = DAY_GAME_MENU,
                                                 .text = game.texts.getText("alert_dayGame"),
                                                 .time = end});
}

/// Adds a badge with a number of steps above a chest. Stores the badge's text in `number`.
Ref<Group> makeBadge(Game& game, Group& parent, const BoneSprite& chest, int steps,
                     Ref<NumberText>* number = nullptr) {
    const auto badge = parent.addAt<Group>({chest.x, chest.bounds().top - 22});
    badge->add<Image>(game.pictures.get("badge"), 1.3F);
    const auto text = badge->add<NumberText>(steps, game.texts.light(24, Face::Counter).fitted(40));
    if (number) *number = text;
    return badge;
}

// Shows a chest as open without playing the animation: it jumps to the last frame and stops there.
void showOpened(BoneSprite& figure) {
    figure.setSequence("open");
    figure.setFrame(figure.numFrames());
    figure.pause();
}

}  // namespace

void DayGameMenu::check(Game& game) {
    if (const std::optional<Seconds> end = game.chestRoad.check(game.notifications))
        showSign(game, *end);
}

DayGameMenu::DayGameMenu(Game& game, Seconds end)
    : Room(game, "", game.texts.getText("dayGameName")), end_(end) {
    name = "chest road";
    addRoad();
    showGems();
    if (end > game.data.getTime())
        body->addAt<Countdown>(TIME, game, end, TimeForm::Clock)->addClock();
    offerSpin();
}

void DayGameMenu::addRoad() {
    const float width = COLUMNS * TILE.x;
    road_ = body->add<Scroller>(game, Vec2{width, GH}, Axis::Y);
    road_->toBack();
    for (int row = 0; row < ROWS; ++row) {
        for (int column = 0; column < COLUMNS; ++column) {
            // The files count from 1: row 0 and column 2 is road-1_3.jpg, with its centre at 2.5 *
            // 600 = 1500 and 0.5 * 384 = 192.
            const std::string position = std::to_string(row + 1) + "_" + std::to_string(column + 1);
            const Picture& tile = game.pictures.file("minigames/road-" + position + ".jpg");
            game.pictures.preload(tile);
            road_->content->addAt<Image>({(static_cast<float>(column) + 0.5F) * TILE.x,
                                          (static_cast<float>(row) + 0.5F) * TILE.y},
                                         tile);
        }
    }
    const Vec2 size = game.chestRoad.size;
    // The tiles are 1800 wide together. The group is centred on them, so that the positions of the
    // chests can be used in it unchanged.
    land_ = road_->content->addAt<Group>({(width - size.x) / 2, 0});
    land_->name = "road";
    road_->isElastic = false;
    road_->setLength(size.y);
    for (const RoadChest& chest : game.chestRoad.chests) addChest(chest);
    addMark();
    road_->jumpTo(game.chestRoad.placeOf(game.chestRoad.position()).y);
}

void DayGameMenu::addChest(const RoadChest& data) {
    // `chests_` has the order of `chestRoad.chests`, so one index serves both. The reference is
    // for this method alone, since the vector may move its elements as it grows; the tap below
    // therefore captures `data`.
    Chest& chest = chests_.emplace_back();
    chest.view = land_->addAt<Group>(data.position);
    chest.view->name = data.contents.name;
    chest.figure = game.effects.createAnim(*chest.view, data.figure, {}, "stay");
    chest.figure->setScale(chest.figure->xScale * CHEST_SIZE);
    chest.figure->pause();
    // A chest at 12 steps with the player at 9 has 3 left. At 0 or less it is shown open, without
    // a badge or a tap.
    const int left = data.steps - game.chestRoad.position();
    if (left <= 0) {
        chest.isReached = true;
        return showOpened(*chest.figure);
    }
    chest.badge = makeBadge(game, *chest.view, *chest.figure, left, &chest.steps);
    chest.tap = chest.view->onTap([this, &data] {
        const auto picture = std::make_shared<Group>();
        const auto figure = game.effects.createAnim(*picture, data.figure, {0, 50}, "stay");
        figure->setScale(figure->xScale * 1.5F);
        figure->pause();
        makeBadge(game, *picture, *figure, data.steps);
        game.stage.add<ChestInfoMenu>(game, data.contents, picture);
    });
}

void DayGameMenu::addMark() {
    const int position = game.chestRoad.position();
    if (mark_) mark_->removeSelf();
    mark_ = land_->addAt<Group>(game.chestRoad.placeOf(position));
    const auto hero = game.effects.createAnim(static_cast<Group&>(*mark_), "Hero1", {});
    hero->setScale(hero->xScale * 1.6F);
    // At the start of the road, before the first step, there is no mark to see.
    mark_->isVisible = position > 0;
}

void DayGameMenu::offerSpin() {
    // Whoever has walked the whole road gets no further spin.
    if (game.chestRoad.position() >= game.chestRoad.length()) return;
    const int price = spinPrice(game, 1);
    const Caption caption =
        price > 0 ? gemPrice(price) : Caption{.text = game.texts.getText("b_start"), .width = 250};
    start_ = body->addAt<BtnNew>(BUTTON, game, caption, [this] {
        game.stage.add<LuckyWheel>(
            game, scope.whileActive([this](const WheelSpin& spin) { walk(spin); }), end_);
    });
    start_->name = "start road";
}

void DayGameMenu::walk(const WheelSpin& spin) {
    mark_->isVisible = false;
    start_->disable();
    scope.tween(start_, ticks(10), {.alpha = 0.1F}).then([start = start_] { start->removeSelf(); });
    // Closing stays locked until `endWalkIfDone`, so the player can't leave with chests still to
    // open.
    allowClosing(false);
    unopenedPrizes_ = spin.won;
    road_->glideTo(game.chestRoad.placeOf(game.chestRoad.position()).y);
    for (std::size_t index = 0; index < chests_.size(); ++index) {
        // Reached chests may have no number to count: `addChest` gives none to those that were
        // open from the start.
        if (chests_[index].isReached) continue;
        ++runningCountdowns_;
        const int stepsLeft = chests_[index].steps->value();
        // With a spin of 5, a chest 3 steps away counts down 3 and is reached, and one 9 away
        // counts down 5 to 4.
        scope.start(countDown(index, std::min(stepsLeft, spin.steps), spin.steps));
    }
}

Task DayGameMenu::countDown(std::size_t index, int steps, int spunSteps) {
    const Ref<NumberText> number = chests_[index].steps;
    // Rounds up. After a spin of 7, a chest that counts down 3 takes (180 + 6) / 7 = 26 ticks and
    // one that counts down 7 takes 60, so the badges run at about the same pace.
    const int time = (WALK_TICKS * steps + spunSteps - 1) / spunSteps;
    co_await animTextFieldNew(scope, number, {.amount = -steps, .ticks = time, .delay = ticks(30)})
        .steps;
    if (number->value() <= 0) reachChest(index);
    --runningCountdowns_;
    endWalkIfDone();
}

void DayGameMenu::reachChest(std::size_t index) {
    Chest& chest = chests_[index];
    chest.isReached = true;
    chest.badge->removeSelf();
    // The first tap showed what the chest contains; it has to go before the one that opens the
    // chest is set below.
    chest.tap.cancel();
    chest.view->name = "reached chest";
    chest.figure->play();
    game.effects.createEffect(*chest.view, "towers/TowerCreateEffect", {});
    const auto shine = chest.view->add<Image>(game.pictures.get("shine"));
    shine->toBack();
    scope.tween(shine, ms(1000), {.scale = 1.2F}, {.runs = Motion::FOR_EVER, .isPingPong = true});
    chest.tap = chest.view->onTap([this, index, shine] {
        shine->removeSelf();
        openChest(index);
    });
}

void DayGameMenu::openChest(std::size_t index) {
    Chest& chest = chests_[index];
    // The chest can be opened just once, so its tap ends here.
    chest.tap.cancel();
    chest.view->name = "open chest";
    game.sounds.playSound("ui_set_buy");
    chest.figure->setSequence("open");
    chest.figure->isLooping = false;
    chest.figure->play();
    const auto found = unopenedPrizes_.find(static_cast<int>(index));
    if (found == unopenedPrizes_.end()) return;
    // The cards are moved out before `erase` destroys the entry. With the entry gone,
    // `endWalkIfDone` no longer counts this chest as unopened.
    const std::vector<CardRecord> cards = std::move(found->second);
    unopenedPrizes_.erase(found);
    const RoadChest& data = game.chestRoad.chests[index];
    game.analytics.send(DataSender::DAY_GAME_CHEST_OPEN, {{"position", game.chestRoad.position()},
                                                          {"steps", data.steps},
                                                          {"name", data.contents.name},
                                                          {"i", static_cast<int>(index) + 1}});
    game.stage.add<ShowCardsMenu>(game, cards);
    endWalkIfDone();
}

// Ends the walk once all countdowns are over and the player has opened every chest that he reached.
void DayGameMenu::endWalkIfDone() {
    // Both `countDown` and `openChest` come here, because either can be the last to finish: a
    // reached chest may be tapped while others still count.
    const bool areAllChestsOpen = unopenedPrizes_.empty();
    if (runningCountdowns_ > 0 || !areAllChestsOpen) return;
    addMark();
    scope.tweenFrom(mark_, ms(300), {.alpha = 0});
    allowClosing();
    offerSpin();
}

}  // namespace ravel
