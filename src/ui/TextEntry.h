// A field for one line of text. It hears the keyboard from when it is made until it is removed; of
// two, the newer one does. Emoji and control characters are not taken.
#pragma once

#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

class TextEntry final : public Scoped<> {
public:
    struct Setup {
        Vec2 size{500, 90};
        std::string placeholder{};  ///< shown while it is empty
        int limit = 32;             ///< characters, not bytes
    };

    TextEntry(Game& game, const Setup& setup);

    const std::string& text() const { return words_->text(); }
    void setText(std::string_view text);
    void setPlaceholder(std::string placeholder);

    /// The player has typed or deleted something.
    Signal<> changed;
    /// The player has pressed Enter.
    Signal<> submitted;

private:
    bool eventKey(const Key& key);

    Scope blinking_;
    int limit_;
    Ref<Text> placeholder_;
    Ref<Text> words_;
    Ref<Node> caret_;
};

}  // namespace ravel
