/*
 * Tests drawing by comparing pixels of the finished image. A test builds a tree of nodes under
 * `root`, draw() turns it into a draw list and photographs that, and colorAt() reads the photo in
 * stage coordinates, so the tests needn't know about the smaller scale. Other tests change pages
 * or scenes between two draws, and check texture memory, draw calls or the error count besides the
 * colours.
 */
#include <thread>

#include "backend/Display.h"
#include "backend/Renderer.h"
#include "engine/Blur.h"
#include "engine/Image.h"
#include "engine/Polygon.h"
#include "engine/Shape.h"
#include "support/Folders.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

constexpr Color RED{1, 0, 0};
constexpr Color BLUE{0, 0, 1};
constexpr Vec2 SCREEN_SIZE{GW, GH};

/// Draws with the real renderer, at a quarter of the size.
struct Pixels : testing::Test {
    static constexpr int SHRUNK = 4;

    Display display{1024 / SHRUNK, 768 / SHRUNK, true};
    Log log;
    Pictures pictures{log, shippedFolders().assets};
    Ref<Group> root = std::make_shared<Group>();
    // Refers to the textures of `display`, which therefore has to be declared first.
    DrawList list{display.textures()};
    Bitmap photo;

    void draw() {
        list.clear();
        // Has to match the size of the photo below, or colorAt() would look in the wrong places.
        list.pixelScale = 1.F / SHRUNK;
        root->render(list, {});
        photo = display.textures().photograph(list, 1024 / SHRUNK, 768 / SHRUNK);
    }
    Color colorAt(int x, int y) const {
        // Converts stage coordinates to photo pixels of four bytes. For (250, 384) that is column
        // 62 of row 96, and with 256 pixels to a row the byte offset is 4 * (96 * 256 + 62) =
        // 98,552.
        const auto* pixel = &photo.pixels[std::size_t{4} * (y / SHRUNK * photo.width + x / SHRUNK)];
        return Color::hex(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }
    static Bitmap twoColored(int width, int height, Color left, Color right) {
        Bitmap bitmap = Bitmap::filled(width, height, 255);
        for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4) {
            // `i / 4` is the number of the pixel, and its remainder by the width is the column.
            // With a width of 8, columns 0 to 3 are `left` and 4 to 7 are `right`.
            const Color color = static_cast<int>(i / 4) % width < width / 2 ? left : right;
            std::ranges::copy(Ink(Paint{}, color).color, &bitmap.pixels[i]);
        }
        return bitmap;
    }
};

MATCHER_P(IsNearly, color, "") {
    *result_listener << arg.r << ' ' << arg.g << ' ' << arg.b;
    // The largest difference of the three channels counts. 0.03 is between 7 and 8 steps of 255,
    // which leaves room for rounding.
    return std::max({std::abs(arg.r - color.r), std::abs(arg.g - color.g),
                     std::abs(arg.b - color.b)}) < 0.03;
}

TEST_F(Pixels, EffectsLookTheSameOnPicturesAndShapesOfAnySize) {
    // The expected colours come from OWN over blue. Half alpha gives 0.5 * (0.8, 0.2, 0) + 0.5 *
    // (0, 0, 1) = (0.4, 0.1, 0.5), and additive gives the plain sum (0.8, 0.2, 1). Exposure
    // doubles the channels, with 1.6 cut to 1, and brightness adds 0.2 to them.
    const struct {
        float Node::* field;
        float value;
        Color expected;
    } cases[]{
        {&Node::alpha, 1, {0.8F, 0.2F, 0}},          {&Node::alpha, 0.5F, {0.4F, 0.1F, 0.5F}},
        {&Node::saturation, 0, Color::grey(0.357F)}, {&Node::brightness, 0.2F, {1, 0.4F, 0.2F}},
        {&Node::exposure, 1, {1, 0.4F, 0}},          {&Node::additive, 1, {0.8F, 0.2F, 1}},
        {&Node::sepia, 1, {0.44F, 0.38F, 0.28F}},
    };
    constexpr Color OWN{0.8F, 0.2F, 0};
    Page page(twoColored(4, 4, OWN, OWN), true);
    for (const Vec2 size : {Vec2{100, 100}, Vec2{400, 700}}) {
        const Picture picture = Picture::whole(page, Rect::around({}, size));
        for (const auto& [field, value, expected] : cases) {
            root->removeChildren();
            root->addAt<Shape>(SCREEN_CENTRE, SCREEN_SIZE, BLUE);
            // The effect is set on the group, so it has to reach the picture and the shape through
            // their parent.
            const auto group = root->add<Group>();
            group->addAt<Image>({250, 384}, picture);
            group->addAt<Shape>({750, 384}, size, OWN);
            (*group).*field = value;
            draw();
            EXPECT_THAT(colorAt(250, 384), IsNearly(expected));
            EXPECT_THAT(colorAt(750, 384), IsNearly(expected));
        }
    }
}

TEST_F(Pixels, GradientsLinesAndPolygonsCoverTheRightPixels) {
    // The container covers x from 50 to 350 and y from 50 to 150, while the gradient in it reaches
    // from 0 to 400 and from 0 to 200. So (20, 100) and (200, 170) lie on the gradient but are
    // clipped, and x = 100 is a quarter of the way from red to blue.
    const auto window = root->addAt<Container>({200, 100}, Vec2{300, 100});
    window->add<Gradient>(Vec2{400, 200}, RED, BLUE);
    // With a width of 20 the line covers y from 90 to 110, then x from 690 to 710. The point (704,
    // 94) lies in the outer corner, which is filled only if the two parts are joined.
    root->add<Line>(std::vector<Vec2>{{500, 100}, {700, 100}, {700, 300}}, RED, 20.F);
    root->add<Polygon>(
        std::vector<Vec2>{{100, 300}, {100, 500}, {200, 350}, {300, 500}, {300, 300}}, BLUE);
    Page page(twoColored(64, 4, RED, BLUE));
    const Picture picture = Picture::whole(page, {0, 0, 400, 200});
    // The picture keeps its own frame and isn't fitted to the triangle. Its colours change at x =
    // 200, which is 700 on the stage, so 680 is red and 720 blue; fitted to the triangle, the
    // change would come at 750.
    root->addAt<Polygon>({500, 500}, std::vector<Vec2>{{100, 0}, {400, 0}, {100, 200}}, picture);
    draw();

    const struct {
        int x, y;
        Color expected;
    } cases[]{
        {100, 100, {0.75F, 0, 0.25F}},
        {20, 100, BLACK},
        {200, 170, BLACK},  // clipped
        {600, 100, RED},
        {704, 94, RED},
        {600, 120, BLACK},  // below the line
        {110, 440, BLUE},
        {290, 440, BLUE},
        {200, 440, BLACK},  // the polygon's dent
        {680, 520, RED},
        {720, 520, BLUE},
        {850, 650, BLACK},
    };
    for (const auto& [x, y, expected] : cases)
        EXPECT_THAT(colorAt(x, y), IsNearly(expected)) << x << ", " << y;
}

TEST_F(Pixels, ABlurKeepsItsFirstImageAndNothingBelowItIsDrawn) {
    const auto field = root->addAt<Group>(SCREEN_CENTRE);
    field->add<Shape>(SCREEN_SIZE * 2, BLUE);
    // The red square ends at x = 512 and y = 384 on the stage. The points (500, 100) and (100,
    // 392) lie close to these edges and must show a mixture, the other two lie far from them.
    field->addAt<Shape>({-300, -300}, Vec2{600, 600}, RED);
    root->add<Blur>(field, 30.F);
    draw();
    // If the blur were made anew, the second photo would be grey.
    field->saturation = 0;
    draw();
    EXPECT_THAT(colorAt(100, 100), IsNearly(RED));
    EXPECT_THAT(colorAt(100, 700), IsNearly(BLUE));
    EXPECT_NEAR(colorAt(500, 100).b, 0.2, 0.12);
    EXPECT_NEAR(colorAt(100, 392).r, 0.2, 0.12);
    // Four vertices are a single rectangle, the blur itself; the two shapes under it would add
    // more.
    EXPECT_EQ(list.vertices().size(), 4);
}

TEST_F(Pixels, LatePagesAreShownAtOnceAndMergedWithTheOthersBetweenScreens) {
    auto& renderer = static_cast<Renderer&>(display.textures());
    Page early(twoColored(8, 8, RED, BLUE));
    std::optional<Page> late(Bitmap::filled(2046, 2046, 255));
    const Picture back = Picture::whole(early, {0, 0, GW, GH});
    const Picture front = Picture::whole(*late, {0, 0, 100, 100});
    root->add<Image>(back);
    draw();
    // Changes a page that has already been drawn. One of its pixels covers 128 by 96 stage units,
    // so (900, 700) falls on pixel (7, 7), which is now red, and (900, 100) on pixel (7, 1), which
    // stays blue.
    early.write(4, 4, twoColored(4, 4, RED, RED));
    root->add<Image>(front);
    // The late page costs a second draw call at first. Once tidy() and prepare() have done their
    // work, the same picture must need one call.
    for (const int calls : {2, 1}) {
        draw();
        EXPECT_THAT(colorAt(50, 50), IsNearly(WHITE));
        EXPECT_THAT(colorAt(900, 100), IsNearly(BLUE));
        EXPECT_THAT(colorAt(900, 700), IsNearly(RED));
        EXPECT_EQ(renderer.callCount(), calls);
        renderer.tidy();
        while (!renderer.prepare()) std::this_thread::yield();
    }
    const int layer = late->loadInto(renderer).layer;
    // emplace() destroys the old page before it constructs the new one, so the layer is free by
    // then.
    EXPECT_EQ(late.emplace(Bitmap::filled(2046, 2046, 0)).loadInto(renderer).layer, layer)
        << "freed room is used again";
}

TEST_F(Pixels, AChangeOfSceneKeepsThePicturesStillInUseAndPutsAllIntoOneTexture) {
    pictures.setTextures(&display.textures());
    // Each of these pictures fills a layer of the texture.
    const std::vector<std::string> fields = listFiles(shippedFolders().assets + "/fields", ".json");
    const auto addField = [&](int number) {
        return root->add<Image>(pictures.file("fields/" + fields.at(number) + ".jpg"));
    };
    const auto old = root->add<Group>();
    for (int number = 1; number <= 6; ++number) old->insert(addField(number));
    // It is drawn last and so lies in the highest layer; its pixels have to be moved to a lower
    // one.
    const Ref<Image> staying = addField(7);
    // This picture covers the whole screen, so the photos before and after the change can be
    // compared as a whole.
    staying->setPosition(SCREEN_SIZE / 2);
    staying->setSize(SCREEN_SIZE * 2);
    draw();
    const Bitmap before = photo;
    ASSERT_EQ(pictures.textureBytes(), 7 * (16 << 20));

    pictures.changeScene(*root, [&] {
        old->removeSelf();
        addField(8)->toBack();
    });
    EXPECT_FALSE(pictures.isReady());
    pictures.waitUntilReady();
    EXPECT_EQ(pictures.textureBytes(), Layers::ARRAY_LAYERS * (16 << 20));
    draw();
    EXPECT_TRUE(photo.pixels == before.pixels);
    // Drawing must not have loaded anything more.
    EXPECT_EQ(pictures.textureBytes(), Layers::ARRAY_LAYERS * (16 << 20));
}

TEST_F(Pixels, TheEdgesOfANewPageShowNothingOfAnOldOne) {
    // The white page is destroyed at the end of this statement, and its pixels may remain in the
    // room that the next page gets.
    Page(Bitmap::filled(64, 64, 255)).loadInto(display.textures());
    Page clear(Bitmap::filled(4, 4, 0));
    const Rect box{0, 0, 400, 400};
    // A page pixel is 100 units wide here, so 396 lies beyond the centre of the last one, where
    // smoothing would mix in whatever is next to the page.
    const Picture toItsEdges{.page = &clear, .source = {0, 0, 4, 4}, .shown = box, .frame = box};
    root->add<Image>(toItsEdges);
    draw();
    EXPECT_THAT(colorAt(396, 200), IsNearly(BLACK));
    EXPECT_THAT(colorAt(200, 396), IsNearly(BLACK));
}

TEST_F(Pixels, ADownloadedPictureIsRefusedIfItCannotBeShown) {
    pictures.setTextures(&display.textures());
    const TempFolder folder;
    const std::string path = folder.path + "/sale";
    const std::string icon = readFile(shippedFolders().assets + "/app-icon.png").value();
    EXPECT_EQ(pictures.tryFile(path), nullptr);
    // The same path is tried with each content, so an earlier refusal must not be remembered. The
    // second content is a real picture cut off after 200 bytes.
    for (const std::string& content : {std::string("<html>"), icon.substr(0, 200), icon}) {
        ASSERT_FALSE(writeFile(path, content));
        EXPECT_EQ(pictures.tryFile(path) != nullptr, content == icon);
    }
    EXPECT_EQ(log.errorCount(), 0);
}

TEST_F(Pixels, BrokenPicturesAreReportedOnceAndShownAsAPlaceholder) {
    const TempFolder folder;
    const std::string frames = R"(,"density":1,"frames":{"orc":[[0,0,0,8,8,0,0,8,8]]}})";
    ASSERT_FALSE(
        writeFile(folder.path + "/sheets/lost.json", R"({"pages":[["a.zst",8,8]])" + frames));
    ASSERT_FALSE(
        writeFile(folder.path + "/sheets/huge.json", R"({"pages":[["a.zst",9000,8]])" + frames));
    Pictures broken(log, folder.path);
    broken.setTextures(&display.textures());
    for (int round = 0; round < 2; ++round) {
        root->addAt<Image>({100, 100}, broken.get("orc"), 5.F);
        root->addAt<Image>({300, 100}, broken.get("elf"));
        root->addAt<Image>({500, 100}, broken.file("field.jpg"));
        draw();
        for (const int x : {100, 300, 500}) EXPECT_GT(colorAt(x, 100).r, 0.2);
        // Emptying the scene between the rounds makes the second one ask for the pictures afresh,
        // yet the errors of both rounds must add up to four.
        broken.changeScene(*root, [&] { root->removeChildren(); });
    }
    EXPECT_EQ(log.errorCount(), 4);
}

}  // namespace
}  // namespace ravel
