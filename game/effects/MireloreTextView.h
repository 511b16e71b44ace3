#pragma once
#include "engine/scene/Component.h"

/// The translation below a legend's name. Who reads the name itself needs none.
class MireloreTextView : public Engine::Component {
public:
    COMPONENT(MireloreTextView)
    void TextView();     // for four seconds
    void TextViewAll();  // until the screen goes
};
