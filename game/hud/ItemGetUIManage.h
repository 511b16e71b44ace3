#pragma once
#include "engine/frame/Event.h"
#include "engine/scene/Component.h"

/// The pop-up that shows what was found.
class ItemGetUIManage : public Engine::Component {
public:
    COMPONENT(ItemGetUIManage)
    Engine::Event<> OnShow;  // it stands, and can be closed
};
