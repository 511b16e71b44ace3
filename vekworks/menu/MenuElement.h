#pragma once
#include <string>

#include "engine/core/Class.h"
#include "engine/core/Object.h"

namespace Vek {

/// A part of a menu: a button, a label, a list.
class MenuElement : public Engine::Object {
public:
    OBJECT_CLASS(MenuElement)

    FIELD(std::string, title);

    bool IsVisible() const { return isVisible; }

protected:
    bool isVisible = true;
};

}
