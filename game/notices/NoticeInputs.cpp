#include "game/notices/NoticeInputs.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"

namespace Qarn {

namespace {

void setAntiFade(bool isOn) {
    if (Vek::MainCamera* camera = Vek::KickStarter::mainCamera()) camera->antiFadeByError = isOn;
}

}

void ErrorDialogs::ErrorDialogInput::OnOpen() {
    setAntiFade(true);
}
void ErrorDialogs::ErrorDialogInput::OnClose() {
    setAntiFade(false);
}

void ErrorDialogs::ErrorDialogInput::SelectDefault() {
    NoticeInput::SelectDefault();
    if (closeButton && !(scrollbar && scrollbar->size < 1)) closeButton->select();
}

void ErrorDialogs::ErrorDialogInput::OnCloseButtonClick() {
    object().setActive(false);
}

void Licenses::LicenseInput::OnCloseButtonClick() {
    if (!closeButtonOnClickAction) return;
    if (Vek::ActionParameter* title = closeButtonOnClickAction->GetParameter(0)) title->SetValue(menuTitle);
    closeButtonOnClickAction->Interact();
}

}
