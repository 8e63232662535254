/*
 * Provides the steps from which a result window builds its sequence, and the two buttons that
 * leave it. A step that returns a `Task` finishes when its animation or the player's choice is
 * over, while `offerDoubling` and the button functions return at once. `showStars` relies on the
 * slots placed earlier, and doubling relies on the row that `showCards` creates. Animations run in
 * `scope`, but leaving depends on `choosing_`, which ends as soon as the player continues or has
 * paid for a restart.
 */
#include "screens/results/RewardSequence.h"

#include "engine/Shape.h"
#include "model/Costs.h"
#include "model/map/LevelBattle.h"
#include "screens/cards/CardInfoMenu.h"
#include "screens/results/BattleStart.h"
#include "screens/results/HeroXpCounter.h"
#include "screens/results/VictoryPicture.h"
#include "services/Localization.h"
#include "services/outside/AdNetwork.h"
#include "services/sound/SoundManager.h"
#include "ui/Ads.h"
#include "ui/Btn.h"
#include "ui/CardModel.h"
#include "ui/Counter.h"
#include "ui/Dialogs.h"
#include "ui/Edges.h"
#include "ui/Sizes.h"

namespace ravel {
namespace {

/// Above the middle of the screen, to leave room for the cards below.
constexpr float WINDOW_Y = 340;
constexpr float BUTTONS_Y = 696;
constexpr float BUTTON_INSET = 155;
/// The middle of the button for an ad, far enough from the button that leads to the map.
constexpr float AD_BUTTON_Y = 496;
constexpr float CARD_STEP = 100;
constexpr float LARGE_CARD = 1.15F;
/// The width that the two buttons take from the row of cards.
constexpr float BUTTONS_WIDTH = 580;
constexpr float SCENE_WIDTH = 488;

void doubleGems(Game& game, int gems) { payReward(game, {ThingCard{Currency::THING_GEM, gems}}); }

// Only the middle mark of an odd row has x = 0, so it alone is larger. In a row of three, the
// outer marks at -112 and 112 tilt by -8 and 8.
float starScale(Vec2 place) { return place.x == 0 ? 2 : 1.55F; }
float starTilt(Vec2 place) { return place.x / 14; }

}  // namespace

RewardSequence::RewardSequence(Game& game, const std::string& title, Vec2 size, int delay)
    : Window(game, size, title,
             {.way = Opening::Way::Fades,
              .isBackdropFirst = true,
              .delay = delay,
              .backdrop = 300,
              .body = 300,
              .darkness = 0.5F,
              .sounds = SILENT,
              .isAlone = false}),
      choosing_(scope) {
    body->y = WINDOW_Y;
}

void RewardSequence::addScene(const std::string& name, float y) {
    const auto scene = body->addAt<Image>({0, y}, game.pictures.file("scenes/" + name + ".jpg"));
    // Scales the picture to a width of 488: one that is 976 wide gets 0.5. The frame below takes
    // its size from `bounds`, so the scale must be set first.
    scene->setScale(SCENE_WIDTH / scene->localBounds().width());
    addFrame({0, y}, scene->bounds().size());
}

void RewardSequence::addFrame(Vec2 place, Vec2 size) {
    body->addAt<Panel>(place, game.pictures.get("frame"), size + Vec2{12, 12});
}

void RewardSequence::addVictory(float y) {
    const auto rays = body->add<Image>(game.pictures.get("rays"), 5.5F);
    rays->toBack();
    scope.tween(rays, ms(40'000), {.rotation = 360}, {.runs = Motion::FOR_EVER});
    body->addAt<VictoryPicture>({0, y}, game);
    addFrame({0, y}, VictoryPicture::SIZE);
}

Task RewardSequence::opened() {
    co_await until([this] { return body->alpha >= 1; }, frames(1));
}

// ---- stars

void RewardSequence::placeMarks(int count, const std::string& picture, const std::string& sound) {
    markPicture_ = picture;
    markSound_ = sound;
    // Centres the row around x = 0. Three marks stand at -112, 0 and 112, with the middle one 18
    // higher; two stand at -56 and 56, at the same height. The places are appended, so a second
    // call would add to the row.
    for (int i = 0; i < count; ++i) {
        const float fromMiddle = static_cast<float>(i) - static_cast<float>(count - 1) / 2;
        starSlots_.push_back({112 * fromMiddle, fromMiddle == 0 ? -176.F : -158.F});
    }
}

void RewardSequence::addStarSlots(int count) {
    placeMarks(count, "star", "ui_win_star");
    for (const Vec2 place : starSlots_) {
        const auto slot =
            body->addAt<Image>(place, game.pictures.get("star-back"), starScale(place));
        slot->rotation = starTilt(place);
    }
}

// `slot` counts from 0, while `number` chooses the sound and the name. A slot that was never
// placed makes `at` throw, so `showStars` must not be given more stars than there are slots.
void RewardSequence::showStar(std::size_t slot, int number) {
    const Vec2 place = starSlots_.at(slot);
    const auto star = body->addAt<Image>(place, game.pictures.get(markPicture_), starScale(place));
    star->rotation = starTilt(place);
    star->name = "star " + std::to_string(number);
    scope.tweenFrom(star, ms(300), {.scale = 0}, {.ease = Ease::outBack});
    game.effects.createEffect(*body, "effGoldStars", place);
    game.sounds.playSound(markSound_ + std::to_string(number));
}

Task RewardSequence::showStars(int won, int pauseAfter) {
    // The sound rises from star to star. A single star gets the highest sound.
    const bool isLone = starSlots_.size() == 1;
    // The pop of a star isn't awaited, but takes as long as the pause before the next one. Three
    // stars with the default `pauseAfter` take 1200 ms in all; with none won, only `pauseAfter`
    // passes.
    for (int star = 1; star <= won; ++star) {
        co_await ms(300);
        showStar(star - 1, isLone ? 3 : star);
    }
    co_await ms(pauseAfter);
}

// ---- prizes

Task RewardSequence::showHeroes(std::vector<HeroGain> heroes) {
    if (heroes.empty()) co_return;
    // The counter isn't removed after `ended`, because it holds the last hero's plate.
    const auto counter =
        add<HeroXpCounter>(game, std::move(heroes), body->position() + Vec2{0, 181});
    co_await emitted(counter->ended);
}

Task RewardSequence::showCards(std::vector<CardRecord> cards, std::string sound) {
    // The row is created even for an empty list, because `showDoubled` reads it.
    row_ = addAt<Group>({GW / 2, rowY});
    const float width = CARD_STEP * static_cast<float>(cards.size());
    followScreen(game, *row_, [this, width, &row = *row_] {
        const bool isBetweenButtons = rowY >= BETWEEN_BUTTONS;
        const float takenByButtons = isBetweenButtons ? BUTTONS_WIDTH : 0;
        const float room = game.screen.GWS - 2 * game.screen.SAFE_X - takenByButtons;
        // Cards never overlap: if there are too many, they are all smaller.
        const float wantedScale = isPhone(game.screen) ? LARGE_CARD : 1;
        // Eight cards are 800 wide, so a room of 400 gives the scale 0.5. The lower limit of 1
        // prevents a division by zero when there are no cards.
        row.setScale(std::min(wantedScale, room / std::max(1.F, width)));
    });
    // The middle of the first card: for three cards the places are -100, 0 and 100.
    float x = (CARD_STEP - width) / 2;
    for (const CardRecord& record : cards) {
        co_await ms(300);
        const auto card = row_->addAt<CardModel>({x, 0}, game, record);
        x += CARD_STEP;
        card->onTap([this, record] { add<CardInfoMenu>(game, record); });
        // Each card starts below the middle of the row. At a row scale of 1, that is 200 below the
        // bottom edge of the screen.
        scope.tweenFrom(card, ms(300), {.x = 0, .y = GH - rowY + 200, .scale = 0.3F},
                        {.ease = Ease::outBack});
        if (!sound.empty()) game.sounds.playSound(sound);
    }
    // Lets the last card land before the next step begins.
    if (!cards.empty()) co_await ms(300);
}

Task RewardSequence::showChoice(std::vector<std::string> cards, SelectOne::OnPick onPick) {
    if (cards.empty()) co_return;
    // The choice is added to the stage, not to this window. The sequence goes on when it closes.
    const auto choice = game.stage.add<SelectOne>(game, cards, std::move(onPick));
    co_await emitted(choice->closed);
}

void RewardSequence::offerDoubling(const std::vector<CardRecord>& cards) {
    // No gems to double or no ad ready means no button, and the sequence simply goes on.
    const int gems = gemsToDouble(game, cards);
    if (gems == 0 || !game.ads.isReady()) return;
    const Caption caption{.back = "btn-blue", .icon = "watch-film", .text = "+", .width = 200};
    // The gems are paid by a free function that gets only their number. What needs this window,
    // the animation, is a separate callback bound to `scope`.
    const auto button =
        addCorner(Edge::Right, AD_BUTTON_Y)
            ->add<AdButton>(game, caption, "Rew_DoubleGems",
                            Deed(Grant(doubleGems, gems), scope, [this] { showDoubled(); }));
    button->name = "film";
    button->addCost("gem", gems);
    button->slip = TAP_DISTANCE;
    scope.tweenFrom(button, ms(500), {.scale = 0.1F}, {.ease = Ease::outBack});
    button->beckonPlayer();
    doublingButton_ = button;
}

void RewardSequence::showDoubled() {
    doublingButton_->removeSelf();
    // Loops over a copy of the list, because `addCopy` adds children to the row meanwhile. The
    // cast below relies on the row holding nothing but `CardModel` at this moment.
    for (const Ref<Node>& child : std::vector(row_->children())) {
        const auto& card = static_cast<const CardModel&>(*child).card();
        const auto* thing = card ? std::get_if<ThingCard>(&*card) : nullptr;
        const bool isGems = thing && thing->name == Currency::THING_GEM;
        if (isGems) scope.start(addCopy(child, *thing));
    }
}

/// A copy of the card rises from the original, and then moves behind it.
Task RewardSequence::addCopy(Ref<Node> original, ThingCard gems) {
    // The parameters are values because this coroutine goes on after the loop that started it has
    // ended.
    const auto copy = row_->addAt<CardModel>(original->position(), game, gems);
    game.effects.createEffect(*row_, "towers/TowerCreateEffect", original->position());
    co_await scope.tween(copy, ms(500), {.y = -CardModel::SIZE.y}, {.ease = Ease::outBack});
    co_await ms(1000);
    // The order changes while the copy is a full card's height above the original. It then comes
    // down behind it, shifted by 20 to the right and 10 up so that an edge still shows.
    copy->putBehind(*original);
    co_await scope.tween(copy, ms(500), {.x = original->x + 20, .y = -10}, {.ease = Ease::inBack});
}

// ---- leaving the battle

Ref<Group> RewardSequence::addCorner(Edge edge, float y) {
    const ScreenGeometry& screen = game.screen;
    const float inset = BUTTON_INSET + screen.SAFE_X;
    // The group stays at the edge of the screen. So an animation can move the button sideways
    // within the group.
    const auto corner = addAt<Group>(
        {edge == Edge::Left ? screen.left() + inset : screen.right() - inset, y - screen.SAFE_Y});
    keepAtEdge(game, *corner, edge);
    return corner;
}

void RewardSequence::addContinue(const std::string& skin, Callback onLeave, ScreenId next) {
    addContinue(*addCorner(Edge::Right, BUTTONS_Y), skin, std::move(onLeave), next);
}

Ref<Btn> RewardSequence::addContinue(Group& place, const std::string& skin, Callback onLeave,
                                     ScreenId next) {
    continue_ = place.add<Btn>(game, skin, game.texts.getText("b_continue"),
                               choosing_.whileActive([this, onLeave = std::move(onLeave), next] {
                                   // Ended first, so that another press can't run `onLeave` again.
                                   // `onLeave` runs before the event, while the result screen is
                                   // still the current one.
                                   choosing_.end();
                                   onLeave();
                                   game.observer.dispatchEvent(SHOW_MENU, next);
                               }),
                               250);
    continue_->onBack([button = continue_.get()] { button->returnFunction(); });
    continue_->isVisible = false;
    return continue_;
}

void RewardSequence::addRestart(const Callback& onRestart, Restart how) {
    restart_ = addCorner(Edge::Left, BUTTONS_Y)
                   ->add<Btn>(
                       game, "restartBig", game.texts.getText("b_restart"),
                       [this, onRestart, how] {
                           if (how == Restart::Asks) return askToRestart(onRestart);
                           restart(onRestart);
                       },
                       270);
    // Only displays the cost. `restart` takes the same constant, so the two must be changed
    // together.
    restart_->addCost("energy", game.costs.RESTART_LEVEL_ENERGY);
    restart_->isVisible = false;
}

void RewardSequence::showButtons() {
    // One draw decides for both buttons, so they move alike. A value of 0.2 makes them grow, and
    // 0.8 makes them rise. With 0.5 they slide in, but on a screen whose indent exceeds the
    // minimum they rise instead.
    const double chance = game.random.real();
    const bool isGrowing = chance < 0.4;
    const bool isWide = game.screen.INDENT > game.screen.INDENT_MIN;
    const bool isFromSide = !isGrowing && !isWide && chance < 0.7;
    const auto show = [&](const Ref<Btn>& button, float outwards, int delay) {
        if (!button) return;
        Props from{.y = 150};
        if (isGrowing) from = {.scale = 0.2F, .alpha = 0};
        if (isFromSide) from = {.x = 400 * outwards};
        const int time = isFromSide ? 400 : 300;
        showButton(button, from, time, delay);
    };
    // The left button comes first, the right one 200 or 300 ms later. Either may be missing, so
    // the second sound is played only if there is a restart button.
    show(continue_, 1, isFromSide ? 300 : 200);
    show(restart_, -1, 0);
    game.sounds.playSound("ui_win_button");
    if (restart_) scope.after(ms(200), [this] { game.sounds.playSound("ui_win_button"); });
}

void RewardSequence::growButtons(int time, const std::string& sound) {
    // Both buttons start together here, so one sound is enough.
    for (const Ref<Btn>& button : {continue_, restart_})
        if (button) showButton(button, {.scale = 0.2F, .alpha = 0}, time);
    if (!sound.empty()) game.sounds.playSound(sound);
}

void RewardSequence::showButton(const Ref<Btn>& button, const Props& from, int time, int delay) {
    button->isVisible = true;
    scope.tweenFrom(button, ms(time), from, {.ease = Ease::outBack, .delay = delay});
}

void RewardSequence::placeButtons() {
    for (const Ref<Btn>& button : {continue_, restart_})
        if (button) button->isVisible = true;
}

void RewardSequence::askToRestart(const Callback& onRestart) {
    const Question question{.energyCost = game.costs.RESTART_LEVEL_ENERGY};
    // The answer comes after this function has returned, so the lambda keeps its own copy of
    // `onRestart`. A "no" leaves both buttons usable.
    add<YesNoMenu>(game, question, [this, onRestart](bool isYes) {
        if (isYes) restart(onRestart);
    });
}

void RewardSequence::restart(const Callback& onRestart) {
    const Price price{.energy = game.costs.RESTART_LEVEL_ENERGY};
    // `choosing_` ends only once the price is paid. A player who can't pay can therefore still
    // continue to the map.
    payForBattle(game, choosing_, price, MENU_GAME, onRestart);
}

}  // namespace ravel
