#include "engine/ui/Graphic.h"

namespace Engine {

RectTransform& Graphic::rectTransform() const {
    return rectOf(*this);
}

}
