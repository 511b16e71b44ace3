#include "game/effects/Stages.h"

#include "engine/motion/Tweens.h"
#include "game/common/InPauses.h"
#include "game/common/Show.h"
#include "vekworks/actionlist/ActionList.h"

using namespace Engine;

// ---- Identifying it

void SpecificManager::onStart() {
    for (CanvasGroup* group :
         {barabara ? barabara->get<CanvasGroup>() : nullptr, ostra_name.get(), ostra_name_img.get()})
        if (group) group->alpha = 0;
}

void SpecificManager::ShowEffect(bool isShown) {
    for (SceneObject* triangle : {_triangle1.get(), _triangle2.get(), _triangle3.get()}) Show(triangle, isShown);
}

Routine SpecificManager::Raise(int idx) {
    if (_animator) _animator->setBool("action", true);
    ShowEffect(true);
    co_await seconds(1);
    if (cg_darsk) fadeTo(*cg_darsk, 0, 0.5f);
    if (pira_parent) anchorTo(*pira_parent, {30, 30}, 3).shake(100).snapped();
    RectTransform* pieces[] = {pillar_left, pillar_right, piramid};
    if (RectTransform* piece = idx >= 1 && idx <= 3 ? pieces[idx - 1] : nullptr)
        co_await anchorTo<1>(*piece, 0, 3).snapped().ease(Ease::InOutSine);
    ShowEffect(false);
    co_await seconds(0.8f);
    if (cg_darsk) fadeTo(*cg_darsk, 1, 0.5f);
    if (_animator) _animator->setBool("action", false);
}

void SpecificManager::QuestClear() {
    if (_animator) _animator->setBool("action", false);
    ShowEffect(false);
    if (cutNum++ >= 3)
        TokuteiEnsyutu();
    else
        Tasks::start(ScatterText(), this);
}

void SpecificManager::Restart() {
    cutNum = 1;
    Tasks::start(ScatterText(), this);
}

Routine SpecificManager::ScatterText() {
    if (!barabara) co_return;
    co_await barabara->Restart();
    if (auto* group = barabara ? barabara->get<CanvasGroup>() : nullptr) fadeTo(*group, 1, 0.3f);
}

void SpecificManager::TokuteiEnsyutu() {
    if (tokute_cut) tokute_cut->Interact();
}

// ---- Taking it apart

void DisassemblyManager::onStart() {
    if (!panelCandle) return;
    const Vector2 place = panelCandle->anchoredPosition();
    panelCandle_oldPosY = place.y;
    panelCandle->setAnchoredPosition({place.x, -panelCandle->size().y});
}

/// Replaces any movement that is still running.
void DisassemblyManager::Slide(float y, Ease ease) {
    sliding.kill();
    if (panelCandle) sliding = AlsoInPauses(anchorTo<1>(*panelCandle, y, 0.5f).ease(ease).snapped());
}

void DisassemblyManager::StartCandle() {
    Slide(panelCandle_oldPosY, Ease::OutCubic);
}

void DisassemblyManager::CloseCandle() {
    if (panelCandle) Slide(-panelCandle->size().y, Ease::InCubic);
}

void DisassemblyManager::StartNegative() {
    if (negativeMat) materialTo(*negativeMat, "_Distortion", 1, 0).complete();
}

void DisassemblyManager::EndNegative() {
    if (negativeMat) AlsoInPauses(materialTo(*negativeMat, "_Distortion", 0, 0.3f));
}

/// Materials outlive scenes.
void DisassemblyManager::onDestroyed() {
    if (negativeMat) negativeMat->set("_Distortion", 0.0f);
}
