#pragma once
#include "game/notices/ErrorDialogManager.h"
#include "game/notices/LicenseManager.h"
#include "game/notices/NoticeInput.h"

namespace Qarn::ErrorDialogs {

/// Its dialog is seen whatever fades, and closes with its object.
class ErrorDialogInput : public NoticeInput {
public:
    COMPONENT(ErrorDialogInput)
    ErrorDialogInput() { menuTitle = "Error"; }
    FIELD(Engine::Ref<ErrorDialogManager>, errorDialogManager);

    void SelectDefault() override;  // the text only where it has to be scrolled
    void OnCloseButtonClick() override;

protected:
    void OnOpen() override;
    void OnClose() override;
};

}

namespace Qarn::Licenses {

/// Its screen is closed by a list, which gets the menu's title.
class LicenseInput : public NoticeInput {
public:
    COMPONENT(LicenseInput)
    LicenseInput() { menuTitle = "License"; }
    FIELD(Engine::Ref<LicenseManager>, licenseManager);

    void OnCloseButtonClick() override;
};

}
