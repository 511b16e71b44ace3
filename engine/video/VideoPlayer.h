#pragma once
#include "engine/frame/Event.h"
#include "engine/frame/Job.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"
#include "engine/video/VideoClip.h"
#include "engine/video/VideoStream.h"

namespace Engine {

class AudioSource;

/// Plays a video into a texture, and over the whole screen if asked to. It goes on while the game's time stands
/// still. Its sound comes from the AudioSource of its object, which it adds when there is none.
class VideoPlayer : public Renderer {
public:
    COMPONENT(VideoPlayer)

    FIELD(Ref<VideoClip>, clip);
    FIELD(bool, playsOnCreation, true);
    FIELD(bool, loops, false);
    FIELD(bool, fillsScreen, false);  // on black, after every camera
    FIELD(float, alpha, 1);           // of the whole screen's picture

    /// Opens the clip beside the frame; playing does so by itself.
    void prepare();
    /// Ends without a prepared clip for one that can't be read.
    bool isPreparing() const { return opening.isValid(); }
    bool isPrepared() const;
    Event<VideoPlayer&> onPrepared;

    void play();
    void pause();
    void stop();  // back to the beginning, still prepared
    bool isPlaying() const;

    /// Either can be set before the clip is prepared.
    double time() const { return now; }
    void setTime(double seconds);
    int64_t frame() const;
    void setFrame(int64_t frame);

    /// What it shows; none until a first clip is prepared.
    Texture* texture() const { return picture.get(); }

    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;

    bool isSeenBy(const Camera& /*camera*/) const override { return false; }
    bool isOverlay() const override { return fillsScreen && alpha > 0 && isPrepared(); }
    void draw(Painter& painter) override;

private:
    struct Opened {
        std::unique_ptr<VideoStream> stream;
        std::shared_ptr<const Samples> sound;
    };
    void finishPreparing();
    void show();
    void followWithSound();

    Job<Opened> opening;
    Ref<VideoClip> openingClip;
    Ref<VideoClip> prepared;
    Opened opened;
    std::unique_ptr<Texture> picture;
    std::unique_ptr<AudioClip> sound;
    Ref<AudioSource> speaker;
    Shape screen;
    double now = 0;
    bool plays = false;
};

}
