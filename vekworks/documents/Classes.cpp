#include "vekworks/documents/RuntimeDocuments.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerDocuments(Engine::Classes& classes) {
    classes.add<RuntimeDocuments>();
}

}
