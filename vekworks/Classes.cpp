#include "vekworks/Classes.h"

#include "engine/scene/SceneReader.h"

namespace Vek {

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
    Engine::SceneReader::linesOfTexts = {
        {"speechLabel", "lineID"}, {"hotspotName", "lineID"}, {"targetText", "speechManagerID"}};
}

}
