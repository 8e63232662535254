/*
 * Builds the question, message and long-text windows. Questions and messages share one vertical
 * scheme: the height is chosen from the text before the `Window` base is constructed, and the
 * message is then centred between the title zone and the button row. Callbacks run at one of three
 * points: on the `closed` signal, from `onClose`, or straight from the OK button before `close()`.
 */
#include "ui/Dialogs.h"

#include "model/map/EnergySupply.h"
#include "services/Localization.h"
#include "services/state/GameData.h"
#include "ui/Btn.h"
#include "ui/Edges.h"
#include "ui/EnergyCounter.h"
#include "ui/GemCounter.h"
#include "ui/Message.h"
#include "ui/Pay.h"
#include "ui/Scroller.h"

namespace ravel {
namespace {

constexpr float WIDTH = 620;
/// Height for a short message, and for a long one or one with a price.
constexpr float LOW = 320;
constexpr float HIGH = 400;
/// Space above the text, with and without a title, and space for the buttons below.
constexpr float HEAD = 54;
constexpr float BARE_HEAD = 48;
constexpr float FOOT = 134;
/// Distance from the lower edge of the window to the centre of its buttons.
constexpr float BUTTONS = 88;
/// Scale of a price that is shown without any text.
constexpr float LONE_PRICE = 1.4F;
constexpr float COUNTERS_HIDDEN_Y = -80;

/// A text without a title above it is set in the title font.
Face faceUnder(const std::string& title) { return title.empty() ? Face::Title : Face::Body; }

// A gem cost of 0 still counts as a price, because only its presence is tested; an energy cost of
// 0 doesn't.
bool hasPrice(const Question& question) {
    return question.gemCost || question.energyCost.value_or(0) != 0;
}

// Picture and face must be the same as in `addMessage`, or the counted lines differ from the drawn
// ones. Three lines without a price give a height of 320, four lines or a price give 400, and an
// empty text gives 320 even with a price.
Vec2 sizeFor(Game& game, const Question& question) {
    if (question.text.empty()) return {WIDTH, LOW};
    const int lines =
        Message::lineCount(game, question.text, question.picture, faceUnder(question.title));
    return {WIDTH, lines <= 3 && !hasPrice(question) ? LOW : HIGH};
}

/// Centres the message between title and buttons. `free` is the height of the space that stays
/// empty below the message.
void addMessage(Window& window, const Question& question, float free = 0) {
    // y is measured from the window's centre. With a title, a height of 320 and `free` = 0, the
    // text gets the space from 54 - 160 = -106 to 160 - 134 = 26, so it is 132 high and centred at
    // -40.
    const float top = (question.title.empty() ? BARE_HEAD : HEAD) - window.size().y / 2;
    const float bottom = window.size().y / 2 - FOOT - free;
    window.body->addAt<Message>({0, (top + bottom) / 2}, window.game, question.text,
                                question.picture, bottom - top, faceUnder(question.title));
}

void addOk(Window& window, Callback action) {
    window.body->addAt<Btn>({0, window.size().y / 2 - BUTTONS}, window.game, "yes",
                            window.game.texts.getText("b_ok"), std::move(action));
}

}  // namespace

YesNoMenu::YesNoMenu(Game& game, const Question& question, std::function<void(bool)> answer)
    : Window(game, sizeFor(game, question), question.title, ASKING) {
    if (hasPrice(question)) {
        constexpr float COST_HEIGHT = 92;
        addMessage(*this, question, COST_HEIGHT);
        // If both costs are set, only the gem price is written out. Without a gem cost, `hasPrice`
        // guarantees that `energyCost` has a value here.
        const Ref<Group> cost = question.gemCost ? addCost("gem", *question.gemCost)
                                                 : addCost("energy", *question.energyCost);
        if (question.text.empty()) {
            cost->y = -58;
            cost->setScale(LONE_PRICE);
        }
    } else {
        addMessage(*this, question);
    }
    addCounters(question);

    const float buttonsY = size().y / 2 - BUTTONS;
    const Caption no{.back = "btn-blue", .icon = "close", .text = game.texts.getText("btnNo")};
    body->addAt<BtnNew>({-124, buttonsY}, game, no, [this] { close(); })->name = "no";
    const auto yes = body->addAt<Btn>({124, buttonsY}, game, "yes", game.texts.getText("btnYes"),
                                      whileOpen.whileActive([this] {
                                          // Must be set before `close()`, because the handler of
                                          // `closed` reads it.
                                          isYes_ = true;
                                          close();
                                      }));
    if (question.isFinal) yes->setTapGuard(TapGuard::Unseen);
    if (question.energyCost || question.gemCost) yes->setTapGuard(TapGuard::HastyPayment);
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
    if (answer) closed.connect([this, answer = std::move(answer)] { answer(isYes_); });
}

// Returns the group so that the caller can move and enlarge it. The label's width limit is divided
// by `LONE_PRICE`, so that it still fits `Message::WIDTH` when enlarged.
Ref<Group> YesNoMenu::addCost(std::string_view icon, int cost) {
    const auto view = body->add<Group>();
    view->name = "cost";
    view->addAt<Text>({0, -6}, game.texts.getText("restartCost"),
                      game.texts.brown(21).colored(SOFT_BROWN).fitted(Message::WIDTH / LONE_PRICE));
    const auto price = view->addAt<Group>({0, 38});
    price->add<Image>(game.pictures.get(icon), 0.66F);
    price->addAt<Text>({28, 0}, "X " + std::to_string(cost),
                       game.texts.brown(28, Face::Counter).aligned(Align::Left));
    // The icon sits at 0 and the number extends to the right, so the group is shifted back by its
    // own centre: bounds from -20 to 80 give x = -30.
    price->x = -price->localBounds().centre().x;
    return view;
}

// The corner group is created even for a question without costs, because `onClose` uses it in any
// case.
void YesNoMenu::addCounters(const Question& question) {
    counters_ = addCorner(game, *this);
    scope.tweenFrom(counters_, ms(500), {.y = COUNTERS_HIDDEN_Y},
                    {.ease = Ease::inBack, .delay = 100});

    // The counters keep showing the amounts at the time of the question.
    const auto stopUpdating = [](auto& counter) { counter.scope.end(); };
    if (question.energyCost) {
        // Comes before the counter is created: the counter reads the energy in its constructor and
        // is then frozen, so a later change wouldn't show.
        if (*question.energyCost > game.data.energy()) game.energy.checkEnergy();
        stopUpdating(*counters_->addAt<EnergyCounter>(Counter::ENERGY_PLACE, game));
    }
    if (!question.gemCost) return;
    stopUpdating(*counters_->addAt<GemCounter>(Counter::GEMS_PLACE, game,
                                               [&game = game] { openGemShop(game); }));
}

// If the window closes within its first 600 ms, the counters are still waiting or sliding in. That
// tween must end first, or both would set `y`.
void YesNoMenu::onClose() {
    counters_->stopTweens();
    scope.tween(counters_, ms(300), {.y = COUNTERS_HIDDEN_Y}, {.ease = Ease::inBack});
}

// `{title, text}` makes a `Question` without picture or costs, so the height depends only on the
// text's lines. The callback hangs on `closed` and not on the OK button, so the other ways of
// closing reach it too.
InfoMenu::InfoMenu(Game& game, const std::string& title, const std::string& text, Callback onClosed)
    : Window(game, sizeFor(game, {title, text}), title, ASKING) {
    addMessage(*this, {title, text});
    addOk(*this, [this] { close(); });
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
    if (onClosed) closed.connect(std::move(onClosed));
}

MessageMenu::MessageMenu(Game& game, const std::string& title, const std::string& text,
                         Callback onOk)
    : Window(game, sizeFor(game, {title, text}), title,
             {.way = Opening::Way::Stands, .darkness = 0.5F}) {
    addMessage(*this, {title, text});
    addOk(*this, [this, onOk = std::move(onOk)] {
        // `onOk` may remove this window, so the reference keeps it alive until `close()` has
        // returned.
        const Ref<Node> self = shared_from_this();
        if (onOk) onOk();
        close();
    });
}

TextMenu::TextMenu(Game& game, const std::string& text, Align align, Callback onClosing)
    : Window(game, {960, 700}, {},
             {.way = Opening::Way::Stands, .backdrop = 0, .darkness = 0.5F, .sounds = SILENT}),
      onClosing_(std::move(onClosing)) {
    constexpr Vec2 VIEW{824, 568};
    constexpr float MARGIN = 10;
    const auto scroller = body->add<Scroller>(game, VIEW, Axis::Y);
    const float x = align == Align::Left    ? MARGIN
                    : align == Align::Right ? VIEW.x - MARGIN
                                            : VIEW.x / 2;
    const auto words = scroller->content->addAt<Text>(
        {x, 0}, text, game.texts.brown(26).wrapped(VIEW.x - 2 * MARGIN).aligned(align));
    // Moves the top of the text to the start of the content; a top of -15 gives y = 15. The length
    // is read afterwards, so that it includes this shift.
    words->y = -words->bounds().top;
    scroller->setLength(words->bounds().bottom);
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
}

void TextMenu::onClose() {
    if (onClosing_) onClosing_();
}

}  // namespace ravel
