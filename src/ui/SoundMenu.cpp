#include "ui/SoundMenu.h"

#include "services/sound/SoundManager.h"
#include "services/state/GameData.h"
#include "ui/BtnNew.h"

namespace ravel {
namespace {

constexpr float OFFSET = 65;

}  // namespace

SoundMenu::SoundMenu(Game& game) {
    SoundManager& sounds = game.sounds;
    const GameData& data = game.data;
    addSwitch(game, -1, "music", data.isMusicOn,
              [&] { data.isMusicOn ? sounds.musicOff() : sounds.musicOn(); });
    addSwitch(game, 1, "sound", data.isSoundOn,
              [&] { data.isSoundOn ? sounds.soundOff() : sounds.soundOn(); });
}

void SoundMenu::addSwitch(Game& game, float side, const std::string& icon, const bool& isOn,
                          Callback flip) {
    const auto button = addAt<BtnNew>({side * OFFSET, 0}, game, Callback{});
    button->name = icon;
    const auto back = button->getModel().addAt<Image>({0, 2}, game.pictures.get("round-green"));
    const auto sign = button->getModel().addAt<Image>({0, -2}, game.pictures.get(icon), 0.54F);
    const auto show = [&game, &isOn, icon, back, sign] {
        back->saturation = isOn ? 1 : 0;
        sign->setPicture(game.pictures.get(isOn ? icon : icon + "-off"));
    };
    show();
    button->returnFunction = [show, flip = std::move(flip)] {
        flip();
        show();
    };
}

}  // namespace ravel
