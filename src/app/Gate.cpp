/*
 * Closes two doors over the screen, shows a tip and the loading progress in front of them, and
 * opens them again. `close` comes first, since `open` fades the notice that `close` has made. Both
 * begin by clearing `movement_`, which carries the tweens, sounds and event listeners of the
 * current movement. `gap_` holds the place of the doors, from 0 for shut to 1 for open, and is
 * kept when the door pictures are built anew.
 */
#include "app/Gate.h"

#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "services/sound/SoundManager.h"
#include "ui/Veils.h"

namespace ravel {
namespace {

constexpr Duration FADE = ms(500);
constexpr int SHORT_TIPS = 9;
constexpr int LONG_TIPS = 11;
constexpr int LOADING_TEXTS = 5;
constexpr Vec2 PLATE{820, 116};
constexpr float LINE_WIDTH = PLATE.x - 18;

/// The door has a mirrored copy of its picture at the outer side, for wide screens.
Ref<Group> addDoor(Group& parent, const Picture& picture, float side) {
    const auto door = parent.addAt<Group>(SCREEN_CENTRE);
    // The copy overlaps the door by 2 units, so that no seam shows between them. `side` is -1 for
    // the left door and 1 for the right one.
    door->addAt<Image>({side * (picture.frame.width() - 2), 0}, picture)->xScale = -1;
    door->add<Image>(picture);
    return door;
}

}  // namespace

Gate::Gate(Game& game)
    : game_(game),
      scope_(game.scope),
      movement_(scope_),
      view_(scope_.own(game.stage.add<Group>())) {
    view_->name = "gate";
}

Task Gate::close(Tips tips) {
    movement_.clear();
    createDoors();
    toFront();
    // Doors that are already shut don't move, so they make no sound.
    if (gap_ > 0) game_.sounds.tSound(movement_, "gate_close", 200);
    co_await moveDoors(0, ms(500), Ease::inQuad);
    showNotice(tips);
    listen();
    co_await ms(1000);
}

Task Gate::open(Callback onParting) {
    movement_.clear();
    game_.sounds.tSound(movement_, "gate_open", 200);
    if (noConnection_) movement_.tween(noConnection_, FADE, {.alpha = 0});
    co_await movement_.tween(notice_, FADE, {.alpha = 0});
    // The doors open slowly at first. Only after this time can the player see something between
    // them.
    movement_.after(ms(400), std::move(onParting));
    // After 400 of the 1000 ms the cubic ease has covered only 0.4 * 0.4 * 0.4 = 0.064 of the way.
    co_await moveDoors(1, ms(1000), Ease::inCubic);
    view_->removeChildren();
}

// ---- the doors

void Gate::createDoors() {
    view_->removeChildren();
    left_ = addDoor(*view_, game_.pictures.sequence("gate", "gate-1").front(), -1);
    right_ = addDoor(*view_, game_.pictures.sequence("gate", "gate-2").front(), 1);
    right_->addAt<Text>({0, 108}, game_.texts.getText("gate_loading"),
                        game_.texts.light(30, Face::Title).fitted(PLATE.x));
    placeDoors();
}

Handle Gate::moveDoors(float to, Duration time, Ease ease) {
    // `gap_` is updated at every step, so a movement that starts after an interrupted one goes on
    // from where the doors stand, without a jump.
    const auto move = [this, from = gap_, to](float share) {
        gap_ = std::lerp(from, to, share);
        placeDoors();
    };
    return movement_.animate(time, move, {.ease = ease});
}

void Gate::placeDoors() {
    const float distance = gap_ * (GW + game_.screen.INDENT + 250);
    left_->x = GW / 2 - distance;
    right_->x = GW / 2 + distance;
}

// ---- what the doors show

std::string Gate::takeRandomTip(Tips tips) {
    const bool isLong = tips == Tips::Long;
    const int count = isLong ? LONG_TIPS : SHORT_TIPS;
    const std::string ending = isLong ? "" : "_short";
    // Each length of tip has its own list, used up before it is filled and shuffled again, so no
    // tip repeats within a round. The first tip of a new round can equal the last one of the old
    // round.
    std::vector<std::string>& unseen = unseenTips_[static_cast<std::size_t>(tips)];
    if (unseen.empty()) {
        for (int number = 1; number <= count; ++number) {
            unseen.push_back("Gate" + std::to_string(number) + ending);
        }
        game_.random.shuffle(unseen);
    }
    std::string key = std::move(unseen.back());
    unseen.pop_back();
    return key;
}

void Gate::showNotice(Tips tips) {
    // These belong to the previous closing, and `createDoors` has already removed their nodes from
    // the view.
    text_ = nullptr;
    progressBar_ = nullptr;
    noConnection_ = nullptr;
    shownProgress_ = 0;
    notice_ = view_->addAt<Group>({GW / 2, 624});
    notice_->add<Panel>(game_.pictures.get("dark"), PLATE);
    notice_->addAt<Image>({-360, 0}, game_.pictures.get("info"), 0.8F);
    changeText(takeRandomTip(tips), 0);
    movement_.tweenFrom(notice_, ms(300), {.alpha = 0});
}

void Gate::changeText(const std::string& key, int delay) {
    if (const Ref<Text> old = text_) {
        // Stops a fade-in that may still be running, since it would change the same alpha as the
        // fade-out.
        old->stopTweens();
        movement_.tween(old, FADE, {.alpha = 0}).then([old] { old->removeSelf(); });
    }
    text_ = notice_->addAt<Text>({30, 0}, game_.texts.getText(key),
                                 game_.texts.light(24).wrapped(690).evened().fitted(690, 100));
    text_->name = "tip";
    movement_.tweenFrom(text_, FADE, {.alpha = 0}, {.delay = delay});
}

void Gate::updateProgress(float fraction) {
    if (!progressBar_) {
        const auto bar = notice_->addAt<Group>({0, -82});
        bar->add<Panel>(game_.pictures.get("bar"), Vec2{PLATE.x, 0});
        progressBar_ = bar->add<Panel>(game_.pictures.get("bar-fill"), Vec2{});
        progressBar_->name = "progress";
    }
    const auto show = [this](float progress) {
        constexpr float ROUND_ENDS = 18;
        shownProgress_ = progress;
        progressBar_->size.x = std::max(ROUND_ENDS, LINE_WIDTH * progress);
        // Moves the centre so that the left end stays in place. At progress 0.5 the bar is 401
        // wide and its x is -200.5, so its left end is at -401, as it is for the full width of
        // 802.
        progressBar_->x = (progressBar_->size.x - LINE_WIDTH) / 2;
    };
    progressBar_->stopTweens();
    // A lower fraction takes effect at once, and only growth is animated. From 0.6, a new 0.2
    // jumps back to 0.2, while 0.9 is reached over two seconds. The capture of `from` below relies
    // on this call coming first.
    show(std::min(shownProgress_, fraction));
    movement_.animate(progressBar_, ms(2000), [show, from = shownProgress_, fraction](float share) {
        show(std::lerp(from, fraction, share));
    });
}

// Must follow `showNotice`, since the handlers add the progress bar and new texts to `notice_`.
void Gate::listen() {
    Observer& observer = game_.observer;
    observer.addEventListener(movement_, UPLOAD_PROGRESS, [this](double fraction) {
        updateProgress(static_cast<float>(std::clamp(fraction, 0.0, 1.0)));
    });
    observer.addEventListener(movement_, UPDATE_LOADING_TEXT, [this](int number) {
        changeText("Gate" + std::to_string(std::clamp(number, 1, LOADING_TEXTS)) + "_L", 300);
    });
    observer.addEventListener(movement_, INTERNET_FAIL, [this] {
        if (!noConnection_) noConnection_ = getConnectionMessage(game_, *view_);
    });
    observer.addEventListener(movement_, INTERNET_OK, [this] {
        // Uses `scope_` and not `movement_`, so that the hiding isn't cut off when `open` clears
        // `movement_`.
        hideConnectionMessage(scope_, noConnection_);
        noConnection_ = nullptr;
    });
}

}  // namespace ravel
