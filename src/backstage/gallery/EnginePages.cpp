// All kinds of display objects. `group.add<Kind>(...)` makes an object on top of the group, which
// then owns it. Objects inherit position, size and colour effects from their group.
#include "backstage/gallery/Gallery.h"
#include "engine/Blur.h"
#include "engine/Image.h"
#include "engine/Polygon.h"
#include "engine/Shape.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"

namespace ravel::gallery {
namespace {

constexpr Color GOLD = Color::hex(0xffc83c);
constexpr Color RED = Color::hex(0xe4372e);
// A path for `Pictures::file`; `Pictures::get` takes names such as "star" instead.
constexpr const char* SCENE = "scenes/victory.jpg";

void pictures(GalleryPage& page) {
    Pictures& pictures = page.game.pictures;
    page.stand("Image").add<Image>(pictures.get("star"), 1.5F);
    page.stand("Image from a file").add<Image>(pictures.file(SCENE))->setSize({170, 110});
    page.stand("Panel").add<Panel>(pictures.get("note"), Vec2{170, 130});

    // Sprites and figures are animated automatically by the clock of their group.
    page.game.effects.createAnimation(page.stand("Sprite"), "anim/Monet", {}, {.scale = 2});
    const auto coin = page.stand("Sprite, backwards").add<Sprite>(pictures.sequence("anim/Monet"));
    // Frames count from 1, so this sequence runs from the last frame to the first: with eight
    // frames, from 8 to 1. It must exist before `setSequence` can choose it.
    coin->addSequence("back", coin->numFrames(), 1);
    coin->setSequence("back");
    coin->setScale(2);
    // Runs this sprite at half speed without changing the clock of its group.
    coin->timeScale = 0.5F;
    coin->play();
    const auto knight =
        page.game.effects.createAnim(page.stand("BoneSprite"), "Knight", {0, 55}, "run");
    // `createAnim` may already have scaled the figure, and `setScale` replaces that scale.
    // Multiplying keeps it: a figure at 0.4 ends at 1.
    knight->setScale(2.5F * knight->yScale);
}

void shapes(GalleryPage& page) {
    page.stand("Shape").add<Shape>(Vec2{130, 90}, GOLD);
    page.stand("Shape with a stroke").add<Shape>(Vec2{130, 90}, GOLD, 24.F)->strokeWidth = 5;
    page.stand("Shape, round").add<Shape>(55.F, GOLD.withAlpha(0.5F));
    page.stand("Gradient").add<Gradient>(Vec2{150, 110}, RED, CLEAR);

    // A speech bubble: a box of 140 by 80 whose tip at {-35, 62} reaches 37 beyond its edge. The
    // outline bends inwards beside the tip, so the polygons below also show a shape that isn't
    // convex.
    const std::vector<Vec2> bubble{{-70, -55}, {70, -55}, {70, 25}, {10, 25},
                                   {-35, 62},  {-20, 25}, {-70, 25}};
    page.stand("Line").add<Line>(bubble, GOLD, 5.F);
    page.stand("Polygon").add<Polygon>(bubble, WHITE)->strokeWidth = 4;
    page.stand("Polygon of a picture").add<Polygon>(bubble, page.game.pictures.file(SCENE));
}

void groups(GalleryPage& page) {
    const Picture& star = page.game.pictures.get("star");
    Group& row = page.stand("Group and its bounds");
    row.addAt<Image>({-40, -20}, star);
    row.addAt<Image>({40, 25}, star, 0.7F)->rotation = 30;
    // Measured before the dark box is added, so it covers just the two stars, including the
    // rotation of the second. The box is then moved behind them, since new objects start on top.
    const Rect box = row.localBounds();
    row.addAt<Shape>(box.centre(), box.size(), BLACK.withAlpha(0.3F))->toBack();

    // Both children reach beyond 130 by 90, which shows how the container treats content larger
    // than itself.
    const auto window = page.stand("Container").add<Container>(Vec2{130, 90});
    window->add<Shape>(Vec2{400, 400}, INK_COLOR);
    window->addAt<Image>({35, 15}, star, 2.F);
}

/// A picture, a figure, a shape and a text in one group, to show that an effect changes all of
/// them.
Ref<Group> sampler(GalleryPage& page, const std::string& caption) {
    // Callers get this inner group rather than the stand, so an effect set on it doesn't change
    // anything else on the stand.
    const auto group = page.stand(caption).add<Group>();
    group->add<Image>(page.game.pictures.file(SCENE))->setSize({170, 150});
    const auto orc = page.game.effects.createAnim(*group, "OrkSmall", {-25, 60});
    orc->setScale(1.6F * orc->yScale);
    group->addAt<Shape>({50, 40}, 22.F, RED);
    group->addAt<Text>({0, -50}, "Ravelmoor", page.game.texts.light(26).colored(GOLD));
    return group;
}

}  // namespace

void objects(GalleryPage& page) {
    pictures(page);
    shapes(page);
    groups(page);
}

// Each sampler up to the rotation changes one property, and the first changes none, for
// comparison.
void effects(GalleryPage& page) {
    sampler(page, "none");
    sampler(page, "alpha 0.5")->alpha = 0.5F;
    sampler(page, "tint")->tint = Color::hex(0x70a0ff);
    sampler(page, "saturation 0")->saturation = 0;
    sampler(page, "saturation 2")->saturation = 2;
    sampler(page, "brightness 0.3")->brightness = 0.3F;
    sampler(page, "brightness -0.3")->brightness = -0.3F;
    sampler(page, "exposure 1")->exposure = 1;
    sampler(page, "sepia 1")->sepia = 1;
    sampler(page, "additive 1")->additive = 1;
    sampler(page, "xScale -1")->xScale = -1;
    sampler(page, "yScale 0.5")->yScale = 0.5F;
    sampler(page, "rotation 8")->rotation = 8;

    const Ref<Group> anchored = sampler(page, "anchor 0, 0; scale 0.4");
    anchored->setAnchor({0, 0});
    anchored->setScale(0.4F);

    const Ref<Group> subject = sampler(page, "Blur");
    // The blur is added beside its subject, on top of it. Inside the subject, it would belong to
    // the very picture that it blurs.
    subject->parent()->add<Blur>(subject);
}

void texts(GalleryPage& page) {
    Localization& texts = page.game.texts;
    const auto show = [&](const std::string& caption, const std::string& text,
                          const TextStyle& style) {
        // The text is then shifted until the middle of its bounds is at x 0. Bounds from 0 to 180
        // have their middle at 90, so x becomes -90. This centres left-aligned and right-aligned
        // texts too.
        const auto words = page.stand(caption).add<Text>(text, style);
        // The size of a text is known before it is drawn.
        words->x = -words->bounds().centre().x;
        // Shows the measured size as a dark box behind the text.
        words->parent()->add<Shape>(words->bounds().size(), BLACK.withAlpha(0.25F))->toBack();
    };
    show("Title", "Victory!", texts.light(38, Face::Title));
    show("Counter", "1234567", texts.light(34, Face::Counter));
    show("colored", "Orcs!", texts.light(44).colored(RED));
    show("fitted", "Sheep's meadow", texts.light(28).fitted(170));

    const std::string line = "The orcs are on the bridge, sir";
    // The calls below derive their own styles from this one and leave it unchanged, so each stand
    // shows one difference.
    const TextStyle wrapped = texts.light(18).wrapped(180);
    show("wrapped", line, wrapped);
    show("wrapped, left", line, wrapped.aligned(Align::Left));
    show("wrapped, right", line, wrapped.aligned(Align::Right));
    show("wrapped, evened", line, wrapped.evened());
    // The line is doubled to give the text more to fit into 180 by 60.
    show("wrapped, fitted", line + ". " + line + "!", wrapped.fitted(180, 60));

    for (const std::string language : {"de", "fr", "ru", "ja", "zh"}) {
        // Copied because the font differs for each language.
        TextStyle style = wrapped;
        // The style keeps only a pointer, so the font has to live as long as the text that uses
        // it.
        style.font = &texts.getFont(Face::Body, language);
        // Words and font are both requested by language, so five languages appear side by side
        // without switching the game's own.
        show(language, texts.table(language).at("comic_quiet_1"), style);
    }
}

}  // namespace ravel::gallery
