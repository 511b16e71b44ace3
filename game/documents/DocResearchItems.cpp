#include "game/documents/DocResearchItems.h"

#include <stdexcept>

#include "game/common/SceneObjectUtil.h"

DocResearchItems* DocResearchItems::Find(const char* path) {
    try {
        return SceneObjectUtil::Find<DocResearchItems>(path);
    } catch (const std::runtime_error&) {
        return nullptr;
    }
}
