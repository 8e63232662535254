#include "ui/Room.h"

#include "services/Localization.h"
#include "services/saves/LoadSave.h"
#include "ui/Edges.h"
#include "ui/GemCounter.h"

namespace ravel {
namespace {

constexpr Vec2 TOP{0, 43 - GH / 2};

}  // namespace

Ref<Image> addWall(Game& game, Group& parent, const std::string& wall, Vec2 middle) {
    constexpr float BEYOND = 20;
    const auto view = parent.addAt<Image>(middle, game.pictures.file("rooms/" + wall + ".jpg"));
    followScreen(game, *view, [&game, view = view.get()] {
        view->xScale = (game.screen.GWS + 2 * BEYOND) / view->picture().frame.width();
    });
    return view;
}

void addRibbon(Game& game, Group& parent, Vec2 middle, const std::string& title) {
    const auto view = parent.addAt<Group>(middle);
    view->setScale(0.8F);
    const auto ribbon = view->add<Panel>(game.pictures.get("ribbon"), Vec2{});
    const auto words =
        view->addAt<Text>({0, -5}, title, game.texts.light(30, Face::Title).fitted(700));
    ribbon->size.x = std::round(words->bounds().width() / 2) * 2 + 170;
}

Room::Room(Game& game, const std::string& wall, const std::string& title, const std::string& sound)
    : Window(game, {}, {}, {.backdrop = 33, .sound = sound}) {
    if (!wall.empty()) addWall(game, *body, wall);
    body->swallowTouches();
    ribbon_ = body->addAt<Panel>(TOP, game.pictures.get("ribbon"), Vec2{});
    title_ =
        body->addAt<Text>(TOP + Vec2{0, -5}, "", game.texts.light(34, Face::Title).fitted(590));
    setTitle(title);
    // What it shows belongs to the game before.
    game.saves.replaced.connect(scope, [this] { removeSelf(); });
    corner_ = body->addAt<Group>(
        {game.screen.right() - game.screen.SAFE_X - GW / 2, game.screen.SAFE_Y - GH / 2});
    keepAtEdge(game, *corner_, Edge::Right);
    const Ref<BtnNew> exit = addCloseButton();
    exit->sound.clear();
    exit->moveTo(*corner_);
    exit->setPosition({-42, 44});
}

Ref<Group> Room::showGems(Callback openShop) {
    return corner_->addAt<GemCounter>(Counter::GEMS_PLACE, game, std::move(openShop));
}

void Room::setTitle(const std::string& title) {
    ribbon_->isVisible = !title.empty();
    title_->setText(title);
    ribbon_->size.x = std::round(title_->bounds().width() / 2) * 2 + 170;
}

}  // namespace ravel
