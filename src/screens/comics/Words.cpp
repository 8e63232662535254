#include "screens/comics/Words.h"

#include "engine/Polygon.h"
#include "engine/ScreenGeometry.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"

namespace ravel {
namespace {

constexpr Color TELLER_COLOR = Color::hex(0xffe9a8);
constexpr float OUTLINE = 4;

Ref<Text> setLines(Localization& texts, const Record& entry) {
    constexpr float SMALLEST = 23;
    constexpr int MOST_LINES = 4;
    TextStyle style = texts.brown(27).colored(INK_COLOR).wrapped(entry.get<float>("width"));
    const auto text = std::make_shared<Text>(texts.getText(entry.get<std::string>("text")), style);
    while (text->lineCount() > MOST_LINES && style.size > SMALLEST) {
        --style.size;
        text->setStyle(style);
    }
    text->setStyle(style.evened());
    return text;
}

/// In a plate of that size around 0, 0, with corners of that radius.
bool isOnPlate(Vec2 point, Vec2 size, float corner) {
    const Vec2 beyond{std::abs(point.x) - size.x / 2 + corner,
                      std::abs(point.y) - size.y / 2 + corner};
    return Vec2{std::max(beyond.x, 0.F), std::max(beyond.y, 0.F)}.length() <= corner;
}

/// From the rim of a bubble towards the mouth. It never reaches into the face, nor under the words,
/// where it would be seen while the bubble fades in.
std::vector<Vec2> tailTo(Vec2 mouth, Vec2 size, float corner) {
    constexpr float LENGTH = 44;
    constexpr float HALF_WIDTH = 13;
    constexpr int STEPS = 6;
    const float distance = std::max(mouth.length(), 1.F);
    const Vec2 along = mouth / distance;
    const Vec2 aside{-along.y, along.x};
    const float edge =
        1 / std::max({2 * std::abs(along.x) / size.x, 2 * std::abs(along.y) / size.y, 0.001F});
    const float end = std::clamp(distance, edge + HALF_WIDTH, edge + LENGTH);
    const Vec2 tip = along * end;
    const Vec2 bend = along * ((edge + end) / 2) + Vec2{along.x > 0 ? 7.F : -7.F, 0};
    const auto curve = [&](float side, int step) {
        const float share = static_cast<float>(step) / STEPS;
        const Vec2 root = along * edge + aside * (HALF_WIDTH * side);
        const Vec2 pull = bend + aside * (4 * side);
        return lerp(lerp(root, pull, share), lerp(pull, tip, share), share);
    };

    const auto root = [&](float side) {
        const Vec2 start = aside * (HALF_WIDTH * side);
        float far = edge;
        while (far > 0 && !isOnPlate(along * far + start, size, corner)) --far;
        return along * far + start;
    };

    std::vector<Vec2> corners{root(1)};
    for (int step = 0; step <= STEPS; ++step) corners.push_back(curve(1, step));
    for (int step = STEPS - 1; step >= 0; --step) corners.push_back(curve(-1, step));
    corners.push_back(root(-1));
    return corners;
}

std::vector<std::string> lettersOf(const std::string& text) {
    std::vector<std::string> letters;
    for (const char byte : text) {
        const bool continues = (static_cast<unsigned char>(byte) & 0xc0) == 0x80;
        if (!continues || letters.empty()) letters.emplace_back();
        letters.back() += byte;
    }
    return letters;
}

/// Growing letters on the base line y = 0, from x = 0 on. Answers how wide they are.
float addLetters(Group& group, const std::vector<std::string>& letters, const TextStyle& middle,
                 float rim) {
    float x = 0;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        TextStyle style = middle;
        style.size *= 0.82F + 0.36F * static_cast<float>(i) / static_cast<float>(letters.size());
        style.outline = rim > 0 ? style.color : CLEAR;
        style.outlineWidth = rim / style.size;
        group.addAt<Text>({x, -style.font->baseLine() * style.size}, letters[i], style);
        x += style.font->shape(letters[i]).width * style.size;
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
    const Ref<Text> text = setLines(texts, entry);
    const Vec2 size = text->bounds().size() + Vec2{17, 13} * 2;
    const auto edges = entry.get<std::vector<float>>("room");
    if (edges.size() != 4) entry.fail("a room has four edges");
    const Rect room = Rect{edges[0], edges[1], edges[2], edges[3]}.grown(-8);

    const auto bubble = std::make_shared<Group>();
    bubble->name = "bubble";
    bubble->setPosition(placeOf(entry) + Rect::around(placeOf(entry), size).shiftInto(room));
    const std::optional<Vec2> mouth = entry.maybe<Vec2>("to");
    const float corners = mouth ? std::min(26.F, size.y / 2) : 8;
    // Both outlines first, so that none parts the tail from the bubble.
    const auto addLayer = [&](Color color, float swelling) {
        bubble->add<Shape>(size + Vec2{swelling, swelling} * 2, color, corners + swelling);
        if (!mouth) return;
        const auto tail =
            bubble->add<Polygon>(tailTo(*mouth - bubble->position(), size, corners), color);
        tail->stroke = color;
        tail->strokeWidth = std::max(2 * swelling, 1.F);
    };
    addLayer(INK_COLOR, OUTLINE);
    addLayer(mouth ? WHITE : TELLER_COLOR, 0);
    bubble->insert(text);
    return bubble;
}

Ref<Node> makeSoundWord(Localization& texts, const Record& entry) {
    const auto letters = lettersOf(texts.getText(entry.get<std::string>("text")));
    const TextStyle style = texts.brown(entry.get<float>("size"), Face::Title).aligned(Align::Left);
    const auto word = std::make_shared<Group>();
    addLetters(*word, letters, style.colored(INK_COLOR), 7.5F);
    addLetters(*word, letters, style.colored(FONT_COLOR1), 3);
    word->pivot.x = addLetters(*word, letters, style.colored(colorOf(entry["color"])), 0) / 2;
    word->setPosition(placeOf(entry));
    word->rotation = entry.get<float>("turn");
    return word;
}

Ref<Group> makePrompt(Localization& texts) {
    auto prompt = std::make_shared<Group>();
    prompt->name = "tapToContinue";
    prompt->setPosition({GW / 2, GH - 50});
    const auto plate = prompt->add<Shape>(Vec2{}, BLACK.withAlpha(0.8F), 20);
    const auto words =
        prompt->add<Text>(texts.getText("tapToContinue"), texts.light(30, Face::Title));
    plate->size = words->bounds().size() + Vec2{30, 30};
    return prompt;
}

}  // namespace ravel
