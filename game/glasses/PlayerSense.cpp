#include "game/glasses/PlayerSense.h"

#include "engine/motion/Tweens.h"
#include "engine/picture/Material.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/common/ScreenUtil.h"
#include "game/glasses/IntractIconManager.h"
#include "game/screen/SafeAreaFillerFeature.h"

void PlayerSense::onStart() {
    _ui = Engine::Scenes::findObject("_UI");
}

void PlayerSense::Sense(bool isSense) {
    nowSense = !isSense;
    if (Vek::ActionListAsset* list = isSense ? vek_off : vek) list->Interact();
    if (!isSense && glass) _glass_on = &glass->make(_ui);
}

void GlassOverlay::onStart() {
    Engine::callAfter(seconds, this, [this] { Engine::destroy(&object()); });
}

void GlassRim::onAfterFrame() {
    if (const auto* border = Qarn::SafeAreas::SafeAreaFillerFeature::lastCreated_g.get())
        Qarn::SafeAreas::CanvasUtil::Cover(rectOf(*this), border->GetSafeArea());
}

void Paleness::onAfterFrame() {
    if (std::exchange(shown, share) == share) return;
    if (material) material->set("_GreyscaleBlend", share);
    if (gone) gone->tint.a = 1 - share;
    if (!beyond) return;
    beyond->tint.a = share;
    IntractIconManager::ShowVirtualLayer(share > 0);
}
