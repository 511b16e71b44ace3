#pragma once
#include "game/notices/ErrorDialogManager.h"
#include "game/notices/LicenseManager.h"
#include "game/notices/NoticeInput.h"

namespace Qarn::ErrorDialogs {

/// For the error dialog, which stays visible during fades. Closing only switches its object off; ErrorDialogManager
/// waits for that and does the rest.
class ErrorDialogInput : public NoticeInput {
public:
    COMPONENT(ErrorDialogInput)
    ErrorDialogInput() { menuTitle = "Error"; }
    FIELD(Engine::Ref<ErrorDialogManager>, errorDialogManager);

    void SelectDefault() override;  // selects the text only if it needs scrolling
    void OnCloseButtonClick() override;

protected:
    void OnOpen() override;
    void OnClose() override;
};

}

namespace Qarn::Licenses {

/// For the licence screen. A list, which gets the menu's title, closes it.
class LicenseInput : public NoticeInput {
public:
    COMPONENT(LicenseInput)
    LicenseInput() { menuTitle = "License"; }
    FIELD(Engine::Ref<LicenseManager>, licenseManager);

    void OnCloseButtonClick() override;
};

}
