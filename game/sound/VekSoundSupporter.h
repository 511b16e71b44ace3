#pragma once
#include "engine/sound/AudioSource.h"
#include "game/common/Singleton.h"
#include "game/sound/MusicAssetManager.h"
#include "vekworks/actionlist/ActionListAsset.h"

/// Ambience tracks that the game plays by itself: the notebook opens, something is chosen.
ENUMERATION(AmbienceSounds, SE_tetyoOpen = 31, SE_sentaku = 33)

/// Sound cues that any screen can play by name. Each cue is an action list, so authors decide what is heard.
/// Buttons without their own cue use "ButtonOnClick".
class VekSoundSupporter : public PersistentSingleton<VekSoundSupporter> {
public:
    COMPONENT(VekSoundSupporter)
    FIELD(Engine::Ref<Engine::AudioSource>, source);  // for one-shot ambience sounds
    FIELD(Engine::Ref<::MusicAssetManager>, musicAssetManager);
    FIELD(std::vector<Engine::Ref<Vek::ActionListAsset>>, soundActionLists);

    void onEnabled() override;
    void onAfterFrame() override;
    static void OnAfterSceneLoadRuntimeMethod();
    void setup();
    ::MusicAssetManager* MusicAssetManager() const { return musicAssetManager.get(); }

    static void PlayCue(const std::string& assetName);      // does nothing if the sounds aren't available
    void InteractActionList(const std::string& assetName);  // the same, for whoever has this component
    bool IsActionListExist(const std::string& assetName) const;

    // These use the framework's ambience player. An AmbienceSounds value stands for its track; times are in
    // seconds.
    void AmbiencePlay(int trackID, bool loop, bool isQueued, float fadeTime);
    void AmbiencePlay(AmbienceSounds ambience, bool loop, bool isQueued, float fadeTime);
    void AmbienceCrossfade(int trackID, bool loop, bool isQueued, float fadeTime);
    void AmbienceCrossfade(AmbienceSounds ambience, bool loop, bool isQueued, float fadeTime);
    void AmbienceStop(float fadeTime);
    void AmbienceResumeLastQueue(float _time, bool resumeFromStart);

    /// Plays independently of that player, and also in pauses. A scheduled sound starts exactly on time and
    /// replaces the previous one.
    void AmbiencePlayAsOneShot(AmbienceSounds ambience);
    void AmbiencePlayAsOneShot(int trackID, bool isSchedule);

private:
    Vek::ActionListAsset* Find(const std::string& assetName) const;

    bool isTouched = false, isCueHeard = false;  // in this frame
};

/// Runs a list when called by a screen element.
class ActionAssetInteract : public Engine::Component {
public:
    COMPONENT(ActionAssetInteract)
    FIELD(Engine::Ref<Vek::ActionListAsset>, action);
    void Interact() {
        if (action) action->Interact();
    }
};
