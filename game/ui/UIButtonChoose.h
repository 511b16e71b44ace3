#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

/// Shows whether its button is the chosen one of a group.
class UIButtonChoose : public Engine::Component {
public:
    COMPONENT(UIButtonChoose)
    FIELD(bool, isChoosen);
    FIELD(Engine::Ref<Engine::Button>, button);
    FIELD(Engine::Ref<Engine::Sprite>, normal);
    FIELD(Engine::Ref<Engine::Sprite>, selected);
    FIELD(Engine::Ref<Engine::Label>, text);
    void onEnabled() override { Show(); }
    void onStart() override { Show(); }

private:
    void Show();
};
