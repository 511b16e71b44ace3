#include "game/documents/EnlargedPicture.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/common/Show.h"

using namespace Engine;

void EnlargedPicture::Open(SceneObject* background, RectTransform* picture) {
    if (!background || !picture) return;
    change.kill();
    background->setActive(true);
    if (auto* group = background->get<CanvasGroup>()) {
        group->alpha = 0;
        fadeTo(*group, 1, 0.2f);
    }
    change = sizeTo(*picture, {970, 540}, 0.3f).ease(Ease::OutBack);
}

void EnlargedPicture::Close(SceneObject* background, RectTransform* picture) {
    if (!background || !picture || !background->isActiveSelf()) return;
    change.kill();
    if (auto* group = background->get<CanvasGroup>()) fadeTo(*group, 0, 0.3f);
    change = sizeTo(*picture, {0, 0}, 0.3f).ease(Ease::InBack).onEnd([behind = Ref<SceneObject>(background)] {
        Show(behind, false);
    });
}

namespace {
constexpr double apart = 2;  // minimum seconds between two taps
}

void DocResearchSendPictureInfo::onStart() {
    if (_button)
        Stream(_button->onClick)
            .filter([this] { return !_pictureName.empty(); })
            .throttle(apart)
            .listen(this, [this] { Observable.raise(_pictureName); });
}

void DocResearchViewLagerPicture::onCreated() {
    if (_closeButton) Stream(_closeButton->onClick).throttle(apart).listen(this, [this] { PictureClose(); });
}

void DocResearchViewLagerPicture::Init(DocResearchSendPictureInfo& info) {
    if (!std::exchange(info._Subscribe, true))
        info.Observable.add(this, [this](const std::string& pictureName) { ViewLagerPicture(pictureName); });
}

void DocResearchViewLagerPicture::ViewLagerPicture(const std::string& pictureName) {
    picture.Show(*this, pictureImage, pictureName);
    enlarged.Open(_picBg, _imageTransform);
}

void DocZevViewLagerPicture::onCreated() {
    if (_pictButton) Stream(_pictButton->onClick).throttle(apart).listen(this, [this] { ViewLagerPicture(); });
    if (_closeButton) Stream(_closeButton->onClick).throttle(apart).listen(this, [this] { PictureClose(); });
}

void DocZevViewLagerPicture::ViewLagerPicture() {
    if (!_pictImage || !_pictImage->sprite) return;
    if (_lagerImage) _lagerImage->sprite = _pictImage->sprite;
    enlarged.Open(_lagerBg, _imageTransform);
}
