/*
 * Shows one hero at a time: the strip on top selects him, the left column shows his look, strength
 * and actions, and a panel beside it trains his skills. `selectHero` is the centre of it all.
 * Switching heroes, returning from the equipment, hiring and raising a level all end there, and it
 * rebuilds the panel and the column from the game's data. On a first visit, a lesson runs
 * alongside and waits for the signals that the room sends on selecting and training. The file also
 * puts the room's button and alert on the map.
 */
#include "screens/heroes/HeroRoom.h"

#include "engine/Shape.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "screens/cards/CardSets.h"
#include "screens/equipment/HeroItemsMenu.h"
#include "screens/heroes/BuyHeroMenu.h"
#include "screens/heroes/OpenForHero.h"
#include "screens/heroes/SkillsPanel.h"
#include "services/Localization.h"
#include "services/analytics/DataSender.h"
#include "services/events/MapEvents.h"
#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"
#include "ui/Pay.h"
#include "ui/StatRow.h"

namespace ravel {
namespace {

/// The name of the room's button on the map. The alert has the same name, so that it also marks the
/// button.
constexpr const char* HERO_ROOM = "HERO_ROOM";
// The constructor takes this name and `open` passes it to `openForHero`, so both must use the same
// one.
constexpr const char* OPEN_ROOM = "hero room";
// Marked as seen only once a skill has been trained. A player who leaves the room earlier gets the
// lesson again.
constexpr const char* HELP_HERO_ROOM_FIRST = "HELP_HERO_ROOM_FIRST";

// Stands in the strip like a hero but has no data, so it must not reach `selectHero`.
constexpr const char* COMING_HERO = "NewHero";
/// Width to the right of the heroes that stays free for the gems and the close button. On a tablet
/// six heroes fit beside it.
constexpr float RIGHT_OF_STRIP = 214;

/// Middle of the left column. Positions in the column are measured from the top of the screen.
constexpr Vec2 LEFT_COLUMN{222 - GW / 2, -GH / 2};
constexpr Vec2 PORTRAIT{0, 351};
constexpr Vec2 LEVEL{96, 246};
constexpr float STATS_Y = 508;
constexpr float STARS_Y = 557;
constexpr float BUTTON_Y = 622;
constexpr float ITEMS_Y = 694;
/// The helper stands beside the room if the screen has this much space there.
constexpr float HELPER_WIDTH = 120;
constexpr Vec2 SKILLS_POSITION{708 - GW / 2, 450 - GH / 2};

/// Tells the player that a new hero is coming soon. Any tap closes it.
class ComingHeroNotice final : public Scoped<> {
public:
    explicit ComingHeroNotice(Game& game)
        : Scoped(game.screenScope), scene_(addAt<Group>(SCREEN_CENTRE)) {
        // Much wider than the room, so that the shade also covers the sides of a wide screen.
        scene_->add<Shape>(Vec2{4 * GW, GH}, BLACK.withAlpha(0.7F));
        scene_->add<Image>(game.pictures.get("mapMenu/heroRoom/ComingHero"));
        scene_
            ->addAt<Text>({0, 180}, game.texts.getText("coming_soon"),
                          game.texts.light(44, Face::Title).fitted(600))
            ->rotation = -12;
        scope.tweenFrom(scene_, ms(500), {.alpha = 0});
        onTouch([this](const Touch& touch) {
            if (touch.isEnded()) fadeOut();
            return true;
        });
        onBack([this] { fadeOut(); });
    }

private:
    void fadeOut() {
        scope.tween(scene_, ms(500), {.alpha = 0}).then([this] { removeSelf(); });
    }

    Ref<Group> scene_;
};

/// Returns the skill's upper edge, so that hands that point there don't hide the skills.
LiveRect topEdgeOf(const Ref<Node>& skill) {
    // The box is measured anew on each call, so the hand follows a skill that moves. The result is
    // a point without size, 12 below the upper edge: a box whose top is at 100 gives y = 112.
    return [skill] {
        const Rect box = skill->contentBounds();
        return Rect::around({box.centre().x, box.top + 12}, {});
    };
}

/// Returns the first of the player's heroes who has points to spend on a skill; empty if there is
/// none.
std::string heroWithPoints(const Game& game) {
    const std::vector<std::string> names = game.heroes.getHeroNames();
    const auto found = std::ranges::find_if(
        names, [&](const std::string& name) { return game.heroes.isCanGrade(name); });
    return found == names.end() ? "" : *found;
}

// Declared here because this function and `openFromMap` need each other: the alert opens the room,
// and closing the room may bring the alert back.
void alertOnMapIfDue(Game& game);

void openFromMap(Game& game) {
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, HERO_ROOM);
    // The listener holds only the game and hangs on the screen's scope, so it doesn't depend on
    // the room that is just closing. It adds the alert again if a hero still has points, while
    // `onClose` removes it if none has.
    HeroRoom::open(game, heroWithPoints(game)).closed.connect(game.screenScope, [&game] {
        alertOnMapIfDue(game);
    });
}

void alertOnMapIfDue(Game& game) {
    if (heroWithPoints(game).empty()) return;
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = HERO_ROOM,
                                                 .back = [&game] { openFromMap(game); },
                                                 .image = HERO_ROOM,
                                                 .text = game.texts.getText("alertHeroRoom")});
}

}  // namespace

// ---- the ways in

HeroRoom& HeroRoom::open(Game& game, const std::string& hero) {
    return openForHero<HeroRoom>(game, OPEN_ROOM, hero, DataSender::HERO_ROOM_OPEN);
}

void HeroRoom::offerOnMap(Game& game) {
    // The condition is checked each time the map is shown, so the button appears at the first
    // showing after it has been met.
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] {
        if (!game.levels.isConditionMet("heroRoom")) return;
        game.observer.dispatchEvent(ADD_MAP_BUTTON,
                                    {.name = HERO_ROOM, .back = [&game] { openFromMap(game); }});
        alertOnMapIfDue(game);
    });
}

// `isTeaching_` is settled before the body runs, because `selectHero` already needs it for the
// reset and for the lock on the level button. The lesson takes place only if the hero that the
// room opens with belongs to the player and can be trained right now.
HeroRoom::HeroRoom(Game& game, const std::string& hero)
    : Room(game, "hall"),
      tips_(game, scope, add<Group>()),
      teacher_(game, scope, *this),
      isTeaching_(!game.data.hasSeen(HELP_HERO_ROOM_FIRST) && game.data.isShowHelp &&
                  game.heroes.isMyHero(hero) && game.heroes.isCanGrade(hero)) {
    name = OPEN_ROOM;
    closeOnTouchBeside(Beside::Tapped, 0);
    // The strip comes first, because `selectHero` marks the hero in it.
    addStrip();
    selectHero(hero);
    // A late purchase may change what the room shows, so the same hero is built again.
    game.shared<PayDoors>().paidLate.connect(whileOpen, [this] { selectHero(hero_); });
    // Comes last, because the lesson points at the skills and buttons that `selectHero` has made.
    if (isTeaching_) scope.start(teachTraining());
}

// ---- the heroes

void HeroRoom::addStrip() {
    heroes_ = std::make_shared<HeroStrip>(game, RIGHT_OF_STRIP);
    heroes_->y = -GH / 2;
    body->insert(heroes_, 1);  // in front of the wall, behind the close button
    heroes_->addIcon(COMING_HERO);
    // A hero is selected as soon as he is pressed, while the notice for the coming one waits for a
    // full tap. Each listener skips the other's icons.
    heroes_->pressed.connect(scope, [this](const std::string& name) {
        if (name == COMING_HERO) return;
        game.sounds.playSound("ui_tap");
        selectHero(name);
    });
    heroes_->tapped.connect(scope, [this](const std::string& name) {
        if (name != COMING_HERO) return;
        game.sounds.playSound("ui_tap");
        game.stage.add<ComingHeroNotice>(game);
    });
    const Callback openShop = [this] {
        // Checked at the tap, so the counter opens the shop again after the lesson without being
        // rebuilt.
        if (!isTeaching_) openGemShop(game);
    };
    const Ref<Group> corner = addCorner(game, *heroes_);
    corner->addAt<GemCounter>(Counter::GEMS_PLACE, game, openShop)->flashOnGain(game);
}

void HeroRoom::selectHero(const std::string& hero) {
    // If the room only refreshes the same hero, the chosen skill stays selected.
    const bool isSameHero = skills_ && hero == hero_;
    const std::string chosenSkill = isSameHero ? skills_->chosen() : "";
    hero_ = hero;
    game.heroes.rememberLevel(hero);
    heroes_->select(hero);

    if (skills_) skills_->removeSelf();
    skills_ = body->addAt<SkillsPanel>(SKILLS_POSITION, game, hero, tips_, chosenSkill);
    // `teachTraining` allows the reset again at its end. Until then each new panel has to be told,
    // because the player may switch heroes during the lesson.
    skills_->allowReset(!isTeaching_);
    // The panel is replaced with each hero, so its signals are passed on through the room's own
    // ones. The lesson can wait for those across a change of hero.
    skills_->selected.connect(scope, [this] { selected_.emit(); });
    skills_->trained.connect(scope, [this] { trained_.emit(); });
    showHero();
    const auto flash = about_->addAt<Shape>(PORTRAIT, Vec2{200, 250}, WHITE.withAlpha(0.5F));
    scope.tween(flash, ms(500), {.alpha = 0}).then([flash] { flash->removeSelf(); });
    // Sent last, when the new panel and column are in place, because the lesson then looks for
    // skills and buttons in them.
    selected_.emit();
}

// Rebuilds the whole left column. `about_` has to be replaced before the three steps below, since
// they add their parts to it. The skills panel is left alone.
void HeroRoom::showHero() {
    tips_.clearIt();
    if (about_) about_->removeSelf();
    about_ = body->addAt<Group>(LEFT_COLUMN);
    showPortrait();
    showStrength();
    addActions();
}

void HeroRoom::showPortrait() {
    const Picture* ownScene = game.pictures.tryFile("scenes/" + hero_ + ".jpg");
    // A hero without a scene of his own gets the one of Hero1. The frame is measured from the
    // scene, 5 wider on each side.
    const Picture& scene = ownScene ? *ownScene : game.pictures.file("scenes/Hero1.jpg");
    about_->addAt<Image>(PORTRAIT, scene);
    about_->addAt<Panel>(PORTRAIT, game.pictures.get("frame"), scene.frame.size() + Vec2{10, 10});
    about_->addAt<Ribbon>({0, 196}, game, game.texts.getText(hero_), 320, 480)
        ->setScale(Ribbon::SMALL);
    const auto level = about_->addAt<Group>(LEVEL);
    level->name = "level";
    level->add<TouchArea>(40.F);
    level->add<Image>(game.pictures.get("rank"), 1.3F);
    level->add<Text>(std::to_string(game.heroes.getHeroLevel(hero_)),
                     game.texts.light(24, Face::Counter));
    tips_.explain(*level, game.texts.getText("level"), 80);
}

void HeroRoom::showStrength() {
    const std::vector<ShownValue> values = getHeroStrength(
        game, getHeroSetup(game, hero_), {Stat::maxHp, Stat::damage, Stat::hpRegen});
    about_->addAt<StatRow>({0, STATS_Y}, game, values)->explain(tips_);
    // Only the player's own heroes collect stars. For the others `stars_` isn't renewed, so it
    // must not be used after this point.
    if (!game.heroes.isMyHero(hero_)) return;
    const HeroRecord hero = game.heroes.getHeroData(hero_);
    // The goal belongs to the next level: a hero of level 3 is shown the stars needed for level 4.
    stars_ = addStars(hero.exp, game.heroDefinitions.starsForLevel(hero.level + 1));
}

Ref<Node> HeroRoom::addStars(int count, int needed) {
    const auto row = about_->addAt<Group>({0, STARS_Y});
    row->add<Panel>(game.pictures.get("dark"), Vec2{300, 46});
    row->addAt<Image>({-118, 0}, game.pictures.get("star"), 0.5F);
    row->add<Text>(std::to_string(count) + "/" + std::to_string(needed),
                   game.texts.light(21, Face::Counter));
    return row;
}

// Shows the finished goal for a moment before the new one. The column must have been rebuilt
// already, so that `stars_` is the row of the new level. That row is hidden while a second one
// shows, say, 12/12 in its place. The timer holds both rows itself, so it still works if the
// column is rebuilt meanwhile.
void HeroRoom::showFullStars(int needed) {
    const Ref<Node> full = addStars(needed, needed);
    stars_->isVisible = false;
    scope.after(ms(1500), [full, next = stars_] {
        full->removeSelf();
        next->isVisible = true;
    });
}

void HeroRoom::addActions() {
    actions_ = about_->add<Group>();
    Localization& texts = game.texts;
    const bool isForHire = !game.heroes.isMyHero(hero_);
    if (isForHire) {
        const Caption hire{.back = "btn-gold", .text = texts.getText("b_getItNow"), .width = 300};
        const auto button = addOpener(BUTTON_Y, "hire", hire, [this] { showOffers(); });
        // The first offer is the hero alone, for gems. Offers with equipment cost money.
        const std::vector<SetOffer> offers = game.heroSets.getHeroOffers(hero_);
        if (!offers.empty() && offers.front().gems) button->addCost("gem", *offers.front().gems);
        // A hero who isn't hired yet can't be equipped or raised here.
        return;
    }
    const Caption items{"btn-blue", "equipment", texts.getText("b_items"), 300};
    addOpener(ITEMS_Y, "items", items, [this] { openEquipment(); });
    if (!canRaiseLevel(game, hero_)) return;
    const Caption levelUp{"btn-gold", "level-up", texts.getText("b_levelUp"), 300};
    const auto button =
        actions_->addAt<BtnNew>({0, BUTTON_Y}, game, levelUp, [this] { raiseLevel(); });
    button->name = "for gems";
    button->addCost("gem", getGemsByHeroLevel(game, hero_));
    // Locked so that the player doesn't spend gems during the lesson. The lock isn't lifted on
    // this button: `showHero` makes a new one when the lesson ends.
    button->lock(isTeaching_);
}

Ref<BtnNew> HeroRoom::addOpener(float y, const char* name, const Caption& caption, Callback onTap) {
    const auto button = actions_->addAt<BtnNew>({0, y}, game, caption, std::move(onTap));
    button->name = name;
    button->sound.clear();
    return button;
}

void HeroRoom::openEquipment() {
    // The equipment may have changed the hero's strength. The same hero is selected again, so his
    // chosen skill stays.
    HeroItemsMenu::open(game, hero_).closed.connect(whileOpen, [this] { selectHero(hero_); });
}

// ---- hiring

void HeroRoom::showOffers() {
    const std::vector<SetOffer> offers = onSale(game, game.heroSets.getHeroOffers(hero_));
    game.stage.add<BuyHeroMenu>(game, hero_, offers)
        ->chosen.connect(whileOpen, [this](const SetOffer& offer) { hire(offer); });
}

void HeroRoom::hire(const SetOffer& offer) {
    // Keeps copies of the hero and the offer, because the player may look at another hero before
    // the payment is through. `welcome` then returns to the one who was hired.
    const auto show = [this, hero = hero_, offer] { welcome(hero, offer); };
    const Order order = orderOf(game, hero_, offer);
    const bool costsMoney = !offer.gems;
    // If the hero is on order already, `buyProduct` only tells the player so.
    if (costsMoney || isOnOrder(game, order))
        return buyProduct(game, order, whileOpen, [show](const auto&) { show(); });
    // From here on the offer has a price in gems, because offers for money have left above. The
    // quote names no price if the hero belongs to the player already, so that he isn't sold twice.
    const auto quote = [&game = game, hero = hero_, gems = *offer.gems]() -> std::optional<Price> {
        if (game.heroes.isMyHero(hero)) return std::nullopt;
        return Price{.gems = gems, .itemType = DataSender::type_hero, .itemId = "buy_hero"};
    };
    pay(game, whileOpen, Quote(quote), {Grant(hireHero, hero_, offer.name), whileOpen, show});
}

void HeroRoom::welcome(const std::string& hero, const SetOffer& offer) {
    game.sounds.playVoice(game.heroDefinitions.getHeroDataFile(hero).skin);
    // Must come before the effect, which is placed on `about_`. On the old column it would vanish
    // together with it.
    selectHero(hero);
    game.effects.createEffect(*about_, "towers/TowerCreateEffect", PORTRAIT);
    scope.start(showCardsArriving(game.heroSets.cardsOf(offer.name)));
}

// Takes the list by value, because the task goes on after its caller has returned and a reference
// might no longer be valid.
Task HeroRoom::showCardsArriving(std::vector<std::string> items) {
    // The place of the equipment button, converted from the column to the room's body. The cards
    // end there because that is where the player finds them.
    const Vec2 goal = LEFT_COLUMN + Vec2{0, ITEMS_Y};
    for (const std::string& item : items) {
        const auto card = body->addAt<CardModel>({-game.screen.GWS / 2 - 100, goal.y}, game,
                                                 Card{item, CardKind::Item});
        card->setScale(0.5F);
        game.sounds.playSound("ui_set_buy_card");
        const std::vector<FlightLeg> way{
            {.to = {0, -GH / 4}, .time = 500, .x = Ease::inQuad, .y = Ease::outQuad},
            {.to = {GW / 4, 0}, .time = 700, .x = Ease::outQuad, .y = Ease::inQuad},
            {.to = goal, .time = 500, .x = Ease::inQuad, .y = Ease::outQuad, .scale = 0.3F}};
        const Handle flight =
            scope.start(flyCard(game, scope, card, way, {.count = 26, .scale = 1.5F}));
        flight.then([this, card, goal] {
            card->removeSelf();
            game.sounds.playSound("ui_win_exp");
            const auto flash = body->addAt<Shape>(goal, Vec2{300, 56}, WHITE.withAlpha(0.5F), 20);
            scope.tween(flash, ms(500), {.alpha = 0}).then([flash] { flash->removeSelf(); });
        });
        // Waits only between the starts, not for the landing. A flight takes 500 + 700 + 500 =
        // 1700 ms, so up to six cards are in the air at once.
        co_await ms(300);
    }
}

// ---- levels

void HeroRoom::raiseLevel() {
    game.analytics.send(DataSender::HERO_LEVEL_BUY_CLICK, {{"hero", hero_}});
    const Price price{.gems = getGemsByHeroLevel(game, hero_),
                      .itemType = DataSender::type_hero,
                      .itemId = "level_up"};
    // If the player lacks gems, `afford` only opens the shop. It doesn't buy the level after that,
    // because he may want to spend the new gems on something else.
    const auto buyNothingYet = [](const Price&) {};
    if (!canPay(game, price)) return afford(game, whileOpen, price, buyNothingYet);
    // Read before the payment, because the level rises with it. For a hero of level 3 this is the
    // goal for level 4, but in `show` the same line would give the goal for level 5.
    const int needed = game.heroDefinitions.starsForLevel(game.heroes.getHeroLevel(hero_) + 1);
    const auto show = [this, hero = hero_, needed] {
        game.sounds.playSound("ui_win_exp");
        // Must come first: the stars, the effect and the greeting below belong to the column and
        // the panel that are made here.
        selectHero(hero);
        showFullStars(needed);
        game.effects.createEffect(*about_, "towers/TowerCreateEffect", LEVEL);
        skills_->greetPoints();
    };
    // The function that raises the level needs `ravel::`, because the plain name means this method
    // here.
    pay(game, whileOpen, price, {Grant(ravel::raiseLevel, hero_), whileOpen, show});
}

// ---- the first visit

void HeroRoom::say(const char* textKey) { teacher_.showText(game.texts.getText(textKey)); }

// Leads the player to his first trained skill. Each round points at the next step, then waits
// until he selects something or trains. He may wander to other heroes and skills meanwhile, since
// each round looks at the room afresh.
Task HeroRoom::teachTraining() {
    // If there is no space beside the buttons, the helper stands on top of them.
    followScreen(game, *body, [this] {
        // On top of the buttons means 622 - 78 = 544 from the top of the screen.
        teacher_.ground = game.screen.INDENT < HELPER_WIDTH ? BUTTON_Y - 78 : GH;
    });
    // The token is held until the lesson ends. The panel and the buttons are looked up through the
    // members each time, because they are replaced whenever a hero is selected.
    const Token clear =
        teacher_.keepClear({liveRectOf(heroes_), [this] { return skills_->contentBounds(); },
                            // The margin is for the things in the helper's hands, which stick out.
                            [this] { return actions_->contentBounds().grown(16); }});
    teacher_.showKnight();
    say("helpHeroRoomHello");
    co_await teacher_.addClickBack();
    // The position of `trained_` in the call of `firstOf` below, counted from 0. It must change if
    // the signals there change places.
    constexpr int TRAINED = 1;
    bool hasChosen = false;
    bool isTrained = false;
    while (!isTrained) {
        // The hands last as long as their tokens, so those of one round are gone before the next
        // ones appear.
        const std::vector<Token> hands = pointAtNextStep(hasChosen);
        isTrained = co_await firstOf(emitted(selected_), emitted(trained_)) == TRAINED;
        // A change of hero counts as well, so this doesn't prove that a skill is chosen.
        // `pointAtNextStep` checks the skill itself.
        hasChosen = true;
    }
    game.data.markSeen(HELP_HERO_ROOM_FIRST);
    // Must be cleared before `showHero`, which would otherwise lock the level button again. The
    // skills panel isn't rebuilt there, so its reset is allowed separately.
    isTeaching_ = false;
    skills_->allowReset(true);
    showHero();
    say("helpHeroRoomGood");
    co_await ms(3000);
    teacher_.hideKnight();
}

// Decides from the room's present state. If the hero can't be trained, it points at one who can;
// if the player has picked a skill that can be raised, at the button for it; otherwise at the
// skills to pick from. Without `hasChosen`, the first round could skip the picking if the panel
// has a skill selected from the start.
std::vector<Token> HeroRoom::pointAtNextStep(bool hasChosen) {
    std::vector<Token> hands;
    const bool canTrain = game.heroes.isMyHero(hero_) && game.heroes.isCanGrade(hero_);
    if (!canTrain) {
        say("helpHeroRoomSelectHero");
        // If no hero has points, the helper only speaks and no hand appears.
        const std::string hero = heroWithPoints(game);
        if (!hero.empty())
            hands.push_back(teacher_.getFinger([=, this] { return heroes_->show(hero); }));
    } else if (hasChosen && isCanGradeMagic(game, hero_, skills_->chosen())) {
        say("helpHeroRoomTapGrade");
        hands.push_back(teacher_.getFinger(liveRectOf(find("train"))));
    } else {
        // Each skill that can be raised gets a hand of its own: if two of the hero's skills
        // qualify, two hands appear.
        say("helpHeroRoomSelectSkill");
        for (const std::string& skill : game.heroDefinitions.getHeroDataFile(hero_).heroCasts)
            if (isCanGradeMagic(game, hero_, skill))
                hands.push_back(teacher_.getFinger(topEdgeOf(find(skill))));
    }
    return hands;
}

void HeroRoom::onClose() {
    game.analytics.send(DataSender::HERO_ROOM_CLOSE);
    // The alert may still be on the map, because the player may have come here from another window.
    if (heroWithPoints(game).empty()) game.observer.dispatchEvent(REMOVE_MAP_ALLERT, HERO_ROOM);
}

}  // namespace ravel
