#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Button.h"

/// What the menu of rescue saves consists of. The first button stands for slot 12, and each has an OptionsElement,
/// which shows its name.
class ResqueManager : public Engine::Component {
public:
    COMPONENT(ResqueManager)
    FIELD(std::vector<Engine::Ref<Engine::Button>>, episodeButtons);
    // Their text is how the buttons are called; {0} is the slot's number less 10.
    FIELD(Engine::Ref<Engine::Label>, formatText);
    FIELD(Engine::Ref<Engine::Label>, formatTextAR);
};
