/*
 * Builds the scenes with a figure's clips, a walk, a fight, an effect, a field or a sound. A
 * factory in `acts` fills the view of a new act and hands the act to the caller, who moves it on
 * through `tick`. A plain act steps its own clock, which its constructor gives to the view. Walk
 * and Fight hold a paused battle instead and step that by hand. Whatever must end with the act,
 * such as a sound, is tied to its scope.
 */
#include "backstage/theatre/Acts.h"

#include "battle/units/GameUnit.h"
#include "engine/Shape.h"
#include "model/levels/BattleSetup.h"
#include "services/Localization.h"
#include "services/constants/BattleRules.h"
#include "services/constants/Clips.h"
#include "services/sound/SoundManager.h"

namespace ravel {
namespace {

// Unit types: the opponents in a fight, and the orc also carries the effects.
constexpr int KNIGHT = 100, ORC = 41;
constexpr float LARGE = 3;

/// Shows the number of the animation's present frame, since developers describe timings by frame.
void addFrameCount(Act& act, Vec2 place, const std::string& title, Animation& animation) {
    const auto label = act.view->addAt<Text>(place, title, act.game.texts.light(20));
    // The label has no numbers until the first step. The signal belongs to the animation, so the
    // reference is valid whenever this runs.
    animation.stepped.connect(act.scope, [label, title, &animation] {
        label->setText(title + "  " + std::to_string(animation.frame()) + " / " +
                       std::to_string(animation.numFrames()));
    });
}

/// Makes the node as large as `room` allows, but at most three times as large, and puts it on the
/// lower edge of `room`.
void enlargeToFit(Node& node, const Rect& room) {
    const Vec2 size = node.bounds().size();
    // In a room of 680 by 310, a node of 100 by 150 grows by min(3, 6.8, 2.07) = 2.07, and one of
    // 40 by 50 by 3. A side of 0 divides to infinity, so LARGE still limits the factor.
    const float factor = std::min({LARGE, room.width() / size.x, room.height() / size.y});
    node.setScale(node.yScale * factor);
    // Measured again, since scaling moves the edges relative to the node's own origin. The shift
    // then makes up the difference: if the box ends at 415 and the room at 400, the node rises by
    // 15.
    const Rect box = node.bounds();
    node.x += room.centre().x - box.centre().x;
    node.y += room.bottom - box.bottom;
}

BattleSetup straightRoad() {
    BattleSetup setup;
    setup.level = setup.node = "theatre";
    Road& road = setup.field.roads.emplace_back();
    // 59 points, 10 apart, from x 420 to 1000 at the height of BOARDS.
    for (int step = -24; step <= 34; ++step)
        road.push_back(BOARDS + Vec2{10 * static_cast<float>(step), 0});
    setup.balance = {.monstersTotal = 1'000'000, .enemys = {{{{ORC, 1}}}}};
    return setup;
}

/// An act with a battle. The battle stays paused and the act runs its ticks, so that the theatre
/// can choose the speed.
class BattleAct : public Act {
public:
    BattleAct(Game& game, Group& parent)
        : Act(game, parent), battle_(game, *view, straightRoad(), host_) {
        for (const auto& layer :
             {battle_.mcMenuContainer, battle_.mcTopMenuLevel, battle_.mcTowersContainer}) {
            layer->isVisible = false;
        }
        game.sounds.stopMusic();
    }

protected:
    // The order of these three members matters: the battle is built with the host, and the pause
    // with the battle. They are destroyed in reverse.
    BattleHost host_;
    GameEngine battle_;
    Token pause_ = battle_.pauseGame();
};

// Sends one unit back and forth between x 540 and 780, first to the right from the middle.
class Walk final : public BattleAct {
public:
    // `man_` is a plain reference, so it relies on the battle to keep the unit for as long as the
    // act lives.
    Walk(Game& game, Group& parent, int type)
        : BattleAct(game, parent), man_(*battle_.createMan({.type = type, .position = BOARDS})) {
        battle_.mcBackContainer->removeChildren();  // removes the footprints that announce a wave
        // 13 marks, 20 apart, the outer two at the turning points.
        for (int mark = -REACH; mark <= REACH; mark += 20)
            battle_.mcBackContainer->addAt<Shape>(aside(mark), Vec2{1, 24}, WHITE);
        man_.loadSkin(ANIM_RUN);
    }

    // Steps only the battle's clock. A full tick would also run the unit's AI.
    void tick() override {
        // The comparison is exact, so the unit turns only if `doMoveTo` ends on the goal itself
        // and not just near it. At x 780 the goal flips to -120, and the same tick already sends
        // the unit back.
        if (man_.position() == aside(goal_)) goal_ = -goal_;
        man_.doMoveTo(aside(goal_));
        battle_.clock.step();
    }

private:
    static constexpr int REACH = 120;
    static Vec2 aside(int by) { return BOARDS + Vec2{static_cast<float>(by), 0}; }

    GameUnit& man_;
    int goal_ = REACH;
};

// Sets the chosen unit against an opponent on the straight road and keeps both sides manned.
class Fight final : public BattleAct {
public:
    Fight(Game& game, Group& parent, const UnitDefinition& unit) : BattleAct(game, parent) {
        // A unit with this state walks the road as the enemy and meets a knight. Any other unit
        // joins the player's team, 50 to the right of the middle, and an orc comes along the road.
        const bool isEnemy = std::ranges::count(unit.statesArray, "MoveLineState") > 0;
        respawnForever({.type = isEnemy ? KNIGHT : unit.type,
                        .team = TEAM_PLAYER,
                        .position = BOARDS + Vec2{50, 0}});
        const Path road = battle_.way.getWay(1);
        // `position` and `currentPoint` must name the same point of the road. Point 12 lets the
        // unit start part of the way along.
        respawnForever({.type = isEnemy ? unit.type : ORC,
                        .position = road.point(12),
                        .way = road,
                        .currentPoint = 12});
    }

    void tick() override {
        battle_.tick();
        // Sorted after the tick, so that the drawing order follows the new positions.
        battle_.mcUnitsContainer->sortByY();
    }

private:
    void respawnForever(const Spawn& spawn) {
        // The first man is created here, while the callback is being made; later the callback
        // looks every 30 ticks of the battle. It holds on to the man, so it can still ask his
        // model after the battle has removed him. The task belongs to the battle's scope and ends
        // with it.
        battle_.scope.every(ticks(30), [this, spawn, man = battle_.createMan(spawn)]() mutable {
            if (man->model->isRemoved()) man = battle_.createMan(spawn);
        });
    }
};

}  // namespace

// The members are initialised in the order of their declaration: the scope needs the clock, and
// the view needs the scope that owns it.
Act::Act(Game& game, Group& parent)
    : game(game), clock(game.log), scope(game.scope, clock), view(scope.own(parent.add<Group>())) {
    view->setClock(clock);
}

void Act::addCaption(Vec2 place, const std::string& text) {
    view->addAt<Text>(place, text, game.texts.light(17));
}

Ref<BoneSprite> Act::addLoop(Group& parent, const std::string& skin, const std::string& clip,
                             Vec2 place) {
    const auto figure = game.effects.createAnim(parent, skin, place, clip);
    // A figure that no unit wears, such as a decoration, keeps the scale it was created with.
    if (const UnitDefinition* unit = acts::wearerOf(game, skin)) figure->setScale(unit->scale);
    // Captures a bare pointer, because a `Ref` inside the figure's own signal would keep the
    // figure alive for ever.
    figure->finishedRun.connect([looping = figure.get(), clip] { looping->setSequence(clip); });
    return figure;
}

namespace acts {

std::unique_ptr<Act> clips(Game& game, Group& parent, const std::string& skin,
                           std::size_t largeIndex) {
    constexpr std::size_t COLUMNS = 7;
    auto act = std::make_unique<Act>(game, parent);
    game.effects.preload(skin);
    const auto& all = game.animations.getUnitData(skin).clips;
    // 10 clips give 7 columns and 2 rows; 3 clips give 3 columns and 1 row. Without clips
    // `columns` is 0, but then the loop that divides by it does not run.
    const std::size_t columns = std::min(COLUMNS, all.size());
    const std::size_t rows = (all.size() + COLUMNS - 1) / COLUMNS;
    std::size_t index = 0;
    for (const auto& [clip, ranges] : all) {
        const std::size_t row = index / columns;
        const float across =
            (static_cast<float>(index % columns) + 0.5F) / static_cast<float>(columns);
        // The last row stands at y 660 and the others 110 apart above it. Three clips stand at x
        // 420, 660 and 900.
        const Vec2 place{300 + 720 * across, 660 - 110 * static_cast<float>(rows - 1 - row)};
        act->addLoop(*act->view, skin, clip, place);
        act->addCaption(place + Vec2{0, 22}, clip);
        // The caller may count up without limit: of 10 clips, number 23 enlarges clip 3.
        const bool isLarge = index == largeIndex % all.size();
        ++index;
        if (!isLarge) continue;
        // The place does not matter here, since `enlargeToFit` moves the figure.
        const auto figure = act->addLoop(*act->view, skin, clip, {});
        enlargeToFit(*figure, {320, 90, 1000, 400});
        addFrameCount(*act, {BOARDS.x, 424}, clip, *figure);
    }
    return act;
}

std::unique_ptr<Act> walk(Game& game, Group& parent, const UnitDefinition& unit) {
    return std::make_unique<Walk>(game, parent, unit.type);
}

std::unique_ptr<Act> fight(Game& game, Group& parent, const UnitDefinition& unit) {
    return std::make_unique<Fight>(game, parent, unit);
}

std::unique_ptr<Act> effect(Game& game, Group& parent, const std::string& name) {
    auto act = std::make_unique<Act>(game, parent);
    game.pictures.preload(game.pictures.get(name));
    const UnitDefinition& orc = game.roster.getData(ORC);
    const auto large = game.effects.createAnimation(*act->view, name, {});
    enlargeToFit(*large, {320, 90, 1000, 440});
    addFrameCount(*act, {BOARDS.x, 464}, "frame", *large);
    game.effects.createAnimation(*act->view, name, {420, 600});
    for (const Vec2 feet : {Vec2{660, 640}, Vec2{900, 640}}) {
        // BOARDS.x is 660, so the first orc has the effect at its `hartPoint` and the second, at
        // 900, at its feet.
        const bool isAtFeet = feet.x > BOARDS.x;
        act->addLoop(*act->view, orc.skin, "stay", feet);
        game.effects.createAnimation(*act->view, name, isAtFeet ? feet : feet + orc.hartPoint);
        act->addCaption(feet + Vec2{0, 40}, isAtFeet ? "at the feet" : "at the heart");
    }
    return act;
}

std::unique_ptr<Act> field(Game& game, Group& parent, const std::string& name) {
    auto act = std::make_unique<Act>(game, parent);
    const Field field = Field::load(game.folders.assets, name);
    for (const Road& road : field.roads) {
        // A dot on every second point is enough to show the road.
        for (std::size_t i = 0; i < road.size(); i += 2)
            act->view->addAt<Shape>(road[i], 2.F, WHITE);
    }
    // Spots and decorations share one group, so that `sortByY` can order them among each other.
    // The dots of the roads stay outside it.
    const auto standing = act->view->add<Group>();
    for (const Vec2 spot : field.spots) game.effects.createAnim(*standing, "TowerDefault", spot);
    for (const Field::Decoration& thing : field.decorations) {
        const auto figure = game.effects.createAnim(*standing, thing.skin, thing.place);
        figure->xScale *= thing.scale.x;
        figure->yScale *= thing.scale.y;
    }
    standing->sortByY();
    return act;
}

std::unique_ptr<Act> sound(Game& game, Group& parent, const std::string& id,
                           std::string_view kind) {
    auto act = std::make_unique<Act>(game, parent);
    SoundManager& sounds = game.sounds;
    if (kind == "music") {
        sounds.playMusic(id);
        act->scope.onEnd([&sounds] { sounds.stopMusic(); });
    } else if (kind == "loop") {
        sounds.playLoopSound(id);
        act->scope.onEnd([&sounds, id] { sounds.stopLoopSound(id); });
    } else {
        // The sound starts here, while the callback is being made, and the callback keeps its
        // channel to stop it. Any kind other than music and loop ends up here.
        act->scope.onEnd([&sounds, channel = sounds.playSound(id)] { sounds.stopSound(channel); });
    }
    act->view->addAt<Text>(BOARDS, std::string(kind), game.texts.light(40));
    return act;
}

const UnitDefinition* wearerOf(const Game& game, std::string_view skin) {
    for (const auto& [type, unit] : game.roster.all()) {
        if (unit.skin == skin) return &unit;
    }
    return nullptr;
}

}  // namespace acts
}  // namespace ravel
