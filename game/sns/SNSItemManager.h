#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

/// Unused data about what a post refers to.
class SNSItemManager : public Engine::Component {
public:
    COMPONENT(SNSItemManager)
    FIELD(Engine::Ref<Engine::Label>, tweet);
    FIELD(Engine::Ref<Engine::Label>, account);
    FIELD(Engine::Ref<Engine::Image>, new_icon);
    FIELD(Engine::Ref<Engine::Button>, btnRT);
    FIELD(Engine::Ref<Engine::Button>, btnLike);
    FIELD(Engine::Ref<Engine::Button>, btnSelect);
};
