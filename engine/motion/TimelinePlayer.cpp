/*
 * Plays a timeline by moving time_ and calling the behaviours and mixers of its tracks. After each
 * frame, show() compares the time with the range of each clip and turns that into onPlay, onFrame
 * and onPause; a track's mixer follows its clips. The graph of these objects is built by the first
 * show() and lasts until rebuild(), which stop() uses too. Callbacks may stop or move the player,
 * so the loops hold their own reference to the graph and give up once it is no longer the current
 * one.
 */
#include "engine/motion/TimelinePlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/scene/Guarded.h"
#include "engine/scene/Scenes.h"

namespace Engine {

using Time::tolerance;

// ---- Control

void TimelinePlayer::onStart() {
    if (playsOnStart) play();
}
void TimelinePlayer::onDisabled() {
    stop();
}

void TimelinePlayer::setTimeline(Timeline* timeline) {
    if (timeline == timeline_) return;
    const bool wasPlaying = isPlaying();
    // Stopping comes before the swap, so clips and mixers end while their own timeline is still
    // set.
    stop();
    timeline_ = timeline;
    setTime(0);
    if (wasPlaying) play();
}

void TimelinePlayer::play() {
    if (isPlaying() || !isActive()) return;
    if (time_ + tolerance >= duration()) setTime(0);
    goOn();
}

void TimelinePlayer::goOn() {
    if (!timeline_ || !isActive()) return;
    state = State::Playing;
    // onAfterFrame() adds no time in this same frame, so the starting moment itself gets shown.
    since = Time::frame();
}

void TimelinePlayer::pause() {
    if (!isPlaying()) return;
    state = State::Resting;
    // The graph stays, and mixers are not stopped. The clips are marked inactive, so they get
    // onPlay again when playback goes on.
    leaveClips();
}

void TimelinePlayer::stop() {
    // A paused player still has a graph to take down, so the state alone doesn't decide.
    if (!isPlaying() && !graph) return;
    state = State::Resting;
    rebuild();
}

void TimelinePlayer::finish() {
    if (!isPlaying() || !timeline_ || wrap == Wrap::Loop) return;
    // Show the end of each clip, since some leave things as they were at that moment.
    std::vector<double> moments{duration()};
    for (const auto& track : timeline_->tracks)
        for (const auto& shot : track->clips) {
            // place() counts a clip as over from one tolerance before its end, so two tolerances
            // before is still inside.
            const double last = shot->start + shot->duration() - 2 * tolerance;
            if (last > time_ && last < moments[0]) moments.push_back(last);
        }
    // Sorting makes the time only move forward and puts the timeline's end last, which the check
    // after the loop relies on.
    std::ranges::sort(moments);
    for (const double moment : moments) {
        state = State::Finishing;
        time_ = moment;
        show(0);
        if (!isPlaying() || time_ != moment) break;  // a listener has stopped or moved it
    }
    if (!isPlaying()) return;
    state = State::Playing;
    if (time_ == moments.back() && wrap == Wrap::None) stop();
}

void TimelinePlayer::setTime(double time) {
    time = std::clamp(time, 0.0, duration());
    if (time < time_) leaveClips();  // clips start again when time goes back
    time_ = time;
    // show() wants a start more than one tolerance after `begun`. With two, a clip that starts
    // exactly at the new time still counts as reached, even one without length.
    begun = time_ - 2 * tolerance;
}

void TimelinePlayer::restore(double time, bool plays) {
    setTime(time);
    // Clips that start exactly at the restored time count as already passed, so one without length
    // isn't played again.
    if (time_ > 0) begun = time_;  // at 0 it has most likely never played
    if (plays) goOn();
}

void TimelinePlayer::evaluate() {
    show(0);
}

void TimelinePlayer::rebuild() {
    if (!leaveClips()) return;
    // The graph is detached before the mixers hear of it, so a stop() from inside onStop finds
    // nothing left to do.
    const auto present = std::exchange(graph, nullptr);
    for (size_t i = 0; present && i < present->size(); ++i)
        if (Track& track = (*present)[i]; track.mixer)
            guarded(*this, [&](auto&) { track.mixer->onStop(frameOf(track, 0)); });
}

// ---- Bindings

TimelinePlayer::Target TimelinePlayer::targetOf(const TimelineTrack& track) const {
    const auto target = [](const auto& object) { return Target{object, object.isLost()}; };
    // A binding made by bind() wins over one by name, even if it was made with null.
    for (const auto& [own, object] : bound)
        if (own == &track) return target(object);
    for (const Binding& binding : bindings)
        if (binding.name == track.name) return target(binding.object);
    return {};
}

Object* TimelinePlayer::boundTo(const TimelineTrack& track) const {
    return targetOf(track).object;
}

void TimelinePlayer::bind(const TimelineTrack& track, Object* object) {
    std::erase_if(bound, [&](const auto& entry) { return !entry.first || entry.first == &track; });
    bound.emplace_back(&track, object);
}

SceneObject* TimelinePlayer::find(std::string_view reference) const {
    // A binding of this name decides even if its object is null; the scenes are searched only when
    // there is none.
    for (const Binding& binding : bindings)
        if (binding.name == reference) return binding.object;
    return Scenes::findObject(reference);
}

// ---- Playing

namespace {

/// Whether a text field of a clip refers to an object by this name.
bool isNamed(const Timeline& timeline, const std::string& name) {
    return std::ranges::any_of(timeline.tracks, [&](const auto& track) {
        return track->name == name || std::ranges::any_of(track->clips, [&](const auto& shot) {
                   const void* self = shot->type().cast(shot.get());
                   return std::ranges::any_of(shot->type().fields(), [&](const Field& field) {
                       return field.type()->kind == FieldType::Kind::Text &&
                              *static_cast<const std::string*>(field.in(self)) == name;
                   });
               });
    });
}

}

void TimelinePlayer::build() {
    for (const Binding& binding : bindings)
        if (!isNamed(*timeline_, binding.name))
            Log::warnOnce(object().path() + ": nothing in the timeline " + timeline_->address() + " is called \"" +
                          binding.name + "\"");
    graph = std::make_shared<std::vector<Track>>();
    const auto present = graph;
    for (const auto& data : timeline_->tracks) {
        Track& track = present->emplace_back();
        track.data = data;
        guarded(*this, [&](TimelinePlayer& self) { track.mixer = data->makeMixer(self); });
        for (const auto& shot : data->clips) {
            Clip& clip = track.clips.emplace_back(Clip{shot, nullptr, shot->easeIn, shot->easeOut});
            guarded(*this, [&](TimelinePlayer& self) { clip.behaviour = shot->makeBehaviour(self); });
        }
        for (Clip& clip : track.clips)  // where two clips overlap, the later one takes over
            for (Clip& next : track.clips) {
                const float overlap = clip.shot->start + clip.shot->duration() - next.shot->start;
                if (&clip == &next || overlap <= 0 || clip.shot->start >= next.shot->start) continue;
                if (overlap >= next.shot->duration()) continue;  // it lies entirely within the other
                // A clip from 0 to 3 and one from 2 to 6 overlap by 1 second: at 2.5 both weigh
                // 0.5. A longer authored ease is kept.
                clip.easeOut = std::max(clip.easeOut, overlap);
                next.easeIn = std::max(next.easeIn, overlap);
            }
        // The inputs stand in the order of the clips, since show() pairs them by index.
        for (const Clip& clip : track.clips)
            track.inputs.push_back({clip.behaviour.get(), 0, 0, clip.shot->duration()});
    }
}

TimelineFrame TimelinePlayer::frameOf(const Track& track, float seconds) {
    const auto [object, isGone] = targetOf(*track.data);
    return {*this, object, isGone, time_, seconds, isPlaying(), track.inputs};
}

/// False if a listener has rebuilt or stopped the timeline.
bool TimelinePlayer::leaveClips() {
    const auto present = graph;
    if (!present) return true;
    for (Track& track : *present)
        for (Clip& clip : track.clips)
            if (std::exchange(clip.isActive, false) && clip.behaviour) {
                guarded(*this, [&](auto&) { clip.behaviour->onPause(frameOf(track, 0)); });
                if (graph != present) return false;
            }
    return true;
}

/// Sets the clip's own time and weight. False if the clip isn't shown at this time.
bool TimelinePlayer::place(const Clip& clip, TimelineInput& input, double now) const {
    const double start = clip.shot->start, lasts = clip.shot->duration(), end = duration();
    // The very end of the timeline still shows its last clips.
    const bool isLast = now + tolerance >= end && start + lasts + tolerance >= end;
    // The end is excluded, so of two clips that touch, only the later one shows. A clip without
    // length is never inside; show() catches it as passed.
    const bool isInside = lasts > 0 && now + tolerance >= start && (now + tolerance < start + lasts || isLast);
    const auto share = [](double part, float whole) { return whole > 0 ? std::min(1.0, part / whole) : 1.0; };
    input.time = std::clamp(now - start, 0.0, lasts);
    // For a clip of 4 seconds with easeIn 1 and easeOut 2, the weight is 0.5 after half a second,
    // 1 after 2 and 0.5 again after 3.
    input.weight = isInside ? float(share(input.time, clip.easeIn) * share(lasts - input.time, clip.easeOut)) : 0;
    return isInside;
}

void TimelinePlayer::show(float seconds) {
    if (!timeline_) return;
    if (!graph) build();
    const auto present = graph;
    const auto tell = [&](const Track& track, const auto& callback) {  // false if it has stopped or rebuilt this
        const TimelineFrame frame = frameOf(track, seconds);
        guarded(*this, [&](auto&) { callback(frame); });
        return graph == present;
    };
    // While playing, `from` is where the last show() ended. Otherwise it equals `now`, so no clip
    // counts as passed.
    const double now = time_, from = isPlaying() ? std::exchange(begun, now) : now;
    for (Track& track : *present) {
        for (size_t i = 0; i < track.clips.size(); ++i) {
            Clip& clip = track.clips[i];
            TimelineInput& input = track.inputs[i];
            // This also runs for clips without a behaviour, because the mixer reads their weights.
            const bool isInside = place(clip, input, now);
            if (!clip.behaviour) continue;

            // What is over at once comes even if something at the same moment has just paused the timeline.
            const double start = clip.shot->start;
            // If a frame goes from 1 to 1.5, a clip from 1.1 to 1.3 is never inside. It still gets
            // onPlay and, just below, onPause, but no onFrame.
            const bool isPassed = start > from + tolerance && start <= now + tolerance;
            if (!clip.isActive && (isInside ? isPlaying() : isPassed)) {
                clip.isActive = true;
                if (!tell(track, [&](auto& frame) { clip.behaviour->onPlay(frame); })) return;
            }
            if (isInside) {
                if (!tell(track, [&](auto& frame) { clip.behaviour->onFrame(frame, input); })) return;
            } else if (std::exchange(clip.isActive, false)) {
                if (!tell(track, [&](auto& frame) { clip.behaviour->onPause(frame); })) return;
            }
        }
        if (track.mixer && !tell(track, [&](auto& frame) { track.mixer->onFrame(frame); })) return;
    }
}

void TimelinePlayer::onAfterFrame() {
    if (!isPlaying()) return;
    if (!timeline_) return stop();
    float seconds = unscaled ? Time::unscaledDelta() : Time::delta();
    if (since == Time::frame()) seconds = 0;  // it has just begun
    const double end = duration();
    time_ += seconds;
    if (time_ + tolerance < end) return show(seconds);

    const double beyond = time_ - end;
    time_ = end;
    // The exact end is shown even if the frame went past it, so the last clips get their final
    // moment before a stop or a new round.
    show(seconds);
    if (!isPlaying() || time_ != end) return;  // a listener has stopped or moved it
    if (wrap == Wrap::None) {
        stop();
    } else if (wrap == Wrap::Loop && end > 0) {
        setTime(0);
        if (!isPlaying() || time_ != 0) return;
        // With a length of 2, a frame from 1.9 to 2.2 shows 2, then 0.2. setTime(0) has put
        // `begun` just before 0, so clips starting in between are played. fmod drops whole rounds
        // after a very long frame, and max covers an end reached slightly early, within the
        // tolerance.
        time_ = std::fmod(std::max(beyond, 0.0), end);
        show(0);
    }
}

}
