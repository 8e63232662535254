// The curtain between two screens: two doors that meet over all else. While they are shut they show
// a tip, and whatever news of a download comes over the event bus. The screen switcher owns it and
// runs its tasks, one at a time.
#pragma once

#include "engine/Image.h"
#include "engine/Text.h"
#include "model/Game.h"

namespace ravel {

class Gate {
public:
    enum class Tips { Short, Long };

    explicit Gate(Game& game);

    /// From wherever the doors are, until they have met and rested. No tip comes twice before all
    /// of its kind have.
    Task close(Tips tips);
    /// Until the doors are out of sight.
    Task open(Callback onParting);
    /// Fades over to that text, while the doors are shut.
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
    /// What one closing or opening has started.
    Scope movement_;
    const Ref<Group> view_;
    Ref<Group> left_, right_;
    float gap_ = 1;  // 0: they have met
    std::array<std::vector<std::string>, 2> unseenTips_;

    Ref<Group> notice_;
    Ref<Text> text_;
    Ref<Panel> progressBar_;
    float shownProgress_ = 0;
    Ref<Group> noConnection_;
};

}  // namespace ravel
