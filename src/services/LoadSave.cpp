/*
 * Loads and stores the game's one record through the sections that the models add. init() reads
 * both files and takes the higher-ranked record; save() lets the sections write into that record,
 * raises its number and writes the file that isn't the best. Sections must be added before init(),
 * or they miss the loaded data.
 */
#include "services/LoadSave.h"

#include <array>

#include "engine/Files.h"
#include "engine/Log.h"
#include "services/SaveValue.h"

namespace ravel {
namespace {

constexpr std::array<const char*, 2> FILES{"ravelmoor.dat", "support.dat"};

/// The number decides, since the clock can be set back; older records have only the other two.
auto rankOf(const Json& record) {
    // Tuples compare from the left: number 12 beats 11 whatever the progress, which counts only
    // between equal numbers, and the time only after that.
    return std::tuple(valueOr<std::int64_t>(record, "saveNumber", 0),
                      valueOr(record, "progress", 0.0), valueOr(record, "time", 0.0));
}

}  // namespace

LoadSave::LoadSave(Log& log, std::string documentsFolder)
    : log_(log),
      folder_(std::move(documentsFolder)),
      record_(std::make_unique<Json>(Json::object())) {}

LoadSave::~LoadSave() = default;

std::string LoadSave::pathOf(int file) const { return folder_ + "/" + FILES[file]; }

std::optional<Json> LoadSave::readRecord(int file) {
    const std::string path = pathOf(file);
    if (folder_.empty() || !fileExists(path)) return std::nullopt;
    // Parsing without exceptions turns damaged or empty text into a value that is no array, so it
    // ends below as unreadable.
    Json slots = Json::parse(readFile(path).value_or(""), nullptr, false);
    if (slots.is_array() && !slots.empty() && slots[0].is_object()) return std::move(slots[0]);

    renameFile(path, path + ".bad");
    log_.warning("The save " + path + " can't be read; it is kept as " + path + ".bad");
    troubled.emit(Trouble::Unreadable);
    return std::nullopt;
}

void LoadSave::init() {
    std::optional<Json> main = readRecord(0);
    std::optional<Json> twin = readRecord(1);
    bestFile_ = twin && (!main || rankOf(*twin) >= rankOf(*main)) ? 1 : 0;
    resetData();
    if (!main && !twin) return;
    *record_ = std::move(bestFile_ == 0 ? *main : *twin);
    for (const SaveSection& section : sections_) section.read(*record_);
}

// The number outlives the old game: after record 12 the new game is saved as 13, and so wins over
// the old file at the next start.
void LoadSave::resetData() {
    *record_ = Json{{"saveNumber", valueOr<std::int64_t>(*record_, "saveNumber", 0)}};
    for (const SaveSection& section : sections_) section.newGame();
}

void LoadSave::save() {
    isSaveDue_ = openScopes_ > 0;
    if (isSaveDue_ || folder_.empty()) return;

    Json& record = *record_;
    for (const SaveSection& section : sections_) section.write(record);
    record["saveNumber"] = valueOr<std::int64_t>(record, "saveNumber", 0) + 1;

    // bestFile_ moves on only after a successful write, so a failure leaves the best file alone
    // and the next try goes to this same one.
    const int file = 1 - bestFile_;
    const std::string text = record.dump(-1, ' ', false, Json::error_handler_t::replace);
    if (const auto failure = writeFile(pathOf(file), "[" + text + "]")) {
        log_.error("The game can't be saved to " + pathOf(file) + ": " + *failure);
        return troubled.emit(Trouble::NotWritten);
    }
    bestFile_ = file;
    log_.info("SAVE GAME");
}

SaveScope::~SaveScope() {
    // Of nested scopes only the outermost saves, and only if a save was asked for meanwhile.
    if (--saves_.openScopes_ == 0 && saves_.isSaveDue_) {
        saves_.log_.guard("service", [this] { saves_.save(); });
    }
}

}  // namespace ravel
