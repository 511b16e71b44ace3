#include "game/documents/DocDiagramDetail.h"

#include "engine/frame/Stream.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void DocDiagramDetail::Init() {
    if (closeButton) Stream(closeButton->onClick).throttle(0.5).listen(this, [this] { FadeOut(0.5f); });
    CloseDetail();
}

void DocDiagramDetail::ShowDetail(const DocDiagramModel& person) {
    if (Label* label = LabelOfLanguage(nameText, nameTextAR)) label->text = person.name;
    if (Label* label = LabelOfLanguage(memoText, memoTextAR)) label->text = person.memo;
    if (Image* image = OfLanguage(pictureImage, pictureImageAR)) {
        image->sprite = person.picture.get();
        image->setEnabled(image->sprite);
    }
    if (!IsShown()) SetStartAnimation();
}

void DocDiagramDetail::SetStartAnimation() {
    SwingIn(0.3f).unscaled().onEnd([this] { SetUsable(true); });
}
