#pragma once
#include <span>

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

namespace Engine {

/// Plays sounds from its object's position. Changed fields take effect at the end of the frame.
class AudioSource : public Component {
public:
    COMPONENT(AudioSource)

    FIELD(Ref<AudioClip>, clip);  // changing it stops the current sound
    FIELD(Ref<MixerGroup>, group);
    FIELD(bool, playsOnCreation, true);  // each time it is switched on
    FIELD(bool, loops, false);
    FIELD(float, volume, 1);
    FIELD(float, pitch, 1);
    FIELD(float, spatialBlend, 0);     // 0: the same everywhere; 1: depends on distance and direction
    FIELD(float, nearDistance, 10);    // up to here, about the width of a view, it has full volume and is centred
    FIELD(bool, ignoresPause, false);  // goes on while Audio is paused

    /// Continues if it was paused or a position was just set; otherwise starts from the beginning.
    void play();
    void playAt(double audioTime);  // see Audio::time()
    void pause();
    void stop();  // stops one-shots too
    /// Plays another sound on top of the current one, at its own volume.
    void playOnce(AudioClip* clip, float volume = 1);
    /// Plays on an object of its own, which survives scene changes and is destroyed after the sound. If Audio is
    /// paused now, it can be heard nevertheless. Null without a clip.
    static AudioSource* playAtPoint(AudioClip* clip, Vector3 point, float volume = 1);

    /// True unless it was stopped, is paused or has reached its end. Pausing Audio makes no difference. One-shots
    /// count.
    bool isPlaying() const;
    /// In samples; 0 after a stop.
    int position() const;
    void setPosition(int sample);

    /// The samples it played last, the newest at the end.
    void lastSamples(std::span<float> to) const;

    void onEnabled() override;
    void onDisabled() override;

    static void updateAll();  // called by Audio::step(), once a frame

private:
    struct Shot {
        std::shared_ptr<Voice> voice;
        float volume;
    };
    bool holdsClip() const;
    void takeClip();
    void letGo();
    void apply(Voice& voice, float volume) const;

    std::shared_ptr<Voice> voice = std::make_shared<Voice>();
    std::vector<Shot> shots;
    bool isPlaced = false;       // the position was set in this frame
    bool endsWithSound = false;  // the object is destroyed after the sound
};

/// The point from which sounds are heard. If there are several, the one that was switched on last counts.
class AudioListener : public Component {
public:
    COMPONENT(AudioListener)

    static AudioListener* present();

    void onEnabled() override;
    void onDisabled() override;
};

}
