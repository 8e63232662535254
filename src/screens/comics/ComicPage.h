// One page of a comic, as docs/assets.md describes it, fitted to the screen. It is empty until it
// is played; then its panels and words come in one after the other.
#pragma once

#include "engine/Record.h"
#include "engine/Scoped.h"
#include "model/Game.h"

namespace ravel {

class ComicPage final : public Scoped<> {
public:
    /// Has the picture of that page read in the background.
    static void preload(Game& game, const std::string& page);

    /// Throws DataError if there is no such page.
    ComicPage(Game& game, const std::string& page);
    ComicPage(Game& game, const Record& data);

    void play();
    /// Puts everything in its place at once; words that would have faded are gone.
    void reveal();
    /// A page that a tap doesn't finish: it has to be watched.
    bool isStory() const { return isStory_; }
    bool arePanelsShown() const { return arePanelsShown_; }
    /// Once, when the last panel is in its place. Words may still be to come.
    Signal<> panelsShown;

private:
    struct Entry {
        Ref<Node> node;
        Vec2 place;
        Props from;
        Duration time;
        Duration delay;
        Ease ease;
        std::optional<int> fadesAt{};  // the ms from the page's beginning after which it fades
    };

    void addEntry(Group& sheet, const Ref<Node>& node, const Record& from);
    void reportPanelsShown();

    std::vector<Entry> entries_;
    std::size_t lastPanel_ = 0;
    bool arePanelsShown_ = false;
    bool isStory_ = false;
};

}  // namespace ravel
