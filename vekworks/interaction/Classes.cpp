/*
 * Adds the interaction components to the engine's class table, some with operations that tie a
 * text name to a method.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/InteractiveBoundary.h"
#include "vekworks/interaction/ParameterSetters.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/interaction/Vek_Trigger.h"

namespace Vek {

void registerInteraction(Engine::Classes& classes) {
    // The text is separate from the C++ name, so renaming a method doesn't change it. Keep the
    // text when you rename, or whatever refers to the operation by it no longer finds it.
    classes.add<ArrowPrompt>()
        .operation("TurnOn", &ArrowPrompt::TurnOn)
        .operation("TurnOff", &ArrowPrompt::TurnOff);
    classes.add<DetectHotspots>();
    classes.add<Highlight>()
        .operation("HighlightOn", &Highlight::HighlightOn)
        .operation("HighlightOff", &Highlight::HighlightOff)
        .operation("Flash", &Highlight::Flash)
        .operation("Pulse", &Highlight::Pulse);
    // Each cast picks one overload by its parameters, because the address of an overloaded method
    // is ambiguous by itself. A changed signature must be changed here too.
    classes.add<Hotspot>()
        .operation("TurnOn", static_cast<void (Hotspot::*)()>(&Hotspot::TurnOn))
        .operation("TurnOff", static_cast<void (Hotspot::*)()>(&Hotspot::TurnOff))
        .operation("RunUseInteraction",
                   static_cast<void (Hotspot::*)(const std::string&)>(&Hotspot::RunUseInteraction))
        .operation("SetIconVisibility", static_cast<void (Hotspot::*)(bool)>(&Hotspot::SetIconVisibility))
        .operation("RunExamineInteraction", &Hotspot::RunExamineInteraction);
    classes.add<InteractiveBoundary>();
    classes.add<PlayerInteraction>();
    classes.add<SetInteractionParameters>();
    classes.add<SetTriggerParameters>();
    classes.add<Vek_Trigger>()
        .operation("TurnOn", &Vek_Trigger::TurnOn)
        .operation("TurnOff", &Vek_Trigger::TurnOff);
}

}
