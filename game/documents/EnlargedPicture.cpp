#include "game/documents/EnlargedPicture.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"

using namespace Engine;

namespace {
constexpr double betweenTaps = 2;  // seconds
}

void EnlargedPicture::onCreated() {
    if (_closeButton) Stream(_closeButton->onClick).throttle(betweenTaps).listen(this, [this] { PictureClose(); });
}

void EnlargedPicture::Enlarge() {
    if (!behind() || !_imageTransform) return;
    change.kill();
    behind()->setActive(true);
    if (auto* group = behind()->get<CanvasGroup>()) {
        group->alpha = 0;
        fadeTo(*group, 1, 0.2f);
    }
    change = sizeTo(*_imageTransform, {970, 540}, 0.3f).ease(Ease::OutBack);
}

void EnlargedPicture::PictureClose() {
    if (!behind() || !_imageTransform || !behind()->isActiveSelf()) return;
    change.kill();
    if (auto* group = behind()->get<CanvasGroup>()) fadeTo(*group, 0, 0.3f);
    change = sizeTo(*_imageTransform, {0, 0}, 0.3f).ease(Ease::InBack).onEnd([shown = Ref<SceneObject>(behind())] {
        if (shown) shown->setActive(false);
    });
}

// ---- Among the notes

void DocResearchSendPictureInfo::onStart() {
    if (_button)
        Stream(_button->onClick)
            .filter([this] { return !_pictureName.empty(); })
            .throttle(betweenTaps)
            .listen(this, [this] { Observable.raise(_pictureName); });
}

void DocResearchViewLagerPicture::Init(DocResearchSendPictureInfo& info) {
    if (!std::exchange(info._Subscribe, true))
        info.Observable.add(this, &DocResearchViewLagerPicture::ViewLagerPicture);
}

void DocResearchViewLagerPicture::ViewLagerPicture(const std::string& pictureName) {
    picture.Show(*this, pictureImage, pictureName);
    Enlarge();
}

// ---- In the library

void DocZevViewLagerPicture::onCreated() {
    EnlargedPicture::onCreated();
    if (_pictButton)
        Stream(_pictButton->onClick).throttle(betweenTaps).listen(this, [this] { ViewLagerPicture(); });
}

void DocZevViewLagerPicture::ViewLagerPicture() {
    if (!_pictImage || !_pictImage->sprite) return;
    if (_lagerImage) _lagerImage->sprite = _pictImage->sprite;
    Enlarge();
}
