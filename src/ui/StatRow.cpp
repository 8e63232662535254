#include "ui/StatRow.h"

#include "engine/Shape.h"
#include "model/Game.h"
#include "services/Localization.h"

namespace ravel {
namespace {

constexpr float COLUMN = 108;

std::string unitOf(Game& game, const std::string& stat) {
    if (stat == "armor" || stat == "magicArmor" || stat == "chance" || stat == "crit") return "%";
    if (stat == "time" || stat == "reloading" || stat == "stun") return game.texts.getText("s");
    return {};
}

}  // namespace

StatRow::StatRow(Game& game, std::vector<Entry> entries) {
    std::erase_if(entries, [](const Entry& entry) { return entry.value == 0; });
    float middle = COLUMN * (1 - static_cast<float>(entries.size())) / 2;
    for (const Entry& entry : entries) {
        const auto column = addAt<Group>({std::exchange(middle, middle + COLUMN), 0});
        column->name = entry.name;
        column->addAt<Shape>({8, 0}, Vec2{82, 32}, Color::hex(0x4a3628), 12.F);
        column->addAt<Image>({-32, 0}, game.pictures.get("heroDataIcons/" + entry.name), 0.5F);
        column->addAt<Text>({17, 0}, numberText(entry.value) + unitOf(game, entry.name),
                            game.texts.light(20, Face::Counter).colored(entry.color).fitted(54));
    }
}

}  // namespace ravel
