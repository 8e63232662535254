// Plays many tasks of a player, and interrupts him at every touch to check that he loses nothing.
// Such a task is called a flow.
//
// interrupter [--every N] [--jobs N]
// plays every flow without an interruption, and then once for each of its steps and each kind of
// interruption. For each fault it prints the command that repeats it:
//
// interrupter FLOW [INTERRUPTION [STEP]]
//
// interrupter --short
// plays a small selection of these runs, for ctest.
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <iostream>

#include "app/Play.h"
#include "backstage/interrupter/FlowRun.h"
#include "backstage/interrupter/Interruption.h"

namespace ravel::interrupter {
namespace {

constexpr const char* USAGE =
    "usage: interrupter [--every N] [--jobs N]\n       interrupter FLOW [INTERRUPTION [STEP]]\n"
    "       interrupter --short\n";
/// On the command line, this word replaces the name of an interruption. The flow is then played
/// without one, and its steps and transactions are printed.
constexpr const char* UNDISTURBED = "undisturbed";
/// A run that uses more seconds of processor time than this counts as hanging. Real time isn't
/// measured, because the machine may be busy with other work.
constexpr int LONGEST_RUN = 60;

struct Request {
    std::string flow;
    const Interruption* interruption = nullptr;
    bool isUndisturbed = false;
    std::optional<int> step;
    int jobs = 1;
    int every = 1;
    bool isShort = false;

    explicit Request(std::span<char* const> words) {
        std::vector<std::string> names;
        for (std::size_t i = 0; i < words.size(); ++i) {
            const std::string word = words[i];
            if (word == "--short") {
                isShort = true;
            } else if (word == "--every" && i + 1 < words.size()) {
                every = std::max(1, std::atoi(words[++i]));
            } else if (word == "--jobs" && i + 1 < words.size()) {
                jobs = std::max(1, std::atoi(words[++i]));
            } else if (word.starts_with("-")) {
                throw std::invalid_argument("there is no option " + word);
            } else {
                names.push_back(word);
            }
        }
        if (names.size() > 3) throw std::invalid_argument("nothing follows a step");
        names.resize(3);
        const std::string& flowName = names[0];
        const std::string& interruptionName = names[1];
        const std::string& number = names[2];
        isUndisturbed = flowName == UNDISTURBED || interruptionName == UNDISTURBED;
        if (flowName != UNDISTURBED) flow = flowName;
        if (!isUndisturbed && !interruptionName.empty())
            interruption = &Interruption::find(interruptionName);
        if (!number.empty()) step = std::stoi(number);
    }
};

/// Ends this process when it has used this many seconds of processor time; 0 removes the limit.
void limitWork(int seconds) {
    const itimerval limit{.it_interval = {}, .it_value = {.tv_sec = seconds, .tv_usec = 0}};
    setitimer(ITIMER_PROF, &limit, nullptr);
}

/// Runs `work` in a child process, because it may crash or hang. Returns true if `work` does.
bool passesInOwnProcess(const std::string& name, const std::function<bool()>& work) {
    std::cout.flush();
    const pid_t child = fork();
    if (child == 0) {
        limitWork(LONGEST_RUN);
        const bool isFine = work();
        std::cout.flush();
        _exit(isFine ? EXIT_SUCCESS : EXIT_FAILURE);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) {
        std::cout << "interrupter " << name << "  # "
                  << (WTERMSIG(status) == SIGPROF ? "hangs" : "crashes") << std::endl;
    }
    return status == 0;
}

bool report(const std::string& name, const FlowRun& run) {
    for (const std::string& fault : run.faults())
        std::cout << "interrupter " + name + "  # " + fault + "\n" << std::flush;
    return run.faults().empty();
}

bool fitsTouch(const Notes::Touch& touch, int step, Interruption::At at) {
    using enum Interruption::At;
    switch (at) {
        case EachTap: return touch.kind != Notes::Touch::Kind::Drag;
        case EachButton: return touch.kind == Notes::Touch::Kind::Button;
        case FirstTouch: return step == 0;
        case TouchInBattle: return touch.isInBattle;
        default: return true;
    }
}

/// The names of all touches of the flow, or of all its transactions if `what` interrupts these.
/// Empty if `what` can't interrupt this flow.
std::vector<std::string> occasionsOf(const Interruption& what, const FlowRun& undisturbed) {
    using enum Interruption::At;
    if (what.at == EachTransaction) return undisturbed.transactions();
    const bool needsAdOrPurchase = what.at == FirstTouch || what.at == SecondAttempt;
    if (needsAdOrPurchase && !undisturbed.hasUsedServices()) return {};
    std::vector<std::string> touches;
    for (const Notes::Touch& touch : undisturbed.touches()) touches.push_back(touch.what);
    return touches;
}

/// The numbers of the touches or transactions to interrupt. Leaves out repetitions: if the player
/// touches "buy" after "shop" for the second time, this touch isn't interrupted again, unless a new
/// text has appeared since the first time.
std::vector<int> stepsOf(const Interruption& what, const FlowRun& undisturbed) {
    const int count = static_cast<int>(occasionsOf(what, undisturbed).size());
    std::vector<int> steps;
    if (what.at == Interruption::At::EachTransaction) {
        for (int transaction = 0; transaction < count; ++transaction) steps.push_back(transaction);
        return steps;
    }
    std::set<std::tuple<std::string, std::string, std::size_t>> seen;
    std::string previous;
    for (int step = 0; step < count; ++step) {
        const Notes::Touch& touch = undisturbed.touches()[step];
        const bool isNew = seen.emplace(previous, touch.what, touch.told).second;
        if (isNew && fitsTouch(touch, step, what.at)) steps.push_back(step);
        previous = touch.what;
    }
    return steps;
}

void printSteps(const Flow& flow, const FlowRun& undisturbed) {
    std::cout << flow.name << ":";
    for (const Notes::Touch& touch : undisturbed.touches()) std::cout << " [" << touch.what << "]";
    for (const std::string& transaction : undisturbed.transactions())
        std::cout << "\n    " << transaction;
    std::cout << std::endl;
}

/// Plays the flow once without an interruption. The runs with interruptions are divided into
/// `request.jobs` parts, of which this function plays number `part`. Returns the number of runs
/// with faults.
int runPart(const Flow& flow, const Request& request, int part) {
    limitWork(LONGEST_RUN);
    const FlowRun undisturbed(flow);
    limitWork(0);
    if (request.isUndisturbed) printSteps(flow, undisturbed);
    if (!report(flow.name + " " + UNDISTURBED, undisturbed)) return 1;
    if (request.isUndisturbed) return 0;
    int found = 0, runs = 0, bad = 0;
    for (const Interruption& what : Interruption::all()) {
        if (request.interruption && request.interruption != &what) continue;
        const std::vector<std::string> occasions = occasionsOf(what, undisturbed);
        if (request.step && (*request.step < 0 || *request.step >= std::ssize(occasions)))
            throw std::invalid_argument(flow.name + " has " + std::to_string(occasions.size()) +
                                        " steps for " + what.name);
        for (const int step :
             request.step ? std::vector{*request.step} : stepsOf(what, undisturbed)) {
            const int number = found;
            ++found;
            const bool isSkipped = number % request.every != 0;
            const bool isOfThisPart = number / request.every % request.jobs == part;
            if (isSkipped || !isOfThisPart) continue;
            ++runs;
            const std::string name = flow.name + " " + what.name + " " + std::to_string(step);
            const auto run = [&] {
                const FlowRun disturbed(flow, &undisturbed, &what, step);
                return report(name + " (" + occasions[step] + ")", disturbed);
            };
            // A single run stays in this process, because it is easier to debug there.
            const bool hasPassed = request.step ? run() : passesInOwnProcess(name, run);
            if (!hasPassed) ++bad;
        }
    }
    std::cout << flow.name << ": " << undisturbed.touches().size() << " steps, " << runs
              << " runs, " << bad << " with faults" << std::endl;
    // A request that fits no run must not look like a success.
    if (found == 0) ++bad;
    return bad;
}

/// Plays a small selection of flows, each with only one kind of interruption.
int runShort(Request request) {
    struct Sample {
        const char *flow, *interruption;
        int every = 1;  // 2: interrupts at every second step only
    };
    constexpr Sample SAMPLES[]{
        {"tired-start", "call"},
        {"restart-tired", "again-0.3", 2},
        {"forge", "again-0.3"},
        {"hero-level", "again-0.1"},
        {"hero-reset", "again-0.3"},
        {"quest-skip", "finger"},
        {"card-shop", "again-0.3"},
        {"free-gems", "back"},
        {"ladder", "back"},
        {"ladder", "twice"},
        {"gem-shop", "late"},
        {"free-gems", "late-again"},
        {"free-gems", "kill-deed"},
        {"hero-level", "kill-later"},
        {"raise-hero", "again-0.1", 2},
        {"fight-level2", "kill", 5},
        {"fight-level3", "restart", 7},
        {"fight-level3", "end", 7},
    };
    int bad = 0;
    for (const Sample& sample : SAMPLES) {
        request.interruption = &Interruption::find(sample.interruption);
        request.every = sample.every;
        bad += runPart(Flows::find(sample.flow), request, 0);
    }
    return bad == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

int run(const Request& request) {
    if (request.isShort) return runShort(request);
    if (request.step) return runPart(Flows::find(request.flow), request, 0) > 0;
    std::vector<const Flow*> flows;
    if (!request.flow.empty()) {
        flows.push_back(&Flows::find(request.flow));
    } else {
        for (const auto& [name, flow] : Flows::all()) flows.push_back(&flow);
    }
    bool isFine = true;
    int running = 0;
    const auto waitForOne = [&] {
        int status = 0;
        wait(&status);
        if (status != 0) isFine = false;
        --running;
    };
    const int parts = request.isUndisturbed ? 1 : request.jobs;
    for (const Flow* flow : flows) {
        for (int part = 0; part < parts; ++part) {
            if (running == request.jobs) waitForOne();
            std::cout.flush();
            if (fork() == 0)
                _exit(runPart(*flow, request, part) == 0 ? EXIT_SUCCESS : EXIT_FAILURE);
            ++running;
        }
    }
    while (running > 0) waitForOne();
    return isFine ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace ravel::interrupter

int main(int count, char** words) {
    using namespace ravel;
    using namespace ravel::interrupter;
    return runProgram({words, words + count}, USAGE,
                      [](std::span<char* const> arguments) { return run(Request(arguments)); });
}
