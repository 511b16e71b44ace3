/*
 * Converts the pointer from screen pixels to pixels of the camera's texture, lets the standard
 * raycaster search there, and gives the new hits the original screen position.
 */
#include "game/screen/MyGraphicRaycaster.h"

#include <span>

#include "engine/platform/Screen.h"
#include "game/common/ScreenUtil.h"

using namespace Engine;

namespace Qarn::SafeAreas {

void MyGraphicRaycaster::raycast(PointerEvent& event, std::vector<Hit>& hits) {
    const Camera* camera = canvas() && !bypass ? CanvasUtil::GetValidWorldCamera(*canvas()) : nullptr;
    if (!camera || !camera->target) return GraphicRaycaster::raycast(event, hits);
    PointerEvent scaled = event;
    scaled.position *= camera->targetSize() / Vector2(Screen::width(), Screen::height());
    const size_t before = hits.size();
    GraphicRaycaster::raycast(scaled, hits);
    // Hits that were in the list before keep their positions.
    for (Hit& hit : std::span(hits).subspan(before)) hit.position = event.position;
}

}
