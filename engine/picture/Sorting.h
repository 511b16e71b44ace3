#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

/// Where in the picture a thing lies before its order counts. Higher ones are in front; 0 is "Default".
struct SortingLayer {
    int place = 0;
    bool operator==(const SortingLayer&) const = default;

    std::string name() const;
    static bool exists(std::string_view name);
    static SortingLayer find(std::string_view name);  // Default for an unknown one
    /// From the back to the front, "Default" among them.
    static void setNames(std::vector<std::string> names);
};

template <>
struct ValueText<SortingLayer> {
    static bool read(SortingLayer& to, const Json& from, Reader& reader);
};

/// Keeps all that is drawn by its object and those below together: nothing else comes between them.
class SortingGroup : public Component {
public:
    COMPONENT(SortingGroup)
    FIELD(SortingLayer, sortingLayer);
    FIELD(int, sortingOrder, 0);

    void onEnabled() override;
    void onDisabled() override;
    /// The nearest enabled one on the object or above it.
    static SortingGroup* around(const SceneObject* object);
};

}
