/*
 * Shows a ranking as a scrolling list. The constructor creates a plain panel for every row, which
 * fixes the layout and the length; `fillVisibleRows` then checks each frame which rows have come
 * near the view and has `fillRow` add their heroes, name, medals and score. `data_`, `rows_` and
 * `isFilled_` share one index and must keep the same length.
 */
#include "screens/online/Leaderboard.h"

#include "model/EmitterWorld.h"
#include "model/heroes/HeroDefinitions.h"
#include "model/heroes/ItemsManager.h"
#include "services/Localization.h"
#include "ui/BtnNew.h"
#include "ui/Counter.h"
#include "ui/UnitFigure.h"

namespace ravel {
namespace {

constexpr float ROW_HEIGHT = 105;
constexpr float STEP = ROW_HEIGHT + 10;
constexpr Vec2 ROW{Leaderboard::WIDTH - 16, ROW_HEIGHT};
constexpr float EDGE = ROW.x / 2;
/// From this rank on, the list opens at the player's row instead of the first row.
constexpr int FIRST_SCROLLED = 5;
constexpr std::size_t ROWS_WITH_CHEST = 5;
constexpr const char* UNKNOWN_MEDAL = "mapMenu/tournament/medals/league1";
constexpr Color LEADER_COLOR = Color::hex(0xb0521a);

// Returns the y of the row's centre: 62.5 for index 0, 177.5 for index 1.
float placeOf(std::size_t index) { return STEP * (static_cast<float>(index) + 0.5F) + 5; }

}  // namespace

Leaderboard::Leaderboard(Game& game, Ranking ranking, Look look)
    : Scoped(game.screenScope),
      game_(game),
      look_(std::move(look)),
      data_(std::move(ranking.data)),
      leaderId_(std::move(ranking.topOne)) {
    name = "leaderboard";
    float openingPlace = 0;
    if (ranking.you) {
        myId_ = ranking.you->userId;
        // Relies on the list starting at rank 1 without gaps. In a list of 100 rows, a player of
        // rank 250 is added as row 101, and the list still opens at the top.
        const bool isInList = ranking.you->rank <= std::ssize(data_);
        if (!isInList) {
            data_.push_back(*ranking.you);
        } else if (ranking.you->rank >= FIRST_SCROLLED) {
            openingPlace = placeOf(ranking.you->rank - 1);
        }
    }
    list_ = add<Scroller>(game, Vec2{WIDTH, look_.height}, Axis::Y);
    for (std::size_t index = 0; index < data_.size(); ++index) {
        const auto row = list_->content->addAt<Group>({WIDTH / 2, placeOf(index)});
        row->name = "row " + std::to_string(index + 1);
        const bool isMyLine = isMine(data_[index]);
        row->add<Panel>(game.pictures.get(isMyLine ? "note-done" : "note"), ROW);
        rows_.push_back(row);
        if (isMyLine) myLine_ = row;
    }
    isFilled_.resize(data_.size());
    // Comes to `STEP` for each row plus 10 for the margins, so three rows give 355.
    list_->setLength(placeOf(data_.size()) - STEP / 2 + 5);
    list_->jumpTo(openingPlace);
    scope.every(frames(1), [this] { fillVisibleRows(); });
    // Fills the first rows at once, without waiting for the next frame.
    fillVisibleRows();
    scope.tweenFrom(list_, ms(500), {.alpha = 0});
}

bool Leaderboard::isMine(const LeaderboardRow& row) const {
    // Without the first check, a row with an empty id would count as the player's when no player
    // is given.
    return !myId_.empty() && row.userId == myId_;
}

void Leaderboard::fillVisibleRows() {
    for (std::size_t index = 0; index < data_.size(); ++index) {
        const float y = placeOf(index) - list_->offset();
        // Allows one `STEP` beyond each edge, so that rows are filled before they scroll into
        // view. A filled row is never emptied again.
        const bool isInView = y >= -STEP && y <= look_.height + STEP;
        if (isFilled_[index] || !isInView) continue;
        isFilled_[index] = true;
        fillRow(index);
    }
}

void Leaderboard::fillRow(std::size_t index) {
    const LeaderboardRow& data = data_[index];
    Group& row = *rows_[index];
    const bool isLeader = !leaderId_.empty() && data.userId == leaderId_;
    // The leader's rank moves down by 12 to make room for the crown above it.
    row.addAt<Text>({34 - EDGE, isLeader ? 12.F : 0.F}, std::to_string(data.rank),
                    game_.texts.brown(30, Face::Title).fitted(44));
    addHeroes(row, data);

    TextStyle style = game_.texts.brown(25).aligned(Align::Left).fitted(162, 40);
    if (isLeader) style = style.colored(LEADER_COLOR);
    // The name moves up only if there are medals to show below it.
    const float nameY = data.wins.empty() ? 0 : -20;
    row.addAt<Text>({-40, nameY}, data.userName, style);
    if (isLeader) row.addAt<Image>({34 - EDGE, -24}, game_.pictures.get("crown"), 0.5F);
    addMedals(row, data);
    addScore(row, data, look_.league && index < ROWS_WITH_CHEST);
}

void Leaderboard::addHeroes(Group& row, const LeaderboardRow& data) {
    constexpr float HERO_STEP = 50;
    float nextX = 88 - EDGE;
    for (const LeaderboardRow::Hero& hero : data.heroes) {
        const Vec2 place{nextX, 0};
        // Advances before the skin is looked up, so an unknown hero leaves a gap and the others
        // keep their places.
        nextX += HERO_STEP;
        const HeroDataFile* known = game_.heroDefinitions.getHeroBySkin(hero.skin);
        if (!known) {
            game_.log.info("No hero has the skin " + hero.skin);
            continue;
        }
        const auto figure =
            addUnitFigure(game_, row, known->skin, place, {62, ROW.y - 24}, "stay", 1.6F);
        Outfit outfit;
        for (const std::string& part : hero.items) game_.itemParts.dress(outfit, part);
        wear(emitterWorld(game_, scope, row), *figure, outfit);
    }
}

void Leaderboard::addMedals(Group& row, const LeaderboardRow& data) {
    constexpr float MEDAL_STEP = 62;
    constexpr float LAST_MEDAL_X = 100;
    float x = -34;
    for (const auto& [medal, count] : data.wins) {
        // The medals start at -34, 28 and 90; the next would be at 152, so at most three are
        // shown.
        if (x > LAST_MEDAL_X) break;
        const std::string picture = "mapMenu/tournament/medals/" + medal;
        row.addAt<Text>({x + 10, 26}, std::to_string(count) + ":",
                        game_.texts.brown(19, Face::Counter).aligned(Align::Right));
        row.addAt<Image>({x + 28, 24},
                         game_.pictures.get(game_.pictures.has(picture) ? picture : UNKNOWN_MEDAL),
                         0.55F);
        x += MEDAL_STEP;
    }
}

// `hasChest` may be true only if `look_.league` is set, because the picture of the chest is taken
// from it. With a chest, the time is smaller and moves down to make room.
void Leaderboard::addScore(Group& row, const LeaderboardRow& data, bool hasChest) {
    const float y = hasChest ? 28.F : 0.F;
    const auto time = row.addAt<Text>(
        {EDGE - 34, y}, getTime(game_.texts, data.score, {.noTenth = true, .isShort = true}),
        game_.texts.brown(hasChest ? 21 : 27).aligned(Align::Right));
    addIconBefore(game_, row, *time, "clock", 0.4F);
    if (!hasChest) return;
    const auto chest = row.addAt<BtnNew>({EDGE - 62, -14}, game_, look_.onChest);
    chest->name = "chest " + std::to_string(data.rank);
    chest->getModel().add<Image>(game_.pictures.get(leagueChestOf(*look_.league)), 0.46F);
}

}  // namespace ravel
