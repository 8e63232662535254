// What all windows have: a dark backdrop that takes every touch, a parchment, a ribbon with the
// title. Each says for itself how it comes, what is heard of it, and which touch beside it closes
// it. A window is a display object and belongs to the group that it is put in; what it starts in
// its scope ends when it is removed. Of several that lie over each other only the topmost shows its
// way out. On a phone its parchment is drawn as large as a thumb wants.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/BtnNew.h"
#include "ui/Ribbon.h"

namespace ravel {

/// For the small print on a parchment.
inline constexpr Color SOFT_BROWN = Color::hex(0x845a30);

/// What is heard of a window.
struct WindowSounds {
    std::string comes = "ui_window_on";  ///< as its parchment does, not its backdrop
    std::string leaves = "ui_window_off";
    std::string hasGone{};
};
inline const WindowSounds SILENT{"", ""};

/// How a window comes; times are in milliseconds. It leaves in the same way, backwards.
struct Opening {
    enum class Way {
        Slides,
        Fades,
        Stands  ///< there at once, and gone at once
    };

    Way way = Way::Slides;
    /// The parchment comes when the backdrop is there, not together with it.
    bool isBackdropFirst = false;
    int delay = 0;
    int backdrop = 500;
    int body = 500;
    float darkness = 0.7F;  ///< of the backdrop
    WindowSounds sounds{};
    /// If not, other things stand around it, and a phone doesn't draw it larger.
    bool isAlone = true;
};
/// Of most that don't slide.
inline const Opening FADING{.way = Opening::Way::Fades, .body = 300};

/// Which touch beside it closes a window.
enum class Beside {
    Touched,  ///< any, at once
    Lifted,   ///< a finger lifted there, however far it has slid
    Tapped    ///< a tap that began there
};

/// Whether one is open or just leaving, or a room. What opens by itself asks `isPlayerFree`.
bool isWindowOpen(Game& game);
/// While the token is held, it is as if one were: for whatever else lies over the whole screen.
[[nodiscard]] Token countAsWindow(Game& game);

class Window : public Scoped<> {
public:
    /// It goes with the screen over which it is opened, or earlier with its group. Without a size
    /// it has no parchment: a room that fills the screen, and fades in.
    Window(Game& game, Vec2 size, const std::string& title = {}, const Opening& opening = {})
        : Window(game, game.screenScope, size, title, opening) {}

    /// Leaves, taking no more touches, and removes itself.
    void close();
    bool isClosing() const { return whileOpen.isEnded(); }
    /// While the token is held, no touch beside it closes it.
    [[nodiscard]] Token restBeside() { return besideRests_.take(); }
    /// Of the parchment.
    Vec2 size() const { return size_; }
    /// Once it has left and is removed; not if it is removed in another way. So what the player
    /// pays or earns is settled at the click, never here.
    Signal<> closed;

    Game& game;
    /// Ends as soon as it begins to close: for listeners and late answers that decide the outcome.
    Scope whileOpen;
    /// The parchment; its origin is its middle.
    const Ref<Group> body;

protected:
    /// For a window that another than the screen owns: it is removed when `owner` ends.
    Window(Game& game, Scope& owner, Vec2 size, const std::string& title,
           const Opening& opening = {});
    /// In place of the words on its ribbon.
    void setTitle(const std::string& title) { ribbon_->setText(title); }
    /// With any way out, the back key closes it as well; else that does nothing. No key gets past a
    /// window to what lies beneath.
    Ref<BtnNew> addCloseButton();
    /// The same in the corner of the screen: in a group that `addCorner` has made.
    Ref<BtnNew> addCloseButton(Group& corner);
    /// While it isn't, the player has no way out.
    void allowClosing(bool isAllowed = true);
    /// In a room, what stands there takes its own touches. With a `band` only those count that are
    /// beyond the sides of the design area, or less than that inside them.
    void closeBeside(Beside touched, float band = GW);
    /// It begins to leave: for what has to go with it.
    virtual void onClose() {}
    void onRemove() override;

private:
    void addParchment(const std::string& title);
    void joinOthers();
    Ref<BtnNew> addExit(Group& group, Vec2 place);
    void open();
    void leave();
    /// Where the body is while it can't be seen.
    float hiddenY() const;

    const Vec2 size_;
    Opening opening_;
    Ref<Node> backdrop_;
    Ref<Node> outside_;
    Ref<Ribbon> ribbon_;
    Ref<BtnNew> exit_;
    Hold besideRests_;
    bool isDismissible_ = false;
    bool hasLeft_ = false;
};

}  // namespace ravel
