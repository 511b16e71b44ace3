#include "vekworks/core/Resource.h"

#include "vekworks/managers/References.h"

namespace Vek {

namespace {
Engine::Ref<References> references;
}

References* Resource::References() {
    if (references) return references;
    constexpr const char* address = "References";
    if (Engine::Assets::contains(address)) references = Engine::Assets::load<Vek::References>(address);
    if (!references)
        if (const auto loaded = Engine::Assets::loaded<Vek::References>(); !loaded.empty())
            references = loaded.front();
    return references;
}

void Resource::setReferences(Vek::References* value) {
    references = value;
}

}
