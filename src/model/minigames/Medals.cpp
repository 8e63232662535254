/*
 * Counts events for numbered medals and reports each medal that is won to the games service.
 * `addOne` leads to `addMedal` once the count is reached, and `addMedal` marks, reports and
 * announces the medal. The constructor registers the same achievement names that `report` unlocks
 * later.
 */
#include "model/minigames/Medals.h"

#include <algorithm>

#include "engine/Record.h"
#include "services/Localization.h"
#include "services/outside/GamesService.h"

namespace ravel {
namespace {

constexpr std::array CLASSES{"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};

std::string achievementOf(int number) { return "Achievement" + std::to_string(number); }

}  // namespace

Medals::Medals(const std::string& dataFolder, GamesService& gamesService)
    : gamesService_(gamesService) {
    const Record file = Record::load(dataFolder + "/quests/medals.json");
    medals_.resize(file.get<int>("count"));
    const auto maxCounts = file.get<std::vector<int>>("maxCounts");
    if (maxCounts.size() > medals_.size()) file.fail("there are more counts than medals");
    file.expectNoMoreKeys();
    // Medals beyond the end of the list keep a `maxCount` of 1, so their first event wins them.
    for (std::size_t i = 0; i < maxCounts.size(); ++i) medals_[i].maxCount = maxCounts[i];
    for (int number = 1; number <= size(); ++number)
        gamesService.achievements.push_back(achievementOf(number));
}

int Medals::medalsOpened() const {
    return static_cast<int>(std::ranges::count(medals_, true, &Medal::isOpened));
}

void Medals::resetMedals() {
    // Keeps the required count, which is read only once, in the constructor.
    for (Medal& medal : medals_) medal = {.maxCount = medal.maxCount};
}

void Medals::addOne(int number) {
    Medal& medal = medals_.at(number - 1);
    if (medal.isOpened) return;
    ++medal.count;
    if (medal.count >= medal.maxCount) addMedal(number);
}

void Medals::addMedal(int number) {
    Medal& medal = medals_.at(number - 1);
    if (medal.isOpened) return;
    // Set before the signal, so that a listener that calls `addMedal` for the same number doesn't
    // start it again.
    medal.isOpened = true;
    report(number);
    opened.emit(number);
}

void Medals::loadData() {
    for (int number = 1; number <= size(); ++number) {
        if (medal(number).isOpened) report(number);
    }
}

void Medals::report(int number) { gamesService_.unlock(achievementOf(number)); }

void Medals::eventLevelStart() {
    isFootmanOnly = true;
    isBuildUnits = false;
}

std::string medalName(Localization& texts, int number) {
    // Ten medals form a family. Number 10 is class X of family 1, and number 14 is class IV of
    // family 2.
    const int family = (number - 1) / static_cast<int>(CLASSES.size()) + 1;
    const auto classIndex = static_cast<std::size_t>(number - 1) % CLASSES.size();
    return texts.getText("medal_" + std::to_string(family)) + " " + CLASSES[classIndex];
}

}  // namespace ravel
