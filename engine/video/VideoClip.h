#pragma once
#include "engine/files/Assets.h"
#include "engine/video/FilmLibrary.h"

namespace Engine {

/// A video file, which is read while it plays.
class VideoClip : public Asset {
public:
    OBJECT_CLASS(VideoClip)

    const FilmReader::Facts& facts() const { return facts_; }
    const std::string& file() const { return file_; }

    void decode(const std::string& file) override {
        facts_ = FilmLibrary::get().open(file)->facts();
        file_ = file;
    }

private:
    FilmReader::Facts facts_;
    std::string file_;
};

}
