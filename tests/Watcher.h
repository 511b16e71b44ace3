#pragma once
#include "engine/core/ClassOf.h"
#include "engine/core/Object.h"

/// Its listeners end with the test.
struct Watcher : Engine::Object {
    OBJECT_CLASS(Watcher)
};
