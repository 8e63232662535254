#include "backstage/interrupter/FlowRun.h"

#include "backstage/Sight.h"
#include "backstage/journey/Player.h"
#include "model/map/LevelsManager.h"
#include "services/state/GameData.h"

namespace ravel::interrupter {
namespace {

/// Time enough for whatever the map has to tell.
constexpr Duration VISIT = ms(8000);
/// The game's own, until it says that an answer seems lost.
constexpr Duration PATIENCE = ms(16'000);

using Cost = Interruption::Cost;
using At = Interruption::At;

/// What nobody may miss: the places open, and small marks such as the pace of a prize ladder.
std::set<std::string> progressOf(Game& game) {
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

FlowRun::FlowRun(const Flow& flow, const FlowRun* plain, const Interruption* interruption, int step)
    : flow_(flow), plain_(plain), interruption_(interruption), step_(step) {
    services_.isOnceOnly = flow.isOnceOnly;
    services_.witness = [this](const Callback& answer, bool isEcho) {
        notes_.books.hear(walk_->game(), answer, isEcho || (flow_.instead && hasPaid()));
    };
    try {
        if (plain) {
            saves_.copyAll(plain->savesAtStart_.path);
            notes_.calendar = plain->calendarAtStart_;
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

void FlowRun::prepare() {
    if (!flow_.save.empty()) saves_.copySave(flow_.save);
    if (flow_.given) {
        start();
        flow_.given(*walk_);
        walk_->game().exit();
        walk_.reset();
    }
    savesAtStart_.copyAll(saves_.path);
    calendarAtStart_ = notes_.calendar;
}

void FlowRun::start() {
    walk_.reset();
    walk_.emplace(saves_, services_, notes_);
    if (flow_.isOnline) walk_->useServer();
    if (flow_.isJourney) return walk_->open();
    walk_->startAtMap();
    closeAll();
}

bool FlowRun::hasPaid() const {
    return std::ranges::any_of(deeds(),
                               [](const std::string& deed) { return deed.starts_with("gems"); });
}

/// The flow is tried once. If the interruption excuses that it fails, and has left all as it was,
/// it is tried again, and then it has to succeed.
void FlowRun::play() {
    if (interruption_ && interruption_->at == At::SecondTime) return playTwice();
    walk_->begin(interruption_, step_);
    const std::string before = notes_.books.rest();
    const std::string trouble = playOnce();
    if (!trouble.empty() && cost() == Cost::Nothing) return complain(trouble);
    comeToRest();
    isDone_ = cost() == Cost::Nothing || hasAll(trouble.empty());
    if (isDone_ || !canBeginAgain(before)) return;
    if (const std::string again = playOnce(); !again.empty()) return complain(again);
    comeToRest();
    isDone_ = true;
}

void FlowRun::comeToRest() {
    walk_->calmDown();
    walk_->waitFor("all have answered", [this] { return !services_.isBusy(); }, ms(30'000));
    if (!flow_.isJourney) closeAll();
    walk_->settleBooks();
}

/// Whoever has got a part of it can't. A journey only goes on.
bool FlowRun::canBeginAgain(const std::string& before) const {
    if (flow_.isJourney) return true;
    return cost() != Cost::Affair && !hasPaid() && notes_.books.rest() == before;
}

/// What is booked tells more than how far he came: a window may have taken the touch that counts,
/// or he was stopped when he had what he wanted.
bool FlowRun::hasAll(bool isAtEnd) const {
    if (flow_.isJourney || plain_->deeds().empty()) return isAtEnd;
    return missingIn(deedsToCompare(*plain_), deedsToCompare(*this)).empty();
}

/// Whoever gets no answer goes away, comes back and does it again, or in another way; and once more
/// when the answer has come, in the window that is still open.
void FlowRun::playTwice() {
    static const Interruption ANSWER{.name = "answer", .after = [](Walk& walk, Vec2) {
                                         walk.services.answerHeld();
                                         walk.wait(frames(5));
                                     }};
    walk_->begin(nullptr, 0);
    services_.manner = Manner::Held;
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
        walk_->checkLog();  // it may be sold by now, but that excuses no error
    }
    walk_->calmDown();
    services_.answerHeld();
    walk_->wait(VISIT);
    walk_->touchAgain();
    walk_->wait(VISIT);
    goToMap();
}

std::string FlowRun::playOnce() {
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
        walk_->checkLog();
        return problem.what() + nameOfTop();
    }
}

/// A program that is taken down in order would still write what it has failed to write.
void FlowRun::kill() {
    const SaveFolder disk;
    disk.copyAll(saves_.path);
    walk_.reset();
    std::filesystem::remove_all(saves_.path);
    saves_.copyAll(disk.path);
}

std::string FlowRun::nameOfTop() const {
    const Ref<Node> found = findTopmost(walk_->game().stage, asksForAnswer);
    if (!found) return {};
    const Node& top = *found;
    return std::string(", beneath ") + typeid(top).name() + " " + top.name;
}

/// Some windows open by themselves, one after the other, once the player is free.
void FlowRun::closeAll() {
    do {
        goToMap();
        walk_->wait(VISIT);
    } while (findTopmost(walk_->game().stage, asksForAnswer));
}

void FlowRun::goToMap() {
    ravel::goToMap(*walk_);
    walk_->waitFor("something on the map can be touched",
                   [this] { return !walk_->litButtons().empty(); });
}

/// Whoever comes back finds all that he has left, and hears nothing a second time that he could
/// hear to its end.
void FlowRun::comeBack() {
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
    progressAtEnd_ = progressOf(walk_->game());
    if (services_.hasReceipts()) complain("the store is never told that a payment has arrived");
}

void FlowRun::compare(const FlowRun& plain) {
    const auto report = [this](const std::string& what, const auto& missing) {
        for (const std::string& item : missing) complain(what + item);
    };
    const bool isWhole = isDone_ && cost() != Cost::Affair;
    if (isWhole)
        report(
            "is missing in the save: ",
            missingIn({plain.progressAtEnd_.begin(), plain.progressAtEnd_.end()}, progressAtEnd_));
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
    auto done = deedsToCompare(*this);
    if (interruption_->isRepeating) {
        const std::set<std::string> kinds(done.begin(), done.end());
        done = {kinds.begin(), kinds.end()};
    }
    const auto wanted = deedsToCompare(plain);
    report("is booked, but not in an undisturbed run: ", missingIn(done, wanted));
    if (isWhole) report("is never booked: ", missingIn(wanted, done));
}

std::multiset<std::string> FlowRun::deedsToCompare(const FlowRun& run) const {
    std::multiset<std::string> deeds(run.deeds().begin(), run.deeds().end());
    // A tournament takes gems instead.
    if (cost() == Cost::Fee) {
        std::erase_if(deeds, [this](const std::string& deed) {
            return deed.starts_with("energy") || (flow_.isOnline && deed.starts_with("gems"));
        });
    }
    return deeds;
}

}  // namespace ravel::interrupter
