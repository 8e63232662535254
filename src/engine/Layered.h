// A value that several effects may change at once: a base, and on it layers, newest on top. Each
// layer has an owner (any address, usually `this`) and can be taken away in any order.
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

    /// The value without any layer: the definition's, with what cards and levels add for good.
    const T& base() const { return base_; }
    void setBase(T base) {
        base_ = std::move(base);
        settle();
    }

    /// Adds an amount to whatever lies beneath. An owner's earlier layer is replaced in its place.
    void add(const void* owner, T amount)
        requires std::is_arithmetic_v<T>
    {
        put({owner, amount, true});
    }
    /// Covers whatever lies beneath.
    void set(const void* owner, T value) { put({owner, std::move(value), false}); }

    void remove(const void* owner) {
        if (std::erase_if(layers_, [&](const Layer& l) { return l.owner == owner; })) settle();
    }

    /// For the owner of the value, if it has to act on changes: called whenever it may have
    /// changed.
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
