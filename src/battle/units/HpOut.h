// A text that rises from the field for two seconds, such as coins won. The battle owns it and steps
// it; see `GameEngine::createHpOut`.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

struct RisingText {
    std::string text;
    std::string icon;  ///< a loop at its left
    Color color;

    static RisingText coins(int amount) {
        return {std::to_string(amount), "MonetAnimation", Color::hex(0xffd500)};
    }
};

class HpOut {
public:
    HpOut(GameEngine& battle, Vec2 place, const RisingText& what);

    Ref<Group> model;

    /// Once a tick. Answers true when it has gone.
    bool doSome();

private:
    int age_ = 0;
};

}  // namespace ravel
