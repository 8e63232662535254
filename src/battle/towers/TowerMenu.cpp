#include "battle/towers/TowerMenu.h"

#include "battle/FieldTouches.h"
#include "battle/hud/TimeController.h"
#include "battle/towers/TowerAdsIcon.h"
#include "battle/towers/TowerRally.h"
#include "battle/towers/WarriorHelp.h"
#include "engine/Shape.h"
#include "model/levels/BattleSetup.h"
#include "model/map/LevelsManager.h"
#include "model/units/Roster.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "services/events/BattleEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr float MENU_SCALE = 1.3F;
constexpr float RADIUS = 80;
/// From the ring's centre to the outer edge of its buttons.
constexpr float REACH = 130;
/// Position of the arrow above the tower.
constexpr Vec2 MARKER{0, -70};
/// Enlarges the arrow's touch area, because the arrow moves and thumbs are imprecise.
constexpr float MARKER_ROOM = 6;
/// Colour of buttons that can't be used now.
constexpr Color GREYED = Color::grey(0.5F);
constexpr Motion POP{.ease = Ease::outBack};
constexpr Props TINY{.scale = 0.05F};

void shrinkAway(Scope& scope, const Ref<Node>& node, Duration length) {
    node->stopTweens();
    scope.tween(node, length, TINY, {.ease = Ease::inBack}).then([node] { node->removeSelf(); });
}

}  // namespace

TowerMenu::TowerMenu(Tower& tower)
    : tower_(tower), battle_(tower.battle), ringScope_(battle_.scope) {
    battle_.moneyChanged.connect(battle_.scope, [this] {
        updateShortcut();
        updateGradeIcon();
    });
}

Vec2 TowerMenu::centre() const {
    const Vec2 place = tower_.mcTower->pointIn(*battle_.mcMenuContainer) + Vec2{0, -10};
    const Rect box = Rect::around(place, {}).grown(REACH * MENU_SCALE);
    return place + box.shiftInto(battle_.game.screen.visible());
}

bool TowerMenu::isTowerInView() const {
    constexpr float LEAST = 15;  // less than this is hidden by the ring's buttons
    Rect tower = tower_.building().contentBounds();
    if (tower_.card())
        tower = tower.united(Rect::around(tower_.mcTower->localToContent(MARKER), {}));
    return !tower.intersected(battle_.game.screen.visible().grown(-LEAST)).isEmpty();
}

Vec2 TowerMenu::ringPlace(std::size_t card) const {
    const auto count = static_cast<float>(battle_.setup.towerCards.size());
    const float crowdedRadius = 40 * count / 3;
    const float radius = crowdedRadius < 100 ? RADIUS : crowdedRadius;
    const float angle = 360 / count * static_cast<float>(card) - 90;
    return direction(angle) * radius;
}

void TowerMenu::showMenu() {
    if (isOpen()) return;
    hideMenu();  // the ring may still be closing
    if (freeTaps_) {
        // Quick taps are ignored after a purchase or sale. If the player opens the ring again, he
        // wants to go on with this tower, so his taps count again.
        freeTaps_();
        freeTaps_ = nullptr;
    }
    Game& game = battle_.game;
    battle_.smallHelps().hideHelp();
    menuGroup_ = ringScope_.own(battle_.mcMenuContainer->addAt<Group>(centre()));
    menuGroup_->name = "ring";
    battle_.room.take(menuGroup_, ScreenRoom::Use::Passing);
    menuGroup_->setScale(MENU_SCALE);
    // The ring follows the tower, because the field can also move by itself, for example after a
    // lesson. Without its tower in view, it would point at nothing.
    ringScope_.every(frames(1), [this] {
        menuGroup_->setPosition(centre());
        if (!isTowerInView()) hideTweenMenu();
    });
    ringScope_.tweenFrom(menuGroup_->add<Image>(game.pictures.get("towers/ramka")), ms(700), TINY,
                         POP);
    rangeCircle_ = ringScope_.keep(tower_.rally().showCircle());
    updateGradeIcon();
    if (adsIcon_) adsIcon_->stepAside(true);
    addContents();

    ringScope_.tweenFrom(menuGroup_, ms(300), {.scale = 0.1F, .alpha = 0.1F}, POP).then([this] {
        battle_.touches().pressed.connect(ringScope_, [this] { hideTweenMenu(); });
    });
    // Two quick taps on two towers must not leave both rings open.
    game.observer.addEventListener(ringScope_, TOWER_SHOW_MENU, [this](const Tower& opened) {
        if (&opened != &tower_) hideTweenMenu();
    });
    // Near the screen's edge, a button may appear under the finger. Quick taps must not press it.
    game.stage.spendTaps(Stage::Spent::UntilPause);
    game.sounds.playSound("ui_tap");
    game.observer.dispatchEvent(TOWER_SHOW_MENU, tower_);
}

void TowerMenu::addContents() {
    Game& game = battle_.game;
    if (tower_.isStartTower()) {
        const std::vector<Card>& cards = battle_.setup.towerCards;
        for (std::size_t i = 0; i < cards.size(); ++i)
            addUpgradeIcon(ringPlace(i), {game.cardDefinitions, cards[i]}, 1);
        return;
    }
    const TowerCard& card = *tower_.card();
    if (card.currentLevel <= card.levelCount()) addUpgradeIcon({0, -88}, card, card.currentLevel);
    if (tower_.hasFallen()) showRiseIcon();
    // New players don't have the buttons for selling and for skipping levels yet. They get them
    // later, one at a time.
    if (game.levels.isConditionMet("towerSale")) addSellButton();
    const std::optional<int> highest = tower_.getMaxLevel(card);
    const bool canSkipLevels = highest > card.currentLevel;
    if (canSkipLevels && game.levels.isConditionMet("towerShortcut")) {
        addShortcut(*highest);
        battle_.host.showUpgradeHelp(*shortcut_);
    }
}

Ref<Group> TowerMenu::addControl(Vec2 place, const std::string& name) {
    Ref<Group> control = menuGroup_->addAt<Group>(place);
    control->name = name;
    control->add<Image>(battle_.game.pictures.get("towers/iconBack"), 0.9F);
    ringScope_.tweenFrom(control, ms(500), TINY, POP);
    return control;
}

Ref<Group> TowerMenu::addUpgradeIcon(Vec2 place, const TowerCard& card, int level) {
    Game& game = battle_.game;
    const int type = card.unitAt(level);
    const bool isLocked = level > card.maxLevel;
    Ref<Group> icon = addControl(place, card.line->name);
    const auto figure = game.effects.createAnim(*icon, game.roster.getData(type).skin, {0, 20});
    figure->setScale(figure->xScale * 0.75F);
    addPrice(*icon, card.getUnitCost(level));
    const auto isAffordable = [=, this] { return !isLocked && tower_.isCanPay(card, level); };
    greyUnless(icon, isAffordable);

    if (isLocked) {
        const auto lock = menuGroup_->addAt<Image>(place, game.pictures.get("towers/lock"), 0.5F);
        ringScope_.tweenFrom(lock, ms(500), TINY, POP);
        controlListeners_.push_back(icon->onRelease([this, control = icon.get()] {
            resetHelps();
            explain(*control, "smallHelpLockTower");
            battle_.playSound("ui_tap");
        }));
        return icon;
    }
    const auto describe = [=, this](const Node& control) {
        battle_.smallHelps().showHelp(control, warriorHelp(battle_.game, card, level),
                                      menuGroup_.get());
        battle_.game.observer.dispatchEvent(TOWER_SHOW_HELP, {tower_, card, type});
    };
    const auto buy = [=, this] {
        payAndClose(tower_.isCanPay(card, level), [&] { tower_.grade(card, level); });
    };
    onTaps(icon, {.explain = describe, .act = buy, .isAffordable = isAffordable});
    return icon;
}

void TowerMenu::addShortcut(int level) {
    shortcutLevel_ = level;
    shortcut_ = addUpgradeIcon({-90, 0}, *tower_.card(), level);
    shortcut_->name = "shortcut";
}

void TowerMenu::updateShortcut() {
    if (!shortcut_ || isClosing_ || tower_.isStartTower()) return;
    const std::optional<int> highest = tower_.getMaxLevel(*tower_.card());
    if (!highest || highest == shortcutLevel_) return;
    if (firstTapMark_ && firstTapMark_->parent() == shortcut_.get()) resetHelps();
    shortcut_->removeSelf();
    addShortcut(*highest);
}

void TowerMenu::addSellButton() {
    const auto button = addControl({0, 90}, "sell");
    button->addAt<Image>({0, -3}, battle_.game.pictures.get("towers/sellButton"), 0.55F);
    addPrice(*button, tower_.sellPrice());
    const auto explainSale = [this](const Node& control) {
        explain(control, "smallHelpSellTower");
    };
    onTaps(button, {.explain = explainSale, .act = [this] { tower_.sellTower(); }});
}

void TowerMenu::showRiseIcon() {
    if (riseIcon_ || !isOpen()) return;
    riseIcon_ = addControl({90, 0}, "rise");
    riseIcon_->addAt<Image>({0, -3}, battle_.game.pictures.get("small/Time"), 0.55F);
    addPrice(*riseIcon_, tower_.risePrice());
    const auto isAffordable = [this] { return battle_.money() >= tower_.risePrice(); };
    greyUnless(riseIcon_, isAffordable);
    const auto rise = [=, this] {
        // The button can still be tapped while it shrinks, so the warriors may be alive again.
        if (tower_.hasFallen()) payAndClose(isAffordable(), [this] { tower_.riseAll(); });
    };
    const auto explainRise = [this](const Node& control) {
        explain(control, "smallHelpRiseTower");
    };
    onTaps(riseIcon_, {.explain = explainRise, .act = rise, .isAffordable = isAffordable});
}

void TowerMenu::removeRiseIcon() {
    if (!riseIcon_) return;
    if (firstTapMark_ && firstTapMark_->parent() == riseIcon_.get()) resetHelps();
    shrinkAway(ringScope_, riseIcon_, ms(500));
    riseIcon_ = nullptr;
}

void TowerMenu::addPrice(Group& control, int price) {
    Game& game = battle_.game;
    const auto plate = control.addAt<Group>({0, 33});
    plate->add<Panel>(game.pictures.get("towers/priceBack"), Vec2{58, 0});
    plate->addAt<Image>({-15, 0}, game.pictures.get("coin"), 0.26F);
    plate->addAt<Text>({9, 0}, std::to_string(price),
                       game.texts.light(16, Face::Counter).fitted(32));
}

void TowerMenu::greyUnless(const Ref<Group>& control, std::function<bool()> isEnabled) {
    // Tints the pieces that exist now. The mark of the first tap is added later and stays bright.
    const auto refresh = [pieces = control->children(), isEnabled = std::move(isEnabled)] {
        for (const Ref<Node>& piece : pieces) piece->tint = isEnabled() ? WHITE : GREYED;
    };
    refresh();
    battle_.moneyChanged.connect(ringScope_, refresh);
}

void TowerMenu::onTaps(const Ref<Group>& control, Taps taps) {
    const auto tap = [this, control = control.get(), taps = std::move(taps)] {
        const bool isSecondTap = firstTapMark_ && firstTapMark_->parent() == control;
        if (isSecondTap) {
            // The ring closes now. Further quick taps must not press a card or a wave's sign behind
            // the ring.
            freeTaps_ = battle_.game.stage.spendTaps();
            return taps.act();
        }
        resetHelps();
        firstTapMark_ =
            control->addAt<Image>({20, -22}, battle_.game.pictures.get("towers/mark"), 0.5F);
        if (taps.isAffordable) {
            const auto refresh = [mark = firstTapMark_, isAffordable = taps.isAffordable] {
                mark->saturation = isAffordable() ? 1 : 0;
            };
            refresh();
            battle_.moneyChanged.connect(ringScope_, refresh);
        }
        taps.explain(*control);
        battle_.playSound("ui_tap");
    };
    controlListeners_.push_back(control->onRelease(tap));
}

void TowerMenu::explain(const Node& control, std::string_view textKey) {
    battle_.smallHelps().showHelp(control, battle_.game.texts.getText(textKey), menuGroup_.get());
}

void TowerMenu::payAndClose(bool isAffordable, const Callback& purchase) {
    hideTweenMenu();
    if (isAffordable) {
        purchase();
    } else {
        battle_.timeController().animateMoney();
    }
}

void TowerMenu::resetHelps() {
    if (firstTapMark_) firstTapMark_->removeSelf();
    battle_.smallHelps().hideHelp();
}

void TowerMenu::hideTweenMenu() {
    if (!isOpen()) return;
    isClosing_ = true;
    for (const Handle& control : controlListeners_) control.cancel();
    controlListeners_.clear();
    resetHelps();
    rangeCircle_.cancel();
    menuGroup_->stopTweens();
    ringScope_.tween(menuGroup_, ms(300), {.scale = 0.1F, .alpha = 0.1F}, {.ease = Ease::inExpo})
        .then([this] { hideMenu(); });
}

void TowerMenu::hideMenu() {
    if (!isMenuShowed()) return;
    const bool wasClosing = isClosing_;
    isClosing_ = false;
    // A closing ring has hidden its own help bubble already. A bubble that is visible now belongs
    // to something else.
    if (!wasClosing) resetHelps();
    ringScope_.clear();
    controlListeners_.clear();
    menuGroup_ = riseIcon_ = shortcut_ = nullptr;
    if (adsIcon_) adsIcon_->stepAside(false);
    updateGradeIcon();
    battle_.game.observer.dispatchEvent(TOWER_HIDE_MENU, tower_);
}

Rect TowerMenu::markerBox() const {
    if (!gradeMarker_) return {};
    return tower_.mcTower->transform() * gradeMarker_->bounds().grown(MARKER_ROOM);
}

void TowerMenu::updateGradeIcon() {
    const bool canUpgrade = tower_.card() && tower_.getMaxLevel(*tower_.card());
    const bool isDue = !isMenuShowed() && canUpgrade;
    const bool isShown = gradeMarker_ != nullptr;
    if (isDue == isShown) return;
    Scope& scope = battle_.scope;
    if (!isDue) {
        bobbing_.cancel();
        shrinkAway(scope, gradeMarker_, ms(300));
        gradeMarker_ = nullptr;
        return;
    }
    hideAdsIcon();
    gradeMarker_ = scope.own(tower_.mcTower->addAt<Group>(MARKER));
    gradeMarker_->name = "upgrade marker";
    scope.tweenFrom(gradeMarker_, ms(300), TINY, POP);
    constexpr float DISC = 19;
    gradeMarker_->pivot.y = DISC;  // the disc's lower edge is at MARKER
    const auto arrow = gradeMarker_->add<Group>();
    // The disc makes the arrow visible in front of a colourful building.
    const auto disc = arrow->add<Shape>(DISC, FONT_COLOR1);
    disc->stroke = INK_COLOR;
    disc->strokeWidth = 3;
    arrow->add<Image>(battle_.game.pictures.get("upgrade"), 0.45F);
    const auto bob = [&scope, arrow] {
        arrow->y = 0;
        scope.tween(arrow, ms(500), {.y = -10},
                    {.ease = Ease::inBack, .delay = 500, .runs = 2, .isPingPong = true});
    };
    bob();
    bobbing_ = scope.every(ms(1500), bob);
}

void TowerMenu::addAdsIcon(int time) {
    if (!tower_.card()) return;
    const bool hasOffer = adsIcon_ && !adsIcon_->isRemoved();
    if (hasOffer) {
        battle_.game.log.info("A film for this tower is offered already");
        return;
    }
    adsIcon_ = battle_.scope.own(battle_.mcMenuContainer->add<TowerAdsIcon>(tower_, time));
    adsIcon_->toBack();
}

void TowerMenu::hideAdsIcon() {
    if (!adsIcon_ || adsIcon_->isRemoved()) return;
    adsIcon_->hide();
    adsIcon_ = nullptr;
}

}  // namespace ravel
