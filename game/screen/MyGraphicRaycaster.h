#pragma once
#include "engine/ui/GraphicRaycaster.h"

namespace Qarn::SafeAreas {

/// Finds what is under the finger on canvases whose camera draws into a texture of another size than the screen's.
class MyGraphicRaycaster : public Engine::GraphicRaycaster {
public:
    COMPONENT(MyGraphicRaycaster)
    FIELD(bool, bypass);  // acts like a plain one

    void raycast(Engine::PointerEvent& event, std::vector<Engine::Hit>& hits) override;
};

}
