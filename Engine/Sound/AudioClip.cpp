#include "Engine/Sound/AudioClip.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Types/Types.h"

#include <fmt/format.h>
#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <string_view>

namespace Engine {
namespace {

struct Source {
    std::string_view content;
    sf_count_t position = 0;
};

SF_VIRTUAL_IO ReadFromMemory()
{
    SF_VIRTUAL_IO io{};
    io.get_filelen = [](void* source) { return static_cast<sf_count_t>(static_cast<Source*>(source)->content.size()); };
    io.tell = [](void* source) { return static_cast<Source*>(source)->position; };
    io.seek = [](sf_count_t offset, int from, void* data) {
        auto& source = *static_cast<Source*>(data);
        const auto size = static_cast<sf_count_t>(source.content.size());
        const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? source.position : size;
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

} // namespace

std::unique_ptr<AudioClip> AudioClip::Read(const std::string& path, const std::string& content)
{
    Source source{content};
    SF_VIRTUAL_IO io = ReadFromMemory();
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open_virtual(&io, SFM_READ, &info, &source), sf_close);
    if (!file || info.channels > 2) {
        PlainLog::Error(fmt::format("The sound \"{}\" cannot be read: {}.", path,
            file ? "it has more than two channels" : sf_strerror(nullptr)));
        return nullptr;
    }
    SoundSamples samples{.channels = info.channels, .rate = info.samplerate};
    // A broken header may promise any length: only what is there counts.
    std::int16_t part[8192];
    while (const sf_count_t count = sf_read_short(file.get(), part, std::size(part)))
        samples.values.insert(samples.values.end(), part, part + count);
    return std::make_unique<AudioClip>(std::move(samples));
}

void DescribeAudioClip(Types& types)
{
    types.Add<AudioClip>("AudioClip");
    Resources::SetLoader<AudioClip>({".ogg", ".wav", ".flac"}, AudioClip::Read);
}

} // namespace Engine
