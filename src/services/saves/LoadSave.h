// Loads and saves the game. The save is one record, to which each model adds its section; two files
// are written by turns, so that there is always an earlier save to fall back on. Most changes are
// saved within about a second without a call.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/Signal.h"
#include "services/saves/Saver.h"

namespace ravel {

class SaveWriter;

/// A model's part of the record. The sections' functions are called in the order in which they were
/// added.
struct SaveSection {
    std::function<void(nlohmann::json& record)> write;
    std::function<void(const nlohmann::json& record)> read;
    Callback newGame;
    /// True while the section changes all the time. Then it is saved less often, so that the disk
    /// can rest.
    std::function<bool()> isRestless{};
};

/// A file is written completely or not at all, and a failed write is repeated until it works.
/// Fields that this version of the game doesn't know are kept. Each file has a checksum, which
/// shows whether it is damaged. A file that can't be read is renamed to NAME.bad, and so is a
/// damaged one if the other file is older but sound. If there is only a damaged file, it is loaded
/// as far as possible, and a copy is kept.
class LoadSave {
public:
    struct Setup {
        std::string folder{};  ///< if empty, nothing is read or written
        std::string passPhrase{};
        bool waitsForDisk = false;  ///< `save` returns only when the file is written
    };

    LoadSave(Log& log, Setup setup);
    /// Waits until everything is written.
    ~LoadSave();

    void addSection(SaveSection section) { sections_.push_back(std::move(section)); }

    /// Loads the newest sound save, or begins a new game. Before this call, `save` never overwrites
    /// a stored game.
    void init();
    /// True after `init` or the first save, until the slot is cleared. Only then are changes saved.
    bool isLoaded() const { return writer_ != nullptr; }
    /// Begins a new game, which is only in memory until the next save.
    void resetData();
    /// Gives the models valid values before `init`. Like `resetData`, but doesn't send
    /// `newGameMade`.
    void setDefaults();
    /// Sent when a new game begins: at the first start, or by `resetData`.
    Signal<> newGameMade;

    /// Saves the game in the background; inside a SaveScope, not before that ends. Call it only for
    /// what must be stored before anything else happens, such as money and prizes. `watch` saves
    /// all other changes.
    void save();
    /// Waits until everything is written. Returns whether the last save is on the disk, which is
    /// false while it waits for the end of a SaveScope. Call it on suspend and exit, since the
    /// program may be stopped afterwards.
    bool flush();
    /// Reports whether writing has worked. Called in every frame.
    void update();
    /// Looks at one section in each call, so that no frame takes longer. After the last section it
    /// saves the game if anything has changed, or if the last write has failed.
    void watch();

    /// Returns the game as it is now. The reference is valid until the next call of any function of
    /// this class.
    const nlohmann::json& getDataToSave();
    /// Replaces the current game by a record from elsewhere, and saves it. Returns false and
    /// changes nothing if the record is invalid.
    bool loadThisData(nlohmann::json record);
    /// Sent when `loadThisData` or `selectSlot` has replaced the current game. Windows that show
    /// the old game must close.
    Signal<> replaced;
    /// Saves, and then tells whether a server has a copy, too. There is no server yet, so the
    /// answer is always false.
    void saveToServer(const std::function<void(bool isThere)>& done);

    // ---- slots. Each has two files of its own. The game starts with the first slot.

    static constexpr int SLOT_COUNT = 3;
    /// Returns the record that would be loaded from this slot (1 to 3), if it has one.
    std::optional<nlohmann::json> getSlotData(int slot);
    /// True if no other slot contains a game.
    bool isOnlyGame() const;
    /// Saves the current game, and then loads the one in `slot`. Returns false and changes nothing
    /// if saving fails.
    bool selectSlot(int slot);
    /// Deletes the files of a slot, and returns whether they are gone. If it is the current slot,
    /// the game in memory is also reset.
    bool clearSlot(int slot);

    /// `loadTable` and `saveTable` read and write other tables, in files of their own beside the
    /// save. They wait for the disk.
    std::optional<nlohmann::json> loadTable(const std::string& fileName) const;
    bool saveTable(const nlohmann::json& table, const std::string& fileName);
    const Saver saver;

    enum class Trouble {
        Unreadable,  ///< one file couldn't be read; the other is loaded
        Lost,        ///< no file could be read; a new game was made
        DiskFull,
        NotWritten,  ///< for another reason
    };
    /// Why the last write has failed.
    Trouble writeTrouble() const;
    /// The key of the text that tells the player about the trouble.
    static std::string_view textOf(Trouble trouble);

    /// A signal that keeps its news until there is a listener, since the save is loaded before the
    /// first screen opens.
    class Troubles {
    public:
        Handle connect(Scope& scope, std::function<void(Trouble)> listener);

    private:
        friend class LoadSave;
        void emit(Trouble trouble);

        Signal<Trouble> signal_;
        std::vector<Trouble> untold_;
    };
    /// Sent when the player should be told about a problem with the save.
    Troubles troubled;

private:
    friend class SaveScope;
    std::string pathOf(const std::string& fileName) const { return setup_.folder + "/" + fileName; }
    struct Copies;
    Copies copiesOf(int slot) const;
    bool hasFiles(int slot) const;
    bool load(nlohmann::json record);
    void moveAside(const std::string& path);
    void keepCopyAside(const std::string& path);
    void startWriter(int bestFile);

    Log& log_;
    Setup setup_;
    std::vector<SaveSection> sections_;
    std::unique_ptr<nlohmann::json> record_;
    std::unique_ptr<SaveWriter> writer_;  // null until it is known what the files contain
    std::uint64_t saveNumber_ = 0;
    int currentSlot_ = 1;
    int openScopes_ = 0;
    bool isSaveDue_ = false;
    bool hasFailed_ = false;
    std::size_t nextSection_ = 0;  // the section that `watch` looks at next
    int round_ = 0;
    std::size_t savedHash_ = 0;
};

/// Joins all saves during its lifetime into one, which is made when it ends. Code that takes one
/// thing and gives another does both inside a SaveScope, so that no file contains only half of it.
class SaveScope {
public:
    explicit SaveScope(LoadSave& saves) : saves_(saves) { ++saves.openScopes_; }
    SaveScope(const SaveScope&) = delete;
    SaveScope& operator=(const SaveScope&) = delete;
    ~SaveScope();

private:
    LoadSave& saves_;
};

}  // namespace ravel
