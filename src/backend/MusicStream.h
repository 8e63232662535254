// Plays an Ogg Vorbis file again and again, and decodes it piece by piece. SDL2_mixer can stream
// only one file at a time, but a change of music needs two: one fades out while the other fades in.
#pragma once

#include <memory>
#include <span>
#include <string>

struct OggVorbis_File;

namespace ravel {

class MusicStream {
public:
    static constexpr int RATE = 44100;

    /// Returns null if the file can't be read or has another sample rate.
    static std::unique_ptr<MusicStream> open(const std::string& path, float volume);
    ~MusicStream();

    /// Adds the next part of the music to `samples`, which are left and right in turn. Meanwhile
    /// the volume changes smoothly to `volume`.
    void mixInto(std::span<float> samples);

    float volume = 0;
    bool isPaused = false;

private:
    MusicStream(std::unique_ptr<OggVorbis_File> file, float volume);

    std::unique_ptr<OggVorbis_File> file_;
    float gain_;
};

}  // namespace ravel
