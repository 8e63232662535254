// A value from one of the game's JSON files, read strictly: a missing key, a wrong type or an
// unknown key throws a DataError with the file name and the position in the file. Records are cheap
// to copy and keep the file's content alive. (Saves are read leniently, see
// services/saves/SaveValue.h.)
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
    /// An empty object.
    Record();
    static Record load(const std::string& path);
    /// For records from code and tests. Error messages contain `name`.
    static Record parse(std::string_view text, std::string name = "record");

    /// Converts the value to bool, int, float, double, std::string, Vec2 (from [x, y]), Record, or
    /// a vector of these.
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

    /// Returns the position of the key's value in `names`; 0 if the key is missing.
    int choice(std::string_view key, std::initializer_list<std::string_view> names) const;

    /// The elements of a list.
    std::vector<Record> items() const;
    /// The members of an object, in the order of the file.
    std::vector<std::pair<std::string, Record>> members() const;

    bool isList() const;
    bool isText() const;
    bool isNumber() const;

    /// Returns a copy of this object. Keys that it doesn't have are taken from `base`.
    Record withDefaults(const Record& base) const;
    /// Returns a copy of this object with one key set.
    Record with(std::string_view key, double number) const;
    Record with(std::string_view key, const std::string& text) const;
    Record without(std::string_view key) const;
    /// What `atLevel` does if a list has no value for the level: throw, or use the nearest one.
    enum class Beyond { Fails, Nearest };
    /// Returns a copy in which each list of numbers, in nested objects too, is replaced by its
    /// value for `level`, counted from 1.
    Record atLevel(int level, Beyond beyond = Beyond::Fails) const;

    /// Accepts a key without reading it, so that `expectNoMoreKeys` doesn't throw because of it.
    void ignore(std::string_view key) const;
    /// Call this after reading an object: throws if it has a key that was never requested.
    void expectNoMoreKeys() const;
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
