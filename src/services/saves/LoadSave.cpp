#include "services/saves/LoadSave.h"

#include <zlib.h>

#include "engine/Files.h"
#include "engine/Log.h"
#include "services/saves/SaveValue.h"
#include "services/saves/SaveWriter.h"

namespace ravel {
namespace {

constexpr int MAIN = 0;
constexpr int TWIN = 1;

/// A round of `watch` takes not quite a second.
constexpr int RESTLESS_ROUNDS = 10;

std::string fileOf(int slot, int file) {
    const std::string name = file == MAIN ? "ravelmoor" : "support";
    return name + (slot == 1 ? "" : std::to_string(slot)) + ".dat";
}

/// A file holds a list, which begins with the record.
Json recordIn(std::optional<Json> list) {
    if (!list || !list->is_array() || list->empty()) return {};
    return std::move(list->front());
}

/// Where to put a save aside.
std::string freeAside(const std::string& path) {
    std::string aside = path + ".bad";
    // One that was put there earlier may be all that is left of a long game.
    if (fileExists(aside)) {
        int free = 1;
        while (fileExists(aside + std::to_string(free))) ++free;
        renameFile(aside, aside + std::to_string(free));
    }
    return aside;
}

std::optional<std::uint64_t> numberOf(const Json& record) {
    const Json& number = member(record, "saveNumber");
    if (!number.is_number_unsigned()) return std::nullopt;
    return number.get<std::uint64_t>();
}

/// The number decides, since the clock can be set back; older records have only progress and time.
bool isNewer(const Json& record, const Json& other) {
    const auto ours = numberOf(record);
    const auto theirs = numberOf(other);
    // Counted round a circle, so that even the largest number has a successor.
    if (ours && theirs && ours != theirs) return static_cast<std::int64_t>(*ours - *theirs) > 0;
    const auto rankOf = [](const Json& of) {
        return std::tuple(numberOf(of).has_value(), valueOr(of, "progress", 0.0),
                          valueOr(of, "time", 0.0));
    };
    return rankOf(record) > rankOf(other);
}

/// Beside the record's fields, but only in a file.
constexpr const char* CHECKSUM = "checksum";

std::uint64_t sumOf(std::string_view text) {
    return crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
}

/// The text of a record, with a checksum of all the rest.
std::string sealed(const Json& record) {
    std::string text = Saver::getString(record);
    const Json checksum{{"saveNumber", member(record, "saveNumber")}, {"sum", sumOf(text)}};
    text.back() = ',';
    return text + Json(CHECKSUM).dump() + ":" + checksum.dump() + "}";
}

/// Takes the checksum out again. False if the record isn't as it was written. One without a
/// checksum is trusted, and so is one that was numbered later: versions of the game that know of
/// none keep what they find, and count on.
bool unseal(Json& record) {
    const Json checksum = member(record, CHECKSUM);
    if (record.is_object()) record.erase(CHECKSUM);
    const auto written = numberOf(checksum);
    const auto found = numberOf(record);
    if (!written || (found && static_cast<std::int64_t>(*found - *written) > 0)) return true;
    record["saveNumber"] = *written;  // else a wrong digit in it would make way for the older copy
    return member(checksum, "sum") == sumOf(Saver::getString(record));
}

/// Of all but what changes by itself: that goes along with the next save, and is no reason for one.
std::size_t hashOf(const Json& record) {
    std::size_t hash = 0;
    for (const auto& [key, value] : record.get_ref<const Json::object_t&>()) {
        if (key != "saveNumber" && key != "time" && key != "score")
            hash = 31 * hash + std::hash<Json>()(value);
    }
    return hash;
}

}  // namespace

/// What the two files of a slot hold.
struct LoadSave::Copies {
    std::array<Json, 2> records;
    std::array<bool, 2> areSound{};
    int newest = TWIN;
    int toLoad = TWIN;  ///< the older one, if only that is sound
};

LoadSave::Copies LoadSave::copiesOf(int slot) const {
    Copies copies;
    for (const int file : {MAIN, TWIN}) {
        copies.records[file] = recordIn(loadTable(fileOf(slot, file)));
        copies.areSound[file] = unseal(copies.records[file]);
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
    log_.guard("service", [this] { flush(); });
}

// ---- loading

void LoadSave::init() {
    if (setup_.folder.empty()) return resetData();
    flush();
    const SaveScope whole(*this);  // a model that saves as it reads must not store half a game
    const auto [records, areSound, newest, toLoad] = copiesOf(currentSlot_);
    saveNumber_ = numberOf(records[newest]).value_or(0);

    std::optional<int> loaded;
    bool isAnyUnreadable = false;
    for (const int file : {toLoad, 1 - toLoad}) {
        const std::string path = pathOf(fileOf(currentSlot_, file));
        const Json& record = records[file];
        if (!loaded && load(record)) {
            loaded = file;
            if (!areSound[file]) keepCopy(path);
            continue;
        }
        // Only an older copy may stand beside the one that was loaded.
        const bool mayStay = loaded && file != newest && record.is_object();
        if (mayStay || !fileExists(path)) continue;
        putAside(path);
        isAnyUnreadable = true;
    }
    startWriter(loaded.value_or(MAIN));
    if (!loaded) resetData();
    savedHash_ = hashOf(getDataToSave());
    if (isAnyUnreadable) troubled.emit(loaded ? Trouble::Unreadable : Trouble::Lost);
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

void LoadSave::putAside(const std::string& path) {
    const std::string aside = freeAside(path);
    const bool isMoved = renameFile(path, aside);
    log_.warning("The save " + path + " can't be read" +
                 (isMoved ? "; it is kept as " + aside : ", nor be put aside"));
}

void LoadSave::keepCopy(const std::string& path) {
    const std::string aside = freeAside(path);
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
    const SaveScope whole(*this);
    Json before = getDataToSave();
    record.erase(CHECKSUM);
    // What the new record doesn't mention, such as the switches of this device, stays as it is.
    const Json::object_t& kept = members(before, "save");
    objectAt(record, "save").get_ref<Json::object_t&>().insert(kept.begin(), kept.end());
    const std::uint64_t lead = numberOf(record).value_or(saveNumber_) - saveNumber_;
    if (!load(std::move(record))) {
        load(std::move(before));
        return false;
    }
    // If that was another device's game, the one that goes on here must count as newer there.
    constexpr std::uint64_t LARGEST_LEAD = 1 << 30;
    if (lead < LARGEST_LEAD) saveNumber_ += lead;
    save();
    replaced.emit();
    return true;
}

// ---- saving

void LoadSave::startWriter(int bestFile) {
    writer_ = std::make_unique<SaveWriter>(std::array{pathOf(fileOf(currentSlot_, 1 - bestFile)),
                                                      pathOf(fileOf(currentSlot_, bestFile))});
    hasFailed_ = false;
}

const Json& LoadSave::getDataToSave() {
    for (const SaveSection& section : sections_) section.write(*record_);
    return *record_;
}

void LoadSave::save() {
    isSaveDue_ = openScopes_ > 0;
    if (isSaveDue_ || setup_.folder.empty()) return;
    if (!writer_) {
        hasFailed_ = hasFiles(currentSlot_);
        if (hasFailed_) return log_.warning("Not saved: the stored game isn't loaded yet");
        startWriter(MAIN);
    }
    (*record_)["saveNumber"] = ++saveNumber_;
    savedHash_ = hashOf(getDataToSave());
    writer_->write("[" + sealed(*record_) + "]");
    if (setup_.waitsForDisk) flush();
}

bool LoadSave::flush() {
    if (writer_) writer_->wait();
    update();
    return !hasFailed_ && !isSaveDue_;
}

void LoadSave::update() {
    if (!writer_) return;
    // It is tried again and again, but told once.
    const bool isKnown = hasFailed_;
    for (const auto& [path, failure] : writer_->takeResults()) {
        if (!failure) log_.info("SAVE GAME");
        if (failure && !hasFailed_)
            log_.error("The game can't be saved to " + path + ": " + *failure);
        hasFailed_ = failure.has_value();
    }
    // A failure that a later save has made up for is nothing to the player.
    if (hasFailed_ && !isKnown) troubled.emit(Trouble::NotWritten);
}

void LoadSave::watch() {
    if (!writer_ || openScopes_ > 0) return;
    if (watched_ < sections_.size()) {
        const SaveSection& section = sections_[watched_++];
        const bool canWait = section.isRestless && section.isRestless();
        if (!canWait || round_ % RESTLESS_ROUNDS == 0) section.write(*record_);
        return;
    }
    watched_ = 0;
    ++round_;
    const bool mustRepeat = hasFailed_ && writer_->isAtRest();
    if (mustRepeat || hashOf(*record_) != savedHash_) save();
}

void LoadSave::saveToServer(const std::function<void(bool)>& done) {
    save();
    done(false);
}

SaveScope::~SaveScope() {
    if (--saves_.openScopes_ == 0 && saves_.isSaveDue_) {
        saves_.log_.guard("service", [this] { saves_.save(); });
    }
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
    // The older file first: if this stops half way, the game is as it was, not as it once had been.
    const int toLoad = copiesOf(slot).toLoad;
    for (const int file : {1 - toLoad, toLoad}) {
        if (!deleteFile(pathOf(fileOf(slot, file)))) return false;
    }
    if (slot == currentSlot_) {
        writer_.reset();  // it would try again what it has failed to write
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

std::string_view LoadSave::textOf(Trouble trouble) {
    constexpr std::array KEYS{"fail_save_older", "fail_save_lost", "fail_save"};
    return KEYS[static_cast<std::size_t>(trouble)];
}

Handle LoadSave::Troubles::connect(Scope& scope, std::function<void(Trouble)> listener) {
    Handle handle = signal_.connect(scope, std::move(listener));
    for (const Trouble trouble : std::exchange(untold_, {})) emit(trouble);
    return handle;
}

void LoadSave::Troubles::emit(Trouble trouble) {
    if (!signal_.isEmpty()) return signal_.emit(trouble);
    if (std::ranges::count(untold_, trouble) == 0) untold_.push_back(trouble);
}

}  // namespace ravel
