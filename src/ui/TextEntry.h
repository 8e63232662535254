// An input field for one line of text. It receives keyboard input as long as it exists; if there
// are two, the newer one does. Emoji and control characters are ignored.
#pragma once

#include "engine/Scoped.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

class TextEntry final : public Scoped<> {
public:
    struct Setup {
        Vec2 size{500, 90};
        std::string placeholder{};  ///< shown while the field is empty
        int limit = 32;             ///< maximum number of characters, not bytes
    };

    TextEntry(Game& game, const Setup& setup);

    const std::string& text() const { return words_->text(); }
    void setText(std::string_view text);
    void setPlaceholder(std::string placeholder);

    /// Sent when the player has typed or deleted something.
    Signal<> changed;
    /// Sent when the player has pressed Enter.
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
