#include "vekworks/core/Resource.h"

#include "engine/picture/Sprite.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/managers/References.h"

namespace Vek {

namespace {

Engine::Ref<References> references;

template <class T>
T* find(const char* address) {
    return Engine::Assets::contains(address) ? Engine::Assets::load<T>(address) : nullptr;
}

}

References* Resource::References() {
    if (references) return references;
    references = find<Vek::References>("References");
    if (!references)
        if (const auto loaded = Engine::Assets::loaded<Vek::References>(); !loaded.empty())
            references = loaded.front();
    return references;
}

void Resource::setReferences(Vek::References* value) {
    references = value;
}

Engine::Template* Resource::PersistentEngine() {
    return find<Engine::Template>("PersistentEngine");
}
Engine::Template* Resource::BackgroundImageUI() {
    return find<Engine::Template>("BackgroundImageUI");
}
Engine::Template* Resource::DragCollider() {
    return find<Engine::Template>("DragCollider");
}
Engine::Sprite* Resource::EmptySlot() {
    return find<Engine::Sprite>("EmptySlot");
}

}
