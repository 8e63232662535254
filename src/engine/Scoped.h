// A display object with a scope of its own, which ends when the object is removed: what a widget
// has started never outlives it.
#pragma once

#include "engine/Node.h"
#include "engine/Scope.h"

namespace ravel {

template <class Base = Group>
class Scoped : public Base {
public:
    /// `arguments` are those of the base.
    template <class... Args>
    explicit Scoped(Scope& parent, Args&&... arguments)
        : Base(std::forward<Args>(arguments)...), scope(parent) {}

    Scope scope;

protected:
    void onRemove() override {
        scope.end();
        Base::onRemove();
    }
};

}  // namespace ravel
