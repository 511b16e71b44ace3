#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

/// The sheet with the notes of one photo, which swings in over the board.
class DocResearchDetail : public Engine::Component {
public:
    COMPONENT(DocResearchDetail)
    FIELD(Engine::Ref<Engine::RectTransform>, _transform);

    void Init() { CloseDetail(); }
    void ShowDetail();
    void CloseAnimation();
    void CloseDetail();  // without animation
    void SetInitPosition();

    bool OpenSequencePlaying() const { return _openSequence.isPlaying(); }
    bool CloseSequencePlaying() const { return _closeSequence.isPlaying(); }
    bool OpenCloseSequencePlaying() const { return OpenSequencePlaying() || CloseSequencePlaying(); }

private:
    Engine::CanvasGroup* group() const { return get<Engine::CanvasGroup>(); }
    void SetUsable(bool isUsable);
    void Make();
    Engine::Tween _openSequence, _closeSequence;  // replayed each time
};
