#pragma once
#include "engine/core/Curve.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/video/VideoPlayer.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/Enumerations.h"

// Actions on videos, timelines and the time scale.
namespace Vek {

ENUMERATION(MovieClipType, FullScreen, OnMaterial, VideoPlayer)  // OnMaterial also fills the screen
ENUMERATION(MovieMaterialMethod, PlayMovie, PauseMovie, StopMovie)
ENUMERATION(ActionDirectorMethod, Play, Stop)

class ActionMovie final : public Action {
public:
    ACTION(ActionMovie, Engine, "Play movie clip",
           "Plays movie clips either on a Texture, or full-screen on mobile devices.")
    FIELD(MovieClipType, movieClipType, MovieClipType::VideoPlayer);
    FIELD(MovieMaterialMethod, movieMaterialMethod, MovieMaterialMethod::PlayMovie);
    OBJECT(Engine::VideoPlayer, videoPlayer, videoPlayerConstantID, videoPlayerParameterID, runtimeVideoPlayer);
    FIELD(Engine::Ref<Engine::VideoClip>, newClip);
    FIELD(bool, prepareOnly);    // loads the video without playing it
    FIELD(bool, pauseWithGame);  // only while the list waits, like skipping
    FIELD(bool, canSkip);
    FIELD(std::string, skipKey);   // input button that skips the video; any tap or key skips a full-screen one
    FIELD(std::string, filePath);  // address of a full-screen video

    static std::shared_ptr<ActionMovie> CreateNew_Play(Engine::VideoPlayer* videoPlayer, bool waitUntilFinish,
                                                       bool pauseWhenGameDoes = false,
                                                       const std::string& inputButtonToSkip = "");
    static std::shared_ptr<ActionMovie> CreateNew_Prepare(Engine::VideoPlayer* videoPlayer);
    static std::shared_ptr<ActionMovie> CreateNew_Stop(Engine::VideoPlayer* videoPlayer, bool pauseOnly = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;
    Ongoing GoesOn() const override;
    void Reset(ActionList* list) override;

private:
    float Begin();
    float GoOn();
    float RunFullScreen();
    void EndFullScreen();
    void OnEnterGameState(GameState state);
    void StopFollowing();

    bool isPaused = false;
    bool isSkipKeySet = false;  // by this action
    bool waitedAtLeastOneFrame = false;
    Engine::Ref<Engine::VideoPlayer> fullScreen;
};

class ActionTimescale final : public Action {
public:
    ACTION(ActionTimescale, Engine, "Change timescale",
           "Changes the timescale to a value between 0 and 1. This allows for slow-motion effects.")
    INPUT(float, timeScale, parameterID);
    FIELD(bool, useTimeCurve);
    FIELD(Engine::Curve, timeCurve);  // time scale over seconds of game time

    static std::shared_ptr<ActionTimescale> CreateNew(float newTimeScale);
    static std::shared_ptr<ActionTimescale> CreateNew(const Engine::Curve& newTimeCurve, bool waitUntilFinish);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;
};

/// What a track of a timeline is bound to.
struct BindingData {
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObject);
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);
};

class ActionSequencePlayback final : public Action {
public:
    ACTION(ActionSequencePlayback, Engine, "Control Timeline", "Plays, pauses or stops a Timeline.")
    FIELD(ActionDirectorMethod, method, ActionDirectorMethod::Play);
    OBJECT(Engine::TimelinePlayer, director, directorConstantID, directorParameterID, runtimeDirector);
    FIELD(Engine::Ref<Engine::Timeline>, newTimeline);  // null plays the one already assigned
    FIELD(bool, restart, true);  // from the beginning; newTimeline and newBindings only count with this
    FIELD(bool, pause);          // pause instead of stopping
    FIELD(bool, disableCamera);  // turns the main camera off while this action waits; Stop turns it on again
    FIELD(bool, updateBindings);
    FIELD(std::vector<BindingData>, newBindings);  // in the order of the timeline's tracks

    static std::shared_ptr<ActionSequencePlayback> CreateNew_Play(Engine::TimelinePlayer* director,
                                                                  Engine::Timeline* timelineAsset = nullptr,
                                                                  bool playFromBeginning = true,
                                                                  bool disableMainCamera = false,
                                                                  bool waitUntilFinish = false);
    static std::shared_ptr<ActionSequencePlayback> CreateNew_Stop(Engine::TimelinePlayer* director,
                                                                  bool pauseOnly = false,
                                                                  bool enableMainCamera = true);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;
    void Reset(ActionList* list) override;

private:
    float Begin();
    bool IsOver() const;
    void Start();
    void Finish();
    void EnableCamera() const;
    void PrepareDirector();

    double lastTime = 0;  // the timeline's time in the last frame
};

}
