/*
 * Draws one battle from the player's progress, the level definitions and the map node. The
 * constructor settles once whether the battle is open, and nothing updates the card later, so new
 * progress needs a new card. Parts added later lie over earlier ones, which is why the field comes
 * before the badge, the stars and the lock.
 */
#include "screens/map/BattleCard.h"

#include "engine/Shape.h"
#include "model/levels/LevelDefinitions.h"
#include "model/map/LevelsManager.h"
#include "model/map/NodeData.h"
#include "services/Localization.h"
#include "services/constants/Colors.h"
#include "ui/Btn.h"

namespace ravel {
namespace {

constexpr Vec2 FIELD_PLACE{0, -58};
constexpr Vec2 FIELD_SIZE{200, 104};

}  // namespace

BattleCard::BattleCard(Game& game, const NodeData& level, int number, Callback onStart) {
    const bool isOpen = game.levels.getLevelData(level.name) != nullptr;
    add<Panel>(game.pictures.get("note"), SIZE)->tint = Color::grey(isOpen ? 1 : 0.82F);
    addField(game, level, isOpen);
    // Ten units inside the field's upper left corner: x = -100 + 10 = -90 and y = -58 - 52 + 10 =
    // -100.
    const Vec2 corner = FIELD_PLACE - FIELD_SIZE / 2 + Vec2{10, 10};
    addAt<Image>(corner, game.pictures.get("badge"))->saturation = isOpen ? 1 : 0;
    addAt<Text>(corner, std::to_string(number), game.texts.light(20, Face::Counter));
    addAt<Text>({0, 31}, game.texts.getName(level.name, "Levels"),
                game.texts.brown(21, Face::Title).fitted(SIZE.x - 28));

    const auto start = addAt<Btn>({0, 81}, game, "start", game.texts.getText("b_start"),
                                  std::move(onStart), FIELD_SIZE.x);
    start->name = level.name;
    start->lock(!isOpen);
    if (isOpen) {
        addStars(game, game.levels.getProgress(level.name));
    } else {
        start->alpha = 0.55F;
        addAt<Image>(FIELD_PLACE, game.pictures.get("lock"), 0.9F);
    }
}

void BattleCard::addField(Game& game, const NodeData& level, bool isOpen) {
    // The definition is found by `level.level`, whereas progress and texts go by `level.name`.
    const std::string& field = game.levelDefinitions.getLevelData(level.level).field;
    const Picture& picture = game.pictures.thumbnail("fields/" + field + ".jpg");
    game.pictures.preload(picture);
    const auto image = addAt<Container>(FIELD_PLACE, FIELD_SIZE)->add<Image>(picture, 0.19F);
    image->saturation = isOpen ? 1 : 0.35F;
    image->tint = Color::grey(isOpen ? 1 : 0.7F);
    const auto rim = addAt<Shape>(FIELD_PLACE, FIELD_SIZE, CLEAR, 4.F);
    rim->stroke = INK_COLOR;
    rim->strokeWidth = 3;
}

// The stars stand at x = -42, 0 and 42, on the field's lower edge at -58 + 52 = -6. If `won` is 2,
// the third one gets the back picture and no name.
void BattleCard::addStars(Game& game, int won) {
    for (int star = 1; star <= 3; ++star) {
        const Vec2 place{static_cast<float>(star - 2) * 42, -6};
        const auto image =
            addAt<Image>(place, game.pictures.get(star <= won ? "star" : "star-back"), 0.66F);
        if (star <= won) image->name = "star " + std::to_string(star);
    }
}

}  // namespace ravel
