/*
 * Decodes with vorbisfile and adds the result to what the buffer already holds, so several streams
 * can sound together. Nothing here resamples, so `open` refuses other rates. Each call of
 * `mixInto` continues where the last one stopped, starts again at the file's end, and moves gain_
 * to `volume`.
 */
#include "backend/MusicStream.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <utility>

namespace ravel {

std::unique_ptr<MusicStream> MusicStream::open(const std::string& path, float volume) {
    auto file = std::make_unique<OggVorbis_File>();
    if (ov_fopen(path.c_str(), file.get()) != 0) return nullptr;
    const bool hasOurRate = ov_info(file.get(), -1)->rate == RATE;
    // The stream owns the file before it can be refused, so that its destructor closes the file
    // either way.
    std::unique_ptr<MusicStream> stream(new MusicStream(std::move(file), volume));
    return hasOurRate ? std::move(stream) : nullptr;
}

MusicStream::MusicStream(std::unique_ptr<OggVorbis_File> file, float volume)
    : volume(volume), file_(std::move(file)), gain_(volume) {}

MusicStream::~MusicStream() { ov_clear(file_.get()); }

void MusicStream::mixInto(std::span<float> samples) {
    if (isPaused || samples.size() < 2) return;
    // Two samples make a frame: with 2048 samples, going from 0 to 1 takes 1024 steps of 1/1024.
    const float gainStep = (volume - gain_) * 2 / static_cast<float>(samples.size());
    bool isRewound = false;
    while (samples.size() >= 2) {
        float** channels = nullptr;
        const long count =
            ov_read_float(file_.get(), &channels, static_cast<int>(samples.size() / 2), nullptr);
        // A gap in the data; the next read carries on after it.
        if (count == OV_HOLE) continue;
        const bool isAtEnd = count <= 0;
        if (isAtEnd) {
            // If the file contains no sound at all, this loop must not run for ever.
            if (isRewound) break;
            if (ov_pcm_seek(file_.get(), 0) != 0) break;
            isRewound = true;
            continue;
        }
        isRewound = false;
        const bool isMono = ov_info(file_.get(), -1)->channels == 1;
        const float* left = channels[0];
        const float* right = isMono ? left : channels[1];
        for (long i = 0; i < count; ++i) {
            samples[2 * i] += left[i] * gain_;
            samples[2 * i + 1] += right[i] * gain_;
            gain_ += gainStep;
        }
        samples = samples.subspan(2 * count);
    }
    // Removes rounding errors, and completes the change if the loop ended early.
    gain_ = volume;
}

}  // namespace ravel
