#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/documents/DocUITransitionAnimation.h"

/// A page of the notebook.
class DocTab : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);
    FIELD(Engine::Ref<DocUITransitionAnimation>, transitionAnim);

    void HideTab(bool isInstant);
    virtual void CloseDetail() {}  // what lies open on it

protected:
    void Show(bool playAnim, std::function<void()> callback = {});
};

/// One of the four that the notebook has tabs for.
class DocMenuTab : public DocTab {
public:
    virtual void Init() = 0;         // once, as the notebook is first opened
    virtual void ReinitPhoto() {}    // at each later opening
    virtual void ReinitEpisode() {}  // after those, if the episode or the scene is another than last time
    virtual void ReinitScene() {}
    virtual void ShowTab(bool playAnim) = 0;
};
