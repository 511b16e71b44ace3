#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/options/OptionsInput.h"
#include "game/options/OptionsManager.h"
#include "game/options/OptionsTab.h"
#include "game/options/ResqueInput.h"
#include "game/options/ResqueManager.h"

void registerOptions(Engine::Classes& classes) {
    classes.add<OptionsManager>();
    classes.add<OptionsTab>();
    classes.add<CursorInformation>();
    classes.add<ResqueManager>();

    classes.add<OptionsInput>()
        .operation("OnTabChange", &OptionsInput::OnTabChange)
        .operation("OnWaitUp", &OptionsInput::OnWaitUp);
    classes.add<ResqueInput>();
}
