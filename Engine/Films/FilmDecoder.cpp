#include "Engine/Video/Film.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <utility>

using Engine::Film;

namespace {

class FilmDecoder final : public Film {
public:
    explicit FilmDecoder(int largestSide)
        : largestSide(largestSide)
    {
    }
    FilmDecoder(const FilmDecoder&) = delete;
    FilmDecoder& operator=(const FilmDecoder&) = delete;
    ~FilmDecoder() override
    {
        sws_freeContext(scaler);
        av_packet_free(&packet);
        av_frame_free(&picture);
        avcodec_free_context(&codec);
        avformat_close_input(&format);
    }

    bool Open(const std::string& file)
    {
        av_log_set_level(AV_LOG_QUIET);
        // A play list in place of a video must not lead to a server, nor a rare kind of file to a reader full of holes.
        AVDictionary* options = nullptr;
        av_dict_set(&options, "protocol_whitelist", "file", 0);
        av_dict_set(&options, "format_whitelist", "mp4,webm,gif,yuv4mpegpipe", 0);
        const int opened = avformat_open_input(&format, ("file:" + file).c_str(), nullptr, &options);
        av_dict_free(&options);
        if (opened < 0 || avformat_find_stream_info(format, nullptr) < 0)
            return false;
        const AVCodec* kind = nullptr;
        stream = av_find_best_stream(format, AVMEDIA_TYPE_VIDEO, -1, -1, &kind, 0);
        if (stream < 0)
            return false;
        codec = avcodec_alloc_context3(kind);
        return avcodec_parameters_to_context(codec, format->streams[stream]->codecpar) >= 0
            && avcodec_open2(codec, kind, nullptr) >= 0 && std::min(codec->width, codec->height) > 0
            && std::max(codec->width, codec->height) <= largestSide;
    }

    int Width() const override { return codec->width; }
    int Height() const override { return codec->height; }
    std::optional<Frame> Next(double time) override;
    void Rewind() override;
    double End() const override { return end; }

private:
    // False at the end.
    bool Decode()
    {
        while (avcodec_receive_frame(codec, picture) < 0) {
            if (hasEnded)
                return false;
            hasEnded = av_read_frame(format, packet) < 0;
            if (hasEnded)
                avcodec_send_packet(codec, nullptr);
            else if (packet->stream_index == stream)
                avcodec_send_packet(codec, packet);
            av_packet_unref(packet);
        }
        return true;
    }

    std::vector<std::uint8_t> Pixels()
    {
        scaler =
            sws_getCachedContext(scaler, picture->width, picture->height, static_cast<AVPixelFormat>(picture->format),
                picture->width, picture->height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        const int row = picture->width * 4;
        std::vector<std::uint8_t> pixels(static_cast<std::size_t>(row) * static_cast<std::size_t>(picture->height));
        std::uint8_t* places[] = {pixels.data()};
        if (scaler)
            sws_scale(scaler, picture->data, picture->linesize, 0, picture->height, places, &row);
        return pixels;
    }

    const int largestSide;
    AVFormatContext* format = nullptr;
    AVCodecContext* codec = nullptr;
    SwsContext* scaler = nullptr;
    AVFrame* picture = av_frame_alloc();
    AVPacket* packet = av_packet_alloc();
    int stream = -1;
    bool hasEnded = false;
    double end = 0;
};

std::optional<Film::Frame> FilmDecoder::Next(double time)
{
    const AVStream& played = *format->streams[stream];
    const double rate = av_q2d(played.avg_frame_rate);
    const double length = rate > 0 ? 1 / rate : 0.04;
    std::optional<Frame> frame;
    while (Decode()) {
        if (std::max(picture->width, picture->height) > largestSide)
            return std::nullopt;
        const std::int64_t start = played.start_time == AV_NOPTS_VALUE ? 0 : played.start_time;
        const std::int64_t stamp = picture->best_effort_timestamp;
        const double begins =
            stamp == AV_NOPTS_VALUE ? end : static_cast<double>(stamp - start) * av_q2d(played.time_base);
        end = begins + length;
        frame = {begins, picture->width, picture->height, {}};
        // Only a picture that will be seen is worth the conversion.
        if (end > time || hasEnded) {
            frame->pixels = Pixels();
            return frame;
        }
    }
    return std::nullopt;
}

void FilmDecoder::Rewind()
{
    av_seek_frame(format, stream, 0, AVSEEK_FLAG_BACKWARD);
    avcodec_flush_buffers(codec);
    hasEnded = false;
    end = 0;
}

} // namespace

// Film.cpp looks for this name.
extern "C" Film* OpenFilm(const std::string& file, int largestSide)
{
    auto decoder = std::make_unique<FilmDecoder>(largestSide);
    return decoder->Open(file) ? decoder.release() : nullptr;
}
