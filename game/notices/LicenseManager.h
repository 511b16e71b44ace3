#pragma once
#include "engine/text/Label.h"

namespace Qarn::Licenses {

/// The notices of what the game is built with: one line of the speech manager.
class LicenseManager : public Engine::Component {
public:
    COMPONENT(LicenseManager)
    FIELD(Engine::Ref<Engine::Label>, bodyText);
    FIELD(int, bodyTextLineId);

    void RefreshText();
    static std::string GetTranslation(int lineId);

    void onEnabled() override { RefreshText(); }
};

}
