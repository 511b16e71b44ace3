#include "game/effects/CutIns.h"

#include "engine/motion/Tweens.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"
#include "game/sound/VekSoundSupporter.h"

using namespace Engine;

void CutIn::play() {
    Animator* player = animator();
    if (!player) return;
    player->onStateLeft.remove(this, &CutIn::onStateLeft);
    player->onStateLeft.add(this, &CutIn::onStateLeft);
    player->setTrigger("Start");
}

void CutIn::onStateLeft(const std::string& state) {
    if (state != "cutin") return;
    if (auto* group = get<CanvasGroup>())
        fadeTo(*group, 0, 0.3f).boundTo(this).onEnd([this] { destroy(&object()); });
    else
        destroy(&object());
}

void CutinManagerSNS::StartView() {
    if (!bg) return;
    fadeTo(*bg, 1, 0.3f).boundTo(this).onEnd([this] {
        const AnimationController* film = animator() ? animator()->controller() : nullptr;
        if (film && film->tellsExits) VekSoundSupporter::PlayCue("SNSGlassesON");
        play();
    });
}

float CanvasCutin::screenWidth() const {
    const Canvas* canvas = panelToMove ? Canvas::around(&panelToMove->object()) : nullptr;
    return canvas ? static_cast<RectTransform&>(canvas->root().transform()).size().x : float(Screen::width());
}

void CanvasCutin::onStart() {
    if (!panelToMove) return;
    Vector3 place = panelToMove->localPosition();
    place.x = screenWidth();
    panelToMove->setLocalPosition(place);
}

void CanvasCutin::StartTransition() {
    if (!currentPanel || !panelToMove) return;
    Sequence()
        .append(moveLocalTo<0>(*currentPanel, -screenWidth(), transitionDuration))
        .join(moveLocalTo<0>(*panelToMove, 0, transitionDuration));
}
