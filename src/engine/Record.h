// A value out of a shipped JSON file, read strictly: a missing key, a wrong type or a key that was
// never asked for is a DataError that names file and place. Records are cheap to copy and keep
// their file's content alive. (Saves are read leniently instead, see services/saves/SaveValue.h.)
#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

namespace ravel {

struct DataError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Record {
public:
    /// An object without keys.
    Record();
    static Record load(const std::string& path);
    /// For records made in code and tests; `name` is what errors call it.
    static Record parse(std::string_view text, std::string name = "record");

    /// As bool, int, float, double, std::string, Vec2 (from [x, y]), Record, or a vector of any.
    template <class T>
    T as() const {
        T value{};
        read(value);
        return value;
    }

    Record operator[](std::string_view key) const;
    [[nodiscard]] std::optional<Record> find(std::string_view key) const;

    template <class T>
    [[nodiscard]] T get(std::string_view key) const {
        return (*this)[key].as<T>();
    }
    template <class T>
    [[nodiscard]] T get(std::string_view key, T fallback) const {
        const std::optional<Record> found = find(key);
        return found ? found->as<T>() : fallback;
    }
    template <class T>
    [[nodiscard]] std::optional<T> maybe(std::string_view key) const {
        const std::optional<Record> found = find(key);
        return found ? std::optional<T>(found->as<T>()) : std::nullopt;
    }

    /// Which of `names` the key's text is, counted from 0; 0 without the key.
    int choice(std::string_view key, std::initializer_list<std::string_view> names) const;

    /// The entries of a list.
    std::vector<Record> items() const;
    /// The keys and values of an object, in the order of the file.
    std::vector<std::pair<std::string, Record>> members() const;

    bool isList() const;
    bool isText() const;
    bool isNumber() const;

    /// This object, with the keys of `base` that it has not.
    Record over(const Record& base) const;
    /// This object with one key set.
    Record with(std::string_view key, double number) const;
    Record with(std::string_view key, const std::string& text) const;
    Record without(std::string_view key) const;
    /// What a list of numbers says of a level that it has no entry for.
    enum class Beyond { Fails, Nearest };
    /// This value with every list of numbers in it, at any depth, replaced by its entry for that
    /// level, counted from 1.
    Record atLevel(int level, Beyond beyond = Beyond::Fails) const;

    /// Accepts a key that says nothing to this reader.
    void ignore(std::string_view key) const;
    /// Ends the reading of an object: throws if it has a key that this record was not asked for.
    void done() const;
    [[noreturn]] void fail(const std::string& reason) const;

private:
    using Json = nlohmann::ordered_json;
    Record(std::shared_ptr<const Json> value, std::string place);
    Record part(const Json& value, std::string place) const;
    const Json& object() const;

    void read(bool& value) const;
    void read(int& value) const;
    void read(float& value) const;
    void read(double& value) const;
    void read(std::string& value) const;
    void read(Vec2& value) const;
    void read(Record& value) const { value = *this; }
    void read(std::vector<int>& values) const;
    void read(std::vector<float>& values) const;
    template <class T>
    void read(std::vector<T>& values) const {
        for (const Record& item : items()) values.push_back(item.as<T>());
    }

    std::shared_ptr<const Json> value_;
    std::string location_;
    mutable std::vector<const Json*> askedFor_;
};

}  // namespace ravel
