// Holds one object of each requested type, created on first use. It lets lower folders store
// objects whose types only upper folders know.
#pragma once

#include <map>
#include <memory>
#include <typeindex>

namespace ravel {

class Shared {
public:
    template <class T>
    T& get() {
        std::shared_ptr<void>& object = objects_[typeid(T)];
        if (!object) object = std::make_shared<T>();
        return *static_cast<T*>(object.get());
    }

private:
    std::map<std::type_index, std::shared_ptr<void>> objects_;
};

}  // namespace ravel
