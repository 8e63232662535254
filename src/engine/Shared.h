// One object of each type that is asked for, made at the first time: for code that has to keep
// things whose types it can't know.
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
