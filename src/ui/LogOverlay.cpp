/*
 * Log lines are texts in the group `lines_`, oldest first, on a sheet that starts hidden. The
 * constructor copies the lines logged so far, then connects to `added`, and both ways go through
 * `addLine`, so an old error opens the sheet as well. Touches come from the stage itself, so the
 * corner works while the sheet is hidden.
 */
#include "ui/LogOverlay.h"

#include "engine/Shape.h"
#include "services/Localization.h"
#include "ui/Edges.h"

namespace ravel {
namespace {

constexpr float CORNER = 100;
constexpr float LINE_STEP = 26;
constexpr std::size_t MAX_LINES = 30;

Color colorOf(Debuger::Ink ink) {
    constexpr std::array COLORS{WHITE, Color{1, 0, 0}, Color{0, 1, 0}, Color{0, 0, 1},
                                Color{1, 0, 1}};
    // Inks count from 1: value 2 takes index 1, red.
    return COLORS[static_cast<std::size_t>(ink) - 1];
}

}  // namespace

LogOverlay::LogOverlay(Game& game) : Scoped(game.scope), game_(game), sheet_(add<Group>()) {
    sheet_->isVisible = false;
    sheet_->addAt<Shape>(SCREEN_CENTRE, Vec2{4 * GW, GH}, Color::grey(0, 0.7F));
    lines_ = sheet_->addAt<Group>({0, 50});
    lines_->isScrolling = true;
    followScreen(game, *lines_, [this] { lines_->x = -game_.screen.INDENT_MIN; });
    addLine({"----------- START LOG ----------", Debuger::Ink::White});
    for (const Debuger::Line& line : game.debuger.lines()) addLine(line);

    game.debuger.added.connect(scope, [this](const Debuger::Line& line) { addLine(line); });
    game.stage.touched.connect(scope, [this](const Touch& touch) { handleTouch(touch); });
    // Nodes added later would otherwise cover the log.
    scope.eachStep(frames(0), [this](Step) { toFront(); });
}

void LogOverlay::addLine(const Debuger::Line& line) {
    for (const Ref<Node>& older : lines_->children()) older->y += LINE_STEP;
    const TextStyle style{.font = &game_.texts.getFont(Face::Body, "en"),
                          .size = 22,
                          .color = colorOf(line.ink),
                          .align = Align::Left};
    lines_->add<Text>(line.text, style);
    // The front child is the oldest. The 30th logged line makes 31 children, so the start line
    // goes.
    if (lines_->children().size() > MAX_LINES) lines_->children().front()->removeSelf();
    if (line.ink == Debuger::Ink::Red) sheet_->isVisible = true;
}

void LogOverlay::handleTouch(const Touch& touch) {
    if (isOpen() && touch.isMoved())
        lines_->setPosition(lines_->position() + touch.point - finger_);
    // Stored even while closed, so the next drag moves the lines by one event's distance and
    // doesn't jump.
    finger_ = touch.point;

    const float left = game_.screen.left();
    const Rect corner{left, 0, left + CORNER, CORNER};
    if (touch.isTap() && corner.contains(touch.point)) openOrClose();
}

void LogOverlay::openOrClose() {
    sheet_->isVisible = !isOpen();
    reported.emit("LOG REPORT", game_.debuger.getLog());
}

}  // namespace ravel
