#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

/// A sheet with details, which swings in over its tab and fades out.
class Sheet : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::RectTransform>, _transform);

    void Init() { CloseDetail(); }
    void CloseDetail();  // without animation
    void SetInitPosition();

    bool IsShown() const { return isShown; }  // also while it comes, but not while it goes
    bool IsClosed() const { return !isShown && !CloseSequencePlaying(); }
    bool OpenSequencePlaying() const { return _openSequence.isAlive(); }
    bool CloseSequencePlaying() const { return _closeSequence.isAlive(); }
    bool OpenCloseSequencePlaying() const { return OpenSequencePlaying() || CloseSequencePlaying(); }

protected:
    Engine::Tween SwingIn(float fadeTime);
    void FadeOut(float seconds);
    void SetUsable(bool isUsable);

private:
    bool isShown = false;
    Engine::Tween _openSequence, _closeSequence;
};
