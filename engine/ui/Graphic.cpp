#include "engine/ui/Graphic.h"

namespace Engine {

RectTransform& Graphic::rectTransform() const {
    return static_cast<RectTransform&>(transform());
}

}
