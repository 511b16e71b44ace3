#pragma once
#include "engine/shapes/BoundsTree.h"
#include "engine/shapes/Shape.h"

namespace Engine {

/// Every shape and body that is switched on. For this folder alone; others ask Shapes.
class ShapeKeeper {
public:
    static void join(Shape& shape);
    static void leave(Shape& shape);
    static void replace(Shape& shape);  // before the next question
    static void join(Body& body);
    static void leave(Body& body);

    static const std::vector<Shape*>& shapes() { return all; }
    static const std::vector<Body*>& bodies() { return allBodies; }
    static const BoundsTree& tree();  // with every shape where it is now
    static Body* carrierOf(const SceneObject& object);

private:
    static void findCarriers();

    static std::vector<Shape*> all, waiting;
    static std::vector<Body*> allBodies;
    static BoundsTree places;
};

}
