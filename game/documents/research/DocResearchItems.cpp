#include "game/documents/research/DocResearchItems.h"

#include "game/common/SceneObjectUtil.h"

DocResearchItems* DocResearchItems::Find(const char* path) {
    return SceneObjectUtil::FindIfThere<DocResearchItems>(path);
}
