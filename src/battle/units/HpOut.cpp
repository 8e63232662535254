/*
 * Builds a group of icon and text that starts invisible, then moves and fades it by one step per
 * call of `doSome`, until the group removes itself.
 */
#include "battle/units/HpOut.h"

#include "battle/GameEngine.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr int FADED_IN = 21, FADES_OUT = 52, LIFE = 60;

}  // namespace

HpOut::HpOut(GameEngine& battle, Group& layer, Vec2 place, const RisingText& what)
    : model(layer.addAt<Group>(place)) {
    model->alpha = 0;
    battle.effects.createAnimation(*model, what.icon, {-15, 0});
    model->addAt<Text>({15, 0}, what.text,
                       battle.game.texts.light(18, Face::Title).colored(what.color));
}

bool HpOut::doSome() {
    model->y -= 1;
    ++age_;
    if (age_ <= FADED_IN) model->alpha = std::min(1.F, model->alpha + 0.05F);
    // Starts at tick 53. At tick 61, alpha is down to about 0.1 and the group is removed.
    if (age_ > FADES_OUT) model->alpha -= 0.1F;
    const bool isOver = age_ > LIFE;
    if (isOver) model->removeSelf();
    return isOver;
}

}  // namespace ravel
