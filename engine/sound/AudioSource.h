#pragma once
#include <span>

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

namespace Engine {

/// Plays sounds from where its object is. What its fields say is heard from the end of the frame on.
class AudioSource : public Component {
public:
    COMPONENT(AudioSource)

    FIELD(Ref<AudioClip>, clip);  // another one ends what plays
    FIELD(Ref<MixerGroup>, group);
    FIELD(bool, playsOnCreation, true);  // whenever it is switched on
    FIELD(bool, loops, false);
    FIELD(float, volume, 1);
    FIELD(float, pitch, 1);
    FIELD(float, spatialBlend, 0);     // 0: heard the same everywhere; 1: as far and from the side as it is
    FIELD(float, nearDistance, 10);    // up to here, about what a view shows, at full volume and in the middle
    FIELD(bool, ignoresPause, false);  // goes on while the listener is paused

    /// From the present position if it was paused or its position has just been set, else from the beginning.
    void play();
    void playAt(double audioTime);  // see Audio::time()
    void pause();
    void stop();  // one-shots too
    /// Beside what already plays, at a volume of its own.
    void playOnce(AudioClip* clip, float volume = 1);
    /// On an object of its own that outlives its scene and goes once the sound has ended. In a pause it is heard, too.
    static AudioSource* playAtPoint(AudioClip* clip, Vector3 point, float volume = 1);

    /// Neither stopped, paused nor at its end; a paused listener makes no difference. One-shots count.
    bool isPlaying() const;
    /// In samples of the clip; 0 after a stop.
    int position() const;
    void setPosition(int sample);

    /// The last samples that it gave out, the newest at the end.
    void lastSamples(std::span<float> to) const;

    void onEnabled() override;
    void onDisabled() override;

    static void updateAll();  // by the audio's step, once a frame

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
    bool isPlaced = false;       // the position was set since the last frame
    bool endsWithSound = false;  // and its object with it
};

/// Where sounds are heard from: the object of the one that was switched on last.
class AudioListener : public Component {
public:
    COMPONENT(AudioListener)

    static AudioListener* present();

    void onEnabled() override;
    void onDisabled() override;
};

}
