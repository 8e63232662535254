/*
 * Turns the server's replies about the tournament into checked values, and pays the prizes that
 * follow from them. The server counts leagues and final places from 0, the game from 1;
 * numberFromOne converts them while reading, but the save keeps the server's own numbers. A
 * missing league makes a whole reply useless, while most other fields fall back to a default.
 * Prizes take one path: settleScore collects the leagues that were won, payPlaces finds their
 * prizes through prizesOf, and everything is paid as one reward.
 */
#include "model/online/Tournament.h"

#include "model/cards/CardDefinitions.h"
#include "model/cards/Reward.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "model/map/SideBattles.h"
#include "services/Localization.h"
#include "services/online/BackEndClient.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

/// The number of leagues that share a name.
constexpr int STEPS = 5;
// The largest numbers that are accepted from the server. Larger ones are mistakes.
constexpr int MAX_LEAGUE = 99;
constexpr int MAX_PLACE = 10'000'000;
constexpr int MAX_TRIES = 1000;
// Scores are battle times in seconds, as scoreFields sends them, so the limit is one day.
constexpr int MAX_SCORE = 24 * 60 * 60;
constexpr Seconds MAX_WAIT = 366 * DAY;
// The lists and names on the screen have no room for more than this.
constexpr std::size_t MAX_ROWS = 100;
constexpr std::size_t MAX_HEROES = 3;
constexpr std::size_t MAX_NAME = 64;

// Both limits are allowed values. A value outside them is dropped and not moved to the nearest
// limit, so the caller can tell that it was wrong.
template <class Number>
std::optional<Number> within(std::optional<Number> value, Number least, Number most) {
    return value && *value >= least && *value <= most ? value : std::nullopt;
}

/// Reads a number that the server counts from 0. Returns it counted from 1.
std::optional<int> numberFromOne(const Record& data, std::string_view key, int most) {
    // The range is checked before 1 is added, so the sum can't overflow. With a `most` of 99, the
    // server's 98 becomes 99, and its 99 gives nothing.
    const std::optional<int> number = within(sentField<int>(data, key), 0, most - 1);
    return number ? std::optional(*number + 1) : std::nullopt;
}

// A missing or negative time becomes 0, and one that is too long becomes MAX_WAIT. The limits are
// applied before the conversion, while the number is still a double.
Seconds waitAt(const BackEndReply& reply, std::string_view key) {
    const double seconds = reply.field<double>(key).value_or(0);
    return static_cast<Seconds>(std::clamp<double>(seconds, 0, MAX_WAIT));
}

std::vector<int> leagueTimes(const BackEndReply& reply) {
    std::vector<int> times =
        reply.field<std::vector<int>>("AUTO_TIME").value_or(std::vector<int>{});
    // The position in the list tells which league a time belongs to. Removing a single bad entry
    // would move the later times to the wrong leagues, so 10, -1, 30 gives an empty list.
    const bool isSound = std::ranges::all_of(times, [](int time) { return time > 0; });
    if (!isSound) times.clear();
    // Nobody rises from the last league, so it has no time.
    constexpr std::size_t LEAGUES_TO_LEAVE = LEAGUE_COUNT - 1;
    if (times.size() > LEAGUES_TO_LEAVE) times.resize(LEAGUES_TO_LEAVE);
    return times;
}

// A name of more than 64 bytes is treated like a missing one and isn't cut. The callers take an
// empty name as missing: readRow drops a row without an id, and heroesOf skips a hero without a
// skin.
std::string nameAt(const Record& data, std::string_view key) {
    const std::string name = sentField<std::string>(data, key).value_or("");
    return name.size() <= MAX_NAME ? name : "";
}

/// Returns the names of the equipment in `items`. If the server has sent an empty list instead of
/// an object, or something invalid, returns none.
std::vector<std::string> equipmentIn(const Record& items) {
    std::vector<std::string> parts;
    try {
        for (const auto& [slot, part] : items.members()) parts.push_back(part.as<std::string>());
    } catch (const DataError&) {
        // Parts that were read before the error go too, so a hero is shown with complete equipment
        // or with none.
        parts.clear();
    }
    return parts;
}

std::vector<LeaderboardRow::Hero> heroesOf(const Record& row) {
    std::vector<LeaderboardRow::Hero> heroes;
    for (const Record& hero :
         sentField<std::vector<Record>>(row, "HERO_DATA").value_or(std::vector<Record>{})) {
        // Only accepted heroes count towards the limit. If the second of five has no valid name,
        // the first, third and fourth are returned.
        if (heroes.size() == MAX_HEROES) break;
        const std::string skin = nameAt(hero, "name");
        if (skin.empty()) continue;
        heroes.push_back({skin, equipmentIn(sentField<Record>(hero, "items").value_or(Record()))});
    }
    return heroes;
}

// The rank in a row already counts from 1, unlike the field RANK, so it is only checked. A row
// without a valid rank, score or id is dropped. A score of 83.7 becomes 83.
std::optional<LeaderboardRow> readRow(const Record& data) {
    const auto rank = within(sentField<int>(data, "rank"), 1, MAX_PLACE);
    const auto score = within<double>(sentField<double>(data, "SCORE"), 0, MAX_SCORE);
    const std::string id = nameAt(data, "userId");
    if (!rank || !score || id.empty()) return std::nullopt;
    LeaderboardRow row{.rank = *rank,
                       .score = static_cast<int>(*score),
                       .userName = nameAt(data, "userName"),
                       .userId = id,
                       .heroes = heroesOf(data)};
    if (row.userName.empty()) row.userName = id;
    using Names = std::vector<std::string>;
    // A medal is listed once for each win, so the names a, b, a give 2 for a and 1 for b.
    for (const std::string& medal : sentField<Names>(data, "wins").value_or(Names{}))
        ++row.wins[medal];
    return row;
}

/// The server's last answer about the tournament. It is deleted when another game is loaded.
struct LastAnswer {
    bool hasSaveSection = false;
    Json patch{};  ///< what this answer changes in the save; null if there is nothing to change
};

/// For each key in the save: the field of the server's answer that is stored there.
constexpr std::array<std::pair<const char*, const char*>, 8> STORED_FIELDS{
    {{"league", "LEAGUE"},
     {"time", "TIME"},
     {"end_time", "END_TIME"},
     {"rank", "RANK"},
     {"tournament", "TOURNAMENT"},
     {"try_count", "TRY_COUNT"},
     {"auto_go", "AUTO_GO"},
     {"time_left", "TIME_LEFT"}}};

/// If the answer doesn't contain a field, the patch contains null for it. This removes the old
/// number from the save.
Json patchOf(const BackEndReply& reply) {
    Json patch;
    for (const auto& [key, field] : STORED_FIELDS) {
        // The number is stored as the server sent it: league 0 stays 0 in the save, although
        // readTournament makes it 1.
        const auto number = reply.field<int>(field);
        patch[key] = number ? Json(*number) : Json();
    }
    return patch;
}

}  // namespace

// The step falls while the league rises: league 1 is group 1, step 5; league 5 is group 1, step 1;
// league 7 is group 2, step 4. Leagues above LEAGUE_COUNT get the caption of the last one. The
// league must be at least 1.
std::string leagueCaption(Localization& texts, int league) {
    const int index = std::min(league, LEAGUE_COUNT) - 1;
    const int group = index / STEPS + 1;
    const int step = STEPS - index % STEPS;
    return texts.getText("league_" + std::to_string(group)) + " " + std::to_string(step);
}

// The server may send a league above LEAGUE_COUNT, which then shares the last goblet.
std::string gobletOf(int league) {
    return "mapMenu/tournament/goblets/gobletWin" + std::to_string(std::min(league, LEAGUE_COUNT));
}

std::string leagueChestOf(int league) {
    return "mapMenu/tournament/chests/ChestWin" + std::to_string(std::min(league, LEAGUE_COUNT));
}

// ---- the state of a tournament

int TournamentState::nextTryCost() const {
    // The tries cost 10, 20, 34 and so on, for a tryCount of 0, 1 and 2. At MAX_TRIES the cost is
    // 2,008,010, which still fits into an int.
    const int base = tryCount + 2;
    return 2 * (base * base + 1);
}

// Returns nothing for the last league, or if the server sent no usable list. With the times 3600
// and 7200, league 2 gives 7200 and league 3 gives nothing. The league must be at least 1, which
// readTournament ensures.
std::optional<int> TournamentState::timeToRise() const {
    if (league > std::ssize(leagueTimes)) return std::nullopt;
    return leagueTimes[league - 1];
}

std::optional<int> placeIn(const BackEndReply& reply) {
    return numberFromOne(reply.data, "RANK", MAX_PLACE);
}

std::optional<TournamentState> readTournament(const BackEndReply& reply) {
    const auto league = numberFromOne(reply.data, "LEAGUE", MAX_LEAGUE);
    if (!league) return std::nullopt;
    TournamentState state{
        .league = *league,
        .place = placeIn(reply),
        .isEnded = reply.field<bool>("IS_ENDED").value_or(false),
        .isOldVersion = reply.field<bool>("IS_OLD_VERSION").value_or(false),
        .time = waitAt(reply, "TIME"),
        .endTime = waitAt(reply, "END_TIME"),
        .timeLeft = waitAt(reply, "TIME_LEFT"),
        .tryCount = std::clamp(reply.field<int>("TRY_COUNT").value_or(0), 0, MAX_TRIES),
        .tournament = reply.field<int>("TOURNAMENT").value_or(0),
        .autoGo = std::clamp(reply.field<int>("AUTO_GO").value_or(0), 0, MAX_PLACE),
        .leagueTimes = leagueTimes(reply)};
    // A win needs both its league and its position. If either is missing or out of range, the rest
    // of the state is still returned, without a win.
    if (const auto win = reply.field<Record>("WIN")) {
        const auto wonLeague = numberFromOne(*win, "league", MAX_LEAGUE);
        const auto position = numberFromOne(*win, "position", MAX_PLACE);
        if (wonLeague && position) state.win = {*wonLeague, *position};
    }
    return state;
}

// Each answer replaces the patch of the one before, but the section is added only the first time;
// a second one would write the same patch again. Nothing is saved here: the patch waits until the
// save is next written. The callbacks refer to the shared LastAnswer, so it must exist for as long
// as they can be called.
void keepTournament(Game& game, const BackEndReply& reply) {
    auto& last = game.shared<LastAnswer>();
    last.patch = patchOf(reply);
    if (last.hasSaveSection) return;
    last.hasSaveSection = true;
    const auto write = [&last](Json& record) {
        // Merging null would replace the whole tournament object by null. Without an answer, what
        // the save already contains has to stay.
        if (!last.patch.is_null())
            objectAt(objectAt(record, "save"), "tournament").merge_patch(last.patch);
    };
    // Used for loading and for the reset, so that an answer meant for the previous game is not
    // merged into the next one.
    const auto forget = [&last] { last.patch = {}; };
    game.saves.addSection({write, [forget](const Json&) { forget(); }, forget});
}

// ---- scores

Record scoreFields(const Game& game, const BattleSetup& battle, int seconds) {
    Json heroes = Json::array();
    for (const std::string& name : battle.selectedHeros) {
        const HeroSetup* hero = battle.findHero(name);
        // A selected hero without a setup is left out of the score.
        if (!hero) continue;
        const std::string& skin = game.heroDefinitions.getHeroDataFile(name).figure;
        // Created as an object, so that a hero without fitting items is sent with {} and not with
        // null. A card that has no part for this skin is left out.
        Json items = Json::object();
        for (const auto& [slot, card] : hero->items) {
            if (const auto part = game.cardDefinitions.item(card.name).partFor(skin))
                items[slot] = *part;
        }
        heroes.push_back({{"name", skin}, {"items", items}});
    }
    return Record::parse(Json{{"SCORE", seconds}, {"HERO_DATA", heroes}}.dump());
}

// Pays the prizes on every call, so it may be called only once for each reply. Without a valid
// league it returns nothing and pays nothing. A missing place counts as 1.
std::optional<TournamentScore> settleScore(Game& game, const NodeData& tournament,
                                           const BackEndReply& reply) {
    const auto league = numberFromOne(reply.data, "LEAGUE", MAX_LEAGUE);
    if (!league) return std::nullopt;
    TournamentScore score{.league = *league, .place = placeIn(reply).value_or(1)};
    // The server's 0, 2, 2, -1 becomes the leagues 1 and 3: indexes out of range are skipped, and
    // a repeated league is paid once. Each of these leagues gives the prizes for first place.
    for (const int index : reply.field<std::vector<int>>("AUTO_WIN").value_or(std::vector<int>{})) {
        const bool isLeague = index >= 0 && index < MAX_LEAGUE;
        if (!isLeague) continue;
        const int wonLeague = index + 1;
        const bool isRepeated = std::ranges::count(score.autoWin, wonLeague) > 0;
        if (!isRepeated) score.autoWin.push_back(wonLeague);
    }
    std::vector<TournamentEnd> firstPlaces;
    for (const int wonLeague : score.autoWin)
        firstPlaces.push_back({.league = wonLeague, .position = 1});
    score.prizes = payPlaces(game, tournament, firstPlaces);
    return score;
}

// ---- rankings

std::optional<Ranking> readRanking(const BackEndReply& reply) {
    // A reply without the list gives nothing, but an empty list gives a ranking without rows.
    const auto rows = reply.field<std::vector<Record>>("DATA");
    if (!rows) return std::nullopt;
    Ranking ranking;
    for (const Record& data : *rows) {
        if (ranking.data.size() == MAX_ROWS) break;
        // Invalid rows are skipped and don't count towards MAX_ROWS.
        if (auto row = readRow(data)) ranking.data.push_back(std::move(*row));
    }
    if (const auto you = reply.field<Record>("YOU")) ranking.you = readRow(*you);
    ranking.topOne = nameAt(reply.data, "TOP_ONE");
    return ranking;
}

// ---- battles and prizes

void prepareTournament(Game& game, const NodeData& place, int tournament) {
    const std::vector<std::string>& levels = place.as<node::Tournament>().levels;
    prepareSideBattle(game, place, game.levelDefinitions.tournamentPlan(levels, tournament));
    // If the field `shown` has a value, the map opens the tournament's window after the battle,
    // whether it was won or lost.
    if (NodeRecord* record = game.levels.getLevelData(place.name)) record->shown.emplace();
}

// Leagues beyond the list use its last entry, but places beyond the list win nothing. With 3
// leagues of 10 places each, league 5 and place 10 give the last prizes of league 3, and place 11
// gives null. The pointer refers to the node's own data and mustn't be used after the node is
// gone.
const Prizes* prizesOf(const NodeData& tournament, int league, int place) {
    const auto& leagues = tournament.as<node::Tournament>().win;
    // A league below 1 has to be refused before the cast to size_t, which would turn a negative
    // number into a huge one.
    if (leagues.empty() || league < 1 || place < 1) return nullptr;
    const std::size_t knownLeague = std::min<std::size_t>(league, leagues.size());
    const std::vector<Prizes>& places = leagues[knownLeague - 1];
    return place <= std::ssize(places) ? &places[place - 1] : nullptr;
}

std::vector<CardRecord> payPlaces(Game& game, const NodeData& tournament,
                                  const std::vector<TournamentEnd>& won) {
    std::vector<CardRecord> cards;
    for (const TournamentEnd& end : won) {
        if (const Prizes* prizes = prizesOf(tournament, end.league, end.position))
            std::ranges::move(drawPrizes(game, *prizes), std::back_inserter(cards));
    }
    // If none of the places has prizes, no reward is paid. Otherwise the caller gets the cards
    // that payReward returns, which needn't be taken from the list drawn here.
    if (cards.empty()) return cards;
    return payReward(game, std::move(cards)).cards;
}

}  // namespace ravel
