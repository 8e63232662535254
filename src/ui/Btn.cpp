/*
 * Turns a skin name into a Caption for BtnNew. The table of buttons is read from interface.json on
 * first use and then shared by all later buttons of the game.
 */
#include "ui/Btn.h"

#include "engine/Record.h"
#include "model/Game.h"

namespace ravel {
namespace {

struct ButtonSkins {
    std::optional<Record> byName;
};

Caption captionOf(Game& game, const std::string& skin, std::string text, float width) {
    std::optional<Record>& skins = game.shared<ButtonSkins>().byName;
    if (!skins) skins = Record::load(game.folders.assets + "/interface.json")["buttons"];
    // The background comes first, then the icon; `at` throws if either is missing.
    const auto pieces = skins->get<std::vector<std::string>>(skin);
    return {.back = pieces.at(0), .icon = pieces.at(1), .text = std::move(text), .width = width};
}

}  // namespace

Btn::Btn(Game& game, const std::string& skin, std::string text, Callback onRelease, float width)
    : BtnNew(game, captionOf(game, skin, std::move(text), width), std::move(onRelease)) {
    name = skin;
}

}  // namespace ravel
