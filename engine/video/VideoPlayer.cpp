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

/// Another thread closes the film, because that can take longer than a frame.
VideoPlayer::~VideoPlayer() {
    if (opened.stream) Jobs::start([stream = std::move(opened.stream)]() mutable { stream.reset(); });
}

void VideoPlayer::prepare() {
    if (!clip || isPrepared() || (opening.isValid() && openingClip == clip)) return;
    openingClip = clip;
    opening = Jobs::start([file = clip->file()] {
        Opened made{std::make_unique<VideoStream>(file), FilmLibrary::get().soundOf(file)};
        made.stream->advance(0, true);
        return made;
    });
}

bool VideoPlayer::isPrepared() const {
    return clip && prepared == clip;
}

void VideoPlayer::finishPreparing() {
    if (!opening.isDone()) return;
    try {
        opened = opening.take();
    } catch (const std::exception& error) {
        plays = false;
        return Log::warning(object().path() + ": the video can't be played: " + error.what());
    }
    prepared = openingClip;
    if (!isPrepared()) return;  // another clip was set meanwhile
    const FilmReader::Facts& facts = clip->facts();
    if (!picture || picture->width() != facts.width || picture->height() != facts.height)
        picture = std::make_unique<Texture>(facts.width, facts.height);
    picture->update(0, 0, facts.width, facts.height, opened.stream->pixels().data());
    sound = opened.sound ? std::make_unique<AudioClip>(opened.sound) : nullptr;
    if (now > 0) setTime(now);
    onPrepared.raise(*this);
}

void VideoPlayer::play() {
    if (isPrepared() && !plays && now >= clip->facts().seconds) setTime(0);
    plays = true;
    prepare();
}

void VideoPlayer::pause() {
    plays = false;
    if (speaker) speaker->pause();
}

void VideoPlayer::stop() {
    pause();
    setTime(0);
}

bool VideoPlayer::isPlaying() const {
    return plays && isPrepared();
}

void VideoPlayer::setTime(double seconds) {
    now = std::max(seconds, 0.0);
    if (!isPrepared()) return;
    now = std::min(now, clip->facts().seconds);
    opened.stream->seek(now);
    show();
    followWithSound();
}

int64_t VideoPlayer::frame() const {
    return clip ? static_cast<int64_t>(now * clip->facts().rate + 1e-3) : 0;
}
void VideoPlayer::setFrame(int64_t frame) {
    if (clip) setTime(static_cast<double>(frame) / clip->facts().rate);
}

void VideoPlayer::show() {
    if (opened.stream->advance(now, Time::isStepped()))
        picture->update(0, 0, picture->width(), picture->height(), opened.stream->pixels().data());
}

void VideoPlayer::followWithSound() {
    if (!sound) return;
    if (!speaker) {
        speaker = get<AudioSource>();
        if (!speaker) {
            speaker = &object().add<AudioSource>();
            speaker->ignoresPause = true;
        }
    }
    speaker->clip = sound.get();
    if (now >= sound->seconds() || (speaker->isPlaying() && std::abs(speaker->position() - now * sound->rate()) <
                                                                soundMayBeOff * sound->rate()))
        return;
    speaker->setPosition(static_cast<int>(now * sound->rate()));
    if (plays && !speaker->isPlaying()) speaker->play();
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
    if (opening.isValid()) return finishPreparing();
    if (!isPlaying()) return;
    const double end = clip->facts().seconds;
    now += Time::unscaledDelta();
    if (now < end) {
        show();
        followWithSound();
    } else if (loops && end > 0) {
        setTime(std::fmod(now, end));
    } else {
        now = end;
        plays = false;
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
