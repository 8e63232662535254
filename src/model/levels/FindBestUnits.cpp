#include "model/levels/FindBestUnits.h"

#include <algorithm>
#include <cmath>

namespace ravel::FindBestUnits {
namespace {

constexpr int FIRST_ESCORTED_WAVE = 6;
constexpr int MOST_FIGHTERS = 6;
constexpr double BOSS_WAVE_BUDGET = 0.8;
/// If the wanted toughness is below this share of the weakest fighter's toughness, the weakest
/// fighter is chosen.
constexpr double TOO_WEAK = 0.7;
/// A fighter's toughness counts as similar to the wanted one if it is between these shares of it.
constexpr double SIMILAR_FROM = 0.6, SIMILAR_TO = 1.4;

int divideUp(int number, int divisor) { return (number + divisor - 1) / divisor; }

/// Returns the entry at `position`, counted from 1. For a position outside the list, returns the
/// first or last entry.
template <class T>
const T& entryAt(const std::vector<T>& list, int position) {
    return list[std::clamp(position, 1, static_cast<int>(list.size())) - 1];
}

/// Returns a group's part of the budget for its line. Groups are counted from 1, and later groups
/// get more. With three or more groups, the parts add up to more than the budget.
double groupBudget(double lineBudget, int group, int groups) {
    const double half = lineBudget / (2 * groups);
    return group == 1 ? half : half + half * group / (groups - group + 1);
}

/// Returns a pause: an entry without enemies that lasts as long as `length` enemies would take.
WaveGroup pause(int length) { return {.type = 0, .count = length}; }

/// Enemies that are added behind each group of a wave. `pickByWave` chooses one of the `types`, and
/// explains `spread`.
struct Escorts {
    std::vector<int> types;
    int spread = 0;
    int count = 0;
};

class WaveMaker {
public:
    WaveMaker(const WaveSet& set, Options options, int number, Random& random)
        : set_(set), options_(options), number_(number), random_(random) {}

    /// Every tenth wave, from wave 9 on, consists of flying enemies. In all other waves, the
    /// enemies fight at close range. From wave 6 on, others come with them: a boss in every wave
    /// whose number is a multiple of `BossWave` (until the set has no more bosses), shooters in the
    /// other even waves, and supporters in the odd ones.
    Wave make() {
        const bool isFlyingWave = number_ % 10 == 9;
        if (isFlyingWave) return flyingWave();
        Wave wave = meleeWave();
        if (number_ < FIRST_ESCORTED_WAVE) return wave;
        const bool isBossWave = number_ % set_.BossWave == 0;
        const bool isEven = number_ % 2 == 0;
        if (isBossWave) {
            addBoss(wave);
        } else if (isEven) {
            const int shooters = divideUp(number_, 10);
            addEscorts(wave, {.types = set_.distEnemys, .spread = 1, .count = shooters});
        } else {
            addEscorts(wave, {.types = set_.supports, .spread = 2, .count = 1});
        }
        return wave;
    }

private:
    /// Splits a budget at random. The last line gets what the others leave, which may be negative.
    std::vector<double> splitAmongLines(double budget, int lines) {
        std::vector<double> lineBudgets;
        double spent = 0;
        for (int line = 1; line < lines; ++line) {
            const int percent = random_.integer(75, 125);
            const double lineBudget = budget / lines * percent / 100;
            lineBudgets.push_back(lineBudget);
            spent += lineBudget;
        }
        lineBudgets.push_back(budget - spent);
        return lineBudgets;
    }

    Wave meleeWave() {
        const int lines = std::max(1, random_.integer(options_.lines - 1, options_.lines));
        Wave wave;
        const double budget = getSurvivalWaveHps(number_, set_);
        for (const double lineBudget : splitAmongLines(budget, lines)) {
            const int linesBefore = static_cast<int>(wave.size());
            WaveLine& line = wave.emplace_back();
            for (const int group : {1, 2}) {
                const WaveGroup fighters = meleeGroup(groupBudget(lineBudget, group, 2));
                if (number_ > 1) line.push_back(pause(pauseBefore(group, linesBefore)));
                line.push_back(fighters);
            }
        }
        addEmptyLines(wave);
        return wave;
    }

    int pauseBefore(int group, int linesBefore) {
        int length = 3 * (group - 1);
        if (group == 1 && options_.isStaggered) length += random_.integer(4, 8) + 4 * linesBefore;
        return length + random_.integer(3, 7);
    }

    WaveGroup meleeGroup(double budget) {
        const double weakest = set_.melleEnemys.front().hps;
        const double lastButOne = set_.melleEnemys[set_.melleEnemys.size() - 2].hps;
        const double strongestNow =
            weakest + (lastButOne - weakest) * progress() / set_.SurvivalLastLevelPick;
        if (budget > strongestNow) {
            const int count = static_cast<int>(budget / strongestNow);
            return {.type = meleeType(strongestNow), .count = count};
        }
        const int affordable = static_cast<int>(budget / weakest);
        const int count = std::min(random_.integer(1, affordable), MOST_FIGHTERS);
        return {.type = meleeType(budget / count), .count = count};
    }

    /// Picks one of the fighters whose toughness is similar to `strength`. The later the wave, the
    /// higher is the `dps` of the chosen fighter, with some randomness. `nextStronger` always
    /// exists, since `strength` is never higher than the toughness of the second strongest fighter.
    int meleeType(double strength) {
        const std::vector<WaveSet::Enemy>& all = set_.melleEnemys;
        if (strength < TOO_WEAK * all.front().hps) return all.front().type;

        const auto nextStronger = std::ranges::upper_bound(all, strength, {}, &WaveSet::Enemy::hps);
        const auto nextWeaker = nextStronger == all.begin() ? nextStronger : nextStronger - 1;
        std::vector<WaveSet::Enemy> fitting;
        for (auto enemy = all.begin(); enemy != all.end(); ++enemy) {
            const bool isSimilar =
                enemy->hps > SIMILAR_FROM * strength && enemy->hps < SIMILAR_TO * strength;
            if (isSimilar || enemy == nextStronger || enemy == nextWeaker)
                fitting.push_back(*enemy);
        }
        // The sort is stable, since otherwise fighters with equal `dps` might be ordered
        // differently on another machine.
        std::ranges::stable_sort(fitting, {}, &WaveSet::Enemy::dps);
        const int position =
            divideUp(progress() * static_cast<int>(fitting.size()), set_.SurvivalLastLevelPick);
        return entryAt(fitting, position + random_.integer(-3, 1)).type;
    }

    Wave flyingWave() {
        const int lines = random_.integer(1, options_.lines);
        Wave wave;
        const double budget = getSurvivalWaveHps(number_, set_) / 3;
        for (const double lineBudget : splitAmongLines(budget, lines)) {
            WaveLine& line = wave.emplace_back();
            const int groups = random_.integer(2, 4);
            for (int group = 1; group <= groups; ++group) {
                const WaveSet::Enemy& flyer = pickByWave(set_.flyEnemys, 1);
                const int lead = group == 1 && options_.isStaggered ? 10 : 0;
                line.push_back(pause(lead + 3 * (group - 1) + random_.integer(1, 6) + 2));
                const double affordable = groupBudget(lineBudget, group, groups) / flyer.hps;
                const int count = std::max(1, static_cast<int>(std::ceil(affordable)));
                line.push_back({.type = flyer.type, .count = count});
            }
        }
        addEmptyLines(wave);
        return wave;
    }

    void addEmptyLines(Wave& wave) {
        for (int used = static_cast<int>(wave.size()); used < options_.lines; ++used) {
            const WaveLine emptyLine{pause(0)};
            wave.insert(wave.begin() + random_.integer(0, used), emptyLine);
        }
    }

    void addBoss(Wave& wave) {
        WaveLine& line = random_.pick(wave);
        const auto bossNumber = static_cast<std::size_t>(number_ / set_.BossWave);
        if (bossNumber > set_.bosesArray.size()) return;
        const WaveGroup boss{.type = set_.bosesArray[bossNumber - 1], .count = 1};
        line.insert(line.begin(), {pause(8 + random_.integer(1, 8)), boss});
    }

    void addEscorts(Wave& wave, const Escorts& escorts) {
        for (WaveLine& line : wave) {
            // The loop begins with the last group, because inserting an escort moves all groups
            // behind it.
            for (auto group = std::ssize(line) - 1; group >= 0; --group) {
                if (line[group].isPause()) continue;
                const WaveGroup escort{.type = pickByWave(escorts.types, escorts.spread),
                                       .count = escorts.count};
                line.insert(line.begin() + group + 1, escort);
            }
        }
    }

    /// Picks an entry of the list. The later the wave, the further back is the entry. A random
    /// number of up to `spread` moves the choice forwards or backwards.
    template <class T>
    const T& pickByWave(const std::vector<T>& list, int spread) {
        const int position =
            divideUp(static_cast<int>(list.size()) * number_, set_.SurvivalLastLevelPick);
        return entryAt(list, position + random_.integer(-spread, spread));
    }

    int progress() const { return std::min(number_, set_.SurvivalLastLevelPick); }

    const WaveSet& set_;
    Options options_;
    int number_;
    Random& random_;
};

}  // namespace

WaveTable getLevelEnemys(const WaveSet& set, Options options, Random& random) {
    WaveTable table;
    for (int number = 1; number <= options.waves; ++number) {
        table.push_back(WaveMaker(set, options, number, random).make());
    }
    return table;
}

WaveTable removeStartPauses(WaveTable table) {
    for (Wave& wave : table) {
        for (WaveLine& line : wave) {
            if (!line.empty() && line.front().isPause()) line.erase(line.begin());
        }
    }
    return table;
}

double getSurvivalWaveHps(int wave, const WaveSet& set) {
    const double budget = set.SurvivalStartHps * set.SurvivalNextHpsCoeficient * wave;
    const bool isBossWave = wave % set.BossWave == 0;
    return isBossWave ? budget * BOSS_WAVE_BUDGET : budget;
}

}  // namespace ravel::FindBestUnits
