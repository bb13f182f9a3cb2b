/*
 * Turns the bytes of a sound file, already in memory, into 16-bit samples that voices can play.
 * Decode hands libsndfile a set of callbacks that read from the bytes as if from a file, then
 * converts block after block and gives back either samples or a reason in words. Read wraps this
 * for the resource loader and logs the reason. Decode touches no engine state, so it can run
 * beside the main thread.
 */
#include "Engine/Sound/AudioClip.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"

#include <fmt/format.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <mutex>
#include <string_view>

namespace Engine {
namespace {

struct Source {
    std::string_view content;
    sf_count_t position = 0;
};

// The callbacks get the Source as a plain pointer, so it has to stay alive until the library has
// closed the file.
SF_VIRTUAL_IO ReadFromMemory()
{
    SF_VIRTUAL_IO io{};
    io.get_filelen = [](void* source) { return static_cast<sf_count_t>(static_cast<Source*>(source)->content.size()); };
    io.tell = [](void* source) { return static_cast<Source*>(source)->position; };
    io.seek = [](sf_count_t offset, int from, void* data) {
        auto& source = *static_cast<Source*>(data);
        const auto size = static_cast<sf_count_t>(source.content.size());
        const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? source.position : size;
        // Holding the position between 0 and the size is what keeps the remaining count in read
        // from going negative.
        return source.position = std::clamp<sf_count_t>(start + offset, 0, size);
    };
    io.read = [](void* target, sf_count_t count, void* data) {
        auto& source = *static_cast<Source*>(data);
        count = std::min(count, static_cast<sf_count_t>(source.content.size()) - source.position);
        std::memcpy(target, source.content.data() + source.position, static_cast<std::size_t>(count));
        source.position += count;
        return count;
    };
    return io;
}

// Lossy packing overshoots full level, and a file of floats may hold anything.
std::int16_t Clipped(float value)
{
    // Full level 1.0 gives 32768, one too many for 16 bits, and becomes 32767; -1.0 just fits. NaN
    // is sorted out first, since clamp would let it through and its conversion to an integer is
    // undefined.
    return static_cast<std::int16_t>(std::isnan(value) ? 0 : std::clamp(value * 32768, -32768.0f, 32767.0f));
}

} // namespace

DecodedSound AudioClip::Decode(std::string_view content)
{
    Source source{content};
    SF_VIRTUAL_IO io = ReadFromMemory();
    SF_INFO info{};
    // The library keeps the outcome of opening in one place for all threads.
    static std::mutex opening;
    std::unique_lock turn(opening);
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open_virtual(&io, SFM_READ, &info, &source), sf_close);
    // From here on only this call's own handle is used, so several files can be decoded side by
    // side.
    turn.unlock();
    if (!file)
        return {.problem = "it is broken, or of an unknown format"};
    if (info.channels > 2)
        return {.problem = "it has more than two channels"};
    SoundSamples samples{.channels = info.channels, .rate = info.samplerate};
    // A broken header may promise any length: only what is there counts.
    constexpr sf_count_t MostPerByte = 32;
    // Only a guess for reserving: 1000 bytes that promise a billion frames get room for 32000. The
    // loop below still appends whatever really comes.
    const sf_count_t believed = std::clamp<sf_count_t>(info.frames, 0, std::ssize(content) * MostPerByte);
    samples.values.reserve(std::min(static_cast<std::size_t>(believed * info.channels), MostValues));
    float part[8192];
    while (const sf_count_t count = sf_read_float(file.get(), part, std::size(part))) {
        // Silence packs so well that a small file could fill the memory.
        if (samples.values.size() + static_cast<std::size_t>(count) > MostValues)
            return {.problem = "it is too long"};
        std::transform(part, part + count, std::back_inserter(samples.values), Clipped);
    }
    return {std::move(samples)};
}

std::unique_ptr<AudioClip> AudioClip::Read(const std::string& path, const std::string& content)
{
    DecodedSound sound = Decode(content);
    if (sound.samples)
        return std::make_unique<AudioClip>(std::move(*sound.samples));
    PlainLog::Error(fmt::format("The sound \"{}\" cannot be read: {}.", path, sound.problem));
    return nullptr;
}

void DescribeAudioClip(Types& types)
{
    types.Add<AudioClip>("AudioClip");
    Resources::SetLoader<AudioClip>({".ogg", ".wav", ".flac", ".mp3", ".aif"}, AudioClip::Read);
}

} // namespace Engine
