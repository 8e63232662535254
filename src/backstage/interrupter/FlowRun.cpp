#include "backstage/interrupter/FlowRun.h"

#include "backstage/Sight.h"
#include "backstage/journey/Player.h"
#include "model/map/LevelsManager.h"
#include "services/state/GameData.h"

namespace ravel::interrupter {
namespace {

/// Long enough for everything that the map shows by itself after it was opened.
constexpr Duration VISIT = ms(8000);
/// After this time, the game no longer waits for the answer to an ad or a purchase.
constexpr Duration PATIENCE = ms(16'000);

using Cost = Interruption::Cost;
using At = Interruption::At;

/// Progress that an interruption must not prevent: the open places on the map, and small saved
/// values such as the speed of a prize ladder.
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
    return std::ranges::any_of(transactions(), [](const std::string& transaction) {
        return transaction.starts_with("gems");
    });
}

/// Plays the flow. If the interruption has stopped the player before he paid or received anything,
/// plays the flow again. This second attempt must succeed.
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

/// A flow can't be repeated once the player has paid for a part of it or received something. A
/// journey can always be continued.
bool FlowRun::canTryAgain(const std::string& before) const {
    if (flow_.isJourney) return true;
    return cost() != Cost::WholeFlow && !hasPaid() && notes_.books.otherDataAtTouch() == before;
}

/// True if the player has got everything that he gets without an interruption. `isAtEnd` doesn't
/// tell this: a player can reach the flow's end although a window took the touch that buys
/// something, and can be stopped before the end although he has bought everything.
bool FlowRun::hasEverything(bool isAtEnd) const {
    if (flow_.isJourney || undisturbed_->transactions().empty()) return isAtEnd;
    return findMissing(transactionsToCompare(*undisturbed_), transactionsToCompare(*this)).empty();
}

/// An ad or the store doesn't answer, so the player returns to the map and repeats the flow,
/// perhaps with `Flow::alternative`. The answer comes during this second attempt. At the end he
/// touches the last place again, because a window may still be open there.
void FlowRun::playAgainWithoutAnswer() {
    static const Interruption LATE_ANSWER{.name = "answer", .after = [](Walk& walk, Vec2) {
                                              walk.services.answerHeld();
                                              walk.wait(frames(5));
                                          }};
    walk_->startCounting(nullptr, 0);
    services_.answerMode = AnswerMode::Held;
    attemptFlow();  // may fail without the answer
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
        walk_->checkLog();  // the product may be sold already, so only errors in the log count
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
        walk_->wait(VISIT);  // for ads, flying prizes and other animations
        return {};
    } catch (const Walk::FlowBroken& broken) {
        if (broken.isProgramOver) {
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

/// Ends the game, but keeps the save files as they are now. Otherwise the game could write a save
/// while it ends, which a killed game can't do.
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

/// Closes all windows. Repeats this until none is left, because some windows open by themselves
/// after others were closed.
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

/// Restarts the game. The player must find everything that he had before, and no text may be shown
/// again that he has already read to its end.
void FlowRun::checkNextStart() {
    walk_->game().exit();
    const std::set<std::string> toldBefore = std::move(notes_.told);
    notes_.told.clear();
    start();
    walk_->startCounting(nullptr, 0);
    walk_->wait(VISIT);
    const bool mayBeCutShort = cost() == Cost::WholeFlow;
    for (const std::string& text : notes_.told) {
        if (!mayBeCutShort && toldBefore.contains(text)) addFault("is told again: " + text);
    }
    notes_.told = toldBefore;
    progressAtEnd_ = progressMarks(walk_->game());
    if (services_.hasReceipts()) addFault("the store is never told that a payment has arrived");
}

void FlowRun::compareWithUndisturbed(const FlowRun& undisturbed) {
    const auto report = [this](const std::string& what, const auto& missing) {
        for (const std::string& item : missing) addFault(what + item);
    };
    // If the interruption may end the flow early, the player may have less than in `undisturbed`.
    const bool mustBeComplete = isComplete_ && cost() != Cost::WholeFlow;
    if (mustBeComplete)
        report("is missing in the save: ",
               findMissing({undisturbed.progressAtEnd_.begin(), undisturbed.progressAtEnd_.end()},
                           progressAtEnd_));
    // What a player buys on a journey depends on how his battles go, so texts are compared instead.
    if (flow_.isJourney) {
        for (const std::string& text : undisturbed.notes_.told) {
            const bool isOptional = std::ranges::any_of(
                flow_.optionalTexts,
                [&text](const std::string& start) { return text.starts_with(start); });
            if (mustBeComplete && !isOptional && !notes_.told.contains(text))
                addFault("is never told: " + text);
        }
        return;
    }

    if (interruption_->at == At::SecondAttempt) return;  // both attempts may buy something
    auto made = transactionsToCompare(*this);
    // If the interruption itself buys things several times, counts equal transactions as one.
    if (interruption_->isRepeating) {
        const std::set<std::string> kinds(made.begin(), made.end());
        made = {kinds.begin(), kinds.end()};
    }
    const auto expected = transactionsToCompare(undisturbed);
    report("is booked, but not in an undisturbed run: ", findMissing(made, expected));
    if (mustBeComplete) report("is never booked: ", findMissing(expected, made));
}

std::multiset<std::string> FlowRun::transactionsToCompare(const FlowRun& run) const {
    std::multiset<std::string> transactions(run.transactions().begin(), run.transactions().end());
    // Entering a battle again costs energy, or gems in a tournament, so these are paid more often.
    if (cost() == Cost::RetryAndFee) {
        std::erase_if(transactions, [this](const std::string& transaction) {
            return transaction.starts_with("energy") ||
                   (flow_.isOnline && transaction.starts_with("gems"));
        });
    }
    return transactions;
}

}  // namespace ravel::interrupter
