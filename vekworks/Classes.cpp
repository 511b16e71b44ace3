/*
 * Fills the one shared class table by passing it to each group's register function in turn, then
 * gives the scene reader a hook. That hook puts a line number back to its class default when the
 * changes to an object replace the text it belongs to.
 */
#include "vekworks/Classes.h"

#include <nlohmann/json.hpp>

#include "engine/scene/SceneReader.h"

namespace Vek {

namespace {

/// Where an object changes a text of its template, the number of the template's line no longer belongs to it.
void forgetLine(Engine::Component& component, const Engine::Json& changes) {
    const Engine::Class& type = component.type();
    for (const auto& [text, line] : {std::pair("speechLabel", "lineID"), std::pair("hotspotName", "lineID"),
                                     std::pair("targetText", "speechManagerID")}) {
        const Engine::Field* number = type.fields().find(line);
        // Both fields must exist in the class and the text must be among the changes. A change to
        // speechLabel alone therefore resets lineID and leaves speechManagerID as it was.
        if (!number || !type.fields().find(text) || !changes.contains(text)) continue;
        // A newly made object supplies the default, so no default value is repeated here.
        const std::unique_ptr<Engine::Object> fresh = type.make();
        number->type()->assign(number->in(type.cast(&component)), number->in(type.cast(fresh.get())));
    }
}

}

void registerClasses() {
    Engine::Classes& classes = Engine::Classes::all();
    registerCore(classes);
    registerManagers(classes);
    registerActionList(classes);
    registerActions(classes);
    registerVariables(classes);
    registerOptions(classes);
    registerDocuments(classes);
    registerInventory(classes);
    registerObjectives(classes);
    registerSave(classes);
    registerScene(classes);
    registerScenery(classes);
    registerCamera(classes);
    registerCharacter(classes);
    registerNavigation(classes);
    registerInput(classes);
    registerInteraction(classes);
    registerMenu(classes);
    registerSpeech(classes);
    registerSound(classes);
    registerMoveable(classes);
    Engine::SceneReader::onRefine = forgetLine;
}

}
