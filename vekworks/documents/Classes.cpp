#include "vekworks/documents/RuntimeDocuments.h"

#include "engine/core/ClassOf.h"
#include "vekworks/Classes.h"

namespace Vek {

void registerDocuments(Engine::Classes& classes) {
    classes.add<RuntimeDocuments>();
}

}
