#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// The game's texts in the languages they were translated to.
class RuntimeLanguages : public Engine::Component {
public:
    COMPONENT(RuntimeLanguages)

    void OnInitPersistentEngine() {}
    std::string GetTranslation(const std::string& originalText, int /*lineID*/, int /*language*/,
                               Vek_TextType /*textType*/) {
        return originalText;
    }
};

}
