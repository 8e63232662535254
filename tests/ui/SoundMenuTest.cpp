/*
 * Tests the click of the sound switch by what the audio starts and what can be heard.
 */
#include "support/SoundingGame.h"
#include "ui/SoundMenu.h"

namespace ravel {
namespace {

using SoundSwitches = SoundingGame;

TEST_F(SoundSwitches, SwitchingSoundOnClicksAndSwitchingItOffDoesNot) {
    const Vec2 sound =
        game.stage.addAt<SoundMenu>(SCREEN_CENTRE, game)->find("sound")->localToContent({});
    game.run(Taps::NOTICE + 1);
    game.tap(sound);
    // The first tap switches off, the second on again.
    EXPECT_THAT(audio.started(), testing::IsEmpty());
    game.tap(sound);
    EXPECT_THAT(audio.heard(), testing::ElementsAre("ui_button"));
}

}  // namespace
}  // namespace ravel
