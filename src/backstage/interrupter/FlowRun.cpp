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
std::set<std::string> progressMarks(Game& game) {
    std::set<std::string> marks;
    for (const auto& [name, value] : game.data.data) marks.insert(name + " = " + value);
    for (const NodeRecord* place : game.levels.getLevelsByType()) marks.insert(place->name);
    return marks;
}

template <class Items>
std::multiset<std::string> findMissing(const std::multiset<std::string>& expected,
                                       const Items& found) {
    const std::multiset<std::string> sorted(found.begin(), found.end());
    std::multiset<std::string> missing;
    std::ranges::set_difference(expected, sorted, std::inserter(missing, missing.end()));
    return missing;
}

}  // namespace

FlowRun::FlowRun(const Flow& flow, const FlowRun* undisturbed, const Interruption* interruption,
                 int step)
    : flow_(flow), undisturbed_(undisturbed), interruption_(interruption), step_(step) {
    services_.isSoldOnce = flow.isSoldOnce;
    services_.deliver = [this](const Callback& answer, bool isRepeated) {
        notes_.books.checkAnswer(walk_->game(), answer,
                                 isRepeated || (flow_.alternative && hasPaid()));
    };
    try {
        if (undisturbed) {
            saves_.copyAll(undisturbed->savesAtStart_.path);
            notes_.calendar = undisturbed->calendarAtStart_;
        } else {
            prepare();
        }
        start();
        play();
        checkNextStart();
        if (undisturbed && !flow.isStaged) compareWithUndisturbed(*undisturbed);
    } catch (const std::exception& problem) {
        addFault(problem.what());
    }
    if (!flow.isStaged) {
        for (const std::string& fault : notes_.books.faults()) addFault(fault);
    }
    walk_.reset();
}

void FlowRun::prepare() {
    if (!flow_.save.empty()) saves_.copySave(flow_.save);
    if (flow_.beforehand) {
        start();
        flow_.beforehand(*walk_);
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
    if (flow_.isJourney) return walk_->openGame();
    walk_->startAtMap();
    closeAll();
}

bool FlowRun::hasPaid() const {
    return std::ranges::any_of(transactions(),
                               [](const std::string& deed) { return deed.starts_with("gems"); });
}

/// The flow is tried once. If the interruption excuses that it fails, and has left all as it was,
/// it is tried again, and then it has to succeed.
void FlowRun::play() {
    if (interruption_ && interruption_->at == At::SecondAttempt) return playAgainWithoutAnswer();
    walk_->startCounting(interruption_, step_);
    const std::string before = notes_.books.otherDataAtTouch();
    const std::string firstProblem = attemptFlow();
    const bool hasFinished = firstProblem.empty();
    if (!hasFinished && cost() == Cost::Nothing) return addFault(firstProblem);
    waitForAnswers();
    isComplete_ = cost() == Cost::Nothing || hasEverything(hasFinished);
    if (isComplete_ || !canTryAgain(before)) return;
    const std::string secondProblem = attemptFlow();
    if (!secondProblem.empty()) return addFault(secondProblem);
    waitForAnswers();
    isComplete_ = true;
}

void FlowRun::waitForAnswers() {
    walk_->stopCounting();
    walk_->waitFor("all have answered", [this] { return !services_.isBusy(); }, ms(30'000));
    if (!flow_.isJourney) closeAll();
    walk_->acceptChanges();
}

/// Whoever has got a part of it can't. A journey only goes on.
bool FlowRun::canTryAgain(const std::string& before) const {
    if (flow_.isJourney) return true;
    return cost() != Cost::WholeFlow && !hasPaid() && notes_.books.otherDataAtTouch() == before;
}

/// What is booked tells more than how far he came: a window may have taken the touch that counts,
/// or he was stopped when he had what he wanted.
bool FlowRun::hasEverything(bool isAtEnd) const {
    if (flow_.isJourney || undisturbed_->transactions().empty()) return isAtEnd;
    return findMissing(transactionsToCompare(*undisturbed_), transactionsToCompare(*this)).empty();
}

/// Whoever gets no answer goes away, comes back and does it again, or in another way; and once more
/// when the answer has come, in the window that is still open.
void FlowRun::playAgainWithoutAnswer() {
    static const Interruption LATE_ANSWER{.name = "answer", .after = [](Walk& walk, Vec2) {
                                              walk.services.answerHeld();
                                              walk.wait(frames(5));
                                          }};
    walk_->startCounting(nullptr, 0);
    services_.answerMode = AnswerMode::Held;
    attemptFlow();  // he may not get to its end without the answer
    walk_->wait(PATIENCE);
    try {
        if (interruption_->before) interruption_->before(*walk_, {});
        goToMap();
    } catch (const Walk::FlowBroken&) {
        killProgram();
        start();
    }
    notes_.touches.clear();
    walk_->startCounting(&LATE_ANSWER, step_);
    try {
        const auto& secondAttempt = flow_.alternative ? flow_.alternative : flow_.play;
        secondAttempt(*walk_);
    } catch (const std::exception&) {
        walk_->checkLog();  // it may be sold by now, but that excuses no error
    }
    walk_->stopCounting();
    services_.answerHeld();
    walk_->wait(VISIT);
    walk_->touchAgain();
    walk_->wait(VISIT);
    goToMap();
}

std::string FlowRun::attemptFlow() {
    try {
        flow_.play(*walk_);
        walk_->wait(VISIT);  // for films, flights and other shows
        return {};
    } catch (const Walk::FlowBroken& cut) {
        if (cut.isProgramOver) {
            const std::string won = walk_->settledWin();
            killProgram();
            start();
            walk_->startCounting(nullptr, 0);
            if (!won.empty() && !walk_->game().levels.isDone(won))
                addFault("the win is lost: " + won);
        }
        return "The player was taken away";
    } catch (const std::exception& problem) {
        walk_->checkLog();
        return problem.what() + nameOfTop();
    }
}

/// A program that is taken down in order would still write what it has failed to write.
void FlowRun::killProgram() {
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
                   [this] { return !walk_->pressableButtons().empty(); });
}

/// Whoever comes back finds all that he has left, and hears nothing a second time that he could
/// hear to its end.
void FlowRun::checkNextStart() {
    walk_->game().exit();
    const std::set<std::string> toldBefore = std::move(notes_.told);
    notes_.told.clear();
    start();
    walk_->startCounting(nullptr, 0);
    walk_->wait(VISIT);
    const bool isCutShort = cost() == Cost::WholeFlow;
    for (const std::string& text : notes_.told) {
        if (!isCutShort && toldBefore.contains(text)) addFault("is told again: " + text);
    }
    notes_.told = toldBefore;
    progressAtEnd_ = progressMarks(walk_->game());
    if (services_.hasReceipts()) addFault("the store is never told that a payment has arrived");
}

void FlowRun::compareWithUndisturbed(const FlowRun& undisturbed) {
    const auto report = [this](const std::string& what, const auto& missing) {
        for (const std::string& item : missing) addFault(what + item);
    };
    const bool isWhole = isComplete_ && cost() != Cost::WholeFlow;
    if (isWhole)
        report("is missing in the save: ",
               findMissing({undisturbed.progressAtEnd_.begin(), undisturbed.progressAtEnd_.end()},
                           progressAtEnd_));
    if (flow_.isJourney) {
        for (const std::string& text : undisturbed.notes_.told) {
            const bool isOptional = std::ranges::any_of(
                flow_.optionalTexts,
                [&text](const std::string& start) { return text.starts_with(start); });
            if (isWhole && !isOptional && !notes_.told.contains(text))
                addFault("is never told: " + text);
        }
        return;
    }

    if (interruption_->at == At::SecondAttempt) return;  // he may buy as often as he likes
    auto made = transactionsToCompare(*this);
    if (interruption_->isRepeating) {
        const std::set<std::string> kinds(made.begin(), made.end());
        made = {kinds.begin(), kinds.end()};
    }
    const auto expected = transactionsToCompare(undisturbed);
    report("is booked, but not in an undisturbed run: ", findMissing(made, expected));
    if (isWhole) report("is never booked: ", findMissing(expected, made));
}

std::multiset<std::string> FlowRun::transactionsToCompare(const FlowRun& run) const {
    std::multiset<std::string> transactions(run.transactions().begin(), run.transactions().end());
    // A tournament takes gems instead.
    if (cost() == Cost::RetryAndFee) {
        std::erase_if(transactions, [this](const std::string& deed) {
            return deed.starts_with("energy") || (flow_.isOnline && deed.starts_with("gems"));
        });
    }
    return transactions;
}

}  // namespace ravel::interrupter
