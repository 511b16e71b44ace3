#include "game/documents/DocTab.h"

using namespace Engine;

void DocTab::Show(bool playAnim, std::function<void()> callback) {
    object().setActive(true);
    if (group) group->alpha = 1;
    if (playAnim && transitionAnim)
        transitionAnim->PlayShowAnim(std::move(callback));
    else if (callback)
        callback();
}

void DocTab::HideTab(bool isInstant) {
    if (isInstant || !transitionAnim) {
        object().setActive(false);
        return CloseDetail();
    }
    transitionAnim->PlayHideAnim([self = Ref<DocTab>(this)] {
        if (!self) return;
        self->object().setActive(false);
        self->CloseDetail();
        if (self->group) self->group->alpha = 0;
    });
}
