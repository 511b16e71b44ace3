#include "game/notices/LicenseManager.h"

#include "game/text/LineText.h"

namespace Qarn::Licenses {

void LicenseManager::RefreshText() {
    if (bodyText) bodyText->text = GetTranslation(bodyTextLineId);
}

std::string LicenseManager::GetTranslation(int lineId) {
    return LineText::Of(lineId);
}

}
