#include "ui/StatRow.h"

#include "engine/Shape.h"
#include "model/Game.h"
#include "services/Localization.h"
#include "ui/SmallHelpManager.h"

namespace ravel {
namespace {

constexpr float COLUMN = 108;
constexpr float LINE = 32;

std::string unitOf(Game& game, const std::string& stat) {
    if (stat == "armor" || stat == "magicArmor" || stat == "chance" || stat == "crit") return "%";
    if (stat == "time" || stat == "reloading" || stat == "stun") return game.texts.getText("s");
    return {};
}

std::vector<StatRow::Entry> entriesOf(const std::vector<ShownValue>& values) {
    std::vector<StatRow::Entry> entries;
    for (const ShownValue& shown : values)
        entries.push_back({.name = shown.key, .value = shown.value, .sign = shown.sign});
    return entries;
}

/// Groups values with the same name. The columns are in the order of their first values.
std::vector<std::vector<StatRow::Entry>> columnsOf(const std::vector<StatRow::Entry>& entries) {
    std::vector<std::vector<StatRow::Entry>> columns;
    for (const StatRow::Entry& entry : entries) {
        const auto column = std::ranges::find_if(
            columns, [&](const auto& values) { return values.front().name == entry.name; });
        if (column == columns.end()) {
            columns.push_back({entry});
        } else {
            column->push_back(entry);
        }
    }
    std::erase_if(columns, [](const auto& values) { return values.back().value == 0; });
    return columns;
}

}  // namespace

std::string valueText(Game& game, const ShownValue& shown) {
    const std::string unit = shown.sign.empty() ? unitOf(game, shown.key) : shown.sign;
    if (unit == "%") return game.texts.getText("percent", {shown.value});
    return game.texts.getNumber(shown.value) + unit;
}

StatRow::StatRow(Game& game, const std::vector<ShownValue>& values)
    : StatRow(game, entriesOf(values)) {}

StatRow::StatRow(Game& game, const std::vector<Entry>& entries) : game_(game) {
    const auto columns = columnsOf(entries);
    float middle = COLUMN * (1 - static_cast<float>(columns.size())) / 2;
    for (const std::vector<Entry>& values : columns) {
        const std::string& stat = values.front().name;
        const auto column = addAt<Group>({middle, 0});
        middle += COLUMN;
        column->name = stat;
        const float height = LINE * static_cast<float>(values.size());
        column->addAt<Shape>({8, 0}, Vec2{82, height}, Color::hex(0x4a3628), 12.F);
        column->addAt<Image>({-32, 0}, game.pictures.get("heroDataIcons/" + stat), 0.5F);
        float y = (LINE - height) / 2;
        for (const Entry& entry : values) {
            const std::string plus = entry.isGain && entry.value > 0 ? "+" : "";
            column->addAt<Text>(
                {17, y}, plus + valueText(game, {stat, entry.value, entry.sign}),
                game.texts.light(20, Face::Counter).colored(entry.color).fitted(54));
            y += LINE;
        }
    }
}

void StatRow::explain(SmallHelpManager& helps) {
    // The columns are low, so the tooltip has to be far enough above them not to be covered by the
    // thumb.
    constexpr float ABOVE = 80;
    for (const Ref<Node>& column : children())
        helps.explain(*column, game_.texts.getText(column->name), ABOVE);
}

}  // namespace ravel
