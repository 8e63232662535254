/*
 * Builds one comic page from its JSON record and animates its parts. The constructor cuts the
 * panels out of a single picture, lays a faint placeholder beneath them, and stores a start state,
 * a final place and timings for each panel or text in `entries_`, with the nodes hidden. `play`
 * turns these entries into delayed tweens on the page's scope, while `reveal` ends that scope and
 * puts the nodes in their final state at once. Both paths lead to `reportPanelsShown`, which lets
 * the signal through a single time. `entries_` must not change after construction, because `play`
 * hands out references to its elements.
 */
#include "screens/comics/ComicPage.h"

#include "engine/Polygon.h"
#include "engine/Shape.h"
#include "screens/comics/Words.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

// The corners in a page's file are measured in this space whatever the screen's size, because the
// sheet is scaled as a whole.
constexpr Vec2 PAGE_SIZE{1366, 768};

Record getComixData(const Game& game, const std::string& page) {
    return Record::load(game.folders.assets + "/comics/" + page + ".json");
}

const Picture& pictureOf(Game& game, const Record& data) {
    return game.pictures.file("comics/" + data.get<std::string>("image"));
}

// The corners move by minus half a page and the node by plus half a page, so the two cancel out: a
// corner at {683, 384} becomes {0, 0} but still appears at {683, 384} on the sheet.
Ref<Node> makePanel(const Picture& picture, std::vector<Vec2> corners) {
    for (Vec2& corner : corners) corner = corner - PAGE_SIZE / 2;
    const auto panel = std::make_shared<Polygon>(std::move(corners), picture);
    panel->setPosition(PAGE_SIZE / 2);
    return panel;
}

/// A faint shadow in place of a panel that hasn't appeared yet, so that the page never looks empty.
Ref<Node> makePlaceholder(const Picture& picture, std::vector<Vec2> corners) {
    constexpr float MARGIN = 13;
    Vec2 centre;
    for (const Vec2 corner : corners) centre = centre + corner / static_cast<float>(corners.size());
    for (Vec2& corner : corners) {
        // Each axis moves by 13 towards the centre. With the centre at {300, 200}, the corner
        // {100, 50} becomes {113, 63} and {500, 350} becomes {487, 337}.
        const Vec2 inwards{std::copysign(MARGIN, centre.x - corner.x),
                           std::copysign(MARGIN, centre.y - corner.y)};
        corner = corner + inwards;
    }
    const Ref<Node> placeholder = makePanel(picture, std::move(corners));
    placeholder->tint = BLACK;
    placeholder->alpha = 0.15F;
    return placeholder;
}

}  // namespace

void ComicPage::preload(Game& game, const std::string& page) {
    game.pictures.preload(pictureOf(game, getComixData(game, page)));
}

ComicPage::ComicPage(Game& game, const std::string& page)
    : ComicPage(game, getComixData(game, page)) {
    name = page;
}

ComicPage::ComicPage(Game& game, const Record& data) : Scoped(game.scope) {
    const Picture& picture = pictureOf(game, data);
    isStory_ = data.get("isStory", false);
    addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, colorOf(data["color"]));
    const auto sheet = addAt<Group>(SCREEN_CENTRE);
    sheet->pivot = PAGE_SIZE / 2;
    // A narrow screen shrinks the page, a wide one never enlarges it: a `GWS` of 1024 gives a
    // scale of about 0.75, and 1366 or more gives 1.
    followScreen(game, *sheet, [&game, &sheet = *sheet] {
        sheet.setScale(std::min(1.F, game.screen.GWS / PAGE_SIZE.x));
    });

    // Added before any panel, so that placeholders stay beneath all panels although both are
    // created in the same loop.
    const auto placeholders = sheet->add<Group>();
    for (const Record& entry : data["images"].items()) {
        if (const auto corners = entry.maybe<std::vector<Vec2>>("corners")) {
            placeholders->insert(makePlaceholder(picture, *corners));
            const Ref<Node> panel = makePanel(picture, *corners);
            addEntry(*sheet, panel, entry["from"]);
            // This is the last panel in the file's order, whatever its delay. `play` reports that
            // the panels are shown when this one's tween ends.
            lastPanel_ = entries_.size() - 1;
        } else {
            const bool isSoundWord = entry.find("size").has_value();
            const Ref<Node> words =
                isSoundWord ? makeSoundWord(game.texts, entry) : makeBubble(game.texts, entry);
            addEntry(*sheet, words, entry["from"]);
            entries_.back().fadesAt = entry.maybe<int>("time");
        }
        entry.expectNoMoreKeys();
    }
    data.expectNoMoreKeys();
}

// The node must already be at its final place, because that place is recorded here as the end of
// its movement.
void ComicPage::addEntry(Group& sheet, const Ref<Node>& node, const Record& from) {
    const std::optional<Ease> ease = easeByName(from.get<std::string>("ease", "linear"));
    if (!ease) from.fail("there is no such ease");
    // `x` and `y` are offsets from the final place: a node at x = 683 with -200 in the file starts
    // at 483. Scales and alpha are absolute, and stay empty if the file doesn't give them.
    const Props start{.x = node->x + from.get("x", 0.F),
                      .y = node->y + from.get("y", 0.F),
                      .xScale = from.maybe<float>("xScale"),
                      .yScale = from.maybe<float>("yScale"),
                      .alpha = from.maybe<float>("alpha")};
    entries_.push_back({.node = node,
                        .place = node->position(),
                        .from = start,
                        .time = ms(from.get<int>("time")),
                        .delay = ms(from.get("delay", 0)),
                        .ease = *ease});
    from.expectNoMoreKeys();
    // Hides the object until it moves in, because on a wide screen it would be visible beside the
    // page.
    node->isVisible = false;
    sheet.insert(node);
}

void ComicPage::play() {
    for (const Entry& entry : entries_) {
        const bool isLastPanel = &entry == &entries_[lastPanel_];
        // The callback keeps a reference into `entries_`, which holds because the vector no longer
        // grows by then.
        scope.after(entry.delay, [this, &entry, isLastPanel] {
            entry.node->isVisible = true;
            scope.tweenFrom(entry.node, entry.time, entry.from, {.ease = entry.ease})
                .then([this, isLastPanel] {
                    if (isLastPanel) reportPanelsShown();
                });
        });
        // The fade is timed from the call of `play`, not from the text's entrance: with `fadesAt`
        // 4000 the text is gone at 4500 ms, whatever its delay.
        if (entry.fadesAt)
            scope.tween(entry.node, ms(500), {.alpha = 0}, {.delay = *entry.fadesAt});
    }
}

void ComicPage::reveal() {
    // Must come first, because a delay or tween that is still pending would go on changing the
    // nodes that are set below.
    scope.end();
    for (const Entry& entry : entries_) {
        entry.node->setPosition(entry.place);
        // Rotation is left alone, because entries don't animate it and a sound word has to keep
        // its turn.
        entry.node->setScale(1);
        entry.node->alpha = entry.fadesAt ? 0 : 1;
        entry.node->isVisible = true;
    }
    reportPanelsShown();
}

void ComicPage::reportPanelsShown() {
    if (arePanelsShown_) return;
    // Set before the signal is emitted, so that a listener who asks `arePanelsShown` already gets
    // true.
    arePanelsShown_ = true;
    panelsShown.emit();
}

}  // namespace ravel
