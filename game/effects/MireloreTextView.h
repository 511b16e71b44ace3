#pragma once
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

/// The translation below a legend's name, hidden in the language of the name itself.
class MireloreTextView : public Engine::Component {
public:
    COMPONENT(MireloreTextView)
    void TextView();     // for four seconds
    void TextViewAll();  // until the screen closes

private:
    void Show(bool hidesAgain);
    Engine::Routine HideAfter(Engine::Tween fade);
    Engine::RoutineHandle showing;  // until it is hidden again
};
