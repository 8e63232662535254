/*
 * Turns the text entries of a comic page into nodes, and makes the prompt shown when a page is
 * done. A bubble grows from the inside out: the text is fitted first, the box is sized to it and
 * shifted into its room, and only then is the tail aimed from the final position at the mouth. The
 * geometry helpers therefore work in coordinates whose origin is the bubble's centre. A sound word
 * is the same row of letters drawn three times, with the widest outline at the back.
 */
#include "screens/comics/Words.h"

#include "engine/Polygon.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "engine/Utf8.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"

namespace ravel {
namespace {

constexpr Color TELLER_COLOR = Color::hex(0xffe9a8);
constexpr float OUTLINE = 4;

Ref<Text> makeBubbleText(Localization& texts, const Record& entry) {
    constexpr float MIN_SIZE = 23;
    constexpr int MAX_LINES = 4;
    TextStyle style = texts.brown(27).colored(INK_COLOR).wrapped(entry.get<float>("width"));
    const auto text = std::make_shared<Text>(texts.getText(entry.get<std::string>("text")), style);
    // Shrinks the text from 27 by one step at a time until it fits four lines, but not below 23. A
    // text that is still longer at 23 keeps its extra lines.
    while (text->lineCount() > MAX_LINES && style.size > MIN_SIZE) {
        --style.size;
        text->setStyle(style);
    }
    text->setStyle(style.evened());
    return text;
}

/// True if `point` lies in a rectangle of the size `size` with rounded corners, whose centre is 0,
/// 0.
bool isInBubble(Vec2 point, Vec2 size, float radius) {
    // `abs` folds the four corners into one. For a size of 200 x 100 and a radius of 26, that
    // corner's centre is {74, 24}: the point {90, 40} is {16, 16} away, about 22.6, and lies
    // inside, while {99, 49} is about 35.4 away and lies outside.
    const Vec2 fromCornerCentre{std::abs(point.x) - (size.x / 2 - radius),
                                std::abs(point.y) - (size.y / 2 - radius)};
    const Vec2 outwards{std::max(fromCornerCentre.x, 0.F), std::max(fromCornerCentre.y, 0.F)};
    return outwards.length() <= radius;
}

/// Returns the outline of a bubble's tail, which points towards the speaker's mouth. The tail is
/// short, so that it doesn't cover the face. It begins close to the bubble's edge, because a part
/// behind the text would be visible while the bubble fades in.
std::vector<Vec2> tailTo(Vec2 mouth, Vec2 size, float radius) {
    constexpr float LENGTH = 44;
    constexpr float HALF_WIDTH = 13;
    constexpr int STEPS = 6;
    // At least 1, so that a mouth exactly at the bubble's centre doesn't cause a division by zero.
    const float mouthDistance = std::max(mouth.length(), 1.F);
    const Vec2 forwards = mouth / mouthDistance;
    const Vec2 sideways{-forwards.y, forwards.x};
    // The distance from the centre to the straight edge in the mouth's direction. For a size of
    // 200 x 100 and the direction {0.6, 0.8} the terms are 0.006 and 0.016, so the lower edge is
    // met first, at 62.5.
    const float edgeDistance = 1 / std::max({2 * std::abs(forwards.x) / size.x,
                                             2 * std::abs(forwards.y) / size.y, 0.001F});
    // The tip lies 13 to 44 beyond the edge: with an edge at 62.5, a mouth 300 away gives 106.5,
    // and a mouth inside the bubble still gives 75.5.
    const float tipDistance =
        std::clamp(mouthDistance, edgeDistance + HALF_WIDTH, edgeDistance + LENGTH);
    const Vec2 tip = forwards * tipDistance;
    const Vec2 bend =
        forwards * ((edgeDistance + tipDistance) / 2) + Vec2{forwards.x > 0 ? 7.F : -7.F, 0};
    // A quadratic curve along one side of the tail. Step 0 lies on the edge, 13 beside the axis,
    // and step 6 is the tip, where both sides meet.
    const auto pointOnSide = [&](float side, int step) {
        const float share = static_cast<float>(step) / STEPS;
        const Vec2 start = forwards * edgeDistance + sideways * (HALF_WIDTH * side);
        const Vec2 control = bend + sideways * (4 * side);
        return lerp(lerp(start, control, share), lerp(control, tip, share), share);
    };

    // Near a rounded corner the straight edge lies outside the bubble, which would leave a gap
    // before the tail. So the root moves inwards in steps of 1 until it is in the bubble, or at
    // the latest when the distance has run out.
    const auto rootInBubble = [&](float side) {
        const Vec2 offset = sideways * (HALF_WIDTH * side);
        float distance = edgeDistance;
        while (distance > 0 && !isInBubble(forwards * distance + offset, size, radius)) --distance;
        return forwards * distance + offset;
    };

    std::vector<Vec2> outline{rootInBubble(1)};
    for (int step = 0; step <= STEPS; ++step) outline.push_back(pointOnSide(1, step));
    // Starts one step before the tip, because the first side has already added it.
    for (int step = STEPS - 1; step >= 0; --step) outline.push_back(pointOnSide(-1, step));
    outline.push_back(rootInBubble(-1));
    return outline;
}

/// Adds letters that grow from left to right, starting at x = 0 on the base line y = 0. Returns
/// their total width.
float addLetters(Group& group, const std::vector<Utf8Character>& letters, const TextStyle& average,
                 float outlineWidth) {
    constexpr float FIRST_SCALE = 0.82F, GROWTH = 0.36F;
    float x = 0;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        TextStyle style = average;
        // Four letters get the scales 0.82, 0.91, 1 and 1.09. An empty text never gets here, so
        // nothing is divided by zero.
        style.size *=
            FIRST_SCALE + GROWTH * static_cast<float>(i) / static_cast<float>(letters.size());
        style.outline = outlineWidth > 0 ? style.color : CLEAR;
        // Divided by the letter's own size, so that the outline is equally thick on small and
        // large letters.
        style.outlineWidth = outlineWidth / style.size;
        group.addAt<Text>({x, -style.font->baseLine() * style.size}, std::string(letters[i].bytes),
                          style);
        // The outline doesn't count towards the width, so rows with different outlines lie exactly
        // on top of each other.
        x += style.font->shape(letters[i].bytes).width * style.size;
    }
    return x;
}

Vec2 placeOf(const Record& entry) { return {entry.get<float>("x"), entry.get<float>("y")}; }

}  // namespace

Color colorOf(const Record& list) {
    const auto parts = list.as<std::vector<float>>();
    if (parts.size() != 3) list.fail("a colour has three parts");
    return {parts[0], parts[1], parts[2]};
}

Ref<Node> makeBubble(Localization& texts, const Record& entry) {
    constexpr Vec2 PADDING{17, 13};
    constexpr float MARGIN = 8, BOX_RADIUS = 8, SPEECH_RADIUS = 26;
    const Ref<Text> text = makeBubbleText(texts, entry);
    const Vec2 size = text->bounds().size() + PADDING * 2;
    const auto edges = entry.get<std::vector<float>>("room");
    if (edges.size() != 4) entry.fail("a room has four edges");
    const Rect room = Rect{edges[0], edges[1], edges[2], edges[3]}.grown(-MARGIN);

    const auto bubble = std::make_shared<Group>();
    bubble->name = "bubble";
    // The position must be final before the layers are added, because the tail is aimed from it.
    bubble->setPosition(placeOf(entry) + Rect::around(placeOf(entry), size).shiftInto(room));
    const std::optional<Vec2> mouth = entry.maybe<Vec2>("to");
    // At most half the height, so that the corners of a low bubble don't overlap: a height of 48
    // gives 24 instead of 26.
    const float radius = mouth ? std::min(SPEECH_RADIUS, size.y / 2) : BOX_RADIUS;
    // Both outlines are drawn before both fills, so that no line separates the tail from the
    // bubble.
    const auto addLayer = [&](Color color, float border) {
        // Size and radius grow together, so that the outline keeps its thickness around the
        // corners.
        bubble->add<Shape>(size + Vec2{border, border} * 2, color, radius + border);
        if (!mouth) return;
        const auto tail =
            bubble->add<Polygon>(tailTo(*mouth - bubble->position(), size, radius), color);
        tail->stroke = color;
        // Half of a stroke lies inside the shape, so twice the border is needed to stand out as
        // far as the box does.
        tail->strokeWidth = std::max(2 * border, 1.F);
    };
    addLayer(INK_COLOR, OUTLINE);
    addLayer(mouth ? WHITE : TELLER_COLOR, 0);
    bubble->insert(text);
    return bubble;
}

Ref<Node> makeSoundWord(Localization& texts, const Record& entry) {
    const std::string text = texts.getText(entry.get<std::string>("text"));
    const std::vector<Utf8Character> letters = charactersOf(text);
    const TextStyle style = texts.brown(entry.get<float>("size"), Face::Title).aligned(Align::Left);
    const auto word = std::make_shared<Group>();
    // The outlines shrink from 7.5 to 3 to none, so each row leaves a rim of the one before it
    // visible. All three must get the same letters and size.
    addLetters(*word, letters, style.colored(INK_COLOR), 7.5F);
    addLetters(*word, letters, style.colored(FONT_COLOR1), 3);
    const float width = addLetters(*word, letters, style.colored(colorOf(entry["color"])), 0);
    // The letters start at x = 0, so this makes the middle of the base line the point that is
    // placed and turned.
    word->pivot.x = width / 2;
    word->setPosition(placeOf(entry));
    word->rotation = entry.get<float>("turn");
    return word;
}

Ref<Group> makePrompt(Localization& texts) {
    auto prompt = std::make_shared<Group>();
    prompt->name = "tapToContinue";
    prompt->setPosition({GW / 2, GH - 50});
    // Added before the words so that it lies behind them. Its size is set once the words can be
    // measured.
    const auto plate = prompt->add<Shape>(Vec2{}, BLACK.withAlpha(0.8F), 20);
    const auto words =
        prompt->add<Text>(texts.getText("tapToContinue"), texts.light(30, Face::Title));
    plate->size = words->bounds().size() + Vec2{30, 30};
    return prompt;
}

}  // namespace ravel
