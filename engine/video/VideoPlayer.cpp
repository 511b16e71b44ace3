#include "engine/video/VideoPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/sound/AudioSource.h"

namespace Engine {

namespace {

constexpr double soundMayBeOff = 0.1;  // seconds before the sound is resynchronised

}

/// Another thread closes the stream, because that can take longer than a frame.
VideoPlayer::Film::~Film() {
    if (stream) Jobs::start([stream = std::move(stream)]() mutable { stream.reset(); });
}

const VideoPlayer::Film* VideoPlayer::present() const {
    return clip && film && film->clip == clip ? film.get() : nullptr;
}

VideoPlayer::Film& VideoPlayer::filmOfClip() {
    if (!present()) {
        film = std::make_unique<Film>();
        film->clip = clip;
    }
    return *film;
}

void VideoPlayer::prepare() {
    if (!clip || filmOfClip().stream || film->opening.isValid()) return;
    film->opening = Jobs::start([file = clip->file()] {
        Opened made{std::make_unique<VideoStream>(file), FilmLibrary::get().soundOf(file)};
        made.stream->advance(0, true);
        return made;
    });
}

bool VideoPlayer::isPreparing() const {
    return present() && film->opening.isValid() && isActive();
}

bool VideoPlayer::isPrepared() const {
    return present() && film->stream;
}

void VideoPlayer::finishPreparing() {
    if (!film->opening.isDone()) return;
    try {
        Opened opened = film->opening.take();
        film->stream = std::move(opened.stream);
        if (opened.sound) film->sound = std::make_unique<AudioClip>(opened.sound);
    } catch (const std::exception& error) {
        film->plays = false;
        return Log::warning(object().path() + ": the video can't be played: " + error.what());
    }
    const FilmReader::Facts& facts = clip->facts();
    if (!picture || picture->width() != facts.width || picture->height() != facts.height)
        picture = std::make_unique<Texture>(facts.width, facts.height);
    picture->update(0, 0, facts.width, facts.height, film->stream->pixels().data());
    if (film->time > 0) setTime(film->time);
    onPrepared.raise(*this);
}

void VideoPlayer::play() {
    if (isPrepared() && !film->plays && film->time >= clip->facts().seconds) setTime(0);
    filmOfClip().plays = true;
    prepare();
}

void VideoPlayer::pause() {
    if (film) film->plays = false;
    if (speaker) speaker->pause();
}

void VideoPlayer::stop() {
    pause();
    setTime(0);
}

bool VideoPlayer::isPlaying() const {
    return isPrepared() && film->plays && isActive();
}

double VideoPlayer::time() const {
    return present() ? film->time : 0;
}

void VideoPlayer::setTime(double seconds) {
    filmOfClip().time = std::max(seconds, 0.0);
    if (!isPrepared()) return;
    film->time = std::min(film->time, clip->facts().seconds);
    film->stream->seek(film->time);
    show();
    followWithSound();
}

int64_t VideoPlayer::frame() const {
    return clip ? static_cast<int64_t>(time() * clip->facts().rate + 1e-3) : 0;
}
void VideoPlayer::setFrame(int64_t frame) {
    if (clip) setTime(static_cast<double>(frame) / clip->facts().rate);
}

void VideoPlayer::show() {
    if (film->stream->advance(film->time, Time::isStepped()))
        picture->update(0, 0, picture->width(), picture->height(), film->stream->pixels().data());
}

void VideoPlayer::followWithSound() {
    if (!film->sound) return;
    if (!speaker) speaker = get<AudioSource>();
    if (!speaker) {
        if (!film->plays) return;
        speaker = &object().add<AudioSource>();
        speaker->ignoresPause = true;
    }
    const AudioClip& sound = *film->sound;
    const double place = film->time * sound.rate();
    speaker->clip = film->sound.get();
    if (!speaker->isActive() || film->time >= sound.seconds()) return;
    if (speaker->isPlaying() && std::abs(speaker->position() - place) < soundMayBeOff * sound.rate()) return;
    speaker->setPosition(static_cast<int>(place));
    if (film->plays && !speaker->isPlaying()) speaker->play();
}

void VideoPlayer::onEnabled() {
    Renderer::onEnabled();
    if (playsOnCreation && clip) play();
}

void VideoPlayer::onDisabled() {
    stop();
    Renderer::onDisabled();
}

void VideoPlayer::onFrame() {
    if (!present()) film.reset();  // its sound ends, too
    if (isPreparing()) return finishPreparing();
    if (!isPlaying()) return;
    const double end = clip->facts().seconds;
    film->time += Time::unscaledDelta();
    if (film->time < end) {
        show();
        followWithSound();
    } else if (loops && end > 0) {
        setTime(std::fmod(film->time, end));
    } else {
        film->time = end;
        film->plays = false;
        show();
    }
}

void VideoPlayer::draw(Painter& painter) {
    const Vector2 room = painter.targetSize();
    const Vector2 size(picture->width(), picture->height());
    const Vector2 fitted = size * std::min(room.x / size.x, room.y / size.y);
    const Vector2 corner = (room - fitted) * 0.5f;
    screen.clear();
    screen.quad(nullptr, {0, 0, room.x, room.y}, {0, 0, 1, 1}, {0, 0, 0, alpha});
    screen.quad(picture.get(), {corner.x, corner.y, fitted.x, fitted.y}, {0, 0, 1, 1}, {1, 1, 1, alpha});
    painter.draw(screen, Matrix{1});
}

}
