#include "services/saves/LoadSave.h"

#include <zlib.h>

#include <filesystem>

#include "engine/Files.h"
#include "engine/Log.h"
#include "services/saves/SaveValue.h"
#include "services/saves/SaveWriter.h"

namespace ravel {
namespace {

constexpr int MAIN = 0;
constexpr int TWIN = 1;

/// Sections that change all the time are only looked at in every tenth round of `watch`. A round
/// takes almost a second.
constexpr int RESTLESS_ROUNDS = 10;

std::string fileOf(int slot, int file) {
    const std::string name = file == MAIN ? "ravelmoor" : "support";
    return name + (slot == 1 ? "" : std::to_string(slot)) + ".dat";
}

/// A save file contains a list, and the record is its first entry.
Json recordIn(std::optional<Json> list) {
    if (!list || !list->is_array() || list->empty()) return {};
    return std::move(list->front());
}

/// Returns PATH.bad. If that file exists, it first gets another name.
std::string prepareAsidePath(const std::string& path) {
    std::string aside = path + ".bad";
    // An earlier file of that name is kept, since it may be all that is left of a long game.
    if (fileExists(aside)) {
        int number = 1;
        while (fileExists(aside + std::to_string(number))) ++number;
        renameFile(aside, aside + std::to_string(number));
    }
    return aside;
}

std::optional<std::uint64_t> saveNumberOf(const Json& record) {
    const Json& number = member(record, "saveNumber");
    if (!number.is_number_unsigned()) return std::nullopt;
    return number.get<std::uint64_t>();
}

/// After the largest number, counting begins again at 0, and 0 counts as later.
bool isLaterNumber(std::uint64_t number, std::uint64_t other) {
    return static_cast<std::int64_t>(number - other) > 0;
}

/// Compares the numbers of two saves, since the clock can be set back. Older saves have no number,
/// only progress and time.
bool isNewer(const Json& record, const Json& other) {
    const auto number = saveNumberOf(record);
    const auto otherNumber = saveNumberOf(other);
    if (number && otherNumber && number != otherNumber) return isLaterNumber(*number, *otherNumber);
    const auto rankOf = [](const Json& ranked) {
        const bool isNumbered = saveNumberOf(ranked).has_value();
        return std::tuple(isNumbered, valueOr(ranked, "progress", 0.0),
                          valueOr(ranked, "time", 0.0));
    };
    return rankOf(record) > rankOf(other);
}

/// The key of the checksum. Files contain it beside the record's fields; the record in memory
/// doesn't.
constexpr const char* CHECKSUM = "checksum";

std::uint64_t checksumOf(std::string_view text) {
    return crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
}

/// Returns the record as text, with a checksum of all other fields.
std::string withChecksum(const Json& record) {
    std::string text = Saver::getString(record);
    const Json checksum{{"saveNumber", member(record, "saveNumber")}, {"sum", checksumOf(text)}};
    text.back() = ',';  // replaces the closing brace
    return text + Json(CHECKSUM).dump() + ":" + checksum.dump() + "}";
}

/// Removes the checksum from a record. Returns false if the record was damaged or edited after it
/// was written. A record without a checksum is trusted. With the checksum, the game stores the
/// number of the save for which it was computed. If the record has a later number, it is trusted,
/// too: an older version of the game has saved it and kept the old checksum.
bool checkAndRemoveChecksum(Json& record) {
    const Json checksum = member(record, CHECKSUM);
    if (record.is_object()) record.erase(CHECKSUM);
    const auto numberWhenSummed = saveNumberOf(checksum);
    const auto numberNow = saveNumberOf(record);
    if (!numberWhenSummed) return true;
    const bool wasSavedLater = numberNow && isLaterNumber(*numberNow, *numberWhenSummed);
    if (wasSavedLater) return true;
    // Repairs the number first: if only the number is damaged, the record still counts as sound.
    record["saveNumber"] = *numberWhenSummed;
    return member(checksum, "sum") == checksumOf(Saver::getString(record));
}

/// Returns a hash that shows whether the game has changed. Fields that change by themselves are
/// left out: they are stored with the next save, but aren't a reason for one.
std::size_t hashOf(const Json& record) {
    std::size_t hash = 0;
    for (const auto& [key, value] : record.get_ref<const Json::object_t&>()) {
        const bool changesByItself = key == "saveNumber" || key == "time" || key == "score";
        if (!changesByItself) hash = 31 * hash + std::hash<Json>()(value);
    }
    return hash;
}

}  // namespace

/// The contents of a slot's two files.
struct LoadSave::Copies {
    std::array<Json, 2> records;
    std::array<bool, 2> areSound{};
    int newest = TWIN;
    int toLoad = TWIN;  ///< the newest, or the older one if only that is sound
};

LoadSave::Copies LoadSave::copiesOf(int slot) const {
    Copies copies;
    for (const int file : {MAIN, TWIN}) {
        copies.records[file] = recordIn(loadTable(fileOf(slot, file)));
        copies.areSound[file] = checkAndRemoveChecksum(copies.records[file]);
    }
    copies.newest = isNewer(copies.records[MAIN], copies.records[TWIN]) ? MAIN : TWIN;
    const int older = 1 - copies.newest;
    const bool isOlderBetter = !copies.areSound[copies.newest] && copies.areSound[older] &&
                               copies.records[older].is_object();
    copies.toLoad = isOlderBetter ? older : copies.newest;
    return copies;
}

LoadSave::LoadSave(Log& log, Setup setup)
    : saver(setup.passPhrase),
      log_(log),
      setup_(std::move(setup)),
      record_(std::make_unique<Json>(Json::object())) {}

LoadSave::~LoadSave() {
    log_.runSafely("service", [this] { flush(); });
}

// ---- loading

void LoadSave::init() {
    if (setup_.folder.empty()) return resetData();
    flush();
    const SaveScope oneSave(*this);  // a model that saves while it reads must not store half a game
    const auto [records, areSound, newest, toLoad] = copiesOf(currentSlot_);
    saveNumber_ = saveNumberOf(records[newest]).value_or(0);

    std::optional<int> loadedFile;
    bool isAnyUnreadable = false;
    for (const int file : {toLoad, 1 - toLoad}) {
        const std::string path = pathOf(fileOf(currentSlot_, file));
        const Json& record = records[file];
        if (!loadedFile && load(record)) {
            loadedFile = file;
            if (!areSound[file]) keepCopyAside(path);
            continue;
        }
        // Beside the file that was loaded, only an older copy may stay.
        const bool isOlderCopy = loadedFile && file != newest && record.is_object();
        if (isOlderCopy || !fileExists(path)) continue;
        moveAside(path);
        isAnyUnreadable = true;
    }

    startWriter(loadedFile.value_or(MAIN));
    if (!loadedFile) resetData();
    savedHash_ = hashOf(getDataToSave());
    if (isAnyUnreadable) troubled.emit(loadedFile ? Trouble::Unreadable : Trouble::Lost);
}

bool LoadSave::load(Json record) {
    if (!record.is_object()) return false;
    setDefaults();
    *record_ = std::move(record);
    try {
        for (const SaveSection& section : sections_) section.read(*record_);
        return true;
    } catch (const std::exception& problem) {
        log_.error(std::string("A save can't be loaded: ") + problem.what());
        return false;
    }
}

void LoadSave::moveAside(const std::string& path) {
    const std::string aside = prepareAsidePath(path);
    const bool isMoved = renameFile(path, aside);
    log_.warning("The save " + path + " can't be read" +
                 (isMoved ? "; it is kept as " + aside : ", nor be put aside"));
}

void LoadSave::keepCopyAside(const std::string& path) {
    const std::string aside = prepareAsidePath(path);
    const auto failure = writeFile(aside, readFile(path).value_or(""));
    log_.warning("The save " + path + " is damaged" +
                 (failure ? ", and can't be copied: " + *failure : "; a copy is kept as " + aside));
}

void LoadSave::setDefaults() {
    *record_ = Json::object();
    for (const SaveSection& section : sections_) section.newGame();
}

void LoadSave::resetData() {
    log_.info("ResetData");
    setDefaults();
    newGameMade.emit();
}

bool LoadSave::loadThisData(Json record) {
    if (!record.is_object()) return false;
    const SaveScope oneSave(*this);
    Json previousGame = getDataToSave();
    record.erase(CHECKSUM);
    // Fields that the new record lacks, such as the switches of this device, stay as they are.
    const Json::object_t& previousFields = members(previousGame, "save");
    auto& newFields = objectAt(record, "save").get_ref<Json::object_t&>();
    newFields.insert(previousFields.begin(), previousFields.end());  // adds only what is missing
    const std::uint64_t lead = saveNumberOf(record).value_or(saveNumber_) - saveNumber_;
    if (!load(std::move(record))) {
        load(std::move(previousGame));
        return false;
    }
    // The record may come from another device. There, too, all later saves of this game must count
    // as newer.
    constexpr std::uint64_t LARGEST_LEAD = 1 << 30;
    if (lead < LARGEST_LEAD) saveNumber_ += lead;
    save();
    replaced.emit();
    return true;
}

// ---- saving

void LoadSave::startWriter(int bestFile) {
    const std::string bestPath = pathOf(fileOf(currentSlot_, bestFile));
    const std::string otherPath = pathOf(fileOf(currentSlot_, 1 - bestFile));
    writer_ = std::make_unique<SaveWriter>(std::array{otherPath, bestPath});
    hasFailed_ = false;
}

const Json& LoadSave::getDataToSave() {
    for (const SaveSection& section : sections_) section.write(*record_);
    return *record_;
}

void LoadSave::save() {
    const bool waitsForScope = openScopes_ > 0;
    isSaveDue_ = waitsForScope;
    if (waitsForScope || setup_.folder.empty()) return;
    if (!writer_) {
        const bool wouldOverwriteGame = hasFiles(currentSlot_);
        hasFailed_ = wouldOverwriteGame;
        if (wouldOverwriteGame) return log_.warning("Not saved: the stored game isn't loaded yet");
        startWriter(MAIN);
    }
    ++saveNumber_;
    (*record_)["saveNumber"] = saveNumber_;
    savedHash_ = hashOf(getDataToSave());
    writer_->write("[" + withChecksum(*record_) + "]");
    if (setup_.waitsForDisk) flush();
}

bool LoadSave::flush() {
    if (writer_) writer_->wait();
    update();
    return !hasFailed_ && !isSaveDue_;
}

void LoadSave::update() {
    if (!writer_) return;
    // A failed write is repeated until it succeeds, but the player is told only once.
    const bool hadFailed = hasFailed_;
    for (const auto& [path, failure] : writer_->takeResults()) {
        if (!failure) log_.info("SAVE GAME");
        if (failure && !hasFailed_)
            log_.error("The game can't be saved to " + path + ": " + *failure);
        hasFailed_ = failure.has_value();
    }
    // If a later save has succeeded, the player isn't told about the failure.
    if (hasFailed_ && !hadFailed) troubled.emit(writeTrouble());
}

void LoadSave::watch() {
    if (!writer_ || openScopes_ > 0) return;
    if (nextSection_ < sections_.size()) {
        const SaveSection& section = sections_[nextSection_];
        ++nextSection_;
        const bool isRestless = section.isRestless && section.isRestless();
        const bool isRestlessRound = round_ % RESTLESS_ROUNDS == 0;
        if (!isRestless || isRestlessRound) section.write(*record_);
        return;
    }
    nextSection_ = 0;
    ++round_;
    const bool mustRepeat = hasFailed_ && writer_->isAtRest();
    const bool hasChanged = hashOf(*record_) != savedHash_;
    if (mustRepeat || hasChanged) save();
}

void LoadSave::saveToServer(const std::function<void(bool)>& done) {
    save();
    done(false);
}

SaveScope::~SaveScope() {
    --saves_.openScopes_;
    const bool isOutermost = saves_.openScopes_ == 0;
    if (isOutermost && saves_.isSaveDue_)
        saves_.log_.runSafely("service", [this] { saves_.save(); });
}

// ---- slots

bool LoadSave::hasFiles(int slot) const {
    return fileExists(pathOf(fileOf(slot, MAIN))) || fileExists(pathOf(fileOf(slot, TWIN)));
}

bool LoadSave::isOnlyGame() const {
    for (int slot = 1; slot <= SLOT_COUNT; ++slot) {
        if (slot != currentSlot_ && hasFiles(slot)) return false;
    }
    return true;
}

std::optional<Json> LoadSave::getSlotData(int slot) {
    flush();
    auto [records, areSound, newest, toLoad] = copiesOf(slot);
    for (const int file : {toLoad, 1 - toLoad}) {
        if (records[file].is_object()) return std::move(records[file]);
    }
    return std::nullopt;
}

bool LoadSave::selectSlot(int slot) {
    // A new game that was never saved leaves its slot empty.
    if (isLoaded() && hasFiles(currentSlot_)) save();
    if (!flush()) return false;
    currentSlot_ = slot;
    init();
    replaced.emit();
    return true;
}

bool LoadSave::clearSlot(int slot) {
    if (setup_.folder.empty()) return true;
    flush();
    // Deletes the older file first: if the second one can't be deleted, the slot still has its
    // latest save.
    const int toLoad = copiesOf(slot).toLoad;
    for (const int file : {1 - toLoad, toLoad}) {
        if (!deleteFile(pathOf(fileOf(slot, file)))) return false;
    }
    if (slot == currentSlot_) {
        writer_.reset();  // otherwise the writer would write a failed save again
        hasFailed_ = false;
        setDefaults();
    }
    return true;
}

// ---- other tables

std::optional<Json> LoadSave::loadTable(const std::string& fileName) const {
    if (setup_.folder.empty()) return std::nullopt;
    return saver.loadTable(pathOf(fileName));
}

bool LoadSave::saveTable(const Json& table, const std::string& fileName) {
    if (setup_.folder.empty()) return false;
    const auto failure = writeFile(pathOf(fileName), Saver::getString(table));
    if (failure) log_.error("Error OPEN FILE " + fileName + ": " + *failure);
    return !failure;
}

// ---- troubles

LoadSave::Trouble LoadSave::writeTrouble() const {
    constexpr std::uintmax_t ROOM = 1 << 20;  // more than a save needs
    std::error_code problem;
    const std::filesystem::space_info disk = std::filesystem::space(setup_.folder, problem);
    const bool isDiskFull = !problem && disk.available < ROOM;
    return isDiskFull ? Trouble::DiskFull : Trouble::NotWritten;
}

std::string_view LoadSave::textOf(Trouble trouble) {
    constexpr std::array KEYS{"fail_save_older", "fail_save_lost", "fail_save", "fail_save_folder"};
    return KEYS[static_cast<std::size_t>(trouble)];
}

Handle LoadSave::Troubles::connect(Scope& scope, std::function<void(Trouble)> listener) {
    Handle handle = signal_.connect(scope, std::move(listener));
    const std::vector<Trouble> earlier = std::exchange(untold_, {});
    for (const Trouble trouble : earlier) emit(trouble);
    return handle;
}

void LoadSave::Troubles::emit(Trouble trouble) {
    if (!signal_.isEmpty()) return signal_.emit(trouble);
    const bool isNoted = std::ranges::count(untold_, trouble) > 0;
    if (!isNoted) untold_.push_back(trouble);
}

}  // namespace ravel
