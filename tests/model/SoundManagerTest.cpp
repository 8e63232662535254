/*
 * Drives the game's sounds and checks what reaches a recording audio device. Requests go to the
 * sound manager, game.run() lets frames pass so that fades and delays proceed, and the device then
 * tells what is audible now with heard() or what was ever begun with started(). Many checks rest
 * on the difference between the two, since a paused or stopped sound is missing from heard() only.
 */
#include "services/constants/Clips.h"
#include "services/sound/SoundAnimations.h"
#include "support/SoundingGame.h"

namespace ravel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Sounds = SoundingGame;

constexpr int KNIGHT = 100;
// Music is requested by its file name, but the device lists it under another name, here "map".
constexpr const char* MAP = "map_theme_final.mp3";
constexpr const char* BOSS = "boss.mp3";

TEST_F(Sounds, ABurstOfOneSoundIsHeardOnceInThreeFrames) {
    std::vector<int> startFrames;
    // Seven frames cover three starts, at 0, 3 and 6. The other nine requests in those frames, and
    // the ten in each frame between, return NONE.
    for (int frame = 0; frame < 7; ++frame) {
        for (int unit = 0; unit < 10; ++unit) {
            if (sounds.playSound("sndBow") != Audio::NONE) startFrames.push_back(frame);
        }
        game.run(1);
    }
    EXPECT_THAT(startFrames, ElementsAre(0, 3, 6));
}

TEST_F(Sounds, VariantsOfASoundPlayTogetherButNoneTwice) {
    // One variant already plays, so playOneOf has to choose among the other four.
    sounds.playSound("death2");
    for (int unit = 0; unit < 100; ++unit) sounds.playOneOf("death");
    EXPECT_THAT(audio.heard(),
                testing::UnorderedElementsAre("death1", "death2", "death3", "death4", "death5"));
    // A variant that is still playing is refused when asked for by name, too.
    EXPECT_EQ(sounds.playSound("death1"), Audio::NONE);
}

TEST_F(Sounds, NoVariantIsRepeatedAtOnceAndEachPlaysToItsEnd) {
    for (int i = 0; i < 30; ++i) {
        sounds.playSound("sndBow");
        // Three frames is the shortest gap after which the same sound is accepted again.
        game.run(3);
    }
    const std::vector<std::string> names = audio.heard();
    // Thirty plays are still audible, so no new one has cut off an older one.
    EXPECT_THAT(names, SizeIs(30));
    EXPECT_EQ(std::ranges::adjacent_find(names), names.end());
}

TEST_F(Sounds, ALoopBeginsWithAnyOfItsVariants) {
    for (int i = 0; i < 20; ++i) {
        sounds.playLoopSound("sndFight");
        sounds.stopLoopSound("sndFight");
        // Gives the stopped loop time to fade out before the next one begins.
        game.run(30);
    }
    const std::vector<std::string> names = audio.started();
    EXPECT_THAT(names, SizeIs(20));
    EXPECT_EQ(std::set(names.begin(), names.end()).size(), 4);
}

TEST_F(Sounds, VoiceLinesTakeTurnsNeverOverlapAndSkipABrokenFile) {
    // The second request comes while the first line is playing and must be dropped without using
    // up a turn. Then the line ends and three frames pass, so the next call is accepted.
    const auto speak = [&] {
        sounds.playVoice(KNIGHT);
        sounds.playVoice(KNIGHT + 1);
        audio.finishAll();
        game.run(3);
    };
    for (int i = 0; i < 4; ++i) speak();
    EXPECT_THAT(audio.started(),
                ElementsAre("voice_knight1", "voice_knight2", "voice_knight3", "voice_knight1"));

    // After the fourth line it is the turn of voice_knight2, which cannot play now. The two
    // requests must leave voice_knight3 as the only voice.
    audio.broken = {"voice_knight2"};
    sounds.playVoice(KNIGHT);
    sounds.playVoice(KNIGHT);
    EXPECT_THAT(audio.heard(), ElementsAre("voice_knight3"));
    EXPECT_EQ(audio.plays.back().volume, 1);
}

TEST_F(Sounds, ADelayedSoundUsesItsCallersClockAndIsCancelledWithItsScope) {
    Clock battleTicks(game.log);
    Scope battle(game.scope, battleTicks);
    sounds.tPlaySound(battle, "Wow", 2);
    sounds.tSound(battle, "Burp", 100);
    sounds.tSound(battle, "bike", 1000);
    // "Wow" waits for two steps of the battle's clock, which has not moved yet, so frames alone do
    // not start it. "Burp" does come with the frames.
    game.run(10);
    EXPECT_THAT(audio.started(), ElementsAre("Burp"));
    for (int i = 0; i < 3; ++i) battleTicks.step();
    // "bike" is still waiting here and must never start, though the game runs on.
    battle.end();
    game.run(30);
    EXPECT_THAT(audio.started(), ElementsAre("Burp", "Wow"));
}

TEST_F(Sounds, MusicFadesFromItsCurrentVolume) {
    sounds.playMusic("hip_hop_loop.mp3", 1);
    game.run(30);
    // Asking again for the music that is playing must not restart it or change its volume.
    sounds.playMusic("hip_hop_loop.mp3");
    EXPECT_EQ(audio.plays.at(0).volume, 1);

    sounds.playMusic(MAP);
    game.run(9);
    EXPECT_THAT(audio.heard(), ElementsAre("strut", "map"));
    EXPECT_NEAR(audio.plays[0].volume, 2 / 3.0, 0.001);
    // The new music has had 9 of 30 frames, so it stands at 0.3 of its final 0.25, which is 0.075.
    // Both pieces are audible during the change.
    EXPECT_NEAR(audio.plays[1].volume, 0.25 * 0.3, 0.001);
    game.run(21);
    EXPECT_THAT(audio.heard(), ElementsAre("map"));
    EXPECT_EQ(audio.plays[1].volume, 0.25);
}

TEST_F(Sounds, MusicSwitchedOnAgainContinuesOrStartsTheLatestRequest) {
    sounds.playMusic(MAP);
    sounds.musicOff();
    EXPECT_THAT(audio.heard(), IsEmpty());
    sounds.musicOn();
    EXPECT_THAT(audio.heard(), ElementsAre("map"));

    sounds.musicOff();
    sounds.playMusic(BOSS);
    // Only the latest request counts once music is back on. It names the paused piece, which goes
    // on, and the boss music is never begun.
    sounds.playMusic(MAP);
    sounds.musicOn();
    EXPECT_THAT(audio.started(), ElementsAre("map")) << "the same music was paused meanwhile";

    sounds.musicOff();
    sounds.playMusic(BOSS, 1);
    EXPECT_THAT(audio.heard(), IsEmpty());
    sounds.musicOn();
    EXPECT_THAT(audio.heard(), ElementsAre("boss"));
    game.run(30);
    EXPECT_THAT(audio.started(), ElementsAre("map", "boss"));
    // The paused map music is given up for good when another piece takes its place.
    EXPECT_TRUE(audio.plays[0].isStopped);
    EXPECT_EQ(audio.plays[1].volume, 0.25);
}

TEST_F(Sounds, SwitchingSoundOffStopsAllButTheMusicAndLoopsMustBeRequestedAgain) {
    sounds.playMusic(MAP);
    sounds.playLoopSound("toilet");
    // A loop that is requested twice still plays once, and one switch-off ends it.
    sounds.playLoopSound("toilet");
    sounds.playSound("Wow");
    sounds.soundOff();
    sounds.playSound("Burp");
    sounds.playVoice(KNIGHT);
    // "Wow" is cut at once, and what was requested while sound is off is dropped and not kept for
    // later.
    EXPECT_THAT(audio.heard(), ElementsAre("map", "toilet")) << "the loop is fading";
    game.run(15);
    sounds.soundOn();
    EXPECT_THAT(audio.heard(), ElementsAre("map"));
    sounds.playLoopSound("toilet");
    EXPECT_THAT(audio.heard(), ElementsAre("map", "toilet"));
}

TEST_F(Sounds, AfterAnAdOnlySoundsContinueThatAreSwitchedOnAndNotPaused) {
    // An ad silences everything at once, without a fade, and then hands back to the game.
    const auto showAd = [&] {
        sounds.stopSounds();
        EXPECT_THAT(audio.heard(), IsEmpty());
        sounds.resumeSounds();
    };
    sounds.playMusic(MAP);
    sounds.playLoopSound("toilet");
    sounds.playSound("Wow");
    showAd();
    // The music and the loop go on, but the single sound does not come back after an ad.
    EXPECT_THAT(audio.heard(), ElementsAre("map", "toilet"));

    sounds.pauseLoopSounds();
    sounds.musicOff();
    sounds.playMusic(BOSS);
    // The loop is paused and the music is off, so the end of the ad must not wake either. The boss
    // music requested meanwhile waits for musicOn().
    showAd();
    EXPECT_THAT(audio.heard(), IsEmpty());
    sounds.musicOn();
    sounds.resumeLoopSounds();
    EXPECT_THAT(audio.heard(), ElementsAre("toilet", "boss"));

    sounds.stopMusic();
    // Lets the fade of the stopped music finish before the next ad.
    game.run(30);
    showAd();
    EXPECT_THAT(audio.heard(), ElementsAre("toilet")) << "stopped music stays stopped";
}

TEST_F(Sounds, NothingIsHeardWhileTheGameIsSuspended) {
    sounds.playSound("Wow");
    game.suspend();
    sounds.playSound("Burp");
    sounds.playMusic(MAP);
    EXPECT_THAT(audio.heard(), IsEmpty());
    game.resume();
    // Unlike after an ad, a single sound continues here. Music requested during the suspension
    // starts now, while "Burp" is lost.
    EXPECT_THAT(audio.heard(), ElementsAre("Wow", "map"));
}

TEST(ClipSounds, BelongToElevenLevelsOfTwoTowerLines) {
    // The cases stand at the borders of the ranges: 170 to 179 and 271 are the eleven levels of
    // one line, 180 to 189 and 281 those of the other. Their neighbours 169, 190 and 272 have no
    // sound.
    const std::pair<int, std::string_view> cases[]{{169, ""},
                                                   {170, "mage_attack"},
                                                   {179, "mage_attack"},
                                                   {180, "healer_attack"},
                                                   {190, ""},
                                                   {271, "mage_attack"},
                                                   {272, ""},
                                                   {281, "healer_attack"}};
    for (const auto& [type, id] : cases) EXPECT_EQ(soundOfClip(type, ANIM_ATTACK2), id) << type;
    // The same tower is silent in its other attack animation, so the type alone does not decide.
    EXPECT_EQ(soundOfClip(170, ANIM_ATTACK1), "");
}

}  // namespace
}  // namespace ravel
