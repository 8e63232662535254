// A fixture with a game whose sounds are recorded.
#pragma once

#include <gmock/gmock.h>

#include "services/sound/SoundManager.h"
#include "support/RecordingAudio.h"
#include "support/TestGame.h"

namespace ravel {

struct SoundingGame : testing::Test {
    static Platform soundingPlatform(Audio& audio) {
        Platform platform = testPlatform();
        platform.audio = &audio;
        return platform;
    }

    RecordingAudio audio;
    TestGame game{soundingPlatform(audio)};
    SoundManager& sounds = game.sounds;
};

}  // namespace ravel
