#pragma once
#include "engine/core/Ref.h"

class SNSSearchWindow;

/// Keys and pads in the search window. One row has the focus: a word, or below the last one the search button.
class SNSSearchKeys {
public:
    explicit SNSSearchKeys(const Engine::Ref<SNSSearchWindow>& window) : window(window) {}

    void Begin();  // with the first word
    void SelectUp();
    void SelectDown();
    void OnSearchSubmit() const;  // as when what has the focus is tapped
    void Focus();                 // on the same row again, after something else was in front
    void Forget() { _toggleIndex = -1; }

private:
    const Engine::Ref<SNSSearchWindow>& window;
    int _toggleIndex = -1;
};
