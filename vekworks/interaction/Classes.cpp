#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/interaction/Vek_Trigger.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerInteraction(Engine::Classes& classes) {
    classes.add<ArrowPrompt>();
    classes.add<DetectHotspots>();
    classes.add<Highlight>();
    classes.add<Hotspot>();
    classes.add<PlayerInteraction>();
    classes.add<Vek_Trigger>();
}

}
