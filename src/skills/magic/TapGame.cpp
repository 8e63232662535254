// The magic card that turns the battle into a game in which the player taps the enemies.
#include "battle/FieldTouches.h"
#include "battle/commands/AddBlood.h"
#include "battle/commands/GoreThrows.h"
#include "battle/commands/Impacts.h"
#include "battle/commands/UnitQueries.h"
#include "battle/hud/HeroRow.h"
#include "battle/hud/TimeController.h"
#include "battle/units/GameUnit.h"
#include "engine/Text.h"
#include "services/Localization.h"
#include "services/Utils.h"
#include "skills/Families.h"
#include "ui/AnimTextField.h"
#include "ui/Edges.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr Vec2 PLATE{190, 116};
constexpr Vec2 BANNER{520, 120};
constexpr float DROP = 400;
constexpr int HINT_COUNT = 10;

/// The time, the score and the banner that this game shows at the top of the screen. They are
/// removed when the task that owns this object ends.
class Board {
public:
    Board(GameEngine& battle, int time) : scope(battle.scope), battle_(battle) {
        Game& game = battle.game;
        catcher = add();
        catcher->add<TouchArea>();
        time_ = addPlate(Edge::Right, "time");
        score_ = addPlate(Edge::Left, "score");
        const TextStyle style = game.texts.light(46, Face::Counter).fitted(PLATE.x - 30);
        clock = time_->addAt<Text>({0, 18}, getITime(time), style);
        score = score_->addAt<NumberText>({0, 18}, 0, style);
        banner_ = add();
        banner_->setPosition({GW / 2, 190 - DROP});
        banner_->add<Panel>(game.pictures.get("ribbon"), Vec2{BANNER.x, 0});
        words_ = banner_->addAt<Text>({0, -8}, "", game.texts.light(44).fitted(BANNER.x - 160));
    }

    /// Lets the banner drop in after `delay`. The banner begins to leave one second after this
    /// call, whatever the delay.
    Task announce(std::string key, int delay) {
        words_->setText(battle_.game.texts.getText(key));
        co_await scope.tween(banner_, ms(500), {.y = 190}, {.ease = Ease::outBack, .delay = delay});
        co_await scope.tween(banner_, ms(500), {.y = 190 - DROP},
                             {.ease = Ease::inBack, .delay = 500 - delay});
    }
    /// Removes the banner, the time and the score. The battle's own buttons are visible again by
    /// now, so the time and the score slide below them and the portraits, and then disappear behind
    /// them.
    Task leave() {
        banner_->removeSelf();
        const float portraits = HeroRow::on(battle_.game.screen).area().bottom;
        const float buttons = battle_.timeController().getButtonsArea().bottom;
        scope.start(makeRoom(time_, buttons));
        co_await scope.start(makeRoom(score_, portraits));
    }

    Scope scope;
    Ref<Group> catcher;
    Ref<Text> clock;
    Ref<NumberText> score;

private:
    Task makeRoom(Ref<Group> plate, float top) {
        plate->toBack();
        const float y = top + 12 + PLATE.y / 2;
        co_await scope.tween(plate, ms(200), {.y = y}, {.ease = Ease::outQuad});
        co_await scope.tween(plate, ms(1000), {.y = y - DROP},
                             {.ease = Ease::inBack, .delay = 800});
    }
    Ref<Group> add() { return scope.own(battle_.mcMenuContainer->add<Group>()); }

    Ref<Group> addPlate(Edge edge, std::string_view title) {
        Game& game = battle_.game;
        const ScreenGeometry& screen = game.screen;
        const Ref<Group> plate = add();
        plate->name = title;
        plate->setPosition({edge == Edge::Left ? screen.left() + 120 : screen.right() - 120, 66});
        keepAtEdge(game, *plate, edge);
        ravel::addPlate(*plate, Rect::around({}, PLATE), 20);
        plate->addAt<Text>({0, -32}, game.texts.getText(title),
                           game.texts.light(26).fitted(PLATE.x - 30));
        scope.tweenFrom(plate, ms(500), {.y = plate->y - DROP}, {.ease = Ease::outBack});
        return plate;
    }

    GameEngine& battle_;
    Ref<Group> time_, score_, banner_;
    Ref<Text> words_;
};

Task showHint(GameEngine& battle, const GameUnit& man, int delay) {
    co_await ticks(delay);
    if (man.isDead) co_return;
    Game& game = battle.game;
    const Ref<Group> hint =
        battle.scope.own(battle.mcEffectsContainer->addAt<Group>(man.position() - Vec2{0, 30}));
    const auto word = hint->add<Text>(game.texts.getText("tap"), game.texts.light(26));
    addPlate(*hint, Rect::around({}, word->bounds().size() + Vec2{30, 16}), 20);
    Scope& scope = battle.scope;
    co_await scope.tweenFrom(hint, ms(100), {.alpha = 0.2F});
    co_await scope.tween(hint, ms(300), {.scale = 0.8F});
    co_await scope.tween(hint, ms(200), {.scale = 1, .alpha = 0.1F});
    hint->removeSelf();
}

void showHints(GameEngine& battle) {
    const std::vector<GameUnit*> enemies =
        findUnits(battle, {.order = UnitOrder::Shuffled, .count = HINT_COUNT});
    int delay = 0;
    for (const GameUnit* man : enemies) {
        delay += 20;
        battle.scope.start(showHint(battle, *man, delay));
    }
}

void hit(GameEngine& battle, Vec2 point, const Record& numbers, Board& board) {
    battle.effects.createEffect(*battle.mcBackContainer, "effPill", point,
                                {.scale = 2, .facing = battle.visualRandom.sign()});
    battle.effects.createEffect(*battle.mcUnitsContainer, "effPSmoke", point + Vec2{0, 2});
    const UnitQuery around{.centre = point, .radius = numbers.get<float>("radius"), .count = 10};
    const CastData stun{.time = numbers.get<int>("stun")};
    const auto damage = numbers.get<double>("damage");
    bigBumCommand(battle, around, [&](GameUnit& unit) {
        unit.addCast("Stun", stun);
        unit.haveDemage({.damage = damage});
        const AddBlood blood(unit);
        if (!unit.isDead) {
            blood.newBot(unit.position());
            return;
        }
        animTextField(battle.scope, board.score, {.amount = unit.coinsCount});
        blood.add(unit.position());
        // Bosses aren't removed here, because they have death scenes of their own.
        if (!battle.game.roster.isSpecial(unit.data.type)) unit.deleteIt();
    });
}

Task play(GameEngine& battle, Record numbers) {
    const int time = numbers.get<int>("time");
    battle.touches().clearField();
    Board board(battle, time);
    Token hidden = battle.timeController().hide();
    // During a pause, the board lets touches through, because the scene that has paused the battle
    // waits for a tap.
    board.catcher->onTouch([&battle](const Touch&) { return !battle.isPause(); });
    battle.touches().zoom.glideTo(battle.scope, SCREEN_CENTRE, 0, ticks(30));
    co_await board.announce("tap_game_name", 200);
    co_await board.announce("tap_game_ready", 0);

    showHints(battle);
    board.scope.start(board.announce("tap_game_go", 0));
    const Handle taps = board.catcher->onTouch([&battle, &board, numbers](const Touch& touch) {
        if (touch.isBegan() && !battle.isPause())
            hit(battle, battle.touches().getScalePoint(touch.point), numbers, board);
        return false;
    });
    for (int left = time - 1; left >= 0; --left) {
        co_await ticks(0);
        board.clock->setText(getITime(left));
    }
    taps.cancel();
    flashScreen(battle, {.alpha = 0.8F, .fadeIn = 200, .fadeOut = 400});
    hidden.reset();
    const Handle leaving = board.scope.start(board.leave());
    // Blocks touches a little longer, because the player may still be tapping. Otherwise he would
    // cast a card or call the next wave.
    co_await ms(700);
    board.catcher->removeSelf();
    battle.game.stage.uncover();
    co_await leaving;
}

void tapOrcGame(GameEngine& battle, const Record& numbers, Vec2) {
    battle.scope.start(play(battle, numbers));
}

}  // namespace

void skills::addTapGame(BattleKinds& kinds) { kinds.magic.add("TapOrcGame", tapOrcGame); }

}  // namespace ravel
