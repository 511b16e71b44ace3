#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/video/VideoPlayer.h"

class SystemInput;
namespace Vek {
class ActionList;
}

/// The logo can be tapped past once the game knows of the player's saves.
class LogoInitialize : public Engine::Component {
public:
    COMPONENT(LogoInitialize)
    FIELD(Engine::Ref<SystemInput>, systemInput);
    FIELD(Engine::Ref<Vek::ActionList>, actionList);

    void onStart() override { isStart = false; }
    void onFrame() override;

private:
    bool isStart = false;  // it has asked
};

/// Plays the logo's film, under a cover until there is something to see.
class LogoVideoPlayer : public Engine::Component {
public:
    COMPONENT(LogoVideoPlayer)
    FIELD(Engine::Ref<Engine::VideoPlayer>, player);
    FIELD(Engine::Ref<Engine::CanvasGroup>, coverGroup);

    void ManualStart();

private:
    Engine::Routine Play();
};

// ---- Small parts of screens on which something is taken apart

/// Moves its canvas before everything else, or behind it.
class JoSortingChange : public Engine::Component {
public:
    COMPONENT(JoSortingChange)
    void ChangeFront() { Change("Front"); }
    void ChangeBack() { Change("Back"); }

private:
    void Change(std::string_view layer) const;
};

/// Slides its panel up or down to the middle.
class JoView : public Engine::Component {
public:
    COMPONENT(JoView)
    using NeedsTransform = Engine::RectTransform;
    void MoveCenter();
};

/// A mark for who makes the game.
class ComponentDebug : public Engine::Component {
public:
    COMPONENT(ComponentDebug)
};
