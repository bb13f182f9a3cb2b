/*
 * Decodes films with FFmpeg. A Track opens one stream of a file and yields its frames; FilmDecoder
 * keeps one for the pictures and converts those worth showing to RGBA. Sound reads through a
 * second Track on the same file, so it does not move the pictures' position. OpenFilm hands out
 * only decoders whose Open succeeded, which the other methods rely on, as the codec and the stream
 * are not there before.
 */
#include "Engine/Video/Film.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <utility>

using Engine::Film;
using Engine::SoundSamples;

namespace {

// The pictures or the sound of a file, frame by frame.
struct Track {
    Track() = default;
    // A copy would free the same FFmpeg objects a second time.
    Track(const Track&) = delete;
    Track& operator=(const Track&) = delete;
    ~Track()
    {
        // These functions accept null, so a Track whose Open stopped half-way is released as well.
        av_packet_free(&packet);
        av_frame_free(&frame);
        avcodec_free_context(&codec);
        avformat_close_input(&format);
    }

    // False when there is none of this kind.
    bool Open(const std::string& file, AVMediaType type)
    {
        // A play list in place of a video must not lead to a server, nor a rare kind of file to a reader full of holes.
        AVDictionary* options = nullptr;
        av_dict_set(&options, "protocol_whitelist", "file", 0);
        av_dict_set(&options, "format_whitelist", "mp4,webm,gif,yuv4mpegpipe", 0);
        // The prefix keeps a colon in the file's name from being read as the end of a protocol's
        // name.
        const int opened = avformat_open_input(&format, ("file:" + file).c_str(), nullptr, &options);
        av_dict_free(&options);
        if (opened < 0 || avformat_find_stream_info(format, nullptr) < 0)
            return false;
        const AVCodec* kind = nullptr;
        stream = av_find_best_stream(format, type, -1, -1, &kind, 0);
        if (stream < 0)
            return false;
        codec = avcodec_alloc_context3(kind);
        return avcodec_parameters_to_context(codec, format->streams[stream]->codecpar) >= 0
            && avcodec_open2(codec, kind, nullptr) >= 0;
    }

    // False at the end.
    bool Decode()
    {
        // Asks the codec for a frame first and feeds it only when it has none ready. Packets of
        // other streams are dropped. At the end of the file an empty packet makes the codec give
        // up the frames it still holds: with two held back, this call and the next return true,
        // and the one after returns false.
        while (avcodec_receive_frame(codec, frame) < 0) {
            if (hasEnded)
                return false;
            hasEnded = av_read_frame(format, packet) < 0;
            if (hasEnded)
                avcodec_send_packet(codec, nullptr);
            else if (packet->stream_index == stream)
                avcodec_send_packet(codec, packet);
            // The same packet is filled again in the next round, so its data must be let go first.
            av_packet_unref(packet);
        }
        return true;
    }

    AVFormatContext* format = nullptr;
    AVCodecContext* codec = nullptr;
    AVFrame* frame = av_frame_alloc();
    AVPacket* packet = av_packet_alloc();
    int stream = -1;
    bool hasEnded = false;
};

class FilmDecoder final : public Film {
public:
    FilmDecoder(std::string file, int largestSide)
        : file(std::move(file))
        , largestSide(largestSide)
    {
    }
    FilmDecoder(const FilmDecoder&) = delete;
    FilmDecoder& operator=(const FilmDecoder&) = delete;
    ~FilmDecoder() override { sws_freeContext(scaler); }

    bool Open()
    {
        // The order matters: Width and Height read the codec, which exists only once the track is
        // open.
        return pictures.Open(file, AVMEDIA_TYPE_VIDEO) && std::min(Width(), Height()) > 0
            && std::max(Width(), Height()) <= largestSide;
    }

    int Width() const override { return pictures.codec->width; }
    int Height() const override { return pictures.codec->height; }
    std::optional<Frame> Next(double time) override;
    void Rewind() override;
    double End() const override { return end; }
    SoundSamples Sound() const override;

private:
    std::vector<std::uint8_t> Pixels()
    {
        const AVFrame* picture = pictures.frame;
        // Keeps the scaler while size and format stay the same, and replaces it when they change.
        scaler =
            sws_getCachedContext(scaler, picture->width, picture->height, static_cast<AVPixelFormat>(picture->format),
                picture->width, picture->height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        // Four bytes for each pixel: a picture 640 wide has rows of 2560 bytes.
        const int row = picture->width * 4;
        std::vector<std::uint8_t> pixels(static_cast<std::size_t>(row) * static_cast<std::size_t>(picture->height));
        std::uint8_t* places[] = {pixels.data()};
        if (scaler)
            sws_scale(scaler, picture->data, picture->linesize, 0, picture->height, places, &row);
        return pixels;
    }

    const std::string file;
    const int largestSide;
    Track pictures;
    SwsContext* scaler = nullptr;
    double end = 0;
};

// Skips pictures that are over by the given time. At 25 a second and a time of 0.1 they end at
// 0.04, 0.08 and 0.12, so the third is returned, beginning at 0.08. Once the file is read through,
// the next picture is returned even if it is over, so a late caller still gets one.
std::optional<Film::Frame> FilmDecoder::Next(double time)
{
    const AVStream& played = *pictures.format->streams[pictures.stream];
    const AVFrame* picture = pictures.frame;
    const double rate = av_q2d(played.avg_frame_rate);
    // Without a known rate, a picture lasts as long as at 25 a second.
    const double length = rate > 0 ? 1 / rate : 0.04;
    std::optional<Frame> frame;
    while (pictures.Decode()) {
        // Checked again after Open, because the size can change within a stream.
        if (std::max(picture->width, picture->height) > largestSide)
            return std::nullopt;
        // Streams need not start at 0. With a time base of 1/1000, a start of 80 and a stamp of
        // 120, the picture begins at 0.04 seconds. One without a stamp follows the end of the one
        // before.
        const std::int64_t start = played.start_time == AV_NOPTS_VALUE ? 0 : played.start_time;
        const std::int64_t stamp = picture->best_effort_timestamp;
        const double begins =
            stamp == AV_NOPTS_VALUE ? end : static_cast<double>(stamp - start) * av_q2d(played.time_base);
        end = begins + length;
        frame = {begins, picture->width, picture->height, {}};
        // Only a picture that will be seen is worth the conversion.
        if (end > time || pictures.hasEnded) {
            frame->pixels = Pixels();
            return frame;
        }
    }
    return std::nullopt;
}

void FilmDecoder::Rewind()
{
    av_seek_frame(pictures.format, pictures.stream, 0, AVSEEK_FLAG_BACKWARD);
    // Drops frames from before the jump, and lets a codec that was drained at the end take packets
    // again.
    avcodec_flush_buffers(pictures.codec);
    pictures.hasEnded = false;
    end = 0;
}

SoundSamples FilmDecoder::Sound() const
{
    SoundSamples sound{.channels = 2};
    Track track;
    if (!track.Open(file, AVMEDIA_TYPE_AUDIO))
        return sound;
    SwrContext* converter = swr_alloc();
    AVFrame* converted = av_frame_alloc();
    while (track.Decode() && track.frame->sample_rate > 0) {
        // Lets go of the last buffer and clears the fields, so they are set anew each time and the
        // converter allocates a buffer for this frame.
        av_frame_unref(converted);
        converted->format = AV_SAMPLE_FMT_S16;
        converted->sample_rate = track.frame->sample_rate;
        converted->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        // It refuses a frame that is of another kind than the first.
        if (swr_convert_frame(converter, converted, track.frame) < 0)
            break;
        sound.rate = converted->sample_rate;
        const auto* values = reinterpret_cast<const std::int16_t*>(converted->data[0]);
        // Samples are counted per channel: 1024 of them are 2048 values in stereo.
        const auto count = static_cast<std::size_t>(converted->nb_samples) * 2;
        // A frame that would pass the limit is left out whole, and the sound ends before it.
        if (sound.values.size() + count > Engine::AudioClip::MostValues)
            break;
        sound.values.insert(sound.values.end(), values, values + count);
    }
    av_frame_free(&converted);
    swr_free(&converter);
    return sound;
}

} // namespace

// Film.cpp looks for this name.
extern "C" Film* OpenFilm(const std::string& file, int largestSide)
{
    av_log_set_level(AV_LOG_QUIET);
    auto decoder = std::make_unique<FilmDecoder>(file, largestSide);
    // The caller owns the decoder it gets. One that failed to open is deleted here, and null
    // returned.
    return decoder->Open() ? decoder.release() : nullptr;
}
