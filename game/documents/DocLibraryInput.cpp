#include "game/documents/DocLibraryInput.h"

#include "game/documents/DocZev.h"
#include "game/input/ButtonUtil.h"

using namespace Engine;

void DocLibraryInput::SetSelectNum(int value) {
    if (DocLibraryIndex* entries = index()) entries->Mark(value);
}

int DocLibraryInput::GetSelectNum() const {
    const DocLibraryIndex* entries = index();
    return entries ? entries->selected() : 0;
}

void DocLibraryInput::Move(int step) {
    const Ref<DocLibraryIndex> entries = index();
    const int next = GetSelectNum() + step;
    if (isBusy() || !entries || next < 0 || next >= int(entries->Models().size())) return;
    entries->JumpToDataIndex(next, [entries, next] {
        if (entries) ButtonUtil::Click(entries->GetCellViewButton(next));
    });
}

void DocLibraryInput::Cancel() {
    ButtonUtil::Click(_CloseButton);
}

DocLibraryIndex* DocZevInput::index() const {
    return _docZevIndexScroller;
}
DocLibraryIndex* DocDataBaseInput::index() const {
    return _docDataBaseIndexScroller;
}

bool DocZevInput::isBusy() const {
    return ButtonUtil::IsVisible(_closePicButton);
}

void DocZevInput::Submit() {
    if (isBusy())
        _closePicButton->click();
    else if (_docZevIndexScroller && _docZevIndexScroller->GetNumberOfModels() > 0)
        ButtonUtil::Click(_openPicButton);
}

void DocZevInput::Cancel() {
    if (isBusy())
        _closePicButton->click();
    else
        DocLibraryInput::Cancel();
}

void DocZevInput::Scroll(float step) {
    if (!isBusy() && _docZevDetailScoller) _docZevDetailScoller->change(_docZevDetailScoller->value + step);
}

void DocZevInput::onEnabled() {
    const auto on = [this](bool (*isAsked)(), void (DocZevInput::*step)()) {
        _disposables.push_back(
            Stream(everyFrame()).filter(isAsked).throttle(0.1).listen(this, [this, step] { (this->*step)(); }));
    };
    on([] { return VekInputBridge::GetButton("ZEVVertical"); }, &DocZevInput::ScrollUp);
    on([] { return VekInputBridge::GetNegativeButton("ZEVVertical"); }, &DocZevInput::ScrollDown);
}

void DocZevInput::onDisabled() {
    for (const Listening& listening : _disposables) listening.stop();
    _disposables.clear();
}
