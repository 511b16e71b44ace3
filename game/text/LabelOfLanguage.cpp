#include "game/text/LabelOfLanguage.h"

#include "engine/ui/Label.h"
#include "game/common/Show.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/options/Options.h"

bool IsReadFromRight() {
    return Vek::Options::GetLanguage() == int(LocalizeLanguage::Arabic);
}

Engine::Label* LabelOfLanguage(Engine::Label* label, Engine::Label* labelAR) {
    Engine::Label* used = OfLanguage(label, labelAR);
    Show(label, used == label);
    Show(labelAR, used == labelAR);
    return used;
}
