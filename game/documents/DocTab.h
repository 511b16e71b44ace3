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
    // Called in this order when the notebook opens, before a tab is shown
    virtual void Init() = 0;         // the first time
    virtual void ReinitPhoto() {}    // every other time
    virtual void ReinitEpisode() {}  // if the episode has changed
    virtual void ReinitScene() {}    // if the scene has changed
    virtual void ShowTab(bool playAnim) = 0;
};
