#include "engine/video/FilmLibrary.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/sound/Mixing.h"

namespace Engine {

namespace {

template <class T, void (*free)(T**)>
struct Freed {
    void operator()(T* object) const { free(&object); }
};
using Format = std::unique_ptr<AVFormatContext, Freed<AVFormatContext, avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, Freed<AVCodecContext, avcodec_free_context>>;
using Frame = std::unique_ptr<AVFrame, Freed<AVFrame, av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, Freed<AVPacket, av_packet_free>>;
using Resampler = std::unique_ptr<SwrContext, Freed<SwrContext, swr_free>>;

void check(int result) {
    if (result >= 0) return;
    char text[AV_ERROR_MAX_STRING_SIZE];
    throw std::runtime_error(av_make_error_string(text, sizeof text, result));
}

/// Decodes one track of a file, frame by frame.
class Track {
public:
    Track(const std::string& file, AVMediaType kind) {
        av_log_set_level(AV_LOG_QUIET);  // the caller reports errors
        AVFormatContext* opened = nullptr;
        check(avformat_open_input(&opened, file.c_str(), nullptr, nullptr));
        format.reset(opened);
        check(avformat_find_stream_info(opened, nullptr));
        const AVCodec* decoder = nullptr;
        const int index = av_find_best_stream(opened, kind, -1, -1, &decoder, 0);
        if (index < 0 || !decoder) return;
        stream = opened->streams[index];
        codec.reset(avcodec_alloc_context3(decoder));
        check(avcodec_parameters_to_context(codec.get(), stream->codecpar));
        codec->thread_count = 0;  // one per core
        check(avcodec_open2(codec.get(), decoder, nullptr));
    }

    /// The next frame, or null at the end. Damaged ones are skipped.
    AVFrame* next() {
        while (true) {
            const int got = avcodec_receive_frame(codec.get(), frame.get());
            if (got >= 0) return frame.get();
            if (got == AVERROR_EOF) return nullptr;
            if (got != AVERROR(EAGAIN)) continue;
            const int read = av_read_frame(format.get(), packet.get());
            if (read < 0)
                avcodec_send_packet(codec.get(), nullptr);
            else if (packet->stream_index == stream->index)
                avcodec_send_packet(codec.get(), packet.get());
            av_packet_unref(packet.get());
        }
    }

    double timeOf(const AVFrame& one) const {
        const int64_t start = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
        return static_cast<double>(one.best_effort_timestamp - start) * av_q2d(stream->time_base);
    }
    void seek(double time) {
        const int64_t start = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
        const auto stamp = start + static_cast<int64_t>(time / av_q2d(stream->time_base));
        av_seek_frame(format.get(), stream->index, stamp, AVSEEK_FLAG_BACKWARD);
        avcodec_flush_buffers(codec.get());
    }

    Format format;
    AVStream* stream = nullptr;  // null if the file has no such track
    Codec codec;

private:
    Frame frame{av_frame_alloc()};
    Packet packet{av_packet_alloc()};
};

class Pictures : public FilmReader, Track {
public:
    explicit Pictures(const std::string& file) : Track(file, AVMEDIA_TYPE_VIDEO) {
        if (!stream || codec->width <= 0 || codec->height <= 0) throw std::runtime_error("it contains no pictures");
        width = codec->width;
        height = codec->height;
    }
    ~Pictures() override { sws_freeContext(scaler); }

    Facts facts() override { return {width, height, seconds(), rate()}; }
    void seek(double time) override { Track::seek(time); }

    /// The first picture that is still shown at that time.
    bool next(double from, Picture& picture) override {
        while (const AVFrame* frame = Track::next()) {
            picture.time = timeOf(*frame);
            const double length = frame->pkt_duration > 0
                                      ? static_cast<double>(frame->pkt_duration) * av_q2d(stream->time_base)
                                      : 1 / rate();
            if (picture.time + length <= from + 1e-6) continue;
            convert(*frame, picture.pixels);
            return true;
        }
        return false;
    }

private:
    double rate() const {
        const double rate = av_q2d(av_guess_frame_rate(format.get(), stream, nullptr));
        return rate > 0 ? rate : 25;
    }
    /// Some files don't state their length and must be read to the end.
    double seconds() {
        if (format->duration > 0) return static_cast<double>(format->duration) / AV_TIME_BASE;
        double end = 0;
        while (const AVFrame* frame = Track::next()) end = timeOf(*frame) + 1 / rate();
        return end;
    }
    void convert(const AVFrame& frame, std::vector<uint8_t>& pixels) {
        pixels.resize(static_cast<size_t>(width) * height * 4);
        scaler = sws_getCachedContext(scaler, frame.width, frame.height, static_cast<AVPixelFormat>(frame.format),
                                      width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        uint8_t* const top = pixels.data() + static_cast<ptrdiff_t>(height - 1) * width * 4;
        const int row = -width * 4;
        if (scaler) sws_scale(scaler, frame.data, frame.linesize, 0, frame.height, &top, &row);
    }

    SwsContext* scaler = nullptr;
    int width, height;  // of all pictures, even if the film changes its size midway
};

std::shared_ptr<const Samples> readSound(const std::string& file) {
    Track track(file, AVMEDIA_TYPE_AUDIO);
    if (!track.stream) return nullptr;
    auto sound = std::make_shared<Samples>();
    sound->channels = 2;
    sound->rate = Mixing::rate;

    struct Form {
        int format, rate, channels;
        bool operator==(const Form&) const = default;
    } form{};
    Resampler resampler;
    const auto take = [&](const uint8_t** data, int count) {
        if (!resampler) return;
        const size_t before = sound->data.size();
        const int most = swr_get_out_samples(resampler.get(), count);
        sound->data.resize(before + static_cast<size_t>(std::max(most, 0)) * 2);
        auto* to = reinterpret_cast<uint8_t*>(sound->data.data() + before);
        const int got = swr_convert(resampler.get(), &to, most, data, count);
        sound->data.resize(before + static_cast<size_t>(std::max(got, 0)) * 2);
    };
    while (AVFrame* frame = track.next()) {
        const Form now{frame->format, frame->sample_rate, frame->ch_layout.nb_channels};
        if (std::exchange(form, now) != now) {  // at the first frame, or if the film's format changes
            take(nullptr, 0);
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
            SwrContext* made = nullptr;
            check(swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, sound->rate, &frame->ch_layout,
                                      static_cast<AVSampleFormat>(now.format), now.rate, 0, nullptr));
            resampler.reset(made);
            check(swr_init(made));
        }
        take(const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
    }
    take(nullptr, 0);
    sound->data.shrink_to_fit();
    return sound;
}

struct Library : FilmLibrary {
    std::unique_ptr<FilmReader> open(const std::string& file) const override {
        return std::make_unique<Pictures>(file);
    }
    std::shared_ptr<const Samples> soundOf(const std::string& file) const override { return readSound(file); }
};

}

}

extern "C" const Engine::FilmLibrary* filmLibrary() {
    static const Engine::Library library;
    return &library;
}
