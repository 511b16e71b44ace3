#pragma once
#include "engine/ui/CanvasGroup.h"
#include "game/documents/DocUITransitionAnimation.h"

/// A page of the notebook.
class DocTab : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);
    FIELD(Engine::Ref<DocUITransitionAnimation>, transitionAnim);

    void HideTab(bool isInstant);
    virtual void CloseDetail() {}  // closes any details that are open on it

protected:
    void Show(bool playAnim, std::function<void()> callback = {});
};

/// One of the notebook's four tabs.
class DocMenuTab : public DocTab {
public:
    virtual void Init() = 0;         // called once, when the notebook is first opened
    virtual void ReinitPhoto() {}    // called each time it is opened again
    virtual void ReinitEpisode() {}  // called after those if the episode or scene has changed
    virtual void ReinitScene() {}
    virtual void ShowTab(bool playAnim) = 0;
};
