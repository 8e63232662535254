// The save: one record, to which every model contributes its section, kept in two files by turns so
// that the one before is always there to fall back on. Fields that nobody knows are kept.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "engine/Signal.h"

namespace ravel {

/// A model's part of the record. Sections are written, read and renewed in the order of their
/// adding.
struct SaveSection {
    std::function<void(nlohmann::json& record)> write;
    std::function<void(const nlohmann::json& record)> read;
    Callback newGame;
};

class LoadSave {
public:
    /// With no folder nothing is read or written.
    LoadSave(Log& log, std::string documentsFolder);
    ~LoadSave();

    void addSection(SaveSection section) { sections_.push_back(std::move(section)); }

    /// Loads the newest whole save, or makes a new game.
    void init();
    /// A new game, in memory until the next save.
    void resetData();
    /// Stores the game as it is now; inside a SaveScope, as it is when that ends.
    void save();

    enum class Trouble { Unreadable, NotWritten };
    /// For whoever tells the player.
    Signal<Trouble> troubled;

private:
    friend class SaveScope;
    std::optional<nlohmann::json> readRecord(int file);
    std::string pathOf(int file) const;

    Log& log_;
    std::string folder_;
    std::vector<SaveSection> sections_;
    std::unique_ptr<nlohmann::json> record_;
    int bestFile_ = 0;
    int openScopes_ = 0;
    bool isSaveDue_ = false;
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
