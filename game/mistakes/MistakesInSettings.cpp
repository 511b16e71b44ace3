#include "game/mistakes/MistakesInSettings.h"

#include "engine/core/ClassOf.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/reading/SceneNames.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Engine;

namespace {

void readScenes() {
    const std::string place = Assets::folder() + "/game.json";
    if (Scenes::count() == 0) Mistake::Tell(place, "no game can begin, for its \"scenes\" are missing");
    for (int i = 0; i < Scenes::count(); ++i)
        if (!HasScene(Scenes::nameOf(i)))
            Mistake::Tell(place,
                          "there is no scene \"" + Scenes::nameOf(i) + "\"" + MisplacedFileOf(Scenes::nameOf(i)));
}

/// What a setting puts on a missing layer stays where it is.
void readLayers(const Vek::SettingsManager& settings) {
    for (const Field& field : fieldsOf<Vek::SettingsManager>()) {
        if (!std::string_view(field.name).ends_with("Layer") || field.type()->kind != FieldType::Kind::Text)
            continue;
        const auto& layer = *static_cast<const std::string*>(field.in(&settings));
        if (!layer.empty() && Layers::number(layer) < 0)
            Mistake::Tell(Assets::folder() + "/game.json",
                          "its \"layers\" lack \"" + layer + "\", which is the " + field.name + " of the settings");
    }
}

/// Those who are played belong to no scene.
void readPlayers(const Vek::SettingsManager& settings, MistakesInNames& names, const TextBoxes& boxes) {
    std::vector<const Engine::Template*> originals{settings.player.get()};
    for (const Vek::PlayerPrefab& player : settings.players) originals.push_back(player.playerOb.get());
    for (const Engine::Template* original : originals) {
        const auto* player = original ? original->object().get<Vek::Player>() : nullptr;
        if (!player) continue;
        const std::string file = Assets::fileOf(original->address());
        names.Read(*player, file);
        boxes.speaker.Measure(player->speechLabel, player->lineID, file, "its name");
    }
}

}

void TellMistakesOfSettings(MistakesInNames& names, const TextBoxes& boxes) {
    const Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    readScenes();
    names.Read(&settings, fieldsOf<Vek::SettingsManager>(), Vek::VekDebug::PlaceOf(&settings));
    readPlayers(settings, names, boxes);
    readLayers(settings);
}
