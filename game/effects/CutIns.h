#pragma once
#include "engine/motion/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

/// A picture that cuts in: its animator plays from the trigger "Start", and once the state "cutin" has been left
/// all of it fades and goes.
class CutIn : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::Image>, image);  // whose object has the animator

protected:
    Engine::Animator* animator() const { return image ? image->get<Engine::Animator>() : nullptr; }
    void Play();

private:
    void OnStateLeft(const std::string& state);
};

/// Plays as soon as it is there.
class CutinManager : public CutIn {
public:
    COMPONENT(CutinManager)
    void onStart() override { Play(); }
};

/// Plays over a page of the network, between four panels that leave a part of it free.
class CutinManagerSNS : public CutIn {
public:
    COMPONENT(CutinManagerSNS)
    FIELD(Engine::Ref<Engine::CanvasGroup>, bg);  // darkens the rest
    FIELD(Engine::Ref<Engine::RectTransform>, parentRectTransform);
    FIELD(Engine::Ref<Engine::RectTransform>, upImage);
    FIELD(Engine::Ref<Engine::RectTransform>, downImage);
    FIELD(Engine::Ref<Engine::RectTransform>, leftImage);
    FIELD(Engine::Ref<Engine::RectTransform>, rightImage);
    FIELD(Engine::Ref<Engine::RectTransform>, rim);  // about what stays free, corners of 100 included

    /// Leaves this part of the screen free, in pixels from its lower left corner.
    void StartCut(Engine::Rect rect);
    void StartView();
};

/// Pushes one panel out of the screen by another.
class CanvasCutin : public Engine::Component {
public:
    COMPONENT(CanvasCutin)
    FIELD(Engine::Ref<Engine::RectTransform>, panelToMove);
    FIELD(Engine::Ref<Engine::RectTransform>, currentPanel);
    FIELD(float, transitionDuration, 1);

    void StartTransition();
    void onStart() override;

private:
    float ScreenWidth() const;  // in the panels' own units
};
