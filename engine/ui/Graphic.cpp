#include "engine/ui/Graphic.h"

#include <stdexcept>

#include "engine/picture/Material.h"

namespace Engine {

RectTransform& Graphic::rectTransform() const {
    auto* rect = dynamic_cast<RectTransform*>(&transform());
    if (!rect) throw std::runtime_error("a " + std::string(type().name) + " needs a RectTransform");
    return *rect;
}

}
