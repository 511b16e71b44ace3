#pragma once
#include "engine/files/Assets.h"
#include "engine/video/VideoStream.h"

namespace Engine {

/// A video file, which is read while it plays.
class VideoClip : public Asset {
public:
    OBJECT_CLASS(VideoClip)

    const VideoStream::Facts& facts() const { return facts_; }
    const std::string& file() const { return file_; }

    void decode(const std::string& file) override {
        facts_ = VideoStream::factsOf(file);
        file_ = file;
    }

private:
    VideoStream::Facts facts_;
    std::string file_;
};

}
