/*
 * Judges what a player could see and touch, from the live scene and from the pixels of the last
 * frame. Objects on a canvas are placed by their rectangle, others through the cameras, and
 * isWithinReach() asks the event system what lies at the place found. The functions about texts
 * share one filter for visible labels. Nothing is remembered between calls.
 */
#include "engine/play/Look.h"

#include <cstdlib>

#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ScreenPlace.h"
#include "engine/ui/Selectable.h"

namespace Engine {

namespace {

/// Not faded out, and not partly hidden by a mask.
bool isSeen(const Label& label) {
    float opacity = label.colour.a * label.shade.a;
    // Starts at the label's own object and climbs to the root, multiplying the opacities. A colour
    // of 0.8 in a group of 0.1 gives 0.08, too faint. A mask anywhere on the way rules the label
    // out, even if it hides nothing of it.
    for (const SceneObject* at = &label.object(); at; at = at->parent()) {
        if (const auto* group = at->get<CanvasGroup>()) opacity *= group->alpha;
        if (at->get<Mask>()) return false;
    }
    return opacity > 0.1f;
}

std::vector<Label*> seenLabels() {
    std::vector<Label*> all = Scenes::findAll<Label>();
    std::erase_if(all, [](const Label* label) {
        // unreadable() relies on the canvas test here: it uses a label's canvas without checking
        // for null.
        return !Canvas::around(&label->object()) || label->text.empty() || !isSeen(*label) || !label->shownCount();
    });
    return all;
}

bool isOnScreen(const RectTransform& place, const Rect& part) {
    // One pixel of tolerance on each side: a screen 800 wide accepts x from -1 to 801. The corners
    // are taken as pixels, so this is asked for overlay canvases only.
    const Rect screen{-1, -1, float(Screen::width()) + 2, float(Screen::height()) + 2};
    return screen.contains(Vector2(place.toWorld({part.x, part.y, 0}))) &&
           screen.contains(Vector2(place.toWorld({part.x + part.width, part.y + part.height, 0})));
}

}

std::optional<Vector2> Look::placeOnScreen(const SceneObject& object) {
    const auto* rect = dynamic_cast<const RectTransform*>(&object.transform());
    if (rect && Canvas::around(&object)) {
        const Vector2 place = Engine::placeOnScreen(*rect);
        const Rect screen{0, 0, float(Screen::width()), float(Screen::height())};
        return screen.contains(place) ? std::optional(place) : std::nullopt;
    }
    return placeOnScreen(object.transform().position(), object.layer());
}

std::optional<Vector2> Look::placeOnScreen(Vector3 point, int layer) {
    std::optional<Vector2> place;
    const Camera* seeing = nullptr;  // the last camera that draws to the screen, so the topmost
    // Compares the target first, then the depth. A camera without a target at depth 0 beats one
    // with a target at depth 5, so the latter counts only if no camera of the screen shows the
    // point. At equal rank the later one wins.
    const auto rank = [](const Camera& camera) { return std::pair(!camera.target, camera.depth); };
    for (const Camera* camera : Camera::all()) {
        if (!camera->sees(layer) || (seeing && rank(*camera) < rank(*seeing))) continue;
        const Vector3 seen = camera->worldToScreen(point);
        if (seen.z < 0 || seen.z > camera->farPlane || !camera->pixelViewport().contains(Vector2(seen))) continue;
        place = onScreen(Vector2(seen), *camera);
        seeing = camera;
    }
    return place;
}

std::vector<std::string> Look::texts() {
    std::vector<std::string> all;
    for (const Label* label : seenLabels()) all.push_back(label->text);
    return all;
}

bool Look::isWithinReach(const Selectable& control) {
    const auto place = control.isInteractable() ? placeOnScreen(control.object()) : std::nullopt;
    const EventSystem* events = EventSystem::current();
    const auto hits = place && events ? events->hits(*place) : std::vector<Hit>();
    // The first hit may be a part of the control, such as its label, so the Selectable above it is
    // compared. Without a place or an event system there are no hits, and the answer is false.
    return !hits.empty() && hits.front().object->getAbove<Selectable>() == &control;
}

std::vector<std::string> Look::unreadable() {
    std::vector<std::string> all;
    for (const Label* label : seenLabels()) {
        const Canvas* canvas = Canvas::around(&label->object());
        const TextLayout& layout = label->layout();
        const Rect text = layout.bounds(), box = label->rect();
        const float room = layout.size() / 3;  // letters seldom fill the line height
        std::string fault;
        // At size 30 the room is 10: in a box 200 wide, a text of 208 passes and one of 212
        // doesn't. A label gets one fault at most, the box before the screen.
        if (text.width > box.width + room || text.height > box.height + room)
            fault = "leaves its box";
        else if (canvas->isOverlay() && !isOnScreen(label->rectTransform(), text))
            fault = "leaves the screen";
        if (!fault.empty()) all.push_back(label->object().path() + " " + fault + ": \"" + label->text + "\"");
    }
    return all;
}

bool Look::save(const std::string& file) {
    return Picture::save(file);
}

float Look::differenceFrom(const std::string& file) {
    const Bitmap expected = Bitmap::read(file), seen = Picture::screen().read();
    // The loop reads both pixel arrays at the same index, so unequal sizes must leave here.
    if (seen.width != expected.width || seen.height != expected.height) return 1;
    constexpr int clearly = 40;  // of 255: antialiasing may differ slightly between machines
    size_t different = 0;
    for (size_t at = 0; at < seen.pixels.size(); at += 4) {
        int most = 0;
        for (size_t part = at; part < at + 3; ++part)
            most = std::max(most, std::abs(seen.pixels[part] - expected.pixels[part]));
        different += most > clearly;
    }
    // There are four bytes to a pixel, hence the 4. With 240 different pixels on 800 by 600 this
    // is 960 / 1920000 = 0.0005.
    return static_cast<float>(different) * 4 / static_cast<float>(seen.pixels.size());
}

}
