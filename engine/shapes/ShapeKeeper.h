#pragma once
#include "engine/shapes/AreaTree.h"
#include "engine/shapes/TouchShape.h"

namespace Engine {

/// Every shape and body that is switched on. For this folder alone; others ask Shapes.
class ShapeKeeper {
public:
    static void join(TouchShape& shape);
    static void leave(TouchShape& shape);
    static void replace(TouchShape& shape);  // before the next question
    static void join(Body& body);
    static void leave(Body& body);

    static const std::vector<TouchShape*>& shapes() { return all; }
    static const std::vector<Body*>& bodies() { return allBodies; }
    static const AreaTree& tree();  // with every shape where it is now
    static Body* carrierOf(const SceneObject& object);

private:
    static void findCarriers();

    static std::vector<TouchShape*> all, waiting;
    static std::vector<Body*> allBodies;
    static AreaTree places;
};

}
