/*
 * Runs videos, the time scale and timelines as actions of a list. Run starts the work on its first
 * call and, while the action waits, is entered again with isRunning set until it returns Done()
 * instead of Again(). ActionMovie shares skipMovieKey with PlayerInput and listens to game state
 * events during its wait, so the end of a wait has to pass through StopFollowing. ActionTimescale
 * hands a value or curve to PlayerInput and only polls there. ActionSequencePlayback tells
 * characters when they enter and leave a timeline, and switches the main camera off only when it
 * stays around to switch it on again.
 */
#include "vekworks/actions/PlaybackActions.h"

#include <algorithm>

#include "engine/files/Assets.h"
#include "engine/frame/Routine.h"
#include "engine/input/Input.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"

namespace Vek {

using Engine::Timeline;
using Engine::TimelinePlayer;

// ---- Videos

std::shared_ptr<ActionMovie> ActionMovie::CreateNew_Play(Engine::VideoPlayer* videoPlayer, bool waitUntilFinish,
                                                         bool pauseWhenGameDoes,
                                                         const std::string& inputButtonToSkip) {
    auto made = std::make_shared<ActionMovie>();
    made->videoPlayer = videoPlayer;
    made->willWait = waitUntilFinish;
    made->pauseWithGame = pauseWhenGameDoes;
    made->skipKey = inputButtonToSkip;
    // Without a key the video can't be skipped, so GoOn won't look at the shared key at all.
    made->canSkip = !inputButtonToSkip.empty();
    return made;
}

std::shared_ptr<ActionMovie> ActionMovie::CreateNew_Prepare(Engine::VideoPlayer* videoPlayer) {
    auto made = CreateNew_Play(videoPlayer, false);
    made->prepareOnly = true;
    return made;
}

std::shared_ptr<ActionMovie> ActionMovie::CreateNew_Stop(Engine::VideoPlayer* videoPlayer, bool pauseOnly) {
    // Borrows the play setup for the player reference only. Begin checks the method first and
    // returns before it reaches the clip, the waiting or the skip key.
    auto made = CreateNew_Play(videoPlayer, false);
    made->movieMaterialMethod = pauseOnly ? MovieMaterialMethod::PauseMovie : MovieMaterialMethod::StopMovie;
    return made;
}

void ActionMovie::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Has to be false for each playback. Left true by an earlier one, it would make GoOn take a
    // player that hasn't started yet for one that has finished.
    waitedAtLeastOneFrame = false;
}

float ActionMovie::Run() {
    if (movieClipType != MovieClipType::VideoPlayer) return RunFullScreen();
    if (!runtimeVideoPlayer) {
        // The player was lost during the wait, so the event handler and the skip key must go
        // before the list moves on.
        if (isRunning) StopFollowing();
        LogWarning("Cannot play video - no Video Player found!");
        return Done();
    }
    return isRunning ? GoOn() : Begin();
}

float ActionMovie::Begin() {
    Engine::VideoPlayer& player = *runtimeVideoPlayer;
    if (movieMaterialMethod == MovieMaterialMethod::PauseMovie) {
        player.pause();
        return Done();
    }
    if (movieMaterialMethod == MovieMaterialMethod::StopMovie) {
        player.stop();
        return Done();
    }
    // Set before prepare() or play(), so that either works on the new clip. Null keeps the clip
    // the player already has.
    if (newClip) player.clip = newClip;
    if (prepareOnly) {
        player.prepare();
        return willWait ? Again() : Done();
    }
    player.play();
    if (!willWait) return Done();
    // A looping video never ends by itself, so waiting would hold up the list for good. The video
    // plays on and only the waiting is dropped.
    if (player.loops) {
        LogWarning("Cannot wait for " + player.object().name() + " to finish because it is looping!");
        return Done();
    }
    if (PlayerInput* input = KickStarter::playerInput(); input && canSkip) {
        // The key is lent to PlayerInput, and GoOn later reads an emptied skipMovieKey as the sign
        // that it was pressed. isSkipKeySet records the loan, so that StopFollowing clears the key
        // only if this action set it.
        input->skipMovieKey = skipKey;
        isSkipKeySet = true;
    }
    if (pauseWithGame) EventManager::OnEnterGameState.add(this, &ActionMovie::OnEnterGameState);
    return Again();
}

float ActionMovie::GoOn() {
    Engine::VideoPlayer& player = *runtimeVideoPlayer;
    const PlayerInput* input = KickStarter::playerInput();
    // A video paused along with the game isn't playing, which the checks below would take for its
    // end.
    if (isPaused) return Again();
    // Both keys matter here: this action's own must be filled and the shared one empty. A
    // preparing action never counts as skipped, since Begin lends no key for it.
    const bool isSkipped = !prepareOnly && canSkip && !skipKey.empty() && input && input->skipMovieKey.empty();
    if (!isSkipped) {
        if (player.isPreparing() || (!prepareOnly && player.isPlaying())) return Again();
        // Grants one extra call, because a player may not report that it is playing right after
        // play(). The first idle call finds false, stores true and waits; the second finds true
        // and falls through to the end.
        if (!prepareOnly && !std::exchange(waitedAtLeastOneFrame, true)) return Again();
    }
    if (isSkipped || player.isActive()) player.stop();  // on a screen that is off, it is still to be shown
    StopFollowing();
    return Done();
}

/// Needed because lists don't run while the game is paused.
void ActionMovie::OnEnterGameState(GameState state) {
    // Resumes only what it paused itself: isPaused is set just when the video was playing, so
    // leaving the pause doesn't start one that was idle. The exchange also clears the flag, so a
    // further change between unpaused states does nothing.
    if (!runtimeVideoPlayer) return;
    if (state == GameState::Paused && runtimeVideoPlayer->isPlaying()) {
        runtimeVideoPlayer->pause();
        isPaused = true;
    } else if (state != GameState::Paused && std::exchange(isPaused, false)) {
        runtimeVideoPlayer->play();
    }
}

void ActionMovie::StopFollowing() {
    // Also reached from Skip and Reset when Begin never subscribed or lent a key. The exchange
    // below makes a second call leave the shared key alone.
    EventManager::OnEnterGameState.remove(this, &ActionMovie::OnEnterGameState);
    // Another video may be waiting for its own key.
    if (PlayerInput* input = KickStarter::playerInput(); std::exchange(isSkipKeySet, false) && input)
        input->skipMovieKey.clear();
    isPaused = false;
}

/// The list continues when the video has ended.
float ActionMovie::RunFullScreen() {
    if (isRunning) {
        // A film object destroyed from elsewhere counts as over, so the list can't get stuck on
        // it.
        const bool isOver = !fullScreen || (!fullScreen->isPreparing() && !fullScreen->isPlaying());
        const bool isCancelled = canSkip && (Engine::Input::isAnyKeyPressed() || Engine::Input::isMousePressed(0));
        if (!isOver && !isCancelled) return Again();
        EndFullScreen();
        return Done();
    }
    // An empty path or a clip that fails to load ends the action before a scene object is made, so
    // nothing needs tidying up.
    auto* clip = filePath.empty() ? nullptr : Engine::Assets::load<Engine::VideoClip>(filePath);
    if (!clip) return Done();
    // This action owns the object it makes here and keeps it until EndFullScreen, which the normal
    // end, Skip and Reset all call.
    fullScreen = &Engine::SceneObject::make("Film").add<Engine::VideoPlayer>();
    fullScreen->clip = clip;
    fullScreen->fillsScreen = true;
    fullScreen->play();
    return Again();
}

void ActionMovie::EndFullScreen() {
    // Destroys the whole scene object and not just its player component. Clearing the reference
    // afterwards makes repeated calls harmless.
    if (fullScreen) Engine::destroy(&fullScreen->object());
    fullScreen = nullptr;
}

void ActionMovie::Skip() {
    // The base skip is used for the video player type alone; a full-screen film is simply removed
    // below.
    if (movieClipType == MovieClipType::VideoPlayer) Action::Skip();
    isRunning = false;
    EndFullScreen();
    StopFollowing();
}

Ongoing ActionMovie::GoesOn() const {
    // A looping video is left out because it has no end to reach. One that is still preparing
    // counts, as it is about to play.
    const auto isEnding = [](const Engine::VideoPlayer& player) {
        return !player.loops && (player.isPlaying() || player.isPreparing());
    };
    return {prepareOnly ? nullptr : runtimeVideoPlayer.get(), isEnding, &Engine::VideoPlayer::stop};
}

void ActionMovie::Reset(ActionList* list) {
    EndFullScreen();
    StopFollowing();
    Action::Reset(list);
}

// ---- Time

std::shared_ptr<ActionTimescale> ActionTimescale::CreateNew(float newTimeScale) {
    auto made = std::make_shared<ActionTimescale>();
    made->timeScale = newTimeScale;
    return made;
}

std::shared_ptr<ActionTimescale> ActionTimescale::CreateNew(const Engine::Curve& newTimeCurve,
                                                            bool waitUntilFinish) {
    auto made = std::make_shared<ActionTimescale>();
    made->useTimeCurve = true;
    made->timeCurve = newTimeCurve;
    // Decides only whether the list waits. PlayerInput runs the curve in both cases.
    made->willWait = waitUntilFinish;
    return made;
}

void ActionTimescale::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Negative values become 0, which Run then refuses. An input of -0.5 therefore ends in the
    // warning and leaves the time scale as it was.
    timeScale = std::max(timeScale, 0.0f);
}

float ActionTimescale::Run() {
    PlayerInput* input = KickStarter::playerInput();
    if (!input) return Done();
    // The curve belongs to PlayerInput once it is set, so the wait is over as soon as PlayerInput
    // no longer has one.
    if (isRunning) return input->HasTimeCurve() ? Again() : Done();
    if (useTimeCurve) {
        if (timeCurve.isEmpty()) return Done();
        input->SetTimeCurve(timeCurve);
        return willWait ? Again() : Done();
    }
    if (timeScale <= 0) {
        LogWarning("Cannot set timescale to zero!");
        return Done();
    }
    EventManager::Call_OnActionEndSpeech();
    input->SetTimeScale(timeScale);
    return Done();
}

Ongoing ActionTimescale::GoesOn() const {
    return {KickStarter::playerInput(), &PlayerInput::HasTimeCurve, &PlayerInput::EndTimeCurve};
}

// ---- Timelines

std::shared_ptr<ActionSequencePlayback> ActionSequencePlayback::CreateNew_Play(TimelinePlayer* director,
                                                                               Timeline* timelineAsset,
                                                                               bool playFromBeginning,
                                                                               bool disableMainCamera,
                                                                               bool waitUntilFinish) {
    auto made = std::make_shared<ActionSequencePlayback>();
    made->director = director;
    made->newTimeline = timelineAsset;
    // Without a timeline asset this is false whatever playFromBeginning says. Start then plays on
    // from the director's present time and leaves the bindings alone.
    made->restart = playFromBeginning && timelineAsset;
    made->disableCamera = disableMainCamera;
    made->willWait = waitUntilFinish;
    return made;
}

std::shared_ptr<ActionSequencePlayback> ActionSequencePlayback::CreateNew_Stop(TimelinePlayer* director,
                                                                               bool pauseOnly,
                                                                               bool enableMainCamera) {
    auto made = std::make_shared<ActionSequencePlayback>();
    made->method = ActionDirectorMethod::Stop;
    made->director = director;
    made->pause = pauseOnly;
    // For the Stop method the same flag means that the camera is turned on, because EnableCamera
    // acts only when disableCamera is set.
    made->disableCamera = enableMainCamera;
    return made;
}

namespace {

Char* characterBoundTo(const TimelinePlayer& director, const Engine::TimelineTrack& track) {
    Engine::Object* bound = director.boundTo(track);
    // A track may be bound to a component or to a scene object itself. Both lead to the scene
    // object, whose Char is looked up; an unbound track fails both casts and gives null.
    const auto* component = dynamic_cast<Engine::Component*>(bound);
    const auto* object = component ? &component->object() : dynamic_cast<Engine::SceneObject*>(bound);
    return object ? object->get<Char>() : nullptr;
}

void releaseCharacters(TimelinePlayer& director) {
    // The index handed to OnExitTimeline is the track's, the same one PrepareDirector gives to
    // OnEnterTimeline. Without a timeline the loop doesn't run.
    const Timeline* timeline = director.timeline();
    for (size_t i = 0; timeline && i < timeline->tracks.size(); ++i)
        if (Char* character = characterBoundTo(director, *timeline->tracks[i]))
            character->OnExitTimeline(&director, int(i));
}

/// For a list that doesn't wait for the timeline.
Engine::Routine releaseOnceOver(Engine::Ref<TimelinePlayer> director) {
    while (director && director->isPlaying()) co_await Engine::nextFrame();
    if (director) releaseCharacters(*director);
}

}

void ActionSequencePlayback::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    for (BindingData& binding : newBindings) {
        if (!binding.isPlayer) {
            binding.sceneObject =
                AssignFile(parameters, binding.parameterID, binding.constantID, binding.sceneObject.get());
        } else if (const Player* player = AssignPlayer(binding.playerID, parameters, binding.parameterID)) {
            binding.sceneObject = &player->object();
        } else {
            // The binding keeps its earlier object here. If that is null, PrepareDirector leaves
            // the track's binding unchanged.
            LogWarning("Cannot bind timeline track to Player, because no Player was found!", runtimeDirector);
        }
    }
}

float ActionSequencePlayback::Run() {
    if (!runtimeDirector) {
        if (isRunning) EnableCamera();  // the object was destroyed in the meantime
        return Done();
    }
    if (!isRunning) return Begin();
    // Comes before IsOver, which would take a director halted by the pause for a finished one.
    if (KickStarter::stateHandler().ApplicationIsPaused()) return Again();
    if (!IsOver()) {
        // Stored only after IsOver has compared it with the present time. Updating it first would
        // hide the jump back of a loop.
        lastTime = runtimeDirector->time();
        return Again();
    }
    EnableCamera();
    releaseCharacters(*runtimeDirector);
    return Done();
}

float ActionSequencePlayback::Begin() {
    if (method == ActionDirectorMethod::Stop) {
        // Pausing keeps the characters in the timeline, so it can be resumed. Only Finish releases
        // them.
        EnableCamera();
        if (pause)
            runtimeDirector->pause();
        else
            Finish();
        return Done();
    }
    Start();
    if (!willWait) {
        // No later Run call will see the end, so a separate routine releases the characters.
        Engine::Tasks::start(releaseOnceOver(runtimeDirector));
        return Done();
    }
    // Done only on the waiting path, since the later calls of Run are what turn the camera on
    // again.
    if (MainCamera* camera = KickStarter::mainCamera(); camera && disableCamera) camera->Disable();
    lastTime = runtimeDirector->time();
    return Again();
}

/// True also when a looping timeline starts again.
bool ActionSequencePlayback::IsOver() const {
    const double time = runtimeDirector->time();
    // With a duration of 10, a step from 9.9 to 0.1 means the loop has wrapped, as 9.9 > 0.1. A
    // plain end shows as a time of at least 10 or a director that no longer plays.
    return !runtimeDirector->isPlaying() || lastTime > time || time >= runtimeDirector->duration();
}

void ActionSequencePlayback::Start() {
    if (restart) {
        // Bindings are settled before the time is set and playback starts, so that the first
        // picture already has the right objects.
        PrepareDirector();
        runtimeDirector->setTime(0);
    }
    runtimeDirector->play();
}

void ActionSequencePlayback::Finish() {
    releaseCharacters(*runtimeDirector);
    runtimeDirector->setTime(runtimeDirector->duration());
    runtimeDirector->stop();
}

void ActionSequencePlayback::EnableCamera() const {
    if (MainCamera* camera = KickStarter::mainCamera(); camera && disableCamera) camera->Enable();
}

Ongoing ActionSequencePlayback::GoesOn() const {
    const auto isEnding = [](const TimelinePlayer& director) {
        // A looping timeline is left out, as it has no end. One at 4 of 10 still counts, one at 10
        // doesn't.
        return director.isPlaying() && director.wrap != TimelinePlayer::Wrap::Loop &&
               director.time() < director.duration();
    };
    return {runtimeDirector.get(), isEnding, &TimelinePlayer::finish};
}

void ActionSequencePlayback::Reset(ActionList* /*list*/) {
    if (isRunning) Skip();
}

void ActionSequencePlayback::PrepareDirector() {
    if (newTimeline && newTimeline != runtimeDirector->timeline()) {
        // Must be collected before setTimeline, while the director still has the old tracks.
        // Bindings carry over by position: with five old tracks and three new ones, only indexes 0
        // to 2 are copied. Only bindings to whole scene objects are kept, not those to components.
        std::vector<Engine::Object*> bound;  // by track index
        if (const Timeline* before = runtimeDirector->timeline())
            for (const auto& track : before->tracks) bound.push_back(runtimeDirector->boundTo(*track));
        runtimeDirector->setTimeline(newTimeline);
        for (size_t i = 0; i < std::min(bound.size(), newTimeline->tracks.size()); ++i)
            if (dynamic_cast<Engine::SceneObject*>(bound[i]))
                runtimeDirector->bind(*newTimeline->tracks[i], bound[i]);
    }
    const Timeline* timeline = runtimeDirector->timeline();
    if (!timeline) return;
    const auto& tracks = timeline->tracks;
    for (size_t i = 0; i < tracks.size(); ++i) {
        // Tracks beyond the end of newBindings, or whose entry has no object, keep what they had.
        if (updateBindings && i < newBindings.size() && newBindings[i].sceneObject)
            runtimeDirector->bind(*tracks[i], newBindings[i].sceneObject);
        // Looked up after binding, so the character told is the one now on the track.
        if (Char* character = characterBoundTo(*runtimeDirector, *tracks[i]))
            character->OnEnterTimeline(runtimeDirector, int(i));
    }
    if (updateBindings) runtimeDirector->rebuild();
}

}
