/*
 * Tests sound output without needing a sound device: the limiter and the music stream work
 * directly on buffers of samples, and the mixer runs on SDL's dummy driver. The buffers interleave
 * two channels, so a length in samples is twice that in frames.
 */
#include <SDL.h>
#include <gmock/gmock.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <cmath>

#include "backend/Mixer.h"
#include "support/Folders.h"

namespace ravel {
namespace {

std::vector<float> tone(float peak, int frames) {
    std::vector<float> samples;
    // Both channels get the same value, so 4000 frames give 8000 samples.
    for (int i = 0; i < frames; ++i)
        samples.insert(samples.end(), 2, peak * std::sin(static_cast<float>(i) / 20));
    return samples;
}

TEST(Limiter, KeepsPeaksBelowTheCeilingWithoutDistortingThemAndThenStops) {
    Limiter limiter;
    std::vector<float> loud = tone(2.4F, 4000);
    limiter.process(loud);
    EXPECT_LE(std::ranges::max(loud), Limiter::CEILING + 1e-6);
    const std::vector<float> wanted = tone(Limiter::CEILING, 4000);
    // The first 200 samples, or 100 frames, are left for the limiter to adjust. From then on the
    // result must be the same sine with a lower peak; cutting off the tops would give another
    // shape.
    for (std::size_t i = 200; i < loud.size(); ++i) ASSERT_NEAR(loud[i], wanted[i], 0.02) << i;

    // Silence of 22,050 frames lets the limiter recover, after which a quiet tone must pass
    // unchanged.
    std::vector<float> rest(44100);
    limiter.process(rest);
    std::vector<float> quiet = tone(0.9F, 1000);
    limiter.process(quiet);
    EXPECT_EQ(quiet, tone(0.9F, 1000));
}

TEST(MusicStream, RepeatsWithoutAGap) {
    const std::string path = shippedFolders().assets + "/music/defeat.ogg";
    OggVorbis_File file;
    ASSERT_EQ(ov_fopen(path.c_str(), &file), 0);
    const auto samplesPerRound = static_cast<std::size_t>(2 * ov_pcm_total(&file, -1));
    ov_clear(&file);

    std::vector<float> samples(2 * samplesPerRound);
    MusicStream::open(path, 1)->mixInto(samples);
    // Two silent rounds would be equal, too.
    EXPECT_GT(std::ranges::max(samples), 0.1);
    EXPECT_TRUE(std::ranges::equal(std::span(samples).first(samplesPerRound),
                                   std::span(samples).last(samplesPerRound)));
}

TEST(Mixer, ReportsABrokenFileOnceAndPlaysOthers) {
    // This must come before the Mixer is made. The override priority also beats a driver chosen in
    // the environment.
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    const TempFolder folder;
    const std::string broken = folder.path + "/broken.ogg", missing = folder.path + "/missing.ogg";
    // The content starts like an Ogg page, so a look at the first four bytes can't reject it.
    ASSERT_EQ(writeFile(broken, "OggS and then nothing of the kind"), std::nullopt);
    Mixer mixer;
    std::vector<std::string> reported;
    mixer.unreadable.connect([&](const std::string& path) { reported.push_back(path); });
    for (const std::string& path : {broken, missing, broken}) {
        EXPECT_EQ(mixer.play(path, 1, false), Audio::NONE);
        EXPECT_EQ(mixer.playMusic(path, 1), Audio::NONE);
    }
    EXPECT_THAT(reported, testing::ElementsAre(broken, missing));

    const std::string assets = shippedFolders().assets;
    // Stopping this channel frees its slot, and the old handle is used again below: it must not
    // silence the sound that took over the slot.
    const Audio::Channel stopped = mixer.play(assets + "/sounds/sndFight1.ogg", 1, true);
    mixer.stop(stopped);
    const Audio::Channel channels[]{mixer.play(assets + "/sounds/sndFight1.ogg", 1, true),
                                    mixer.playMusic(assets + "/music/map.ogg", 1),
                                    mixer.playMusic(assets + "/music/boss.ogg", 1)};
    mixer.stop(stopped);  // another channel has its slot by now
    for (const Audio::Channel channel : channels) EXPECT_TRUE(mixer.isActive(channel));
}

}  // namespace
}  // namespace ravel
