#pragma once
#include "engine/ui/Label.h"

namespace Qarn::Licenses {

/// Shows the licences of the libraries that the game uses: one speech line.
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
