#include "vekworks/menu/PlayerMenus.h"

#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

void PlayerMenus::RecalculateAll() {
    if (MainCamera* camera = KickStarter::mainCamera()) camera->RecalculateRects();
    for (Menu* menu : GetMenus(true)) menu->Recalculate();
}

}
