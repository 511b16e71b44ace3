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

// ---- Small parts of the screens that take something apart

/// Moves its canvas in front of everything else, or behind it.
class JoSortingChange : public Engine::Component {
public:
    COMPONENT(JoSortingChange)
    void ChangeFront() { Change("Front"); }
    void ChangeBack() { Change("Back"); }

private:
    void Change(std::string_view layer) const;
};

/// Slides its panel vertically to the middle.
class JoView : public Engine::Component {
public:
    COMPONENT(JoView)
    using NeedsTransform = Engine::RectTransform;
    void MoveCenter();
};

/// A mark for developers.
class ComponentDebug : public Engine::Component {
public:
    COMPONENT(ComponentDebug)
};
