#pragma once
#include "engine/scene/Component.h"
#include "game/text/ZevCommonFunc.h"

class PlayerFunction : public Engine::Component {
public:
    COMPONENT(PlayerFunction)
    /// Whether an entry on the research board or among the people needs this item.
    static bool IsCheckSceneSiryo(const std::string& itemLabel) {
        return ZevCommonFunc::IsCheckBadgeItem(itemLabel);
    }
};
