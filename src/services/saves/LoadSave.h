// The save: one record, to which every model contributes its section, kept in two files by turns so
// that the one before is always there to fall back on. Whatever changes is stored within a second
// or so without a call, and a write that fails is tried until it works. Fields that this version
// doesn't know are kept. A file is written whole or not at all, and its checksum tells whether it
// is as it was written. One that can't be read, or is damaged while the other is sound, is put
// aside as NAME.bad. If there is only a damaged one, it is loaded as far as it makes sense, and a
// copy kept.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/Signal.h"
#include "services/saves/Saver.h"

namespace ravel {

class SaveWriter;

/// A model's part of the record. Sections are written, read and renewed in the order of their
/// adding.
struct SaveSection {
    std::function<void(nlohmann::json& record)> write;
    std::function<void(const nlohmann::json& record)> read;
    Callback newGame;
    /// True while something in the section changes every moment: saving that can wait, or the disk
    /// would never rest.
    std::function<bool()> isRestless{};
};

class LoadSave {
public:
    struct Setup {
        std::string folder{};  ///< none: nothing is read or written
        std::string passPhrase{};
        bool waitsForDisk = false;  ///< every save is flushed at once
    };

    LoadSave(Log& log, Setup setup);
    /// Waits for the disk.
    ~LoadSave();

    void addSection(SaveSection section) { sections_.push_back(std::move(section)); }

    /// Loads the newest sound save, or makes a new game. Until then no stored game is written over.
    void init();
    /// Whether `init` has run or a new game was saved: from then on saves may be written.
    bool isLoaded() const { return writer_ != nullptr; }
    /// A new game, in memory until the next save.
    void resetData();
    /// The same without `newGameMade`, so that the models hold something until `init`.
    void setDefaults();
    /// A player begins anew: the first start, or `resetData`.
    Signal<> newGameMade;

    /// Stores the game as it is now; inside a SaveScope, as it is when that ends. The writing goes
    /// on in the background. Only for what must be stored before something else happens, such
    /// as money and prizes: `watch` finds the rest.
    void save();
    /// Waits for the writing, and answers whether the last save is on the disk; one that waits for
    /// the end of a SaveScope is not. For suspend and exit, after which the program may be stopped.
    bool flush();
    /// Once a frame: tells how the writing went.
    void update();
    /// Looks at one section, so that no frame is longer for it. After the last it saves, if
    /// anything has changed or could not be written.
    void watch();

    /// The game as it is now; valid until the next call of anything here.
    const nlohmann::json& getDataToSave();
    /// Plays on with a record from elsewhere, and saves it. False, with nothing changed, if it is
    /// none.
    bool loadThisData(nlohmann::json record);
    /// `loadThisData` or `selectSlot` has put another game in place of the one that was played:
    /// windows that show the old one must close.
    Signal<> replaced;
    /// Saves, and tells whether a server has a copy too. There is none to take it.
    void saveToServer(const std::function<void(bool isThere)>& done);

    // ---- slots. Each has a pair of files of its own; a run begins in the first.

    static constexpr int SLOT_COUNT = 3;
    /// The newest record of a slot, counted from 1, if it has one that can be read.
    std::optional<nlohmann::json> getSlotData(int slot);
    /// Whether no other slot holds one.
    bool isOnlyGame() const;
    /// Leaves the game in its slot and does `init` in that one. False, with nothing changed, if the
    /// game can't be saved first.
    bool selectSlot(int slot);
    /// Answers whether its files are gone. If it is the current one, so is the game in memory.
    bool clearSlot(int slot);

    /// Other tables, in files of their own beside the save; these two wait for the disk.
    std::optional<nlohmann::json> loadTable(const std::string& fileName) const;
    bool saveTable(const nlohmann::json& table, const std::string& fileName);
    const Saver saver;

    enum class Trouble {
        Unreadable,  ///< one file was; the other is loaded
        Lost,        ///< none could be read; a new game was made
        NotWritten,
    };
    /// The key of what the player is told.
    static std::string_view textOf(Trouble trouble);

    /// A signal whose news waits for a first listener: the save is loaded before there is a screen.
    class Troubles {
    public:
        Handle connect(Scope& scope, std::function<void(Trouble)> listener);

    private:
        friend class LoadSave;
        void emit(Trouble trouble);

        Signal<Trouble> signal_;
        std::vector<Trouble> untold_;
    };
    /// For the screen that tells the player.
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
    std::unique_ptr<SaveWriter> writer_;  // from when it is known what the files hold
    std::uint64_t saveNumber_ = 0;
    int currentSlot_ = 1;
    int openScopes_ = 0;
    bool isSaveDue_ = false;
    bool hasFailed_ = false;
    std::size_t nextSection_ = 0;  // sections since the last round
    int round_ = 0;
    std::size_t savedHash_ = 0;
};

/// Joins all saves of one act into one, made when it ends: whatever gives and takes does both
/// inside one of these, so that no file ever holds half of the bargain.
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
