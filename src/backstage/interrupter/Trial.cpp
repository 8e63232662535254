#include "backstage/interrupter/Trial.h"

#include <iostream>

#include "backstage/Sight.h"
#include "backstage/journey/Player.h"
#include "model/map/LevelsManager.h"
#include "services/saves/LoadSave.h"
#include "services/state/GameData.h"

namespace ravel {
namespace {

/// Time enough for whatever the map has to tell.
constexpr Duration VISIT = ms(8000);
/// The game's own, until it says that an answer seems lost.
constexpr Duration PATIENCE = ms(16'000);

using Cost = Interruption::Cost;
using At = Interruption::At;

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
    : flow_(flow), plain_(plain), interruption_(interruption), step_(step) {
    strangers_.isOnceOnly = flow.isOnceOnly;
    strangers_.witness = [this](const Callback& answer, bool isEcho) {
        notes_.books.hear(walk_->game(), answer, isEcho || (flow_.instead && hasPaid()));
    };
    try {
        if (plain) {
            suitcase_.pack(plain->luggage_);
            notes_.calendar = plain->departure_;
        } else {
            prepare();
        }
        start();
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
    walk_.emplace(suitcase_, strangers_, notes_);
    if (flow_.isOnline) walk_->useServer();
    if (flow_.isJourney) return walk_->open();
    walk_->startAtMap();
    // Some windows open by themselves, one after the other.
    do {
        goToMap();
        walk_->wait(VISIT);
    } while (findTopmost(walk_->game().stage, asksForAnswer));
}

bool Trial::hasPaid() const {
    return std::ranges::any_of(deeds(),
                               [](const std::string& deed) { return deed.starts_with("gems"); });
}

void Trial::play() {
    if (interruption_ && interruption_->at == At::SecondTime) return playTwice();
    walk_->begin(interruption_, step_);
    const std::string before = notes_.books.rest();
    for (int attempt = 1; !isDone_; ++attempt) {
        const std::string trouble = playOnce();
        const bool mayFail = attempt == 1 && cost() != Cost::Nothing;
        if (!trouble.empty() && !mayFail) return complain(trouble);
        walk_->calmDown();
        walk_->waitFor("all have answered", [this] { return !strangers_.isBusy(); }, ms(30'000));
        if (!flow_.isJourney) goToMap();
        walk_->settleBooks();
        isDone_ = !mayFail || hasAll(trouble.empty());
        // Who has got a part of it can't begin at the beginning.
        const bool isUntouched = !hasPaid() && notes_.books.rest() == before;
        if (!flow_.isJourney && (cost() == Cost::Affair || !isUntouched)) return;
    }
}

/// What is booked tells more than how far he came: a window may have taken the touch that counts,
/// or he was stopped when he had what he wanted.
bool Trial::hasAll(bool isAtEnd) const {
    if (flow_.isJourney || plain_->deeds().empty()) return isAtEnd;
    return missingIn(deedsToCompare(*plain_), deedsToCompare(*this)).empty();
}

/// Whoever gets no answer goes away, comes back and does it again, or in another way; and once more
/// when the answer has come, in the window that is still open.
void Trial::playTwice() {
    static const Interruption ANSWER{.name = "answer", .after = [](Walk& walk, Vec2) {
                                         walk.strangers.answerHeld();
                                         walk.wait(frames(5));
                                     }};
    walk_->begin(nullptr, 0);
    strangers_.manner = Manner::Held;
    playOnce();  // he may not get to its end without the answer
    walk_->wait(PATIENCE);
    try {
        if (interruption_->before) interruption_->before(*walk_, {});
        goToMap();
    } catch (const Walk::Cut&) {
        kill();
        start();
    }
    notes_.touches.clear();
    walk_->begin(&ANSWER, step_);
    try {
        (flow_.instead ? flow_.instead : flow_.play)(*walk_);
    } catch (const std::exception&) {
        walk_->expect(true, {});  // it may be sold by now, but an error in the log is no excuse
    }
    walk_->calmDown();
    strangers_.answerHeld();
    walk_->wait(VISIT);
    walk_->touchAgain();
    walk_->wait(VISIT);
    goToMap();
}

std::string Trial::playOnce() {
    try {
        flow_.play(*walk_);
        walk_->wait(VISIT);  // for films, flights and other shows
        return {};
    } catch (const Walk::Cut& cut) {
        if (cut.isProgramOver) {
            const std::string won = walk_->settledWin();
            kill();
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

/// A program that is taken down in order would still write what it has failed to write.
void Trial::kill() {
    const Suitcase disk;
    disk.pack(suitcase_);
    walk_.reset();
    std::filesystem::remove_all(suitcase_.path);
    suitcase_.pack(disk);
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
    const bool isCutShort = cost() == Cost::Affair;
    for (const std::string& text : notes_.told) {
        if (!isCutShort && heard.contains(text)) complain("is told again: " + text);
    }
    notes_.told = heard;
    marks_ = marksOf(walk_->game());
    if (strangers_.hasReceipts()) complain("the store is never told that a payment has arrived");
}

void Trial::compare(const Trial& plain) {
    const auto report = [this](const std::string& what, const auto& missing) {
        for (const std::string& item : missing) complain(what + item);
    };
    const bool isWhole = isDone_ && cost() != Cost::Affair;
    if (isWhole)
        report("is missing in the save: ",
               missingIn({plain.marks_.begin(), plain.marks_.end()}, marks_));
    if (flow_.isJourney) {
        for (const std::string& text : plain.notes_.told) {
            const auto isPart = [&text](const std::string& start) {
                return text.starts_with(start);
            };
            if (isWhole && !notes_.told.contains(text) &&
                std::ranges::none_of(flow_.remarks, isPart))
                complain("is never told: " + text);
        }
        return;
    }

    if (interruption_->at == At::SecondTime) return;  // he may buy as often as he likes
    const auto done = deedsToCompare(*this), wanted = deedsToCompare(plain);
    report("is booked, but not in an undisturbed run: ", missingIn(done, wanted));
    if (isWhole) report("is never booked: ", missingIn(wanted, done));
}

std::multiset<std::string> Trial::deedsToCompare(const Trial& trial) const {
    std::multiset<std::string> deeds(trial.deeds().begin(), trial.deeds().end());
    // A tournament takes gems instead.
    if (cost() == Cost::Fee) {
        std::erase_if(deeds, [this](const std::string& deed) {
            return deed.starts_with("energy") || (flow_.isOnline && deed.starts_with("gems"));
        });
    }
    return deeds;
}

}  // namespace ravel
