#include "vekworks/menu/MenuSystem.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void MenuSystem::OnMenuEnable(Menu* menu) {
    if (!menu || menu->title != "Pause") return;
    if (MenuElement* button = menu->GetElementWithName("SaveButton"))
        button->setIsVisible(!KickStarter::playerMenus().IsSavingLocked(nullptr, false));
    menu->Recalculate();
}

}
