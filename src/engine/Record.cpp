/*
 * Gives typed, strict access to JSON values: a Record pairs a shared pointer into a parsed
 * document with a text that says where the value stands. `load` hands the file's text to `parse`,
 * and from there `find`, `items` and `members` lead to nested Records that share the same
 * document. The `read` overloads convert a value or throw through `fail`. `find` also notes the
 * requested keys, and `expectNoMoreKeys` compares the object with these notes, so it must come
 * after the reading.
 */
#include "engine/Record.h"

#include <nlohmann/json.hpp>

#include "engine/Depth.h"
#include "engine/Files.h"

namespace ravel {
namespace {

// Lies below 2147483647, the largest 32-bit int, so a number that passes the check can be cast
// without overflow.
constexpr double LARGEST_INT = 2e9;

}  // namespace

Record::Record() : Record(std::make_shared<Json>(Json::object()), "record") {}

Record::Record(std::shared_ptr<const Json> value, std::string place)
    : value_(std::move(value)), location_(std::move(place)) {}

Record Record::load(const std::string& path) {
    const std::optional<std::string> text = readFile(path);
    if (!text) throw DataError(path + ": can't be read");
    return parse(*text, path);
}

Record Record::parse(std::string_view text, std::string name) {
    if (isTooDeep(text)) throw DataError(name + ": it is nested too deeply");
    try {
        auto value = std::make_shared<Json>(Json::parse(text));
        return {std::move(value), std::move(name)};
    } catch (const Json::exception& problem) {
        throw DataError(name + ": " + problem.what());
    }
}

// The pointer shares ownership of the whole document but points at `value`, so nothing is copied
// and the part stays valid after its parent is gone. `value` must lie inside the document of
// `value_`.
Record Record::part(const Json& value, std::string place) const {
    return {std::shared_ptr<const Json>(value_, &value), std::move(place)};
}

const Record::Json& Record::object() const {
    if (!value_->is_object()) fail("an object is expected");
    return *value_;
}

Record Record::operator[](std::string_view key) const {
    std::optional<Record> found = find(key);
    if (!found) fail("the key \"" + std::string(key) + "\" is missing");
    return std::move(*found);
}

std::optional<Record> Record::find(std::string_view key) const {
    for (const auto& [name, value] : object().get_ref<const Json::object_t&>()) {
        if (name != key) continue;
        // Members are told apart by address, which doesn't change while the shared document lives.
        // A copy of this Record keeps its own notes from then on.
        if (std::find(askedFor_.begin(), askedFor_.end(), &value) == askedFor_.end()) {
            askedFor_.push_back(&value);
        }
        return part(value, location_ + " > " + name);
    }
    return std::nullopt;
}

// The first name acts as the default: with the names "off" and "on", "on" gives 1, while "off" and
// a missing key both give 0.
int Record::choice(std::string_view key, std::initializer_list<std::string_view> names) const {
    const std::optional<Record> value = find(key);
    if (!value) return 0;
    const auto name = value->as<std::string>();
    const auto* found = std::find(names.begin(), names.end(), name);
    if (found == names.end()) value->fail("\"" + name + "\" is unknown");
    return static_cast<int>(found - names.begin());
}

std::vector<Record> Record::items() const {
    if (!isList()) fail("a list is expected");
    std::vector<Record> items;
    items.reserve(value_->size());
    for (const Json& item : *value_) {
        items.push_back(part(item, location_ + " > " + std::to_string(items.size() + 1)));
    }
    return items;
}

// Doesn't note the keys as requested, so `expectNoMoreKeys` still rejects them unless `find` was
// called for them too.
std::vector<std::pair<std::string, Record>> Record::members() const {
    std::vector<std::pair<std::string, Record>> members;
    for (const auto& [name, value] : object().get_ref<const Json::object_t&>()) {
        members.emplace_back(name, part(value, location_ + " > " + name));
    }
    return members;
}

bool Record::isList() const { return value_->is_array(); }
bool Record::isText() const { return value_->is_string(); }
bool Record::isNumber() const { return value_->is_number(); }

// Starts from a copy of `base` and overwrites it: {"a": 1} with the base {"a": 5, "b": 2} gives
// {"a": 1, "b": 2}. Nested objects aren't merged; the one from this record replaces the other
// entirely.
Record Record::withDefaults(const Record& base) const {
    auto merged = std::make_shared<Json>(base.object());
    merged->update(object());
    return {std::move(merged), location_};
}

Record Record::with(std::string_view key, double number) const {
    auto changed = std::make_shared<Json>(object());
    (*changed)[std::string(key)] = number;
    return {std::move(changed), location_};
}

Record Record::with(std::string_view key, const std::string& text) const {
    auto changed = std::make_shared<Json>(object());
    (*changed)[std::string(key)] = text;
    return {std::move(changed), location_};
}

Record Record::without(std::string_view key) const {
    auto changed = std::make_shared<Json>(object());
    changed->erase(std::string(key));
    return {std::move(changed), location_};
}

// For [10, 20, 30], level 2 gives 20; level 5 throws, or gives 30 with `Nearest`. The first
// element alone decides whether a list counts as numbers. Empty lists, other lists and single
// values stay as they are, and objects are rebuilt member by member through recursion.
Record Record::atLevel(int level, Beyond beyond) const {
    if (isList() && !value_->empty() && value_->front().is_number()) {
        if (beyond == Beyond::Nearest)
            level = std::clamp(level, 1, static_cast<int>(value_->size()));
        if (level < 1 || level > std::ssize(*value_)) {
            fail("it has no number for level " + std::to_string(level));
        }
        return part((*value_)[static_cast<std::size_t>(level - 1)], location_);
    }
    if (!value_->is_object()) return part(*value_, location_);
    auto picked = std::make_shared<Json>(Json::object());
    for (const auto& [key, value] : members())
        (*picked)[key] = *value.atLevel(level, beyond).value_;
    return {std::move(picked), location_};
}

void Record::ignore(std::string_view key) const { static_cast<void>(find(key)); }

// Looks at this object only, so a nested object needs its own call, on the Record through which it
// was read.
void Record::expectNoMoreKeys() const {
    for (const auto& [name, value] : object().get_ref<const Json::object_t&>()) {
        if (std::find(askedFor_.begin(), askedFor_.end(), &value) == askedFor_.end()) {
            fail("the key \"" + name + "\" is unknown");
        }
    }
}

void Record::fail(const std::string& reason) const { throw DataError(location_ + ": " + reason); }

void Record::read(bool& value) const {
    if (!value_->is_boolean()) fail("true or false is expected");
    value = value_->get<bool>();
}

// Reads through double, so 3.0 is accepted as 3, while 2.5 fails.
void Record::read(int& value) const {
    const auto number = as<double>();
    if (number != std::floor(number) || std::abs(number) > LARGEST_INT)
        fail("a whole number is expected");
    value = static_cast<int>(number);
}

void Record::read(float& value) const { value = static_cast<float>(as<double>()); }

void Record::read(double& value) const {
    if (!isNumber()) fail("a number is expected");
    value = value_->get<double>();
}

void Record::read(std::string& value) const {
    if (!isText()) fail("a text is expected");
    value = value_->get<std::string>();
}

void Record::read(Vec2& value) const {
    const Json& pair = *value_;
    if (!isList() || pair.size() != 2 || !pair[0].is_number() || !pair[1].is_number()) {
        fail("[x, y] is expected");
    }
    value = {pair[0].get<float>(), pair[1].get<float>()};
}

// Reads the numbers without creating a Record for each of them, because sheets contain tens of
// thousands.
void Record::read(std::vector<int>& values) const {
    if (!isList()) fail("a list is expected");
    for (const Json& item : *value_) {
        // Stricter than reading a single int: a number written as 3.0 is refused here.
        if (!item.is_number_integer() || std::abs(item.get<double>()) > LARGEST_INT)
            fail("whole numbers are expected");
        values.push_back(item.get<int>());
    }
}

void Record::read(std::vector<float>& values) const {
    if (!isList()) fail("a list is expected");
    for (const Json& item : *value_) {
        if (!item.is_number()) fail("numbers are expected");
        values.push_back(item.get<float>());
    }
}

}  // namespace ravel
