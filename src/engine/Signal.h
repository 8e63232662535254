// A list of listeners. `emit` calls them once each, oldest first, but skips listeners that were
// added or removed since it began. Listeners may do anything, even destroy the signal.
#pragma once

#include <algorithm>

#include "engine/Scope.h"

namespace ravel {

template <class... Args>
class Signal {
public:
    using Listener = std::function<void(Args...)>;

    Signal() = default;
    Signal(const Signal&) = delete;
    Signal& operator=(const Signal&) = delete;
    ~Signal() { clear(); }

    /// The listener is removed when the scope ends.
    Handle connect(Scope& scope, Listener listener) {
        return scope.adopt(append(std::move(listener)));
    }
    /// The listener stays as long as the signal exists. For the owner of the signal.
    Handle connect(Listener listener) { return Handle(append(std::move(listener))); }

    void emit(Args... args) {
        if (!list_) return;
        const std::shared_ptr<List> list = list_;
        const Walk walk(*list);
        for (std::size_t i = 0, count = list->slots.size(); i < count; ++i) {
            Slot& slot = *list->slots[i];
            if (!slot.isOver()) slot.listener(args...);
        }
    }

    bool isEmpty() const {
        return !list_ || std::all_of(list_->slots.begin(), list_->slots.end(),
                                     [](const auto& slot) { return slot->isOver(); });
    }

    void clear() {
        if (const std::shared_ptr<List> list = std::move(list_)) {
            const Walk walk(*list);
            for (const auto& slot : list->slots) slot->cancel();
        }
    }

private:
    struct List;

    struct Slot final : Activity {
        Slot(List& list, Listener listener) : list(list), listener(std::move(listener)) {}
        void onOver() override {
            list.hasGaps = true;
            // While the list is being called, the listener may be running, so it is kept.
            if (list.walks == 0) listener = nullptr;
        }
        List& list;
        Listener listener;
    };

    struct List {
        std::vector<std::shared_ptr<Slot>> slots;
        int walks = 0;
        bool hasGaps = false;

        void closeGaps() {
            if (walks > 0 || !hasGaps) return;
            hasGaps = false;
            std::erase_if(slots, [](const auto& slot) { return slot->isOver(); });
        }
    };

    struct Walk {
        explicit Walk(List& list) : list(list) { ++list.walks; }
        ~Walk() {
            --list.walks;
            list.closeGaps();
        }
        List& list;
    };

    std::shared_ptr<Slot> append(Listener listener) {
        if (!list_) list_ = std::make_shared<List>();
        list_->closeGaps();
        return list_->slots.emplace_back(std::make_shared<Slot>(*list_, std::move(listener)));
    }

    std::shared_ptr<List> list_;
};

}  // namespace ravel
