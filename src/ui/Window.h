// Base class of all windows: a dark backdrop that takes all touches, a parchment, and a ribbon with
// the title. The constructor's `Opening` defines how the window appears. A window is a display
// object that belongs to its parent group. If several windows are open, only the topmost one shows
// its close button. On phones the parchment is enlarged.
#pragma once

#include "engine/Scoped.h"
#include "model/Game.h"
#include "ui/BtnNew.h"
#include "ui/Ribbon.h"

namespace ravel {

/// For small text on a parchment.
inline constexpr Color SOFT_BROWN = Color::hex(0x845a30);

/// The sounds of a window.
struct WindowSounds {
    std::string comes = "ui_window_on";  ///< played when the parchment appears
    std::string leaves = "ui_window_off";
    std::string hasGone{};
};
inline const WindowSounds SILENT{"", ""};

/// How a window appears. Times are in milliseconds. The window closes with the same animation in
/// reverse.
struct Opening {
    enum class Way {
        Slides,
        Fades,
        Stands  ///< appears and disappears at once
    };

    Way way = Way::Slides;
    /// The parchment appears after the backdrop, not at the same time.
    bool isBackdropFirst = false;
    int delay = 0;
    int backdrop = 500;
    int body = 500;
    float darkness = 0.7F;  ///< opacity of the backdrop
    WindowSounds sounds{};
    /// False if there are other objects around the window. It is then not enlarged on phones.
    bool isAlone = true;
};
/// For windows that fade in instead of sliding.
inline const Opening FADING{.way = Opening::Way::Fades, .body = 300};

/// Which touches outside the parchment close a window.
enum class Beside {
    Touched,  ///< every touch, as soon as it begins
    Lifted,   ///< every touch that ends there, even after a drag
    Tapped    ///< only a tap
};

/// True while a window or room is open or closing. Code that opens something by itself must ask
/// `isPlayerFree` instead.
bool isWindowOpen(Game& game);
/// While the token exists, `isWindowOpen` returns true. For other objects that cover the whole
/// screen.
[[nodiscard]] Token countAsWindow(Game& game);

class Window : public Scoped<> {
public:
    /// The window is removed with the current screen or with its parent. If `size` is empty, there
    /// is no parchment: the window is a room that fills the screen.
    Window(Game& game, Vec2 size, const std::string& title = {}, const Opening& opening = {})
        : Window(game, game.screenScope, size, title, opening) {}

    /// Closes the window with its animation and removes it. It ignores touches from now on.
    void close();
    bool isClosing() const { return whileOpen.isEnded(); }
    /// While the token exists, touches outside the parchment don't close the window.
    [[nodiscard]] Token restBeside() { return besideRests_.take(); }
    /// Size of the parchment.
    Vec2 size() const { return size_; }
    /// Sent after the window has closed, but not if it was removed in another way. Therefore don't
    /// use it for payments or rewards; grant them at once.
    Signal<> closed;

    Game& game;
    /// Ends as soon as the window begins to close. For listeners and late answers that must not
    /// have an effect afterwards.
    Scope whileOpen;
    /// The parchment, placed by its centre.
    const Ref<Group> body;

protected:
    /// For windows that aren't owned by a screen. The window is removed when `owner` ends.
    Window(Game& game, Scope& owner, Vec2 size, const std::string& title,
           const Opening& opening = {});
    /// Replaces the text on the ribbon.
    void setTitle(const std::string& title) { ribbon_->setText(title); }
    /// Adds a close button to the parchment. The back key then closes the window, too, as after
    /// `closeOnTouchBeside` and `allowClosing`. Otherwise the back key does nothing; in no case
    /// does it reach the screen behind.
    Ref<BtnNew> addCloseButton();
    /// Adds the close button to a corner of the screen, which `addCorner` has created.
    Ref<BtnNew> addCloseButton(Group& corner);
    /// While closing isn't allowed, the player can't close the window in any way.
    void allowClosing(bool isAllowed = true);
    /// Lets touches outside the parchment close the window; in a room, touches outside its objects.
    /// With `band`, only touches beside the design area and up to `band` units inside it count.
    void closeOnTouchBeside(Beside touched, float band = GW);
    /// Called when the window begins to close, for other objects that should disappear with it.
    virtual void onClose() {}
    void onRemove() override;

private:
    void addParchment(const std::string& title);
    void joinOthers();
    Ref<BtnNew> addExit(Group& group, Vec2 place);
    void open();
    void leave();
    /// y position at which the parchment is above the screen.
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
