#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

/// The parts of the menu for rescue saves. The first button is for slot 12. Each has an OptionsElement that shows
/// its name.
class ResqueManager : public Engine::Component {
public:
    COMPONENT(ResqueManager)
    FIELD(std::vector<Engine::Ref<Engine::Button>>, episodeButtons);
    FIELD(bool, tellsOfSaves, false);  // in the other labels of the buttons, like a MenuSavesList
    // Templates for the names of the buttons; {0} is the slot number minus 10.
    FIELD(Engine::Ref<Engine::Label>, formatText);
    FIELD(Engine::Ref<Engine::Label>, formatTextAR);
};
