#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

class AspectFitter;
class Canvas;
class CanvasGroup;
class Graphic;
class GraphicRaycaster;
class LayoutElement;
class LayoutGroup;
class Mask;
class RectTransform;
class Selectable;
class SizeFitter;

/// The enabled components of an object that matter to canvases and layouts, found in one pass over its components.
struct Parts {
    explicit Parts(const SceneObject& object);

    RectTransform* rect = nullptr;
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    GraphicRaycaster* raycaster = nullptr;
    Graphic* graphic = nullptr;
    Selectable* selectable = nullptr;
    LayoutElement* element = nullptr;
    LayoutGroup* layout = nullptr;
    SizeFitter* sizeFitter = nullptr;
    AspectFitter* aspectFitter = nullptr;
    bool isHidden = false;  // by a canvas that is switched off
};

}
