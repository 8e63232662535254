#include "ui/StoryShower.h"

#include "services/Localization.h"
#include "services/events/BattleEvents.h"
#include "services/outside/Phone.h"
#include "ui/Dialogs.h"
#include "ui/HelpElements.h"

namespace ravel {
namespace {

struct Queue {
    std::vector<const void*> scenes;  // the first one is running
    Signal<> moved;
};

/// A dialogue's place in the queue. It is freed by the destructor.
class QueuePosition {
public:
    explicit QueuePosition(Game& game) : queue_(game.shared<std::shared_ptr<Queue>>()) {
        if (!queue_) game.shared<std::shared_ptr<Queue>>() = queue_ = std::make_shared<Queue>();
        queue_->scenes.push_back(this);
    }
    QueuePosition(const QueuePosition&) = delete;
    QueuePosition& operator=(const QueuePosition&) = delete;
    ~QueuePosition() {
        std::erase(queue_->scenes, this);
        queue_->moved.emit();
    }

    bool isFirst() const { return queue_->scenes.front() == this; }
    Wait moved() const { return emitted(queue_->moved); }

private:
    std::shared_ptr<Queue> queue_;
};

Wait removed(Ref<Group> group) {
    return Wait([group = std::move(group)](Scope&, const Callback& done) {
        if (group->isRemoved()) return done();
        group->onRemoved(done);
    });
}

bool isOtherSpeaker(const StoryLine& line, const StoryLine& before) {
    return line.anim != before.anim || line.isLeft != before.isLeft || line.move != before.move;
}

void offerLink(Game& game, const std::string& text) {
    const std::size_t begin = std::min(text.find("https://"), text.find("http://"));
    if (begin == std::string::npos) return;
    const std::string url = text.substr(begin, text.find_first_of(" \t\r\n", begin) - begin);
    const std::size_t host = url.find("//") + 2;
    const std::string question = game.texts.getText("go_to_link") + "\n" +
                                 url.substr(host, url.find_first_of("/?#", host) - host);
    const Question asked{.text = question, .picture = "language"};
    game.stage.add<YesNoMenu>(game, asked, [&game, url](bool isYes) {
        if (isYes) game.scope.after(ms(300), [&game, url] { game.phone.openURL(url); });
    });
}

/// Finds the clock that counts the ticks of the task that awaits this function.
Wait findClock(Clock*& found) {
    return Wait([&found](Scope& waiting, const Callback& done) {
        found = &waiting.clockOf(ticks(1));
        done();
    });
}

}  // namespace

Task showStory(Game& game, Ref<Group> parent, Story story, Telling how) {
    const QueuePosition place(game);
    while (!place.isFirst()) co_await place.moved();
    if (parent->isRemoved()) co_return;
    Clock* clock = nullptr;
    co_await findClock(clock);
    Scope scene(game.scope, *clock);
    HelpElements help(game, scene, *parent);
    const StoryLine* before = nullptr;
    int number = 0;
    for (const StoryLine& line : story) {
        if (!before || isOtherSpeaker(line, *before)) help.showKnight(line);
        help.showText(how.isSimpleText ? line.text : game.texts.getText(line.text));
        if (how.isSimpleText) offerLink(game, line.text);
        if (!before) game.observer.dispatchEvent(STORY_SHOWED);
        before = &line;
        if (co_await firstOf(removed(parent), help.addClickBack(how.wanted)) == 0) co_return;
        ++number;
        if (how.stepCallBack) how.stepCallBack(number);
    }
    if (story.empty()) game.observer.dispatchEvent(STORY_SHOWED);
}

bool isCanShow(Game& game) {
    const auto& queue = game.shared<std::shared_ptr<Queue>>();
    return !queue || queue->scenes.empty();
}

}  // namespace ravel
