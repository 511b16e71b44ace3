#pragma once
#include "vekworks/actionlist/Action.h"

namespace Engine {
class AudioSource;
class Transform;
}

namespace Vek {

class ActionAmbienceAsOneShot final : public Action {
public:
    ACTION(ActionAmbienceAsOneShot, Sound, "Play ambience as Shot", "Plays the sound of an ambience track once.")
    OBJECT(Engine::Transform, origin, constantID, parameterID, runtimeOrigin);  // has no effect
    FIELD(int, trackID);
    FIELD(int, trackIDParameterID, -1);  // has no effect
    FIELD(bool, isForse);                // plays also a track that is silent while a sentence with blanks is asked
    OBJECT(Engine::AudioSource, audioSource, audioSourceConstantID, audioSourceParameterID, runtimeAudioSource);
    FIELD(bool, isSchedule);  // stops the last such sound; otherwise they overlap

    static std::shared_ptr<ActionAmbienceAsOneShot> CreateNew(int trackID, Engine::Transform* origin,
                                                              bool waitUntilFinish);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;

private:
    bool conversationSentenceFlag = false;
};

class ActionLoadMusic final : public Action {
public:
    ACTION(ActionLoadMusic, Sound, "Load music",
           "Loads the clip of a music track before it is played, or unloads it.")
    INNER_ENUMERATION(MusicLoadAction, Load, Unload, UnloadAll, Preload)
    INPUT(int, trackID, trackIDParameterID);
    FIELD(bool, willWaitComplete);
    FIELD(MusicLoadAction, loadAction, MusicLoadAction::Load);

    float Run() override;
};

}
