#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/documents/RuntimeDocuments.h"

namespace Vek {

void registerDocuments(Engine::Classes& classes) {
    classes.add<RuntimeDocuments>();
}

}
