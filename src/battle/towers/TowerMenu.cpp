#include "battle/towers/TowerMenu.h"

#include "battle/FieldTouches.h"
#include "battle/hud/TimeController.h"
#include "model/units/Roster.h"
#include "services/Localization.h"
#include "services/SoundManager.h"

namespace ravel {
namespace {

constexpr float MENU_SCALE = 1.3F;
constexpr Motion POP{.ease = Ease::outBack};

}  // namespace

TowerMenu::TowerMenu(Tower& tower) : tower_(tower), battle_(tower.battle), open_(battle_.scope) {}

void TowerMenu::showMenu() {
    if (isMenuShowed()) return;
    Game& game = battle_.game;
    Vec2 place = tower_.mcTower->pointIn(*battle_.mcMenuContainer) + Vec2{0, -10};
    place += Rect::around(place, Vec2{260, 260} * MENU_SCALE).shiftInto(game.screen.visible());
    menuGroup_ = open_.own(battle_.mcMenuContainer->addAt<Group>(place));
    menuGroup_->setScale(MENU_SCALE);
    open_.tweenFrom(menuGroup_->add<Image>(game.pictures.get("towers/ramka")), ms(700),
                    {.scale = 0.05F}, POP);

    if (const std::optional<TowerCard>& card = tower_.card()) {
        if (card->currentLevel <= card->levelCount()) addUpgradeIcon({0, -88}, *card);
        addSellButton();
    } else {
        addBuildRing();
    }

    open_.tweenFrom(menuGroup_, ms(300), {.scale = 0.1F, .alpha = 0.1F}, POP).then([this] {
        battle_.touches().zoom.relay.connect(open_, [this](const Touch& touch) {
            if (touch.isBegan()) hideTweenMenu();
        });
    });
    game.sounds.playSound("ui_tap");
    game.observer.dispatchEvent(TOWER_SHOW_MENU, tower_);
}

void TowerMenu::addBuildRing() {
    const auto count = static_cast<float>(battle_.setup.towerCards.size());
    const float radius = 40 * count / 3 < 100 ? 80 : 40 * count / 3;
    float angle = -90;
    for (const Card& card : battle_.setup.towerCards) {
        addUpgradeIcon(direction(angle) * radius, TowerCard(battle_.game.cardDefinitions, card));
        angle += 360 / count;
    }
}

void TowerMenu::addUpgradeIcon(Vec2 place, const TowerCard& card) {
    Game& game = battle_.game;
    const int level = card.currentLevel;
    const auto icon = menuGroup_->addAt<Group>(place);
    icon->name = card.line->name;
    icon->add<Image>(game.pictures.get("towers/iconBack"), 0.9F);
    const auto figure =
        game.effects.createAnim(*icon, game.roster.getData(card.unitAt(level)).skin, {0, 20});
    figure->setScale(figure->xScale * 0.75F);
    addPrice(*icon, card.getUnitCost(level));
    open_.tweenFrom(icon, ms(500), {.scale = 0.05F}, POP);

    const auto refresh = [this, icon, card, level] {
        icon->tint =
            tower_.isCanPay(card, level) && level <= card.maxLevel ? WHITE : Color::grey(0.5F);
    };
    refresh();
    battle_.moneyChanged.connect(open_, refresh);
    if (level > card.maxLevel) {
        menuGroup_->addAt<Image>(place, game.pictures.get("towers/lock"), 0.5F);
        icon->swallowTouches();
        return;
    }
    onSecondTap(icon, [this, card, level] {
        tower_.isCanPay(card, level) ? tower_.grade(card, level)
                                     : battle_.timeController().animateMoney();
        hideTweenMenu();
    });
}

void TowerMenu::addSellButton() {
    const auto button = menuGroup_->addAt<Group>({0, 84});
    button->name = "sell";
    button->add<Image>(battle_.game.pictures.get("towers/iconBack"), 0.9F);
    button->addAt<Image>({0, -3}, battle_.game.pictures.get("towers/sellButton"), 0.55F);
    addPrice(*button, tower_.sellPrice());
    onSecondTap(button, [this] { tower_.sellTower(); });
}

void TowerMenu::addPrice(Group& control, int price) {
    Game& game = battle_.game;
    control.addAt<Panel>({0, 33}, game.pictures.get("towers/priceBack"), Vec2{58, 0});
    control.addAt<Image>({-15, 33}, game.pictures.get("coin"), 0.26F);
    control.addAt<Text>({9, 33}, std::to_string(price),
                        game.texts.light(16, Face::Counter).fitted(32));
}

void TowerMenu::onSecondTap(const Ref<Group>& control, Callback action) {
    control->onTap([this, control = control.get(), action = std::move(action)] {
        if (isClosing_) return;
        if (mark_ && mark_->parent() == control) return action();
        if (mark_) mark_->removeSelf();
        mark_ = control->addAt<Image>({20, -22}, battle_.game.pictures.get("towers/mark"), 0.5F);
        battle_.game.sounds.playSound("ui_tap");
    });
}

void TowerMenu::hideTweenMenu() {
    if (!isMenuShowed() || std::exchange(isClosing_, true)) return;
    menuGroup_->stopTweens();
    open_.tween(menuGroup_, ms(300), {.scale = 0.1F, .alpha = 0.1F}, {.ease = Ease::inExpo})
        .then([this] { hideMenu(); });
}

void TowerMenu::hideMenu() {
    if (!isMenuShowed()) return;
    open_.clear();
    menuGroup_.reset();
    isClosing_ = false;
    battle_.game.observer.dispatchEvent(TOWER_HIDE_MENU, tower_);
}

}  // namespace ravel
