/*
 * Runs a duel between two giants, the player's and a beast, on a stage of clouds that replaces the
 * battle on the screen for a while. The constructor builds everything hidden from a data file, and
 * play() then slides the battle away, alternates turns until one giant is knocked out, and brings
 * the battle back. In each turn pickSide() stores the side the player taps, and playTurn()
 * compares it with a random side of the beast: equal sides mean a block, different ones a hit. The
 * index `turn_` selects the striker, the buttons and the event together, with 0 for the player's
 * strike and 1 for the beast's.
 */
#include "levels/sidebattles/FightGame.h"

#include "battle/commands/Impacts.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/sound/SoundManager.h"

namespace ravel::levels {
namespace {

constexpr Color SKY = Color::hex(0x7fc4ea);
constexpr Color RED = Color::hex(0xd8352a);

// A line of clouds is wider than any screen. A cloud that reaches the left end of its line comes
// back at the right end.
constexpr int CLOUDS_IN_A_LINE = 13;
constexpr float CLOUD_STEP = 200;
// The clouds of a line start between -400 and -400 + 12 * 200 = 2000.
constexpr float FIRST_CLOUD = -400;
constexpr int CLOUD_LINES = 5;
// The height at which clouds wait before the duel, whatever their place in the picture.
constexpr float ABOVE_SCREEN = -300;

constexpr float HEALTH_Y = 54;
constexpr float BUTTON_Y = GH - 150;
constexpr float HIDDEN_BUTTON_Y = GH + 100;
constexpr Vec2 WORDS{GW / 2, 200};

/// Ticks from the start of a blow until it hits.
constexpr int WIND_UP = 15;
// The lowest health that hurt() leaves. playTurn() tests for this value and not for zero, so the
// two must use the same constant.
constexpr double KNOCKED_OUT = 0.01;

/// Events that tell which button the player has tapped: HIT_EVENT when he strikes, BLOCK_EVENT when
/// the beast strikes.
constexpr std::array TAPPED{Event<int>{"HIT_EVENT"}, Event<int>{"BLOCK_EVENT"}};

/// Returns the layer that contains the battle: a direct child of `stage`, which contains everything
/// on the screen. The layer slides away during the duel.
Ref<Node> sceneOf(const GameEngine& battle) {
    // Climbs until the parent is the stage. If the stage were not among the ancestors, the topmost
    // node would be returned.
    const Node* scene = battle.subBackModel.get();
    while (scene->parent() && scene->parent() != &battle.game.stage) scene = scene->parent();
    return std::const_pointer_cast<Node>(scene->shared_from_this());
}

// Side 1 is "right" and any other side "left". The prefix selects the kind of clip: "b_" with side
// 2 gives "b_left".
std::string clipOf(const std::string& what, int side) {
    return what + (side == 1 ? "right" : "left");
}

}  // namespace

FightGame::FightGame(GameEngine& battle)
    : battle_(battle), scope_(battle.scope), model_(scope_.own(battle.game.stage.add<Group>())) {
    for (const char* sheet : {"clouds", "pictures"}) battle.game.pictures.preload(sheet);
    model_->isVisible = false;
    model_->setClock(battle.clock);
    // Added before the other children, so it lies beneath the buttons and catches the touches they
    // don't take. Otherwise these would reach the battle.
    model_->add<TouchArea>()->swallowTouches();
    // Handles the back key here, because the battle's own screen gets no keys while it is hidden.
    model_->onBack([this] { battle_.showPauseMenu(); });
    // The order of these four groups is the drawing order: far clouds, giants, near clouds, and on
    // top the buttons, health bars and texts.
    back_ = model_->add<Group>();
    giants_ = model_->add<Group>();
    front_ = model_->add<Group>();
    top_ = model_->add<Group>();
    for (int line = 0; line < CLOUD_LINES; ++line) {
        // The middle of each of five equal bands: 0.1, 0.3, 0.5, 0.7 and 0.9 of the way from 100
        // down to GH.
        const float share = (static_cast<float>(line) + 0.5F) / CLOUD_LINES;
        addClouds(*back_, std::lerp(100, GH, share));
    }
    addClouds(*front_, GH - 50);

    const Record duel = Record::load(battle.game.folders.data + "/quests/giantDuel.json");
    const std::vector<Record> fighters = duel["fighters"].items();
    const std::vector<Record> turns = duel["buttons"].items();
    duel.expectNoMoreKeys();
    // Both lists in the file follow the order of `units_`: the player's giant first, then the
    // beast. A list that is too short makes at() throw.
    for (std::size_t turn = 0; turn < units_.size(); ++turn) {
        units_.at(turn) = makeFighter(fighters.at(turn), turn == 0 ? 1 : -1);
        for (const Record& button : turns.at(turn).items()) addButton(turn, button);
    }
}

void FightGame::addButton(std::size_t turn, const Record& record) {
    Game& game = battle_.game;
    // Sides are numbered from 1 in the order of the records, so the first button of a turn means
    // "right" in clipOf(). Reordering the records changes what a tap does.
    const int side = static_cast<int>(buttons_.at(turn).size()) + 1;
    const Vec2 place{record.get<float>("x"), BUTTON_Y};
    const auto view = top_->addAt<Group>({place.x, HIDDEN_BUTTON_Y});
    view->onTap([this, turn, side] { battle_.game.observer.dispatchEvent(TAPPED.at(turn), side); });
    view->add<Image>(game.pictures.get("medal"), 0.9F);
    const auto image = record.get<std::string>("image");
    view->addAt<Image>({0, -10}, game.pictures.get(image));
    // The label depends on the picture's name: one that contains "Up" is called high, any other
    // low.
    const bool isHigh = image.find("Up") != std::string::npos;
    view->addAt<Text>({0, 46}, game.texts.getText(isHigh ? "duel_high" : "duel_low"),
                      game.texts.light(30, Face::Title).fitted(150));
    record.expectNoMoreKeys();
    view->name = (turn == 0 ? "strike " : "block ") + std::to_string(side);
    view->isVisible = false;
    view->alpha = 0;
    buttons_.at(turn).push_back({view, place});
}

void FightGame::addClouds(Group& layer, float y) {
    // Lifts the line by its own depth, so that its clouds wait at -300. For y = 500 the line is at
    // -800, and its clouds at -800 + 500 = -300. enter() only has to move the line to 0 to put
    // them in place.
    const auto line = layer.addAt<Group>({0, ABOVE_SCREEN - y});
    for (int i = 0; i < CLOUDS_IN_A_LINE; ++i) {
        const std::string picture =
            "map/cloud-" + std::to_string(battle_.visualRandom.integer(1, 3));
        const Vec2 place{FIRST_CLOUD + CLOUD_STEP * static_cast<float>(i), y};
        const auto cloud = line->addAt<Image>(place, battle_.game.pictures.get(picture), 2);
        const auto grey = static_cast<float>(battle_.visualRandom.integer(80, 100)) / 100;
        cloud->tint = {grey, grey, grey, 1};
    }
}

FightGame::Fighter FightGame::makeFighter(const Record& record, int facing) {
    Fighter fighter;
    fighter.home = {record.get<float>("x"), record.get<float>("y")};
    fighter.xPos = record.get<float>("xPos");
    fighter.damageTaken = record.get<double>("damage");
    // Starts at 2 * GH, below the screen, at a separate x. enter() brings the giant from there to
    // `home`.
    fighter.model = giants_->addAt<Group>({fighter.xPos, 2 * GH});
    const auto skin = record.get<std::string>("model");
    battle_.effects.preload(skin);
    fighter.figure = battle_.effects.createAnim(*fighter.model, skin, {});
    fighter.model->add<Image>(battle_.game.pictures.get("map/cloud-1"));
    addHealth(fighter, record.get<std::string>("image"), facing);
    record.expectNoMoreKeys();
    return fighter;
}

void FightGame::addHealth(Fighter& fighter, const std::string& image, int facing) {
    const auto face = std::make_shared<Image>(battle_.game.pictures.get(image));
    const Color own = facing > 0 ? Color::hex(0xf2b632) : Color::hex(0x43b06a);
    fighter.healthBar = top_->addAt<HealthBar>({fighter.home.x, -HEALTH_Y}, battle_.game, scope_,
                                               face, own, facing);
}

void FightGame::moveClouds() {
    for (const Ref<Group>& layer : {back_, front_}) {
        for (const Ref<Node>& line : layer->children()) {
            // The cast relies on these two layers holding nothing but the groups that addClouds()
            // creates.
            for (const Ref<Node>& cloud : static_cast<const Group&>(*line).children()) {
                // Lower clouds move faster, which makes them look nearer: at y = 500 a cloud moves
                // 20 per call, at y = 100 only 4. This y is relative to the line, so the speed
                // stays the same while the line slides in or out.
                cloud->x -= 0.04F * cloud->y;
                // Adds the full length of the line, 13 * 200 = 2600, instead of setting a fixed
                // place, so the gaps between clouds are kept. A cloud at -410 goes to 2190.
                if (cloud->x < FIRST_CLOUD) cloud->x += CLOUD_STEP * CLOUDS_IN_A_LINE;
            }
        }
    }
}

// ---- the show

Task FightGame::play() {
    SoundManager& sounds = battle_.game.sounds;
    const Ref<Node> scene = sceneOf(battle_);
    // Must be read before the scene starts to slide, because both the normal return and the
    // clean-up use it.
    const float sceneY = scene->y;
    // `scene` contains all screens, so it must come back even if the player leaves during the duel.
    scope_.onEnd([scene, sceneY] {
        scene->y = sceneY;
        scene->isVisible = true;
    });
    const auto sky =
        scope_.own(battle_.game.stage.addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, SKY));
    sky->toBack();
    sounds.stopMusic();
    sounds.playSound("battle_screen");
    model_->isVisible = true;
    model_->toFront();
    scope_.every(ticks(2), [this] { moveClouds(); });
    // Not awaited, so the battle slides down while enter() brings in the clouds, both in 4000 ms.
    scope_.tween(scene, ms(4000), {.y = sceneY + GH}).then([scene] { scene->isVisible = false; });
    co_await enter();
    sounds.playSound("battle_fight!");
    sounds.playMusic("battle_music_loop.mp3");
    co_await announce(battle_.game.texts.getText("islend_boss_fight"));
    // Only knockOut() sets `isOver_`, so the loop ends after the turn with the decisive blow.
    while (!isOver_) {
        co_await pickSide();
        co_await playTurn();
        turn_ = 1 - turn_;
    }
    sounds.playSound("battle_KO");
    sounds.stopMusic();
    co_await announce("K.O.");
    co_await ms(4000);
    co_await leave();
    // The scene was hidden after it slid away, so it must be shown again before it slides back.
    scene->isVisible = true;
    co_await scope_.tween(scene, ms(3900), {.y = sceneY});
    model_->removeSelf();
    sky->removeSelf();
}

Task FightGame::enter() {
    for (const Ref<Group>& layer : {back_, front_}) {
        for (const Ref<Node>& line : layer->children()) scope_.tween(line, ms(4000), {.y = 0});
    }
    co_await ms(4000);
    battle_.playSound("battle_appear");
    for (const Fighter& unit : units_) {
        scope_.tween(unit.model, ms(2000), {.x = unit.home.x, .y = unit.home.y});
        scope_.tween(unit.healthBar, ms(700), {.y = HEALTH_Y});
    }
    co_await ms(2000);
}

Task FightGame::leave() {
    for (const Fighter& unit : units_) {
        scope_.tween(unit.model, ms(2000), {.y = GH * 1.5F, .alpha = 0});
        scope_.tween(unit.healthBar, ms(700), {.y = -HEALTH_Y});
    }
    co_await ms(2000);
    // Not awaited, so that play() can slide the battle back at the same time. One target serves
    // all lines: it is GH + 300 above their normal place, enough even for the lowest clouds.
    for (const Ref<Group>& layer : {back_, front_}) {
        for (const Ref<Node>& line : layer->children())
            scope_.tween(line, ms(4000), {.y = ABOVE_SCREEN - GH});
    }
}

/// Shows a large text. The task ends as soon as it can be read.
Task FightGame::announce(std::string words) {
    const auto text =
        top_->addAt<Text>(WORDS, std::move(words),
                          battle_.game.texts.light(90, Face::Title).colored(RED).fitted(900));
    co_await scope_.tweenFrom(text, ticks(10), {.scale = 0.5F, .alpha = 0});
    // Runs on after the task has ended: the text stays for 30 ticks, then grows and fades for 15
    // and removes itself.
    scope_.tween(text, ticks(15), {.scale = 1.5F, .alpha = 0}, {.delay = 30}).then([text] {
        text->removeSelf();
    });
}

// ---- a turn

Task FightGame::pickSide() {
    const std::vector<Button>& buttons = buttons_.at(turn_);
    // Holds the motions of the buttons while the player chooses. The pulsing never ends by itself.
    Scope turn(scope_);
    int delay = 250;
    for (const auto& [view, place] : buttons) {
        view->isVisible = true;
        // The buttons appear one after another, at 250 ms and 500 ms for the first two. Each
        // begins to pulse when its own 500 ms of appearing are over.
        turn.tween(view, ms(500), {.y = place.y, .alpha = 1}, {.delay = delay});
        turn.tween(view, ms(250), {.scale = 0.8F},
                   {.delay = delay + 500, .runs = Motion::FOR_EVER, .isPingPong = true});
        delay += 250;
    }
    co_await battle_.game.observer.heard(TAPPED.at(turn_), [this](int side) {
        playerSide_ = side;
        return true;
    });
    // Stops the pulsing before the buttons leave, or it would compete with the tween that sets
    // their scale back to 1. The leaving tweens belong to `scope_`, as this scope is finished.
    turn.end();
    for (const auto& [view, place] : buttons) {
        scope_.tween(view, ms(500), {.y = HIDDEN_BUTTON_Y, .scale = 1, .alpha = 0}).then([view] {
            view->isVisible = false;
        });
    }
}

Task FightGame::playTurn() {
    Fighter& striker = units_.at(turn_);
    Fighter& victim = units_.at(1 - turn_);
    const bool isPlayersTurn = turn_ == 0;
    // Drawn only after the player has tapped. It is the side the beast guards in the player's turn
    // and the side it strikes in its own.
    const int beastSide = battle_.random.integer(1, 2);
    const bool isBlocked = beastSide == playerSide_;
    // If the player strikes on side 1 and the beast guards side 2, the striker plays "right" and
    // the victim "b_left_hit". With both on side 1, the victim plays "b_right".
    striker.figure->setSequence(clipOf("", isPlayersTurn ? playerSide_ : beastSide));
    const std::string blockClip = clipOf("b_", isPlayersTurn ? beastSide : playerSide_);
    victim.figure->setSequence(isBlocked ? blockClip : blockClip + "_hit");
    const char* hitSound = isPlayersTurn ? "battle_gethit_cthulhu" : "battle_gethit_robot";
    battle_.playSound(isBlocked ? "battle_block" : hitSound);

    striker.model->toFront();
    const float lunge = isPlayersTurn ? 100 : -100;
    scope_.tween(striker.model, ticks(WIND_UP), {.x = striker.home.x + lunge});
    // Waits for the lunge to finish, since both tweens move x. The whole blow takes 15 + 35 = 50
    // ticks.
    scope_.tween(striker.model, ticks(35), {.x = striker.home.x}, {.delay = WIND_UP});
    co_await ticks(WIND_UP);
    shaker(battle_, {.dy = 20, .parent = model_});
    if (isBlocked) {
        co_await ticks(35);
    } else {
        co_await hurt(victim);
        // Returns without the reset below, as knockOut() has already given both giants their last
        // clips.
        if (victim.healthLeft <= KNOCKED_OUT) co_return co_await knockOut(victim, striker);
    }
    for (const Fighter& unit : units_) unit.figure->setSequence("stay");
}

Task FightGame::hurt(Fighter& victim) {
    if (isPlayers(victim)) {
        const auto flash = top_->addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, RED);
        flash->alpha = 0;
        // The flash is at half strength after 100 ms, holds until 400 and is gone at 900. Neither
        // tween is awaited, so it doesn't lengthen the turn.
        scope_.tween(flash, ms(100), {.alpha = 0.5F});
        scope_.tween(flash, ms(500), {.alpha = 0}, {.delay = 400}).then([flash] {
            flash->removeSelf();
        });
    } else {
        for (int splash = 0; splash < 5; ++splash) {
            Random& visualRandom = battle_.visualRandom;
            const Vec2 place = victim.home + Vec2{-30 + visualRandom.offset(-20, 20),
                                                  -280 + visualRandom.offset(-20, 20)};
            battle_.effects.tCreateBitmapEffect(
                scope_, *top_, "blood/r" + std::to_string(visualRandom.integer(1, 7)), place,
                {.delay = visualRandom.integer(1, 5)},
                {.scale = 4, .rotation = visualRandom.offset(-30, 30), .facing = -1});
        }
    }
    // The loss depends on the victim's own record, not on the striker. With 0.2 left and a
    // `damageTaken` of 0.3, the result is 0.01 and not -0.1, which playTurn() takes as a knockout.
    victim.healthLeft = std::max(victim.healthLeft - victim.damageTaken, KNOCKED_OUT);
    victim.healthBar->show(victim.healthLeft);
    co_await ticks(34);
}

Task FightGame::knockOut(Fighter& loser, Fighter& winner) {
    isOver_ = true;
    isWin_ = isPlayers(winner);
    battle_.playSound(isWin_ ? "battle_death_cthulhu" : "battle_death_robot");
    winner.figure->setSequence("stay");
    loser.figure->playOnce("death");
    // The loser is hidden only after its death clip has ended, or the fall would not be seen.
    co_await clipEnd(loser.figure);
    loser.figure->isVisible = false;
    co_await ticks(30);
}

}  // namespace ravel::levels
