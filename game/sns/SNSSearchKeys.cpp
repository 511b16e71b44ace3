#include "game/sns/SNSSearchKeys.h"

#include "engine/ui/Toggle.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/input/VekInputBridge.h"
#include "game/sns/SNSSearchWindow.h"

using namespace Engine;

void SNSSearchKeys::Listen(Component& owner, SNSSearchWindow& searchWindow) {
    window = &searchWindow;
    const auto on = [&](bool (*isAsked)(), void (SNSSearchKeys::*step)()) {
        Stream(everyFrame()).filter(isAsked).throttle(0.2).listen(&owner, [this, step] { (this->*step)(); });
    };
    on([] { return VekInputBridge::GetButton("SearchVertical"); }, &SNSSearchKeys::SelectUp);
    on([] { return VekInputBridge::GetNegativeButton("SearchVertical"); }, &SNSSearchKeys::SelectDown);
    on([] { return VekInputBridge::GetButtonDown("SearchSubmit"); }, &SNSSearchKeys::OnSearchSubmit);
    if (Button* search = window->SearchButton()) search->onClick.add(&owner, [] { SetFocus(nullptr); });
    window->OnHideWindow().add(&owner, [this] { _toggleIndex = -1; });
    window->OnNegativePopupClose().add(&owner, [this] {
        if (!InputSourceSeeker::DuringPointerInput()) Focus();
    });
}

void SNSSearchKeys::Begin() {
    _toggleIndex = 0;
    if (Toggle* first = window->GetWordToggle(0)) {
        first->select();
        window->ChengeToggleImage(0);
    }
}

void SNSSearchKeys::Focus() {
    if (window->GetWordToggleCount() == 0) return;
    if (Toggle* toggle = window->GetWordToggle(_toggleIndex)) return toggle->select();
    _toggleIndex = window->GetWordToggleCount();
    if (Button* search = window->SearchButton()) search->select();
}

void SNSSearchKeys::SelectUp() {
    if (_toggleIndex <= 0) return;
    --_toggleIndex;
    Focus();
}

void SNSSearchKeys::SelectDown() {
    const Button* search = window->SearchButton();
    const int last = window->GetWordToggleCount() - (search && search->interactable ? 0 : 1);
    if (_toggleIndex >= last) return;
    ++_toggleIndex;
    Focus();
}

void SNSSearchKeys::OnSearchSubmit() {
    const SceneObject* focused = FocusedObject();
    if (!focused || window->GetWordToggleCount() == 0) return;
    if (auto* toggle = focused->get<Toggle>()) {
        PointerEvent click;
        toggle->onPointerClick(click);
    } else if (auto* button = focused->get<Button>()) {
        button->click();
    }
}
