#pragma once

#include "Engine/Objects/Resources.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A sound as it was read from its file. Shared with the thread that mixes.
struct SoundSamples {
    std::vector<std::int16_t> values; // Of one channel, or left and right in turn.
    int channels = 1;
    int rate = 48000; // A second, for each channel.

    std::size_t Count() const { return values.size() / static_cast<std::size_t>(channels); }
};

struct DecodedSound {
    std::optional<SoundSamples> samples;
    std::string problem; // Why there are none.
};

class AudioClip final : public Asset {
public:
    explicit AudioClip(SoundSamples samples)
        : samples(std::make_shared<SoundSamples>(std::move(samples)))
    {
    }

    double Length() const { return static_cast<double>(samples->Count()) / samples->rate; } // Seconds.
    const std::shared_ptr<const SoundSamples>& Samples() const { return samples; }

    // The content of an OGG, WAV, FLAC, MP3 or AIFF file with one or two channels. Any thread, unlike making a clip.
    static DecodedSound Decode(std::string_view content);
    static constexpr std::size_t MostValues = 10 * 60 * 48'000 * 2; // Ten minutes of stereo; a longer file has none.
    // None, after logging why, for a content that cannot be decoded.
    static std::unique_ptr<AudioClip> Read(const std::string& path, const std::string& content);

private:
    std::shared_ptr<const SoundSamples> samples;
};

} // namespace Engine
