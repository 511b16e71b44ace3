#include "game/text/LabelOfLanguage.h"

#include "engine/text/Label.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/options/Options.h"

bool IsReadFromRight() {
    return Vek::Options::GetLanguage() == int(LocalizeLanguage::Arabic);
}

Engine::Label* LabelOfLanguage(Engine::Label* label, Engine::Label* labelAR) {
    const bool isFromRight = IsReadFromRight() && labelAR;
    if (label) label->object().setActive(!isFromRight);
    if (labelAR) labelAR->object().setActive(isFromRight);
    return isFromRight ? labelAR : label;
}
