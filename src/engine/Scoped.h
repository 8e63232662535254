// Adds a scope to a display object. The scope ends when the object is removed, so nothing that the
// object has started outlives it.
#pragma once

#include "engine/Node.h"
#include "engine/Scope.h"

namespace ravel {

template <class Base = Group>
class Scoped : public Base {
public:
    /// `arguments` are passed to the base class.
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
