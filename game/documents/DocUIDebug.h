#pragma once
#include "engine/scene/Component.h"

/// For developers: gives the player all people, tasks, pictures, rumours and diary pages.
class DocUIDebug : public Engine::Component {
public:
    COMPONENT(DocUIDebug)
    void onCreated() override;
};
