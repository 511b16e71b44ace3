#pragma once
#include "engine/sound/AudioSource.h"
#include "game/common/Singleton.h"
#include "game/sound/MusicAssetManager.h"
#include "vekworks/actionlist/ActionListAsset.h"

/// Ambience tracks that the game itself plays.
ENUMERATION(AmbienceSounds, SE_tetyoOpen = 31, SE_sentaku = 33)

/// Sounds that every screen can ask for by name. Each cue is an action list, so an author decides what is heard.
/// A button that asks for none has the cue "ButtonOnClick".
class VekSoundSupporter : public PersistentSingleton<VekSoundSupporter> {
public:
    COMPONENT(VekSoundSupporter)
    FIELD(Engine::Ref<Engine::AudioSource>, source);  // for single ambience sounds
    FIELD(Engine::Ref<::MusicAssetManager>, musicAssetManager);
    FIELD(std::vector<Engine::Ref<Vek::ActionListAsset>>, soundActionLists);

    void onEnabled() override;
    void onAfterFrame() override;
    static void OnAfterSceneLoadRuntimeMethod();
    void setup();
    ::MusicAssetManager* MusicAssetManager() const { return musicAssetManager.get(); }

    void InteractActionList(const std::string& assetName);
    static void PlayCue(const std::string& assetName);  // the same wherever there may be no sounds
    bool IsActionListExist(const std::string& assetName) const;

    // Of the framework's ambience player; an AmbienceSounds stands for its track.
    void AmbiencePlay(int trackID, bool loop, bool isQueued, float fadeTime);
    void AmbiencePlay(AmbienceSounds ambience, bool loop, bool isQueued, float fadeTime);
    void AmbienceCrossfade(int trackID, bool loop, bool isQueued, float fadeTime);
    void AmbienceCrossfade(AmbienceSounds ambience, bool loop, bool isQueued, float fadeTime);
    void AmbienceStop(float fadeTime);
    void AmbienceResumeLastQueue(float _time, bool resumeFromStart);

    /// Beside that player, and in a pause too. A scheduled one starts to the sample and replaces the one before.
    void AmbiencePlayAsOneShot(AmbienceSounds ambience);
    void AmbiencePlayAsOneShot(int trackID, bool isSchedule);

private:
    Vek::ActionListAsset* Find(const std::string& assetName) const;

    bool isTouched = false, isCueHeard = false;  // in this frame
};

/// Runs a list when a screen element calls it.
class ActionAssetInteract : public Engine::Component {
public:
    COMPONENT(ActionAssetInteract)
    FIELD(Engine::Ref<Vek::ActionListAsset>, action);
    void Interact() {
        if (action) action->Interact();
    }
};
