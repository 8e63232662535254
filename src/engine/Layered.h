// A value that several effects can change at the same time. It has a base and layers on top of it,
// applied from the oldest to the newest. Each layer has an owner (any address, usually `this`) and
// can be removed at any time.
#pragma once

#include <functional>
#include <type_traits>
#include <vector>

namespace ravel {

template <class T>
class Layered {
public:
    explicit Layered(T base = {}) : base_(base), value_(std::move(base)) {}

    const T& get() const { return value_; }
    operator const T&() const { return value_; }  // NOLINT(google-explicit-constructor)

    /// The value without layers: the unit's definition plus permanent changes by cards and levels.
    const T& base() const { return base_; }
    void setBase(T base) {
        base_ = std::move(base);
        settle();
    }

    /// Adds `amount` to the value below this layer. If the owner already has a layer, it is
    /// replaced and keeps its position.
    void add(const void* owner, T amount)
        requires std::is_arithmetic_v<T>
    {
        put({owner, amount, true});
    }
    /// Replaces the value below this layer.
    void set(const void* owner, T value) { put({owner, std::move(value), false}); }

    void remove(const void* owner) {
        if (std::erase_if(layers_, [&](const Layer& l) { return l.owner == owner; })) settle();
    }

    /// For the class that contains this value: calls `watcher` whenever the value may have changed.
    void watch(std::function<void()> watcher) { watcher_ = std::move(watcher); }

private:
    struct Layer {
        const void* owner;
        T value;
        bool isAdded;
    };

    void put(Layer layer) {
        auto place = layers_.begin();
        while (place != layers_.end() && place->owner != layer.owner) ++place;
        if (place == layers_.end()) {
            layers_.push_back(std::move(layer));
        } else {
            *place = std::move(layer);
        }
        settle();
    }

    void settle() {
        value_ = base_;
        for (const Layer& layer : layers_) {
            if constexpr (std::is_arithmetic_v<T>) {
                value_ = layer.isAdded ? static_cast<T>(value_ + layer.value) : layer.value;
            } else {
                value_ = layer.value;
            }
        }
        if (watcher_) watcher_();
    }

    T base_;
    T value_;
    std::vector<Layer> layers_;
    std::function<void()> watcher_;
};

}  // namespace ravel
