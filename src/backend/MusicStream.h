// An Ogg Vorbis file, decoded piece by piece, round and round. SDL2_mixer streams only one file at
// a time, and a change of music needs two: one fading out, one fading in.
#pragma once

#include <memory>
#include <span>
#include <string>

struct OggVorbis_File;

namespace ravel {

class MusicStream {
public:
    static constexpr int RATE = 44100;

    /// Null if it can't be read or has another rate.
    static std::unique_ptr<MusicStream> open(const std::string& path, float volume);
    ~MusicStream();

    /// Adds its next samples, left and right by turns, gliding to `volume` over their length.
    void mixInto(std::span<float> samples);

    float volume = 0;
    bool isPaused = false;

private:
    MusicStream(std::unique_ptr<OggVorbis_File> file, float volume);

    std::unique_ptr<OggVorbis_File> file_;
    float gain_;
};

}  // namespace ravel
