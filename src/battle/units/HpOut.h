// A text that rises for two seconds, for example for coins that were won. Created with
// `GameEngine::createHpOut`; the battle owns and updates it.
#pragma once

#include "engine/Node.h"

namespace ravel {

class GameEngine;

struct RisingText {
    std::string text;
    std::string icon;  ///< an animation left of the text
    Color color;

    static RisingText coins(int amount) {
        return {std::to_string(amount), "MonetAnimation", Color::hex(0xffd500)};
    }
};

class HpOut {
public:
    HpOut(GameEngine& battle, Group& layer, Vec2 place, const RisingText& what);

    Ref<Group> model;

    /// Called once a tick. Returns true when the text is gone.
    bool doSome();

private:
    int age_ = 0;
};

}  // namespace ravel
