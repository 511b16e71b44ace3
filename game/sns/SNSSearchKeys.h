#pragma once
#include "engine/core/Ref.h"

class SNSSearchWindow;
namespace Engine {
class Component;
}

/// Keys and pads in the search window. One row has the focus: a word, or below the last one the search button.
class SNSSearchKeys {
public:
    void Listen(Engine::Component& owner, SNSSearchWindow& searchWindow);
    void Begin();  // with the first word
    void Focus();  // on the same row again, after something else was in front

private:
    void SelectUp();
    void SelectDown();
    void OnSearchSubmit();  // as when what has the focus is tapped

    Engine::Ref<SNSSearchWindow> window;
    int _toggleIndex = -1;
};
