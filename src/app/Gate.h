// The curtain that hides a change of screens: two doors that close over everything else. While
// closed, they show a tip, and the progress of a download. MenuManager owns the gate, and runs only
// one of its tasks at a time.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

class Gate {
public:
    enum class Tips { Short, Long };

    explicit Gate(Game& game);

    /// Closes the doors from their current position, and waits a moment. A tip is repeated only
    /// after all others of its kind were shown.
    Task close(Tips tips);
    /// Opens the doors until they are out of sight. Calls `onParting` when the player begins to see
    /// the screen.
    Task open(Callback onParting);
    /// Replaces the text on the closed doors by another one.
    void changeText(const std::string& key, int delay);
    void toFront() { view_->toFront(); }

private:
    void createDoors();
    Handle moveDoors(float to, Duration time, Ease ease);
    void placeDoors();
    std::string takeRandomTip(Tips tips);
    void showNotice(Tips tips);
    void updateProgress(float fraction);
    void listen();

    Game& game_;
    Scope scope_;
    /// Everything that the current closing or opening has started.
    Scope movement_;
    const Ref<Group> view_;
    Ref<Group> left_, right_;
    float gap_ = 1;  // 0 if the doors are closed, 1 if they are open
    std::array<std::vector<std::string>, 2> unseenTips_;

    Ref<Group> notice_;
    Ref<Text> text_;
    Ref<Panel> progressBar_;
    float shownProgress_ = 0;
    Ref<Group> noConnection_;
};

}  // namespace ravel
