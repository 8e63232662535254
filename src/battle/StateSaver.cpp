/*
 * Keeps snapshots in one JSON object, sorted by level and then by wave, and writes it to disk in
 * the background. The start of a wave triggers `saveState`. To go back, `loadSave` only plans the
 * next battle and asks for the menu event; the StateSaver of the resumed battle then reads the
 * file and restores towers and coins in its constructor.
 */
#include "battle/StateSaver.h"

#include "battle/Waves.h"
#include "battle/towers/Tower.h"
#include "battle/towers/TowerRally.h"
#include "engine/Shape.h"
#include "model/levels/BattleSetup.h"
#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "services/events/ScreenEvents.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "ui/BtnNew.h"

namespace ravel {
namespace {

// A tower without a rally point is stored with the point (0, 0), which `restore` reads as "none".
// The array has one card or is empty.
Json stateOf(const Tower& tower) {
    const Vec2 point = tower.moveToPoint.value_or(Vec2{});
    Json cards = Json::array();
    if (const std::optional<TowerCard>& card = tower.card()) {
        cards.push_back({{"level", card->level},
                         {"name", card->line->name},
                         {"unitsArray", card->line->unitsArray},
                         {"costArray", card->line->costArray},
                         {"maxLevel", card->maxLevel},
                         {"manCount", card->line->manCount},
                         {"currentLevel", card->currentLevel}});
    }
    return {{"moveToPoint", {{"x", point.x}, {"y", point.y}}}, {"cardsArray", cards}};
}

// Reads only the names and levels of cards from the file, because their other values may have
// changed in a newer version of the game.
void restore(Tower& tower, const Json& state) {
    const Json::array_t& cards = entries(state, "cardsArray");
    if (cards.empty()) return;
    const CardDefinitions& definitions = tower.battle.game.cardDefinitions;
    const auto name = valueOr<std::string>(cards[0], "name", {});
    const CardDefinition* found = definitions.find(name);
    if (!found || found->cardType != CardKind::Defender) return;
    const TowerCard card(definitions, {.name = name, .level = valueOr(cards[0], "level", 1)});

    const Json& saved = member(state, "moveToPoint");
    const Vec2 point{valueOr(saved, "x", 0.F), valueOr(saved, "y", 0.F)};
    // The range is checked again, because the saved point may not fit this tower any more.
    // Otherwise the tower keeps the point that it has.
    if (point != Vec2{} && tower.rally().isInAttackRange(point)) tower.moveToPoint = point;
    // The saved `currentLevel` is one higher than the level to set: 3 restores level 1 + 1 = 2,
    // and a missing value counts as 2 and gives level 1.
    tower.setLevel(card,
                   std::clamp(valueOr(cards[0], "currentLevel", 2) - 1, 1, card.levelCount()));
}

}  // namespace

StateSaver::StateSaver(GameEngine& battle)
    : battle_(battle), scope_(battle.scope), states_(std::make_unique<Json>(Json::object())) {
    Game& game = battle.game;
    if (!game.folders.documents.empty()) path_ = game.folders.documents + "/State.dat";
    if (std::optional<Json> read = game.saves.saver.loadTable(path_); read && read->is_object())
        *states_ = std::move(*read);
    game.observer.addEventListener(scope_, START_WAVE,
                                   [this](const WaveStart& start) { saveState(start.wave); });
    // Snapshots are taken in every battle, so the listener above must be added before this return.
    if (!battle.setup.isResumed) return;
    loadState(snapshot(battle.setup.startWave));
    game.observer.addEventListener(scope_, GAME_ENDED,
                                   [this](const GameEnd&) { setNextBattle(std::nullopt); });
}

// The background task uses `this`, so it has to end before the members are destroyed.
StateSaver::~StateSaver() { finishWriting(); }

const Json& StateSaver::snapshot(int wave) const {
    return member(member(*states_, battle_.setup.level), std::to_string(wave));
}

std::vector<int> StateSaver::getSaveNumbers() const {
    std::vector<int> waves;
    // Snapshots of waves beyond the level's present number of waves are ignored.
    for (int wave = 1; wave <= battle_.waves().waveCount(); ++wave) {
        if (snapshot(wave).is_object()) waves.push_back(wave);
    }
    return waves;
}

void StateSaver::saveState(int wave) {
    // Must come before `states_` is changed, because the task may still be reading it.
    finishWriting();
    Json towers = Json::array();
    for (const auto& tower : battle_.towerArray()) towers.push_back(stateOf(*tower));
    objectAt(*states_, battle_.setup.level)[std::to_string(wave)] = {{"level", battle_.setup.level},
                                                                     {"money", battle_.money()},
                                                                     {"currentWave", wave},
                                                                     {"towers", std::move(towers)}};
    // Without a path, the snapshot stays in memory only.
    if (path_.empty()) return;
    // The library may choose to defer the task. It then runs inside `get()`, so `finishWriting` is
    // needed for the file to be written at all.
    writing_ = std::async(std::launch::async | std::launch::deferred,
                          [this] { return writeFile(path_, states_->dump()); });
}

void StateSaver::finishWriting() {
    // `get()` leaves the future invalid, so a second call returns here, as does a call before the
    // first write.
    if (!writing_.valid()) return;
    if (const std::optional<std::string> problem = writing_.get())
        battle_.game.log.warning("A snapshot was not stored: " + *problem);
}

void StateSaver::loadState(const Json& state) {
    const Json::array_t& towers = entries(state, "towers");
    // Towers are matched by their position in the array. If the counts differ, the surplus on
    // either side is left alone.
    for (std::size_t i = 0; i < std::min(towers.size(), battle_.towerArray().size()); ++i)
        restore(*battle_.towerArray()[i], towers[i]);
    // Replaces the coins instead of adding to them. A missing value keeps the present sum, and a
    // negative one becomes 0.
    battle_.setMoney(std::max(0, valueOr(state, "money", battle_.money())));
}

void StateSaver::setNextBattle(std::optional<int> resumedWave) {
    auto setup = std::make_shared<BattlePlan>(battle_.setup);
    setup->startWave = resumedWave.value_or(1);
    setup->isResumed = resumedWave.has_value();
    battle_.game.nextBattle = std::move(setup);
}

void StateSaver::loadSave(int wave) {
    const bool hasSnapshot = std::ranges::count(getSaveNumbers(), wave) > 0;
    if (!hasSnapshot) return;
    setNextBattle(wave);
    battle_.game.observer.dispatchEvent(SHOW_MENU, MENU_GAME);
}

void StateSaver::showMenu(Group& parent, Vec2 place) {
    constexpr float STEP = 70;
    Game& game = battle_.game;
    Vec2 next = place;
    for (const int wave : getSaveNumbers()) {
        const auto button = parent.addAt<BtnNew>(
            next, game, Callback(scope_.whileActive([this, wave] { loadSave(wave); })));
        button->name = "snapshot " + std::to_string(wave);
        button->getModel().add<Shape>(30.F, BLACK);
        button->getModel().add<Text>(std::to_string(wave), game.texts.light(20));
        // With `place.y` = 0, buttons stand at 0, 70 and so on up to 560. The ninth one fills the
        // column, and the next starts 70 farther right.
        const bool isColumnFull = next.y - place.y >= 8 * STEP;
        next = isColumnFull ? Vec2{next.x + STEP, place.y} : next + Vec2{0, STEP};
    }
}

}  // namespace ravel
