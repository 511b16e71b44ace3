#pragma once
#include "engine/shapes/AreaTree.h"
#include "engine/shapes/TouchShape.h"

namespace Engine {

/// Every enabled shape and body. Only this folder uses it; others ask Shapes.
class ShapeKeeper {
public:
    static void join(TouchShape& shape);
    static void leave(TouchShape& shape);
    static void replace(TouchShape& shape);  // updates it before the next query
    static void join(Body& body);
    static void leave(Body& body);

    static const std::vector<TouchShape*>& shapes() { return all; }
    static const std::vector<Body*>& bodies() { return allBodies; }
    static const AreaTree& tree();  // with every shape at its current place
    static Body* carrierOf(const SceneObject& object);

private:
    static void findCarriers();

    static std::vector<TouchShape*> all, waiting;
    static std::vector<Body*> allBodies;
    static AreaTree places;
};

}
