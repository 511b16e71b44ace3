#include "game/documents/DocDiagramDetail.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void DocDiagramDetail::Init() {
    if (closeButton) Stream(closeButton->onClick).throttle(0.5).listen(this, [this] { FadeOut(); });
    CloseDetail();
}

void DocDiagramDetail::SetInitPosition() {
    state = State::Closed;
    if (_transform) {  // from there, the sheet swings in
        _transform->setAnchoredPosition({-395, -420});
        _transform->setLocalEuler({0, 0, 50});
    }
    if (auto* group = get<CanvasGroup>()) {
        group->interactable = group->blocksPointer = false;
        group->alpha = 0;
    }
}

void DocDiagramDetail::CloseDetail() {
    _sequence.kill();
    SetInitPosition();
}

void DocDiagramDetail::FadeOut() {
    auto* group = get<CanvasGroup>();
    if (!group) return;
    _sequence.kill();
    state = State::Moving;
    group->interactable = group->blocksPointer = false;
    _sequence = fadeTo(*group, 0, 0.5f).onEnd([this] { SetInitPosition(); });
}

void DocDiagramDetail::ShowDetail(const DocDiagramModel& person) {
    if (Label* label = LabelOfLanguage(nameText, nameTextAR)) label->text = person.name;
    if (Label* label = LabelOfLanguage(memoText, memoTextAR)) label->text = person.memo;
    if (Image* image = OfLanguage(pictureImage, pictureImageAR)) {
        image->sprite = person.picture.get();
        image->setEnabled(image->sprite);
    }
    if (auto* group = get<CanvasGroup>()) SetStartAnimation(*group);
}

void DocDiagramDetail::SetStartAnimation(CanvasGroup& group) {
    if (state == State::Open) return;
    _sequence.kill();
    state = State::Moving;
    const Sequence sequence;
    sequence.append(fadeTo(group, 1, 0.3f));
    if (_transform)
        sequence.join(anchorTo(*_transform, {0, 0}, 0.3f).ease(Ease::OutBack))
            .join(spinTo(*_transform, {0, 0, 0}, 0.3f).ease(Ease::OutCubic));
    _sequence = sequence.unscaled().onEnd([this, &group] {
        state = State::Open;
        group.interactable = group.blocksPointer = true;
    });
}
