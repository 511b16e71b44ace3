#pragma once
#include "engine/scene/SceneObject.h"

namespace Engine {

/// A sorting layer, which counts before the order within it. Higher ones are in front; 0 is "Default".
struct SortingLayer {
    int place = 0;
    bool operator==(const SortingLayer&) const = default;

    std::string name() const;
    static bool exists(std::string_view name);
    static SortingLayer find(std::string_view name);  // "Default" if the name is unknown
    /// From back to front, including "Default".
    static void setNames(std::vector<std::string> names);
};

template <>
struct ValueText<SortingLayer> {
    static bool read(SortingLayer& to, const Json& from, Reader& reader);
};

/// Draws its object and the children as one unit: nothing else can come between them.
class SortingGroup : public Component {
public:
    COMPONENT(SortingGroup)
    FIELD(SortingLayer, sortingLayer);
    FIELD(int, sortingOrder, 0);

    void onEnabled() override;
    void onDisabled() override;
    /// The nearest enabled one on the object or its parents.
    static SortingGroup* around(const SceneObject* object);
};

}
