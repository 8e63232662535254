#include "screens/cards/KazanovaMenu.h"

#include "model/Draws.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "screens/cards/SelectOne.h"
#include "services/Localization.h"
#include "services/outside/AdNetwork.h"
#include "ui/Ads.h"
#include "ui/CardModel.h"
#include "ui/Countdown.h"
#include "ui/Pay.h"
#include "ui/Shelf.h"

namespace ravel {
namespace {

/// The texts stand on the low front side of the shelf.
constexpr Vec2 TITLE{GW / 2, 596};
constexpr Vec2 ABOUT{GW / 2, 636};
constexpr float ABOUT_WIDTH = 900;
constexpr Vec2 BUTTON{GW / 2, 707};
constexpr Vec2 HOST{GW / 2, GH / 2 + 230};
constexpr Vec2 DELIVERY{132, 729};
constexpr float STEP_Y = 267;
constexpr float STEP_SCALE = 0.8F;
constexpr float SHINE_SCALE = 0.64F;
constexpr float FIGURE_Y = 174;
/// Position of the check mark on a won card, where it hides neither the level nor the amount.
constexpr Vec2 CHECK{62, -62};
constexpr float CARD_SCALE = 1.6F;
/// The prizes of the next step are shown higher and larger than the others.
constexpr float NEXT_SCALE = 2.16F;
constexpr float NEXT_Y = -174;
/// The last step's prizes are smaller and further left, because they would otherwise reach behind
/// the close button.
constexpr float LAST_SCALE = 1.9F;
constexpr float LAST_X = -36;
constexpr Duration SLIDE = ms(300);
/// The shelf slides in after this time in ms, when the room is visible.
constexpr int ENTRANCE = 500;

}  // namespace

KazanovaMenu::KazanovaMenu(Game& game, const NodeData& ladder)
    : Room(game, "hall", {}, {.comes = ""}),
      ladder_(ladder),
      steps_(ladderSteps(game, ladder)),
      choosing_(scope),
      shelf_(std::make_shared<Group>()),
      hadAd_(game.ads.isReady()) {
    shelf_->setPosition(CORNER);
    body->insert(shelf_, 1);  // in front of the wall, behind the close button
    showLadder();
    followScreen(game, *shelf_, [this] { layOut(); });
    scope.tweenFrom(shelf_, SLIDE, {.y = CORNER.y + GH}, {.delay = ENTRANCE});
    game.sounds.tSound(whileOpen, WindowSounds().comes, ENTRANCE);
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] {
        // An ad that began before this room was opened may have paid for today's last step. Then
        // there is nothing left to do here.
        if (ladderState(this->game, ladder_) == LadderState::Resting) {
            close();
        } else {
            showLadder();
        }
    });
}

const NodeRecord& KazanovaMenu::record() const { return *game.levels.getLevelData(ladder_.name); }

void KazanovaMenu::onClose() {
    shelf_->stopTweens();
    scope.tween(shelf_, SLIDE, {.y = CORNER.y + GH});
}

/// Builds the ladder from the saved record. If the player still has to pick a card, the choice is
/// offered again.
void KazanovaMenu::showLadder() {
    choosing_.clear();
    shelf_->removeChildren();
    stepViews_.clear();
    delivery_ = nullptr;
    const bool isChoiceOpen = !record().offer.empty();
    stepsDone_ = isChoiceOpen ? record().counter - 1 : record().counter;
    addShelf(game, *shelf_);
    addTitle();
    for (int number = 1; number <= std::ssize(steps_); ++number) addStep(number);
    layOut();
    const Caption caption{
        .icon = "watch-film", .text = game.texts.getText("btn_flirt"), .width = 260};
    const auto climb = [](Game& game, const std::string& ladder) {
        return climbLadder(game, game.levels.getLevelDataFile(ladder));
    };
    const auto button =
        shelf_->addAt<AdButton>(BUTTON, game, caption, "Rew_Kazanova",
                                Deed(Grant(climb, ladder_.name), whileOpen,
                                     [this](const auto& drawn) { showClimb(drawn); }));
    button->allow(hadAd_);
    button->name = "climb";
    climbButton_ = button;
    for (const float side : {-1.F, 0.F, 1.F}) {
        climbButton_->getModel().addAt<Image>({34 * side, side == 0 ? -42.F : -38.F},
                                              game.pictures.get("mapMenu/kazanova/Hart"), 0.5F);
    }
    highlightNextStep();
    showDelivery();
    if (!isChoiceOpen) return;
    won_ = wonOnStep(game, ladder_, record().counter);
    // A frame later, so that the choice opens in front of this room.
    choosing_.after(frames(1), [this] { offerPrize(); });
}

void KazanovaMenu::layOut() {
    const float step = game.screen.GWS / static_cast<float>(stepViews_.size() + 1);
    float x = game.screen.left();
    for (const StepView& each : stepViews_) {
        x += step;
        each.view->x = x;
    }
}

/// The title stands on the shelf, because the next prize is shown where other rooms have their
/// title.
void KazanovaMenu::addTitle() {
    title_ = shelf_->add<Group>();
    title_->addAt<Ribbon>(TITLE, game, game.texts.getName(ladder_.name, "Levels"), 700)
        ->setScale(Ribbon::SMALL);
    title_->addAt<Text>(ABOUT, game.texts.getDescription(ladder_.name, "Levels"),
                        game.texts.light(20).fitted(ABOUT_WIDTH));
}

// ---- the steps

void KazanovaMenu::addStep(int number) {
    const auto view = shelf_->addAt<Group>({0, STEP_Y});
    view->setScale(STEP_SCALE);
    view->add<Image>(game.pictures.get("mapMenu/kazanova/IconBack"), SHINE_SCALE);
    const auto decoration = view->add<Group>();
    for (const char* layer : {"back", "front"}) {
        const std::string picture =
            "mapMenu/kazanova/" + std::string(layer) + "/" + std::to_string(number);
        if (game.pictures.has(picture))
            decoration->addAt<Image>({0, FIGURE_Y}, game.pictures.get(picture));
    }
    decoration->alpha = 0;
    const auto cards = view->add<Group>();
    cards->setScale(CARD_SCALE);
    stepViews_.push_back({view, cards, decoration});
    const bool isDone = number <= stepsDone_;
    showCards(number, isDone ? wonOnStep(game, ladder_, number) : StepPrizes{});
    if (isDone) addCheck(number);
}

void KazanovaMenu::showCards(int number, const StepPrizes& won) {
    Group& cards = *stepViews_[number - 1].cards;
    cards.removeChildren();
    const LadderStep& step = steps_[number - 1];
    if (won.picked) {
        cards.add<CardModel>(game, *won.picked);
    } else if (step.mainPrize) {
        const std::string candidate = getCardByArray(game, step.mainPrize->cards).names.front();
        cards.add<CardModel>(game, game.cardTypes.getCardByName(candidate), CardSide::Secret);
    }
    // Prizes that haven't been delivered yet stay secret.
    const bool isGranted = !won.drawn.empty() && isLadderFast(game, ladder_);
    if (isGranted) {
        for (const CardRecord& card : won.drawn) cards.add<CardModel>(game, card);
    } else {
        for (const auto& [card, isSecret] : samplePrizes(game, *step.win))
            cards.add<CardModel>(game, card, isSecret ? CardSide::Back : CardSide::Face);
    }
    if (cards.children().size() < 2) return;
    Node& left = *cards.children()[0];
    Node& right = *cards.children()[1];
    left.x = -20;
    left.rotation = -20;
    right.x = 20;
    right.rotation = 20;
}

Ref<Node> KazanovaMenu::addCheck(int number) {
    const Picture& picture = game.pictures.get("mapMenu/kazanova/Check");
    const auto check = stepViews_[number - 1].view->addAt<Image>(CHECK, picture);
    check->name = "won " + std::to_string(number);
    return check;
}

void KazanovaMenu::highlightNextStep() {
    for (int i = 0; i < std::ssize(stepViews_); ++i) {
        const auto& [view, cards, decoration] = stepViews_[i];
        const bool isNext = i == stepsDone_;
        scope.tween(decoration, ms(500), {.alpha = isNext ? 1.F : 0.F});
        const bool isLast = i + 1 == std::ssize(stepViews_);
        const Props small{.x = 0, .y = 0, .scale = CARD_SCALE};
        const Props heldUp{
            .x = isLast ? LAST_X : 0, .y = NEXT_Y, .scale = isLast ? LAST_SCALE : NEXT_SCALE};
        scope.tween(cards, ms(500), isNext ? heldUp : small,
                    {.ease = isNext ? Ease::outBack : Ease::inBack});
        if (isNext) view->toFront();
    }
    title_->toFront();  // in front of the figures, whose feet long texts may touch
    const bool isAtTop = stepsDone_ >= std::ssize(stepViews_);
    if (!isAtTop) return;
    climbButton_->isVisible = false;
    title_->isVisible = false;
    setTitle(game.texts.getName(ladder_.name, "Levels"));
    const auto host = shelf_->addAt<Image>(HOST, game.pictures.get("mapMenu/kazanova/Sukkub"));
    scope.tweenFrom(host, ms(500), {.alpha = 0});
}

void KazanovaMenu::showDelivery() {
    if (isLadderFast(game, ladder_) || ladderState(game, ladder_) != LadderState::Delivering)
        return;
    if (delivery_) delivery_->removeSelf();
    delivery_ = shelf_->addAt<Group>(DELIVERY);
    delivery_->addAt<Text>({-8, -33}, game.texts.getText("delivery_time"),
                           game.texts.light(20).fitted(200));
    const auto countdown =
        delivery_->add<Countdown>(game, record().time, [this] { delivery_->removeSelf(); });
    countdown->addAt<Image>({92, 2}, game.pictures.get("gift"), 0.75F);
}

// ---- climbing

void KazanovaMenu::showClimb(const std::vector<CardRecord>& drawn) {
    // Another ad may end while the player still has to pick a card, or when he has reached the top.
    // Such an ad gives nothing.
    if (drawn.empty()) return;
    won_ = {.drawn = drawn};
    showCards(stepsDone_ + 1, won_);
    showDelivery();
    if (delivery_) game.effects.createEffect(*delivery_, "effGoldStars", {});
    if (steps_[stepsDone_].mainPrize) {
        offerPrize();
    } else {
        finishStep();
    }
}

void KazanovaMenu::offerPrize() {
    std::vector<std::string> offer = record().offer;
    // The offer was saved, perhaps by a version of the game that has other cards.
    std::erase_if(offer, [this](const std::string& card) { return !game.cardTypes.has(card); });
    const auto pick = [this](const std::optional<CardRecord>& card) {
        won_.picked = card;
        pickPrize(game, ladder_, card);
    };
    const auto window = choosing_.own(game.stage.add<SelectOne>(game, offer, pick));
    window->closed.connect(choosing_, [this] { finishStep(); });
}

void KazanovaMenu::finishStep() {
    ++stepsDone_;
    showCards(stepsDone_, won_);
    const Ref<Node> check = addCheck(stepsDone_);
    scope.tweenFrom(check, ms(500), {.scale = 0.05F}, {.ease = Ease::outBack, .delay = 500});
    highlightNextStep();
}

}  // namespace ravel
