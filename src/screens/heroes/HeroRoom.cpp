#include "screens/heroes/HeroRoom.h"

#include "engine/Shape.h"
#include "model/heroes/HeroDataManager.h"
#include "model/heroes/HeroTraining.h"
#include "model/levels/Loadout.h"
#include "model/map/LevelsManager.h"
#include "model/units/Roster.h"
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

/// Also the name of the map's button, which its alert marks.
constexpr const char* HERO_ROOM = "HERO_ROOM";
constexpr const char* OPEN_ROOM = "hero room";
constexpr const char* HELP_HERO_ROOM_FIRST = "HELP_HERO_ROOM_FIRST";

constexpr float STRIP_Y = 70;
constexpr float STRIP_STEP = 120;
constexpr float STRIP_LEFT = 80;
constexpr float STRIP_RIGHT = 230;

/// The middle of the left column; what stands in it counts from the top of the screen.
constexpr Vec2 COLUMN{222 - GW / 2, -GH / 2};
constexpr Vec2 PORTRAIT{0, 351};
constexpr Vec2 LEVEL{96, 246};
constexpr float STATS_Y = 508;
constexpr float STARS_Y = 557;
constexpr float BUTTON_Y = 626;
/// Of the helper: they hide the hero, but neither skills nor buttons.
constexpr Vec2 WORDS{232, 420};
constexpr Vec2 SKILLS{708 - GW / 2, 450 - GH / 2};

/// Any tap closes it.
class ComingHero final : public Scoped<> {
public:
    explicit ComingHero(Game& game) : Scoped(game.screenScope) {
        const auto scene = addAt<Group>(SCREEN_CENTRE);
        scene->add<Shape>(Vec2{4 * GW, GH}, BLACK.withAlpha(0.7F));
        scene->add<Image>(game.pictures.get("mapMenu/heroRoom/ComingHero"));
        scene
            ->addAt<Text>({0, 180}, game.texts.getText("coming_soon"),
                          game.texts.light(44, Face::Title).fitted(600))
            ->rotation = -12;
        scope.tweenFrom(scene, ms(500), {.alpha = 0});
        onTouch([this](const Touch& touch) {
            if (touch.isEnded()) removeSelf();
            return true;
        });
        game.stage.onBack(scope, [this] { removeSelf(); });
    }
};

/// The first of the player's who can learn something now; empty if nobody can.
std::string heroWithPoints(const Game& game) {
    const std::vector<std::string> names = game.heroes.getHeroNames();
    const auto found = std::ranges::find_if(
        names, [&](const std::string& name) { return game.heroes.isCanGrade(name); });
    return found == names.end() ? "" : *found;
}

void remindOnMap(Game& game);

void enterFromMap(Game& game) {
    game.observer.dispatchEvent(REMOVE_MAP_ALLERT, HERO_ROOM);
    HeroRoom::open(game, heroWithPoints(game)).closed.connect(game.screenScope, [&game] {
        remindOnMap(game);
    });
}

void remindOnMap(Game& game) {
    if (heroWithPoints(game).empty()) return;
    game.observer.dispatchEvent(ADD_MAP_ALLERT, {.name = HERO_ROOM,
                                                 .back = [&game] { enterFromMap(game); },
                                                 .image = HERO_ROOM,
                                                 .text = game.texts.getText("alertHeroRoom")});
}

}  // namespace

// ---- the ways in

HeroRoom& HeroRoom::open(Game& game, const std::string& hero) {
    const std::string& shown = hero.empty() ? game.heroDefinitions.HERO_NAMES.front() : hero;
    game.analytics.send(DataSender::HERO_ROOM_OPEN, {{"hero", shown}});
    const auto room = std::dynamic_pointer_cast<HeroRoom>(game.stage.find(OPEN_ROOM));
    if (!room || room->isClosing()) return *game.stage.add<HeroRoom>(game, shown);
    game.sounds.playSound("ui_window_on");
    room->select(shown);
    room->toFront();
    return *room;
}

void HeroRoom::offerOnMap(Game& game) {
    game.observer.addEventListener(game.scope, MAP_SHOWED, [&game] {
        if (!game.levels.holds("heroRoom")) return;
        game.observer.dispatchEvent(ADD_MAP_BUTTON,
                                    {.name = HERO_ROOM, .back = [&game] { enterFromMap(game); }});
        remindOnMap(game);
    });
}

HeroRoom::HeroRoom(Game& game, const std::string& hero)
    : Room(game, "hall"),
      helps_(game, scope, add<Group>()),
      teacher_(game, scope, *this),
      isTeaching_(!game.data.isHelpShown(HELP_HERO_ROOM_FIRST) && game.data.isShowHelp &&
                  game.heroes.isMyHero(hero) && game.heroes.isCanGrade(hero)) {
    name = OPEN_ROOM;
    addStrip();
    select(hero);
    if (isTeaching_) scope.start(teachTraining());
}

// ---- the heroes

void HeroRoom::addStrip() {
    const auto top = std::make_shared<Group>();
    top->y = -GH / 2;
    body->insert(top, 1);  // over the wall and under the way out
    const Picture& board = game.pictures.get("rail");
    const auto rail = top->addAt<Panel>({0, board.frame.height() / 2}, board, Vec2{});
    strip_ = top->addAt<Scroller>({(STRIP_LEFT - STRIP_RIGHT) / 2, STRIP_Y}, game, Vec2{}, Axis::X);
    followScreen(game, *top, [this, rail = rail.get()] {
        const ScreenGeometry& screen = game.screen;
        rail->size.x = screen.GWS;
        strip_->setSize({screen.GWS - 2 * screen.SAFE_X - STRIP_LEFT - STRIP_RIGHT, 140});
    });
    const auto corner =
        top->addAt<Group>({game.screen.right() - game.screen.SAFE_X - GW / 2, game.screen.SAFE_Y});
    keepAtEdge(game, *corner, Edge::Right);
    corner->addAt<GemCounter>(Counter::GEMS_PLACE, game, [this] {
        if (!isTeaching_) openGemShop(game);
    });

    mark_ = strip_->content->add<Panel>(game.pictures.get("mapMenu/heroRoom/SelectIcon"),
                                        Vec2{118, 128});
    Vec2 place{STRIP_STEP / 2, STRIP_Y};
    const auto add = [&](const std::string& hero, Callback onTap) {
        const auto icon = strip_->content->addAt<Image>(
            place, game.pictures.get("mapMenu/heroRoom/heroBacks/" + hero));
        icon->name = hero;
        icon->toBack();
        icon->onTap([this, onTap = std::move(onTap)] {
            game.sounds.playSound("ui_tap");
            onTap();
        });
        place.x += STRIP_STEP;
    };
    for (const std::string& hero : game.heroDefinitions.HERO_NAMES)
        add(hero, [this, hero] { select(hero); });
    add("NewHero", [this] { game.stage.add<ComingHero>(game); });
    strip_->setLength(place.x - STRIP_STEP / 2);
}

void HeroRoom::select(const std::string& hero) {
    hero_ = hero;
    game.heroes.refreshOffer(hero);
    for (const std::string& name : game.heroDefinitions.HERO_NAMES)
        strip_->content->find(name)->saturation = game.heroes.isMyHero(name) ? 1 : 0;
    const Ref<Node> icon = strip_->content->find(hero);
    mark_->setPosition(icon->position());
    strip_->glideTo(icon->x);

    if (skills_) skills_->removeSelf();
    skills_ = body->addAt<SkillsPanel>(SKILLS, game, hero);
    skills_->selected.connect(scope, [this] { selected_.emit(); });
    skills_->trained.connect(scope, [this] { trained_.emit(); });
    showHero();
    const auto flash = about_->addAt<Shape>(PORTRAIT, Vec2{200, 250}, WHITE.withAlpha(0.5F));
    scope.tween(flash, ms(500), {.alpha = 0}).then([flash] { flash->removeSelf(); });
    selected_.emit();
}

void HeroRoom::showHero() {
    helps_.clearIt();
    if (about_) about_->removeSelf();
    about_ = body->addAt<Group>(COLUMN);
    showPortrait();
    showStrength();
    addActions();
}

void HeroRoom::showPortrait() {
    const Picture& scene = game.pictures.file("scenes/" + hero_ + ".jpg");
    about_->addAt<Image>(PORTRAIT, scene);
    about_->addAt<Panel>(PORTRAIT, game.pictures.get("frame"), scene.frame.size() + Vec2{10, 10});
    about_->addAt<Panel>({0, 196}, game.pictures.get("ribbon"), Vec2{380, 0});
    about_->addAt<Text>({0, 191}, game.texts.getText(hero_),
                        game.texts.light(34, Face::Title).fitted(250));
    const auto level = about_->addAt<Group>(LEVEL);
    level->name = "level";
    level->add<Image>(game.pictures.get("badge"), 1.3F);
    level->add<Text>(std::to_string(game.heroes.getHeroLevel(hero_)),
                     game.texts.light(24, Face::Counter));
    level->onTouch([this, level = level.get()](const Touch& touch) {
        if (touch.isBegan()) {
            helps_.clearIt();
            helps_.showHelp(*level, game.texts.getText("level"));
            game.stage.setFocus(touch.id, level->shared_from_this());
        } else if (touch.isOver()) {
            helps_.hideHelp();
        }
        return true;
    });
}

void HeroRoom::showStrength() {
    const UnitDefinition& unit =
        game.roster.getData(game.heroDefinitions.getHeroDataFile(hero_).skin);
    const Stats gains = getHeroInfoCardData(getHeroSetup(game, hero_));
    const std::vector<ShownValue> values{{"maxHp", unit.maxHp + gains[Stat::maxHp]},
                                         {"damage", unit.damage + gains[Stat::damage]},
                                         {"hpRegen", unit.hpRegen + gains[Stat::hpRegen]}};
    about_->addAt<StatRow>({0, STATS_Y}, game, values)->explain(helps_);
    if (!canRaiseLevel(game, hero_)) return;
    const HeroRecord hero = game.heroes.getHeroData(hero_);
    about_->addAt<Panel>({0, STARS_Y}, game.pictures.get("dark"), Vec2{300, 46});
    about_->addAt<Image>({-118, STARS_Y}, game.pictures.get("star"), 0.5F);
    about_->addAt<Text>({0, STARS_Y},
                        std::to_string(hero.exp) + "/" +
                            std::to_string(game.heroDefinitions.starsForLevel(hero.level + 1)),
                        game.texts.light(21, Face::Counter));
}

void HeroRoom::addActions() {
    Localization& texts = game.texts;
    if (canRaiseLevel(game, hero_)) {
        addAction({"btn-gold", "level-up", texts.getText("b_levelUp"), 300},
                  getGemsByHeroLevel(game, hero_), [this] { raiseLevel(); });
    } else if (const std::optional<int> gems = getGemsByHero(game, hero_)) {
        addAction({.text = texts.getText("b_getItNow"), .width = 300}, *gems, [this] { hire(); });
    }
}

void HeroRoom::addAction(const Caption& caption, int gems, Callback onTap) {
    const auto button = about_->addAt<BtnNew>({0, BUTTON_Y}, game, caption, std::move(onTap));
    button->name = "for gems";
    button->addCost("gem", gems);
    button->lock(isTeaching_);
}

void HeroRoom::hire() {
    const Price price{.gems = getGemsByHero(game, hero_).value_or(0),
                      .itemType = std::string(DataSender::type_hero),
                      .itemId = "buy_hero"};
    pay(game, whileOpen, price, [this, hero = hero_] {
        hireHero(game, hero);
        game.sounds.playVoice(game.heroDefinitions.getHeroDataFile(hero).skin);
        select(hero);
        game.effects.createEffect(*about_, "towers/TowerCreateEffect", PORTRAIT);
    });
}

void HeroRoom::raiseLevel() {
    game.analytics.send(DataSender::HERO_LEVEL_BUY_CLICK, {{"hero", hero_}});
    const Price price{.gems = getGemsByHeroLevel(game, hero_),
                      .itemType = std::string(DataSender::type_hero),
                      .itemId = "level_up"};
    pay(game, whileOpen, price, [this, hero = hero_] {
        ravel::raiseLevel(game, hero);
        game.sounds.playSound("ui_win_exp");
        select(hero);
        game.effects.createEffect(*about_, "towers/TowerCreateEffect", LEVEL);
    });
}

// ---- the first visit

void HeroRoom::say(const char* textKey) { teacher_.showText(game.texts.getText(textKey), WORDS); }

Task HeroRoom::teachTraining() {
    teacher_.showKnight();
    say("helpHeroRoomHello");
    co_await teacher_.addClickBack();
    bool hasChosen = false;
    for (bool isTrained = false; !isTrained; hasChosen = true) {
        const std::vector<Token> hands = pointOut(hasChosen);
        isTrained = co_await firstOf(emitted(selected_), emitted(trained_)) == 1;
    }
    game.data.setHelpShown(HELP_HERO_ROOM_FIRST);
    isTeaching_ = false;
    showHero();
    say("helpHeroRoomGood");
    co_await ms(3000);
    teacher_.hideKnight();
}

std::vector<Token> HeroRoom::pointOut(bool hasChosen) {
    const auto pointAt = [this](const std::string& name) {
        return teacher_.getFinger(spotOf(find(name)));
    };
    std::vector<Token> hands;
    if (!game.heroes.isMyHero(hero_) || !game.heroes.isCanGrade(hero_)) {
        say("helpHeroRoomSelectHero");
        if (const std::string hero = heroWithPoints(game); !hero.empty())
            hands.push_back(pointAt(hero));
    } else if (hasChosen && isCanGradeMagic(game, hero_, skills_->chosen())) {
        say("helpHeroRoomTapGrade");
        // At its end, so that the hand leaves the word free.
        hands.push_back(teacher_.getFinger([button = find("train")] {
            const Rect box = button->contentBounds();
            return Rect::around({box.right - 20, box.centre().y}, {});
        }));
    } else {
        say("helpHeroRoomSelectSkill");
        for (const std::string& skill : game.heroDefinitions.getHeroDataFile(hero_).heroCasts) {
            if (isCanGradeMagic(game, hero_, skill)) hands.push_back(pointAt(skill));
        }
    }
    return hands;
}

void HeroRoom::onClose() { game.analytics.send(DataSender::HERO_ROOM_CLOSE); }

}  // namespace ravel
