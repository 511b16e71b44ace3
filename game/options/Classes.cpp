#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/options/OptionsManager.h"
#include "game/options/OptionsTab.h"
#include "game/options/ResqueManager.h"

void registerOptions(Engine::Classes& classes) {
    classes.add<OptionsManager>();
    classes.add<OptionsElement>();
    classes.add<OptionsTab>();
    classes.add<SelectCursor>();
    classes.add<CursorInformation>();
    classes.add<ResqueManager>();
}
