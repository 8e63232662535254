/*
 * Shows the gems of a mine and lets the player take them. `update` derives the whole state of the
 * window from the number of gems that are ready, and runs at the start, after gems are taken and
 * when the countdown ends. It fills the parts that the constructor makes, so these must exist
 * before its first call.
 */
#include "screens/map/MineMenu.h"

#include "model/map/Mines.h"
#include "model/map/NodeData.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "ui/Countdown.h"

namespace ravel {
namespace {

constexpr Vec2 SIZE{520, 490};
constexpr Vec2 BUTTON{0, 154};

}  // namespace

MineMenu::MineMenu(Game& game, const NodeData& mine)
    : Window(game, SIZE, game.texts.getName(mine.name, "Levels"), {.way = Opening::Way::Fades}),
      mine_(mine) {
    body->addAt<Panel>({0, -48}, game.pictures.get("note"), Vec2{300, 230});
    icon_ = body->addAt<Image>({0, -14}, game.pictures.get("map/mine-full"), 1.5F);
    count_ = body->addAt<Text>({0, 92}, "", game.texts.brown(34, Face::Title));
    take_ = body->addAt<BtnNew>(
        BUTTON, game, Caption{.icon = "gem", .text = game.texts.getText("b_collect")}, [this] {
            takeGems(this->game, mine_);
            update();
        });
    take_->name = "getIt";
    addCloseButton()->sound.clear();
    closeOnTouchBeside(Beside::Lifted);
    update();
    scope.tweenFrom(body, ms(500), {.scale = 0.3F}, {.ease = Ease::outBack});
    game.analytics.send(DataSender::MINE_OPEN);
}

void MineMenu::update() {
    const int ready = gemsReady(game, mine_);
    // With 3 gems ready out of 10 this reads "3/10". The place must be a mine, since `as` asks for
    // a mine's data.
    count_->setText(std::to_string(ready) + "/" + std::to_string(mine_.as<node::Mine>().totalGems));
    icon_->setPicture(game.pictures.get(ready > 0 ? "map/mine-full" : "map/mine-empty"));
    take_->isVisible = ready > 0;
    // The countdown takes the place of the hidden button, so it is added only when there is
    // nothing to take.
    if (ready > 0) return;
    const Vec2 besideClock = BUTTON + Vec2{Countdown::CLOCK_ROOM / 2, 0};
    const auto countdown =
        body->addAt<Countdown>(besideClock, game, nextGemTime(game, mine_), [this] { update(); });
    countdown->addClock();
}

void MineMenu::onClose() { game.analytics.send(DataSender::MINE_CLOSE); }

}  // namespace ravel
