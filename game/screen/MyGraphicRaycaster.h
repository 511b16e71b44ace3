#pragma once
#include "engine/ui/GraphicRaycaster.h"

namespace Qarn::SafeAreas {

/// Finds what is under a finger on canvases whose camera renders to a texture of another size than the screen.
class MyGraphicRaycaster : public Engine::GraphicRaycaster {
public:
    COMPONENT(MyGraphicRaycaster)
    FIELD(bool, bypass);  // behaves like the standard one

    void raycast(Engine::PointerEvent& event, std::vector<Engine::Hit>& hits) override;
};

}
