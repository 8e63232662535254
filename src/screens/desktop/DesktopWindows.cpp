/*
 * Lays out the windows that stand in for a phone's dialogs, each one completely in its
 * constructor. In the windows that ask something, a button or the end of an ad calls finish, which
 * records the result and closes the window; closing it in another way sends the dismissed result
 * that the constructor gave to AnsweringWindow. The ranking only shows times and has no answer.
 */
#include "screens/desktop/DesktopWindows.h"

#include "engine/Device.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "ui/WideScene.h"

namespace ravel {
namespace {

// Each name is also part of a file name and of two text keys: "Hero1" needs scenes/Hero1.jpg,
// ad_Hero1 and ad_Hero1_text. A new entry therefore needs a picture and both texts.
constexpr std::array ADVERTISERS{"Hero1", "Hero6", "Hero2", "Hero4"};

void addFramedPicture(Group& parent, Vec2 place, const Picture& picture, float height) {
    // The height is fixed and the width follows from the picture's own proportions, so a picture
    // of 800 by 400 shown at height 220 becomes 440 wide.
    const float scale = height / picture.frame.height();
    const Vec2 size{picture.frame.width() * scale, height};
    // The layers go from back to front: the gold frame is 20 larger than the picture in both
    // directions, the dark edge 5 larger, and the picture comes last so that neither covers it.
    const auto frame = parent.addAt<Shape>(place, size + Vec2{20, 20}, Color::hex(0xf2b632), 8);
    frame->stroke = INK_COLOR;
    frame->strokeWidth = 3;
    parent.addAt<Shape>(place, size + Vec2{5, 5}, INK_COLOR);
    parent.addAt<Image>(place, picture, scale);
}

}  // namespace

AlertWindow::AlertWindow(Game& game, const Alert& alert, Answer<int> answer)
    : AnsweringWindow(game, {600, 360},
                      alert.title.empty() ? game.texts.getText("oops") : alert.title,
                      std::move(answer), 0) {
    name = "alert";
    body->addAt<Text>({0, -28}, alert.text,
                      game.texts.brown(25).wrapped(480).evened().fitted(480, 170));

    std::vector<std::string> buttons = alert.buttons;
    // Without this an alert that names no buttons would show none at all.
    if (buttons.empty()) buttons = {game.texts.getText("b_ok")};
    constexpr float STEP = 248;
    const int last = static_cast<int>(buttons.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        const Caption caption{.back = i == last ? "btn-green" : "btn-blue", .text = buttons[i]};
        // Centres the row for any number of buttons. One button stands at 0, two stand half a step
        // to each side at -124 and 124, and three at -248, 0 and 248.
        const float stepsFromMiddle = static_cast<float>(i) - static_cast<float>(last) / 2;
        // The index is the answer, so the order of alert.buttons is what the caller relies on. The
        // dismissed answer is 0, the same as for the first button.
        const auto button = body->addAt<BtnNew>({STEP * stepsFromMiddle, 98}, game, caption,
                                                [this, i] { finish(i); });
        button->name = "alert button " + std::to_string(i);
    }
}

PurchaseWindow::PurchaseWindow(Game& game, const std::string& product, const std::string& price,
                               Answer<bool> answer)
    : AnsweringWindow(game, {600, 360}, product, std::move(answer), false,
                      {.darkness = 0.2F}) {  // the game has dimmed the screen already
    name = "purchase";
    body->addAt<Text>({0, -62}, price, game.texts.brown(44));
    body->addAt<Text>({0, 8}, game.texts.getText("store_free"),
                      game.texts.brown(25).wrapped(480).evened().fitted(480, 70));

    const Caption no{.back = "btn-blue", .text = game.texts.getText("btnNo")};
    // Refusing gives false, which is also the dismissed result, so only the buy button can lead to
    // a purchase.
    body->addAt<BtnNew>({-124, 98}, game, no, [this] { finish(false); })->name = "don't buy";
    const Caption yes{.text = game.texts.getText("b_buy")};
    const auto buy = body->addAt<BtnNew>({124, 98}, game, yes, [this] { finish(true); });
    buy->name = "buy now";
    buy->setTapGuard(TapGuard::HastyPayment);
    closeOnTouchBeside(Beside::Lifted);
}

ShareWindow::ShareWindow(Game& game, const Share& share, Answer<bool> answer)
    : AnsweringWindow(game, {640, 600}, game.texts.getText("share"), std::move(answer), false) {
    addFramedPicture(*body, {0, -112}, game.pictures.file(TITLE_SCENE), 220);
    body->addAt<Text>({0, 70}, share.message,
                      game.texts.brown(24).wrapped(520).evened().fitted(520, 110));
    body->addAt<Text>({0, 146}, share.url, game.texts.brown(20).fitted(520))->alpha = 0.7F;

    // The space is added only when there is an address, so a message without one is copied
    // unchanged.
    const std::string message = share.url.empty() ? share.message : share.message + " " + share.url;
    const Caption caption{.text = game.texts.getText("b_copy"), .width = 260};
    const auto copyButton = body->addAt<BtnNew>({0, 214}, game, caption, [this, message] {
        // Needs this-> because the constructor's parameter has the same name as the member and
        // isn't captured; the button is pressed after the constructor has ended.
        this->game.device.copyText(message);
        finish(true);
    });
    copyButton->name = "copy";
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted);
}

HouseAd::HouseAd(Game& game, int number, Answer<AdResult> answer)
    : AnsweringWindow(game, {880, 580}, game.texts.getText("ad_title"), std::move(answer),
                      AdResult::Closed) {
    name = "house ad";
    // The remainder keeps the index within the list however many ads were shown: with four names,
    // number 5 gives index 1, "Hero6".
    const std::string hero = ADVERTISERS[static_cast<std::size_t>(number) % ADVERTISERS.size()];
    addFramedPicture(*body, {-196, 6}, game.pictures.file("scenes/" + hero + ".jpg"), 410);

    constexpr float X = 190;
    const auto headline =
        body->addAt<Text>({X, -130}, game.texts.getText("ad_" + hero),
                          game.texts.brown(36, Face::Title).wrapped(370).fitted(370, 120).evened());
    const auto slogan =
        body->addAt<Text>({X, 30}, game.texts.getText("ad_" + hero + "_text"),
                          game.texts.brown(27).wrapped(360).fitted(360, 180).evened());
    scope.tweenFrom(headline, ms(400), {.scale = 0.3F, .alpha = 0},
                    {.ease = Ease::outBack, .delay = 300});
    scope.tweenFrom(slogan, ms(400), {.alpha = 0}, {.delay = 800});

    addProgressBar({X - 26, 190});
    addCloseButton();
}

void HouseAd::addProgressBar(Vec2 place) {
    constexpr float WIDTH = 278;
    constexpr float MIN_WIDTH = 24;
    body->addAt<Panel>(place, game.pictures.get("bar"), Vec2{WIDTH + 12, 0});
    const auto fill = body->addAt<Panel>(place, game.pictures.get("bar-fill"), Vec2{});
    // The place and the fill are captured by value because the animation goes on calling this
    // after the method has returned.
    const auto show = [fill, place](float share) {
        fill->size.x = MIN_WIDTH + (WIDTH - MIN_WIDTH) * share;
        // A panel is placed by its centre, so the centre must move as the width grows to keep the
        // left end still. At half share the width is 24 + 254 * 0.5 = 151 and the centre lies 63.5
        // left of place; the left end is 139 left of place, just as at shares 0 and 1.
        fill->x = place.x - (WIDTH - fill->size.x) / 2;
    };
    // The fill was created without a size, so it gets its smallest width before the animation's
    // first step.
    show(0);
    // The bar and the reward share one animation, so the reward is due exactly when the bar is
    // full. Closing the window earlier answers Closed, and answerOnce lets no later result follow.
    whileOpen.animate(LENGTH, show).then([this] { finish(AdResult::Earned); });

    const auto gift =
        body->addAt<Image>(place + Vec2{WIDTH / 2 + 36, -4}, game.pictures.get("gift"));
    scope.tween(gift, ms(500), {.scale = 1.12F},
                {.ease = Ease::inOutSine, .runs = Motion::FOR_EVER, .isPingPong = true});
}

RankingWindow::RankingWindow(Game& game, const std::vector<int>& times)
    : Window(game, {560, 540}, game.texts.getText("ranking_window_name")) {
    name = "ranking";
    // There are always five rows, at heights from -156 to 164 in steps of 80. Times beyond the
    // fifth are ignored, and rows without a time get the waiting note.
    for (std::size_t i = 0; i < ROWS; ++i) {
        const bool hasTime = i < times.size();
        const auto row = body->addAt<Group>({0, -156 + 80 * static_cast<float>(i)});
        row->add<Panel>(game.pictures.get(hasTime ? "note" : "note-wait"), Vec2{440, 72});
        row->addAt<Text>({-176, -2}, std::to_string(i + 1), game.texts.brown(28));
        // With no times at all, the first row carries the hint instead of leaving five bare
        // numbers.
        if (times.empty() && i == 0)
            row->addAt<Text>({22, -2}, game.texts.getText("ranking_empty"),
                             game.texts.brown(19).wrapped(330).evened().fitted(330, 46));
        // Must come before times[i] is read, since the list can be shorter than the rows.
        if (!hasTime) continue;
        row->addAt<Text>({190, -2},
                         getTime(game.texts, times[i], {.noTenth = true, .isShort = true}),
                         game.texts.brown(28).aligned(Align::Right));
        // The first row is the best only because the caller passes sorted times; nothing is sorted
        // here.
        const bool isBest = i == 0;
        if (!isBest) continue;
        row->addAt<Image>({-120, -2}, game.pictures.get("trophy"), 0.75F);
        row->addAt<Text>({-86, -2}, game.texts.getText("bestScore"),
                         game.texts.brown(22).aligned(Align::Left).fitted(150));
    }
    addCloseButton();
    closeOnTouchBeside(Beside::Lifted);
}

}  // namespace ravel
