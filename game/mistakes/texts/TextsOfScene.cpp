#include "game/mistakes/texts/TextsOfScene.h"

#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "game/hud/ActionSceneTitle.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Talks.h"
#include "game/mistakes/texts/OwnTexts.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "game/speech/SpeechWindowActions.h"
#include "game/text/TranslatableText.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/character/Speaker.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace {

/// The lists of saves show both in one line.
void measureSave(const Vek::InvVar& place, const Vek::Objective& objective, const std::string& where,
                 const TextBoxes& boxes) {
    if (objective.title == place.textVal) return;
    for (const Wording& first : Wording::Of(place.textVal, place.textValLineID, boxes.isWholeCase))
        for (const Wording& second : Wording::Of(objective.title, objective.titleLineID, boxes.isWholeCase))
            if (first.language.name == second.language.name)
                boxes.save.Measure(
                    first.text + " \u00B7 " + second.text, first.language, where,
                    "its \"Place\", with the title of objective " + Engine::textOfNumber(objective.ID) + ",");
}

/// The lists of saves show where a game was saved, and during which objective: one that begins there, or the only one.
void readPlace(const Vek::InvVar& place, const OpenScene& scene, const std::string& where, const TextBoxes& boxes,
               OwnTexts& texts) {
    texts.Read(place.textVal, place.textValLineID, where);
    const std::vector<Vek::Objective>& objectives = Vek::KickStarter::inventoryManager().objectives;
    std::set<int> begun;
    for (const auto* begin : ActionsOf<Vek::ActionObjectiveSet>(scene.lists)) begun.insert(begin->objectiveID);
    for (const Vek::Objective& objective : objectives)
        if (objectives.size() == 1 || begun.contains(objective.ID)) measureSave(place, objective, where, boxes);
}

}

void ReadTexts(const OpenScene& scene, const TextBoxes& boxes, OwnTexts& texts) {
    const auto read = [&](const auto& one) {
        texts.Read(one.GetTranslatableString(0), one.GetTranslationID(0), placeOf(one.object()));
    };
    for (const auto* speaker : scene.All<Vek::Speaker>()) {
        read(*speaker);
        boxes.speaker.Measure(speaker->speechLabel, speaker->lineID, placeOf(speaker->object()), "its name");
    }
    for (const auto* hotspot : scene.All<Vek::Hotspot>()) read(*hotspot);
    for (const auto* label : scene.All<Translations::TranslatableText>()) {
        read(*label);
        if (OwnTexts::IsOwn(label->speechManagerID))
            TextBox(label->get<Engine::Label>(), scene.isWholeCase)
                .Measure(label->targetText, label->speechManagerID, placeOf(label->object()), "this");
    }
    for (const auto* settings : scene.All<Vek::SceneSettings>())
        for (const Vek::InvVar& value : settings->attributes)
            if (value.label == "Place") readPlace(value, scene, placeOf(settings->object()), boxes, texts);
}

namespace {

void readLines(const Vek::SpeakingAction& action, const std::string& place, const TextBoxes& boxes,
               OwnTexts& texts) {
    const TextBox& box = dynamic_cast<const Vek::ActionSpeechZEV*>(&action) ? boxes.talk : boxes.line;
    const int lines = Vek::KickStarter::speechManager().separateLines ? int(action.GetSpeechArray().size()) : 1;
    for (int i = 0; i < lines; ++i) {
        const std::string line = action.GetTranslatableString(i);
        box.Measure(line, action.GetTranslationID(i), place, "this");
        texts.Read(line, action.GetTranslationID(i), place);
    }
}

}

void ReadTexts(const Vek::Action& action, const std::string& place, const TextBoxes& boxes, OwnTexts& texts) {
    if (const auto* speaking = dynamic_cast<const Vek::SpeakingAction*>(&action))
        readLines(*speaking, place, boxes, texts);
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action); set && IsTextOfForm(set->variableID))
        texts.Read(set->stringValue, set->lineID, place);
    if (const auto* title = dynamic_cast<const Vek::ActionSceneTitle*>(&action)) {
        texts.Read(title->sceneTitle, title->lineID, place);
        boxes.title.Measure(title->sceneTitle, title->lineID, place, "this");
    }
}
