// A page of a comic, scaled to the screen; docs/assets.md describes its file. It shows only
// placeholders until `play` lets its panels and texts appear one after another.
#pragma once

#include "engine/Record.h"
#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class ComicPage final : public Scoped<> {
public:
    /// Loads the page's picture in the background.
    static void preload(Game& game, const std::string& page);

    /// Throws DataError if there is no such page.
    ComicPage(Game& game, const std::string& page);
    ComicPage(Game& game, const Record& data);

    void play();
    /// Skips the animation: everything is shown in its final place, except texts that fade out.
    void reveal();
    /// True if a tap can't skip the page's animation.
    bool isStory() const { return isStory_; }
    bool arePanelsShown() const { return arePanelsShown_; }
    /// Emitted once, when the last panel is in place. Texts may still follow.
    Signal<> panelsShown;

private:
    struct Entry {
        Ref<Node> node;
        Vec2 place;
        Props from;
        Duration time;
        Duration delay;
        Ease ease;
        std::optional<int> fadesAt{};  // ms after the page's start; if empty, it doesn't fade
    };

    void addEntry(Group& sheet, const Ref<Node>& node, const Record& from);
    void reportPanelsShown();

    std::vector<Entry> entries_;
    std::size_t lastPanel_ = 0;
    bool arePanelsShown_ = false;
    bool isStory_ = false;
};

}  // namespace ravel
