/*
 * Registers the classes for pictures with the engine's class list, and ties textures and shaders
 * to the file extensions they are loaded from.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/picture/Feature.h"
#include "engine/picture/Light.h"
#include "engine/picture/MeshRenderer.h"
#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SpriteRenderer.h"

namespace Engine {

// Instantiates the template explicitly, so that other source files can link to this one.
template const FieldType* typeOf<ShaderValues>();

void registerPicture(Classes& classes) {
    classes.add<Sprite>();
    classes.add<RenderTexture>();
    classes.add<Material>();
    classes.add<Renderer>();
    classes.add<Camera>();
    classes.add<SpriteRenderer>();
    classes.add<Mesh>();
    classes.add<MeshRenderer>();
    classes.add<LineRenderer>();
    classes.add<Light>();
    classes.add<ParticleSystem>();
    classes.add<SortingGroup>();
    classes.add<Pipeline>();
    classes.add<Feature>();
    Assets::addKind<Texture>({".png", ".jpg", ".jpeg"});
    Assets::addKind<Shader>({".frag"});
}

}
