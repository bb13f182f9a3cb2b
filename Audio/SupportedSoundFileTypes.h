#pragma once

#include <algorithm>
#include <array>
#include <string_view>

namespace Halvern::Audio {

// In the order of SupportedSoundFileTypes::AudioExtensions. The engine cannot play the four tracker formats.
enum class AudioType { OggVorbis, Mpeg, Aiff, Wav, Xm, Mod, It, S3M, Unknown };

// The files of a bundle that count as sounds.
struct SupportedSoundFileTypes {
    static constexpr std::array<std::string_view, 8> AudioExtensions = {
        ".ogg", ".mp3", ".aif", ".wav", ".xm", ".mod", ".it", ".s3m"};

    // By the extension, in which letter case counts.
    static constexpr AudioType GetAudioType(std::string_view path)
    {
        const auto fits = [path](std::string_view extension) { return path.ends_with(extension); };
        return static_cast<AudioType>(std::ranges::find_if(AudioExtensions, fits) - AudioExtensions.begin());
    }
};

} // namespace Halvern::Audio
