#include "backstage/interrupter/Trial.h"

#include <iostream>

#include "backstage/Sight.h"
#include "backstage/interrupter/Interruption.h"
#include "backstage/journey/Player.h"
#include "model/map/LevelsManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Time enough for whatever the map has to tell.
constexpr Duration VISIT = ms(8000);

/// What nobody may miss: the places open, and small marks such as the pace of a prize ladder.
std::set<std::string> marksOf(Game& game) {
    std::set<std::string> marks;
    for (const auto& [name, value] : game.data.data) marks.insert(name + " = " + value);
    for (const NodeRecord* place : game.levels.getLevelsByType()) marks.insert(place->name);
    return marks;
}

template <class Items>
std::multiset<std::string> missingIn(const std::multiset<std::string>& all, const Items& some) {
    const std::multiset<std::string> there(some.begin(), some.end());
    std::multiset<std::string> missing;
    std::ranges::set_difference(all, there, std::inserter(missing, missing.end()));
    return missing;
}

}  // namespace

Trial::Trial(const Flow& flow, const Trial* plain, const Interruption* interruption, int step)
    : flow_(flow), interruption_(interruption) {
    try {
        if (plain) {
            suitcase_.pack(plain->luggage_);
            notes_.calendar = plain->departure_;
        } else {
            prepare();
        }
        start();
        walk_->begin(interruption, step);
        play();
        comeBack();
        if (plain && !flow.isStaged) compare(*plain);
    } catch (const std::exception& problem) {
        complain(problem.what());
    }
    if (!flow.isStaged) {
        for (const std::string& fault : notes_.books.faults()) complain(fault);
    }
    walk_.reset();
}

void Trial::prepare() {
    if (!flow_.save.empty()) suitcase_.pack(flow_.save);
    if (flow_.given) {
        start();
        flow_.given(*walk_);
        walk_->game().exit();
        walk_.reset();
    }
    luggage_.pack(suitcase_);
    departure_ = notes_.calendar;
}

void Trial::start() {
    walk_.reset();
    strangers_.emplace();
    walk_.emplace(suitcase_, *strangers_, notes_);
    if (flow_.isOnline) walk_->server();
    if (flow_.isJourney) return walk_->open();
    walk_->startAtMap();
    // Some windows open by themselves, one after the other.
    do {
        goToMap();
        walk_->wait(VISIT);
    } while (findTopmost(walk_->game().stage, asksForAnswer));
}

void Trial::play() {
    const std::string before = notes_.books.rest();
    for (int attempt = 1; !isDone_; ++attempt) {
        const std::string trouble = playOnce();
        isDone_ = trouble.empty();
        const auto then = interruption_ ? interruption_->then : Interruption::Then::GoOn;
        const bool isExcused = attempt == 1 && then != Interruption::Then::GoOn;
        if (!isDone_ && !isExcused) return complain(trouble);
        if (!flow_.isJourney) goToMap();
        walk_->settleBooks();
        // Energy that he has bought by then he needn't buy again.
        const bool hasPaid = std::ranges::any_of(
            deeds(), [](const std::string& deed) { return deed.starts_with("gems"); });
        const bool isUntouched =
            then == Interruption::Then::BeginAgain && !hasPaid && notes_.books.rest() == before;
        if (!flow_.isJourney && !isUntouched) return;
        walk_->calmDown();
    }
}

std::string Trial::playOnce() {
    try {
        flow_.play(*walk_);
        walk_->calmDown();
        walk_->wait(VISIT);  // for films, flights and other shows
        return {};
    } catch (const Walk::Cut& cut) {
        if (cut.isProgramOver) {
            const std::string won = walk_->settledWin();
            start();
            walk_->begin(nullptr, 0);
            if (!won.empty() && !walk_->game().levels.isDone(won))
                complain("the win is lost: " + won);
        }
        return "The player was taken away";
    } catch (const std::exception& problem) {
        walk_->expect(true, {});  // an error in the log is no excuse
        return problem.what() + nameOfTop();
    }
}

std::string Trial::nameOfTop() const {
    const Ref<Node> found = findTopmost(walk_->game().stage, asksForAnswer);
    if (!found) return {};
    const Node& top = *found;
    return std::string(", beneath ") + typeid(top).name() + " " + top.name;
}

void Trial::goToMap() {
    std::ostream nowhere(nullptr);
    Player(*walk_, Character::find("careless"), 1, Diary(nowhere)).goToMap();
    walk_->waitFor("something on the map can be touched",
                   [this] { return !walk_->litButtons().empty(); });
}

/// Whoever comes back finds all that he has left, and hears nothing a second time that he could
/// hear to its end.
void Trial::comeBack() {
    walk_->game().exit();
    const std::set<std::string> heard = std::exchange(notes_.told, {});
    start();
    walk_->begin(nullptr, 0);
    walk_->wait(VISIT);
    const bool isCutShort = interruption_ && interruption_->then == Interruption::Then::Leave;
    for (const std::string& text : notes_.told) {
        if (!isCutShort && heard.contains(text)) complain("is told again: " + text);
    }
    notes_.told = heard;
    marks_ = marksOf(walk_->game());
}

void Trial::compare(const Trial& plain) {
    const auto report = [this](const std::string& what, const auto& missing) {
        for (const std::string& item : missing) complain(what + item);
    };
    const bool isExcused = !isDone_ || interruption_->then == Interruption::Then::Leave;
    if (!isExcused)
        report("is missing in the save: ",
               missingIn({plain.marks_.begin(), plain.marks_.end()}, marks_));
    if (flow_.isJourney) {
        for (const std::string& text : plain.notes_.told) {
            const auto isPart = [&text](const std::string& start) {
                return text.starts_with(start);
            };
            if (!isExcused && !notes_.told.contains(text) &&
                std::ranges::none_of(flow_.remarks, isPart))
                complain("is never told: " + text);
        }
        return;
    }

    const auto deedsOf = [this](const Trial& trial) {
        std::multiset<std::string> deeds(trial.deeds().begin(), trial.deeds().end());
        // Whoever leaves a battle pays again for the next, in a tournament with gems, or not at
        // all.
        if (interruption_->at == Interruption::At::Battle) {
            std::erase_if(deeds, [this](const std::string& deed) {
                return deed.starts_with("energy") || (flow_.isOnline && deed.starts_with("gems"));
            });
        }
        return deeds;
    };
    report("is booked, but not in an undisturbed run: ", missingIn(deedsOf(*this), deedsOf(plain)));
    if (!isExcused) report("is never booked: ", missingIn(deedsOf(plain), deedsOf(*this)));
}

}  // namespace ravel
