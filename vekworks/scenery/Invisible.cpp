/*
 * Switches renderers off once, on creation. Nothing here repeats it, so a renderer enabled later
 * is seen.
 */
#include "vekworks/scenery/Invisible.h"

#include "engine/picture/Renderer.h"

namespace Vek {

void Invisible::onCreated() {
    const auto renderers = childrenToAffect == ChildrenToAffect::None
                               ? object().getAll<Engine::Renderer>()
                               : object().getAllBelow<Engine::Renderer>(childrenToAffect == ChildrenToAffect::All);
    // Other objects' renderers are switched off regardless of affectOwnObject.
    for (Engine::Renderer* renderer : renderers)
        if (affectOwnObject || &renderer->object() != &object()) renderer->setEnabled(false);
}

}
