#include "game/screen/MyGraphicRaycaster.h"

#include "engine/platform/Screen.h"
#include "game/common/ScreenUtil.h"

using namespace Engine;

namespace Qarn::SafeAreas {

void MyGraphicRaycaster::raycast(PointerEvent& event, std::vector<Hit>& hits) {
    const Camera* camera = canvas() && !bypass ? CanvasUtil::GetValidWorldCamera(*canvas()) : nullptr;
    if (!camera || !camera->target) return GraphicRaycaster::raycast(event, hits);
    const Vector2 seen = event.position;
    const size_t before = hits.size();
    const auto restore = [&] {
        event.position = seen;
        for (size_t i = before; i < hits.size(); ++i) hits[i].position = seen;
    };
    event.position *= camera->targetSize() / Vector2(Screen::width(), Screen::height());
    try {
        GraphicRaycaster::raycast(event, hits);
    } catch (...) {
        restore();
        throw;
    }
    restore();
}

}
