/*
 * Tests saving and loading in real temporary folders, through a small game whose whole state is a
 * number of gems. A `Session` stands for one run of that game: constructing it loads the newest
 * usable save, and destroying it ends the run, so a restart is a second `Session` on the same
 * folder. The tests tell saves apart by their gems, and by which of the two files holds them,
 * since saves alternate between the files. They also damage files by hand, obstruct the folder or
 * kill a forked process, then check what the next `Session` loads and reports.
 */
#include <gmock/gmock.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <thread>

#include "engine/Log.h"
#include "engine/Random.h"
#include "services/saves/Crypto.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"
#include "support/Folders.h"

namespace ravel {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;
using Trouble = LoadSave::Trouble;

// Both names begin with a slash because they are appended to the folder's path as plain text. In
// an empty folder the first save goes to `TWIN`, so `MAIN` is missing until a second save is
// written; some tests use this to notice a save too many.
const std::string MAIN = "/ravelmoor.dat";
const std::string TWIN = "/support.dat";

/// One run of a game that saves only its gems, and a long text that must match them.
struct Session {
    explicit Session(const std::string& folder)
        : saves(log, {.folder = folder, .passPhrase = "sheep"}) {
        saves.addSection({
            .write =
                [this](Json& record) { record["gems"] = gems, record["bulk"] = longTextOf(gems); },
            .read =
                [this](const Json& record) {
                    // Throws before `gems` is assigned, so a refused record leaves the game as it
                    // was.
                    if (record.contains("poison")) throw std::runtime_error("poisoned");
                    gems = valueOr(record, "gems", 0);
                    isWhole = member(record, "bulk") == longTextOf(gems);
                },
            .newGame = [this] { gems = 0; },
            .isRestless = [this] { return isFighting; },
        });
        saves.init();
        // Connected only after `init()` has loaded the files, so troubles found while loading must
        // still reach a listener that comes later.
        saves.troubled.connect(scope, [this](Trouble trouble) { troubles.push_back(trouble); });
    }

    // One letter repeated 5000 times, chosen by the gems: 1 gives 'b', and 27 gives 'b' again. A
    // record with mixed or missing parts of two saves is thus noticed, and each record is larger
    // than the limit in `limitFileSize`.
    static std::string longTextOf(int gems) {
        return std::string(5000, static_cast<char>('a' + gems % 26));
    }

    bool store(int newGems) {
        gems = newGems;
        saves.save();
        return saves.flush();
    }

    /// Runs the game until the condition is true. Returns false if it never is.
    bool playUntil(const std::function<bool()>& isTrue) {
        // Gives up after 10,000 frames, which is at least ten seconds because each frame sleeps
        // for a millisecond. The condition is tested again afterwards because the loop can end for
        // either reason.
        for (int frame = 0; !isTrue() && frame < 10'000; ++frame) playFrame();
        return isTrue();
    }
    void playFrame() {
        saves.update();
        saves.watch();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    int gems = 0;
    bool isFighting = false;
    bool isWhole = true;
    std::vector<Trouble> troubles;
    Log log;
    Clock frames{log};
    LoadSave saves;
    // Declared last and so destroyed first: the connection to `troubled` belongs to it and calls
    // back into this object. `log` and `gems` are declared before `saves` because it still needs
    // them while it is destroyed.
    Scope scope{frames, frames};
};

class Saves : public testing::Test {
protected:
    void put(const std::string& file, const std::string& text) {
        ASSERT_FALSE(writeFile(folder + file, text));
    }
    // "none" isn't valid JSON either, so `gemsIn` returns 0 for a missing file.
    std::string textIn(const std::string& file) { return readFile(folder + file).value_or("none"); }
    /// Returns 0 if the file can't be read, since it may just be replaced by a new one.
    int gemsIn(const std::string& file) {
        const Json save = Json::parse(textIn(file), nullptr, false);
        return save.is_discarded() ? 0 : save.at(0).at("gems").get<int>();
    }
    int gemsAfterRestart() { return Session(folder).gems; }

    // Must stay before `folder`, which is initialized from it. Each test gets its own fixture and
    // thus an empty folder.
    TempFolder temp;
    const std::string folder = temp.path;
};

TEST_F(Saves, TheTwoFilesAreWrittenInTurnAlsoAfterARestartOrANewGame) {
    Session(folder).store(1);
    EXPECT_EQ(gemsIn(TWIN), 1);
    EXPECT_FALSE(fileExists(folder + MAIN));

    Session session(folder);
    session.store(2);
    session.store(3);
    EXPECT_EQ(gemsIn(MAIN), 2);
    EXPECT_EQ(gemsIn(TWIN), 3);

    // Save 3 went to `TWIN`, so the new game's save goes to `MAIN`. A restart must find 0 there
    // and prefer it, although the other file has more gems.
    session.saves.resetData();
    session.store(session.gems);
    EXPECT_EQ(gemsAfterRestart(), 0);
    EXPECT_EQ(gemsIn(TWIN), 3);
}

TEST_F(Saves, TheBetterCopyIsLoadedAndTheNextSaveReplacesTheOther) {
    // The main file gets 1 gem and its twin 2, so `winner` names both the file and the gems to
    // expect. The save number decides before progress, and progress before time: 8 beats 7 in the
    // first row despite less progress. If all are equal, the twin wins. The huge numbers differ by
    // one, which a double couldn't tell apart, so they have to be compared as integers.
    const struct {
        std::string main, twin;
        int winner;
    } CASES[]{
        {R"("saveNumber": 8, "progress": 1, "time": 1)",
         R"("saveNumber": 7, "progress": 9, "time": 9)", 1},
        {R"("saveNumber": 1)", R"("progress": 99)", 1},
        {R"("progress": 3, "time": 1)", R"("progress": 2, "time": 9)", 1},
        {R"("progress": 2, "time": 9)", R"("progress": 2, "time": 8)", 1},
        {R"("progress": 2, "time": 9)", R"("progress": 2, "time": 9)", 2},
        {R"("saveNumber": 18446744073709551615)", R"("saveNumber": 18446744073709551614)", 1},
        {R"("saveNumber": 9223372036854775806)", R"("saveNumber": 9223372036854775807)", 2},
        {R"("saveNumber": 1e300)", R"("saveNumber": -4, "progress": 1e308)", 2},
    };
    for (const auto& [main, twin, winner] : CASES) {
        SCOPED_TRACE(main + " against " + twin);
        put(MAIN, R"([{"gems": 1, )" + main + "}]");
        put(TWIN, R"([{"gems": 2, )" + twin + "}]");
        Session session(folder);
        EXPECT_EQ(session.gems, winner);
        // This must win after a restart even where the loaded save number is 18446744073709551615,
        // the largest in 64 bits, to which one can't be added without wrapping to 0.
        session.store(3);
        EXPECT_EQ(gemsAfterRestart(), 3);
        EXPECT_EQ(gemsIn(winner == 1 ? MAIN : TWIN), winner);
    }
}

TEST_F(Saves, AnUnreadableFileIsKeptUnderAnotherNameAndReportedToLateListenersToo) {
    // Nested 200,000 levels deep, which can exhaust the stack of code that calls itself once per
    // level.
    const std::string deep = std::string(200'000, '[') + std::string(200'000, ']');
    // The texts fail at different stages: some are cut short or aren't JSON, some have the wrong
    // shape, one has a number beyond the range of a double, one is refused by the section's
    // `read`, and the last is encrypted with another pass phrase.
    const std::vector<std::string> texts{
        "",
        R"([{"saveNumber": 9, "gems": 9)",
        std::string(4096, '\0'),
        "\x89PNG\r\n\x1a\n",
        R"({"gems": 9})",
        "[]",
        "[7]",
        R"([{"saveNumber": 9, "gems": 1e999}])",
        R"([{"saveNumber": 9, "quote\"": )" + deep + "}]",
        R"([{"saveNumber": 9, "gems": 9, "poison": true}])",
        crypto::crypt(R"([{"saveNumber": 9}])", "goats"),
    };
    // Goes to `TWIN`, which stays intact as the copy to fall back on while `MAIN` is overwritten
    // in each round.
    Session(folder).store(5);
    for (const std::string& text : texts) {
        SCOPED_TRACE(text.substr(0, 60));
        put(MAIN, text);
        const Session session(folder);
        EXPECT_EQ(session.gems, 5);
        EXPECT_THAT(session.troubles, ElementsAre(Trouble::Unreadable));
        // Compared within `EXPECT_TRUE` so that a failure doesn't print 400,000 brackets.
        EXPECT_TRUE(textIn(MAIN + ".bad") == text);
    }
    // `.bad` changes with each round, but `.bad2` still holds the first text that wasn't empty.
    EXPECT_EQ(textIn(MAIN + ".bad2"), texts[1]);
    EXPECT_THAT(Session(folder).troubles, IsEmpty());
}

TEST_F(Saves, IfACopyIsDamagedTheOlderOneIsLoaded) {
    // Save 1 is in `TWIN` and save 2 in `MAIN`, where the change is made, so 1 gem means that
    // `MAIN` was rejected. Changed gems under the same save number count as damage, but not if the
    // save number has changed too or the checksum is gone.
    const struct {
        const char* what;
        std::function<void(Json& record)> change;
        int gems;
    } CASES[]{
        {"another value", [](Json& record) { record["gems"] = 9; }, 1},
        {"a field is lost", [](Json& record) { record.erase("bulk"); }, 1},
        {"a lower number", [](Json& record) { record["saveNumber"] = 0; }, 2},
        {"no checksum", [](Json& record) { record["gems"] = 9, record.erase("checksum"); }, 9},
        {"saved since by a version that has no checksums and keeps what it doesn't know",
         [](Json& record) { record["gems"] = 9, record["saveNumber"] = 3; }, 9},
    };
    for (const auto& [what, change, gems] : CASES) {
        SCOPED_TRACE(what);
        const TempFolder documents;
        Session(documents.path).store(1);
        Session(documents.path).store(2);
        Json list = Json::parse(*readFile(documents.path + MAIN));
        change(list[0]);
        ASSERT_FALSE(writeFile(documents.path + MAIN, list.dump()));

        Session session(documents.path);
        EXPECT_EQ(session.gems, gems);
        const bool isDamaged = gems == 1;
        EXPECT_EQ(session.troubles, std::vector(isDamaged ? 1 : 0, Trouble::Unreadable));
        EXPECT_EQ(readFile(documents.path + MAIN + ".bad").value_or(""),
                  isDamaged ? list.dump() : "");
        session.store(5);
        EXPECT_EQ(Session(documents.path).gems, 5);
    }
}

TEST_F(Saves, WithoutASoundCopyTheNewestOneIsLoadedAndKept) {
    // Leaves the old checksum in place, so the record no longer matches it.
    const auto damage = [this](const std::string& file, int gems) {
        Json list = Json::parse(textIn(file));
        list[0]["gems"] = gems;
        put(file, list.dump());
    };
    Session(folder).store(1);
    damage(TWIN, 7);
    EXPECT_EQ(gemsAfterRestart(), 7);
    EXPECT_EQ(gemsIn(TWIN + ".bad"), 7);

    Session(folder).store(2);
    damage(MAIN, 8);
    EXPECT_EQ(gemsAfterRestart(), 8);
    EXPECT_EQ(gemsIn(MAIN + ".bad"), 8);
}

TEST_F(Saves, IfNoFileCanBeReadANewGameBeginsAndBothAreKept) {
    put(MAIN, "[{");
    fs::resize_file(folder + MAIN, 1ULL << 36);  // a sparse file that is larger than the memory
    // A folder in the file's place exists but can't be read as a file, and must be moved aside
    // like one.
    fs::create_directory(folder + TWIN);

    Session session(folder);
    EXPECT_THAT(session.troubles, ElementsAre(Trouble::Lost));
    EXPECT_TRUE(session.store(4));
    EXPECT_EQ(gemsAfterRestart(), 4);
    EXPECT_TRUE(fileExists(folder + MAIN + ".bad") && fileExists(folder + TWIN + ".bad"));
}

TEST_F(Saves, EncryptedFilesAreReadAndWrittenUnencrypted) {
    // Both were encrypted with openssl; the second also contains compressed text.
    const std::vector<std::string> forms{
        "u3Rnxa+V+qlyCvP1or38nDXKUqdHGw2Q0jF7LLgbSuQ=\n",
        "R4Ry5Q5rX8OYGEOOd/c1OeauXd/sd8n4c3jPs/oTJcg=",
    };
    for (const std::string& text : forms) {
        // Otherwise the second round would find the save with 8 gems that the first one wrote
        // here.
        fs::remove(folder + MAIN);
        put(TWIN, text);
        Session session(folder);
        EXPECT_EQ(session.gems, 7777777);
        session.store(8);
        // `gemsIn` parses the file without decrypting it, so this also shows that the new save is
        // plain JSON.
        EXPECT_EQ(gemsIn(MAIN), 8);
    }
}

TEST(Saver, DamagedOrHugeCompressedTextIsRefused) {
    // Each word is one letter longer than the last, so 130 kB unpack to 2 GB.
    std::string bomb{0, ' '};
    // A code takes two bytes, the high one first: 256 becomes 1, 0. Each code refers to the very
    // word that it defines, so 256 unpacks to two spaces, 257 to three and so on.
    for (int code = 256; code < 65536; ++code)
        bomb += {static_cast<char>(code >> 8), static_cast<char>(code)};
    const std::string list{0, '[', 0, ']'};
    const Saver saver("sheep");
    EXPECT_TRUE(saver.getData(crypto::crypt(list, "sheep")));
    // The bomb unpacks to spaces before a valid list, so only its size can be the reason to refuse
    // it. Code 258 isn't defined yet after two codes, when 257 is the highest possible. The last
    // text ends with half a code.
    for (const std::string& packed : {bomb + list, list + "\x01\x02", list + '\0'}) {
        EXPECT_FALSE(saver.getData(crypto::crypt(packed, "sheep")));
    }
}

TEST_F(Saves, AnotherDevicesSaveReplacesTheGameOrChangesNothing) {
    Session session(folder);
    for (int gems = 1; gems <= 3; ++gems) session.store(gems);

    EXPECT_FALSE(session.saves.loadThisData(Json::array({1})));
    EXPECT_FALSE(session.saves.loadThisData({{"gems", 9}, {"poison", true}}));
    EXPECT_EQ(session.gems, 3);

    // Accepted although its save number is lower than that of the third local save. It must also
    // win after the restart below.
    EXPECT_TRUE(session.saves.loadThisData({{"gems", 9}, {"saveNumber", 1}}));
    EXPECT_EQ(session.gems, 9);
    // There is no `save()` before this, so `loadThisData` must have requested the save itself.
    session.saves.flush();
    EXPECT_EQ(gemsAfterRestart(), 9);
}

TEST_F(Saves, AChangeIsSavedByItselfOnceAndOnlyWhenItIsComplete) {
    Session session(folder);
    session.store(1);
    const auto playOn = [&] {
        for (int frame = 0; frame < 20; ++frame) session.saves.watch();
        session.saves.flush();
    };
    playOn();
    EXPECT_FALSE(fileExists(folder + MAIN)) << "nothing has changed";
    {
        const SaveScope change(session.saves);
        session.gems = 2;
        playOn();
        EXPECT_FALSE(fileExists(folder + MAIN)) << "the change isn't complete";
        session.saves.save();
        EXPECT_FALSE(session.saves.flush()) << "a save waits for the end of the change";
    }
    EXPECT_TRUE(session.saves.flush());
    // Only `watch` can notice this change. One save puts 3 into `TWIN` and leaves 2 in `MAIN`; a
    // second one would have replaced the 2.
    session.gems = 3;
    playOn();
    EXPECT_EQ(gemsIn(MAIN), 2);
    EXPECT_EQ(gemsIn(TWIN), 3);
}

TEST_F(Saves, ChangesInEveryFrameOfAFightAreSavedOnlyNowAndThen) {
    Session session(folder);
    session.store(1);
    session.isFighting = true;
    int saves = 0;
    for (int stored = 1; session.gems < 200; ++session.gems) {
        session.saves.watch();
        session.saves.flush();
        // The gems only grow here, so the larger number belongs to the newer save.
        const int gems = std::max(gemsIn(TWIN), gemsIn(MAIN));
        if (gems != stored) ++saves;
        stored = gems;
    }
    // 199 changes in at most 10 saves means about 20 or more frames from one save to the next.
    EXPECT_GE(saves, 5);
    EXPECT_LE(saves, 10);
}

TEST_F(Saves, TheEndOfTheProgramWaitsForTheLastSave) {
    {
        Session session(folder);
        // The gems are 51 when the loop ends, but 50 when `save()` is last called. The destructor
        // must therefore finish the save as it was requested and not write the current state.
        for (session.gems = 1; session.gems <= 50; ++session.gems) session.saves.save();
    }
    EXPECT_EQ(gemsAfterRestart(), 50);
}

// ---- a disk that can't be written to: each function prevents it until the scope ends, even for
// root

void limitFileSize(Scope& scope, const std::string&) {
    rlimit oldLimit{};
    getrlimit(RLIMIT_FSIZE, &oldLimit);
    // Only the soft limit is lowered, since a process without privileges couldn't raise the hard
    // one again.
    const rlimit smallLimit{1000, oldLimit.rlim_max};
    // The signal's default action would end the process. Ignored, it lets the write fail with an
    // error instead.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &smallLimit);
    scope.onEnd([=] {
        setrlimit(RLIMIT_FSIZE, &oldLimit);
        std::signal(SIGXFSZ, handler);
    });
}

void protectFolder(Scope& scope, const std::string& folder) {
    constexpr uid_t NOBODY = 65534;
    fs::permissions(folder, fs::perms::owner_read | fs::perms::owner_exec);
    scope.onEnd([=] { fs::permissions(folder, fs::perms::owner_all); });
    // Root may write despite the permissions, so the effective user is changed as well. The real
    // user stays the same, which allows the change back.
    if (geteuid() != 0) return;
    ASSERT_EQ(seteuid(NOBODY), 0);
    // Must run before the permissions are restored, which only the folder's owner or root can do,
    // so the scope has to call the last function added first.
    scope.onEnd([] { ASSERT_EQ(seteuid(0), 0); });
}

void replaceFolder(Scope& scope, const std::string& folder) {
    fs::rename(folder, folder + "-away");
    // With a plain file at this path, no path below it can be opened or created. The real folder
    // keeps its files under the other name.
    ASSERT_FALSE(writeFile(folder, "no folder"));
    scope.onEnd([=] {
        fs::remove(folder);
        fs::rename(folder + "-away", folder);
    });
}

/// The file system of /proc never has free space.
void fillDisk(Scope& scope, const std::string& folder) {
    fs::rename(folder, folder + "-away");
    fs::create_directory_symlink("/proc", folder);
    scope.onEnd([=] {
        // Removes just the link, not what it points to.
        fs::remove(folder);
        fs::rename(folder + "-away", folder);
    });
}

TEST_F(Saves, AFailedWriteIsReportedChangesNoFileAndIsRepeated) {
    const std::pair<void (*)(Scope&, const std::string&), Trouble> cases[]{
        {limitFileSize, Trouble::NotWritten},
        {protectFolder, Trouble::NotWritten},
        {replaceFolder, Trouble::NotWritten},
        {fillDisk, Trouble::DiskFull}};
    for (const auto& [obstruct, trouble] : cases) {
        Session session(folder);
        // Two saves replace both files, whatever the round before left in them, so they hold 1 and
        // 2.
        session.store(1);
        session.store(2);
        const std::pair files(textIn(MAIN), textIn(TWIN));
        {
            Scope obstacle(session.scope);
            obstruct(obstacle, folder);
            EXPECT_FALSE(session.store(3));
            EXPECT_FALSE(session.store(4));
        }
        // Two saves failed, but the trouble is reported once.
        EXPECT_THAT(session.troubles, ElementsAre(trouble));
        EXPECT_TRUE(files == std::pair(textIn(MAIN), textIn(TWIN)));
        // No unfinished file may be left beside the two saves.
        EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);

        // The game is saved only once then, so the other file keeps the save before.
        EXPECT_TRUE(session.playUntil([&] { return gemsIn(MAIN) + gemsIn(TWIN) == 2 + 4; }));
        // Save 4 has replaced 1 and the other file still has 2, which makes 6. If it were written
        // again in these frames, the sum would be 8.
        for (int frame = 0; frame < 20; ++frame) session.playFrame();
        session.saves.flush();
        EXPECT_EQ(gemsIn(MAIN) + gemsIn(TWIN), 2 + 4);
        EXPECT_EQ(gemsAfterRestart(), 4);
    }
}

// ---- a program that is killed

/// Saves until the process is killed. `confirmed` is the last save that is known to be on the disk.
[[noreturn]] void saveUntilKilled(const std::string& folder, std::atomic<int>& confirmed) {
    alarm(60);  // ends this process if the test ends first
    Session session(folder);
    while (true) {
        ++session.gems;
        session.saves.save();
        // Flushing only every second time lets a save be requested while the one before may still
        // be in progress. `confirmed` is set after the flush succeeds, so it can lag behind the
        // disk but never run ahead of it.
        if (session.gems % 2 == 0 && session.saves.flush()) confirmed = session.gems;
    }
}

TEST_F(Saves, KilledWhileSavingItLosesNothingThatWasConfirmed) {
    // A forked child gets its own copy of ordinary memory, so the counter has to be in a shared
    // mapping to be seen here.
    void* shared =
        mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    std::atomic<int>& confirmed = *new (shared) std::atomic<int>(0);
    Random random(1);
    int killsWithinAWrite = 0;

    for (int round = 0; round < 300; ++round) {
        // Removes what an earlier kill left behind, so that the count below includes only writes
        // interrupted in this round.
        for (const std::string& file : {MAIN, TWIN}) fs::remove(folder + file + ".new");
        const int before = confirmed;
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) saveUntilKilled(folder, confirmed);
        // The child continues from the loaded gems, so its first confirmed save changes the
        // number. If the child ends early, the assertion stops the test instead of letting it wait
        // forever.
        while (confirmed == before) {
            ASSERT_EQ(waitpid(child, nullptr, WNOHANG), 0);
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        // Up to 4 ms of random delay spreads the kills over different moments of a save.
        std::this_thread::sleep_for(std::chrono::microseconds(random.integer(0, 4000)));
        kill(child, SIGKILL);
        // The signal may take effect a little later, so the child must be gone before its files
        // are examined.
        waitpid(child, nullptr, 0);

        killsWithinAWrite += static_cast<int>(!listFiles(folder, ".new").empty());
        const Session session(folder);
        ASSERT_THAT(session.troubles, IsEmpty()) << "round " << round;
        ASSERT_TRUE(session.isWhole);
        // More gems are fine, because a save can reach the disk before it is confirmed.
        ASSERT_GE(session.gems, confirmed.load());
    }
    // Without a single kill in the middle of a write, the rounds would have shown nothing about
    // unfinished files.
    EXPECT_GT(killsWithinAWrite, 0);
    RecordProperty("killsWithinAWrite", killsWithinAWrite);
    munmap(shared, sizeof(int));
}

}  // namespace
}  // namespace ravel
