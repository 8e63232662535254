/*
 * Shows the first chapter twice, as places on a map and as a strip of cards, and keeps both on the
 * same battle. The index in `levels_` links the two: select() moves the arrow on the map and the
 * mark in the strip, whichever of them was tapped. Places, arrow and strip must exist before the
 * first select(). A request to close the app passes through eventCloseApp() and askToQuit(), with
 * `isAsking_` holding off further requests until the player answers.
 */
#include "screens/map/BattleList.h"

#include "engine/Device.h"
#include "model/map/FirstChapter.h"
#include "model/map/LevelsManager.h"
#include "model/map/MapDefinitions.h"
#include "screens/map/BattleCard.h"
#include "screens/settings/RateMenu.h"
#include "screens/settings/SettingsMenu.h"
#include "screens/shop/PassChests.h"
#include "services/Localization.h"
#include "services/events/CardEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Counter.h"
#include "ui/Dialogs.h"
#include "ui/Scroller.h"

namespace ravel {
namespace {

constexpr float STRIP_HEIGHT = BattleCard::SIZE.y + 28;
constexpr float END_MARGIN = 32;
/// Looking there puts a place into the middle of the room that the strip leaves.
constexpr Vec2 BELOW_PLACE{0, 80};

// Returns the middle of a card along the strip. Cards are 232 + 16 = 248 apart, so the first is at
// 32 + 124 = 156 and the second at 404.
float placeOfCard(std::size_t index) {
    return END_MARGIN + (static_cast<float>(index) + 0.5F) * (BattleCard::SIZE.x + 16);
}

}  // namespace

BattleList::BattleList(Game& game, Group& parent)
    : Screen(game, parent), levels_(firstChapter(game)), map_(game, scope, *view) {
    // Ends as the last open battle in the chapter's order, or stays at the first if none is open.
    // The chapter must not be empty.
    std::size_t newest = 0;
    for (std::size_t i = 0; i < levels_.size(); ++i) {
        addPlace(i);
        if (game.levels.getLevelData(levels_[i]->name)) newest = i;
    }
    // The group takes the position from select(), while the image inside it bobs. With a single
    // node, the tween and select() would both set y.
    const auto arrow = map_.view->add<Group>();
    scope.tween(arrow->add<Image>(game.pictures.get("map/here")), ms(500), {.y = -12},
                {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
    arrow_ = arrow;
    addStrip();
    addPageButton(Edge::Left);
    addPageButton(Edge::Right);
    addTopPanel();
    PassChests::check(game, *view);

    select(newest);
    // select() only starts a glide; the jump shows the newest battle at once when the screen
    // opens.
    strip_->jumpTo(placeOfCard(newest));
    map_.lookAt(levels_[newest]->position + BELOW_PLACE, 0.85F);

    game.observer.addEventListener(scope, CLOSE_APP_TOUCH, [this] { eventCloseApp(); });
    game.sounds.playMusic(game.levels.definitions.world().music);
}

void BattleList::addPlace(std::size_t index) {
    const NodeData& level = *levels_[index];
    const bool isOpen = game.levels.getLevelData(level.name) != nullptr;
    for (const NodeData::Dot& dot : level.dots)
        map_.view->addAt<Image>(dot.position,
                                game.pictures.get(isOpen ? "map/dot-done" : "map/dot"));

    const int stars = game.levels.getProgress(level.name);
    std::string picture = isOpen ? "map/node-open" : "map/node-locked";
    // Stars take precedence over the open and locked pictures: two stars give "map/node-won-2".
    if (stars > 0) picture = "map/node-won-" + std::to_string(stars);
    const auto place = map_.view->addAt<Image>(level.position, game.pictures.get(picture));
    // select() finds the place by this name, so both must build it in the same way.
    place->name = "place " + level.name;
    map_.zoom.addListener(scope, *place, [this, index] {
        game.sounds.playSound("ui_button");
        select(index);
    });
}

void BattleList::addStrip() {
    const auto shelf = view->add<Panel>(game.pictures.get("shelf"), Vec2{});
    shelf->setPosition({GW / 2, GH - shelf->bounds().height() / 2});
    strip_ = view->addAt<Scroller>({GW / 2, GH - STRIP_HEIGHT / 2}, game, Vec2{}, Axis::X);
    strip_->name = "battles";
    // Leaves as much room after the last card as before the first. Three cards give 652 + 156 =
    // 808.
    strip_->setLength(placeOfCard(levels_.size() - 1) + placeOfCard(0));
    followScreen(game, *strip_, [this, shelf] {
        shelf->size.x = std::ceil(game.screen.GWS) + 80;
        strip_->setSize({game.screen.GWS, STRIP_HEIGHT});
    });

    // Added before the cards, so that it lies behind them and shows as a border of 12 units around
    // the chosen one.
    mark_ = strip_->content->addAt<Panel>({0, STRIP_HEIGHT / 2}, game.pictures.get("mark"),
                                          BattleCard::SIZE + Vec2{24, 24});
    for (std::size_t i = 0; i < levels_.size(); ++i) {
        const NodeData& level = *levels_[i];
        // The callbacks refer to the level's data itself, not to the loop's variable, so that data
        // has to outlive the cards. The button starts the battle, while a tap on the card selects
        // it and moves the map there.
        strip_->content
            ->addAt<BattleCard>({placeOfCard(i), STRIP_HEIGHT / 2}, game, level,
                                static_cast<int>(i) + 1,
                                [this, &level] { startBattle(game, level.name); })
            ->onTap([this, i, &level] {
                select(i);
                map_.goToPoint(level.position + BELOW_PLACE);
            });
    }
}

// On some screens no card is cut by the edge, and nothing else would tell that there are more.
void BattleList::addPageButton(Edge edge) {
    const float side = edge == Edge::Left ? -1 : 1;
    const Vec2 place{GW / 2 + side * (game.screen.GWS / 2 - game.screen.SAFE_X - 44),
                     GH - STRIP_HEIGHT - 34};
    const auto button = view->addAt<BtnNew>(
        place, game, edge == Edge::Left ? "buttons/left" : "buttons/right", [this, side] {
            // Moves the middle of the view by one window less one card, so that a card from the
            // edge stays in sight. In a window of 1000 that is 768.
            const float width = strip_->window.width();
            strip_->glideTo(strip_->offset() + width / 2 + side * (width - BattleCard::SIZE.x));
        });
    keepAtEdge(game, *button, edge);
    button->alpha = 0;
    scope.every(frames(1), [this, button, side] {
        // Counts what lies beyond this button's edge. Up to END_MARGIN that is just empty margin,
        // so the button fades out; otherwise it fades in, taking five frames for the full way.
        const float hidden = side < 0 ? strip_->offset() : strip_->maxOffset() - strip_->offset();
        button->alpha = std::clamp(button->alpha + (hidden > END_MARGIN ? 0.2F : -0.2F), 0.F, 1.F);
    });
}

void BattleList::addTopPanel() {
    const ScreenGeometry& screen = game.screen;
    const auto panel = view->addAt<Group>({screen.right() - screen.SAFE_X, screen.SAFE_Y});
    keepAtEdge(game, *panel, Edge::Right);
    panel->addAt<BtnNew>({-40, 40}, game, "buttons/settings",
                         [this] { scope.own(game.stage.add<SettingsMenu>(game)); });

    const auto stars = panel->addAt<Counter>({-440, 36}, game, "star");
    const auto energy = panel->addAt<Counter>(Counter::ENERGY_PLACE, game, "energy");
    const auto gems = panel->addAt<Counter>(Counter::GEMS_PLACE, game, "gem");
    // Ignores the change and reads the totals anew, so the same function serves both events and
    // the first filling. The stars are reread only along with energy and gems.
    const auto show = [=, this](int /*change*/) {
        stars->setText(std::to_string(game.levels.getStars()));
        energy->setText(std::to_string(game.data.energy()));
        gems->setText(std::to_string(game.data.gems()));
    };
    show(0);
    game.observer.addEventListener(scope, ADD_ENERGY, show);
    game.observer.addEventListener(scope, ADD_GEM, show);
}

void BattleList::select(std::size_t index) {
    const NodeData& level = *levels_[index];
    // The arrow stands 6 units above the top of the place's picture, whatever the height of that
    // picture.
    arrow_->setPosition(
        {level.position.x, map_.view->find("place " + level.name)->bounds().top - 6});
    mark_->x = placeOfCard(index);
    strip_->glideTo(mark_->x);
}

void BattleList::eventCloseApp() {
    // Sets the flag and leaves if it was set already, so repeated requests don't stack up windows.
    // It stays set through the rating window until the quit question is answered.
    if (std::exchange(isAsking_, true)) return;
    if (!RateMenu::showRateOnClose(game)) return askToQuit();
    scope.own(game.stage.add<RateMenu>(game))->closed.connect(scope, [this] {
        // Switched off once the window has closed, so that the next request leads straight to the
        // quit question.
        RateMenu::showRateOnClose(game) = false;
        askToQuit();
    });
}

void BattleList::askToQuit() {
    // Saves before asking, so progress is stored whatever the answer, and quitting needs no
    // further step.
    game.saves.save();
    const Question question{.text = game.texts.getText("slose_app_text")};
    scope.own(game.stage.add<YesNoMenu>(game, question, [this](bool isYes) {
        isAsking_ = false;
        if (isYes) game.device.quit();
    }));
}

}  // namespace ravel
