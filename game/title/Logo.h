#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/video/VideoPlayer.h"

class SystemInput;
namespace Vek {
class ActionList;
}

/// Lets the player skip the logo once the saves have been checked.
class LogoInitialize : public Engine::Component {
public:
    COMPONENT(LogoInitialize)
    FIELD(Engine::Ref<SystemInput>, systemInput);
    FIELD(Engine::Ref<Vek::ActionList>, actionList);

    void onStart() override { isStart = false; }
    void onFrame() override;

private:
    bool isStart = false;  // the check has begun
};

/// Plays the logo's film, hidden by a cover until its first frame is ready.
class LogoVideoPlayer : public Engine::Component {
public:
    COMPONENT(LogoVideoPlayer)
    FIELD(Engine::Ref<Engine::VideoPlayer>, player);
    FIELD(Engine::Ref<Engine::CanvasGroup>, coverGroup);

    void ManualStart();

private:
    Engine::Routine Play();
};
