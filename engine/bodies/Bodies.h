#pragma once
#include "engine/bodies/Collider3D.h"

/// Queries for the colliders in space, using their current places and layers. `layers` is a bit mask (see
/// Layers::mask). A collider that contains the start of a ray or cast is not hit.
namespace Engine::Bodies {

constexpr uint32_t everyLayer = ~0u;
constexpr float endless = std::numeric_limits<float>::infinity();
constexpr Vector3 gravity{0, -9.81f, 0};

enum class Triggers { Pass, Hit };  // whether a query passes through triggers or hits them

struct Hit {
    Collider3D* shape = nullptr;
    Vector3 point{0, 0, 0};
    Vector3 normal{0, 0, 0};  // of the surface, facing the start
    float distance = 0;
    explicit operator bool() const { return shape; }
};

Hit ray(Vector3 start, Vector3 direction, float length = endless, uint32_t layers = everyLayer,
        Triggers triggers = Triggers::Hit);
std::vector<Hit> allOnRay(Vector3 start, Vector3 direction, float length = endless, uint32_t layers = everyLayer,
                          Triggers triggers = Triggers::Hit);  // nearest first

/// Casts a sphere. The hit's distance is how far its centre travels.
Hit sphere(Vector3 start, float radius, Vector3 direction, float length = endless, uint32_t layers = everyLayer,
           Triggers triggers = Triggers::Pass);

/// Every collider that touches the sphere, the oldest first.
std::vector<Collider3D*> inSphere(Vector3 centre, float radius, uint32_t layers = everyLayer,
                                  Triggers triggers = Triggers::Hit);

}
