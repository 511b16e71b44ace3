/*
 * Checks that ActionSenseOff leaves the glasses in a consistent state however its list ends: by
 * running through, by being skipped with a cutscene or by being killed. The state is spread over
 * the IntractIconManager, the camera's layers, the hotspots, a material keyword and PlayerSense,
 * and these have to agree in the end.
 */
#include "engine/picture/Material.h"
#include "engine/picture/SpriteRenderer.h"
#include "game/HudGame.h"
#include "game/OneAction.h"
#include "game/glasses/PlayerSense.h"
#include "game/glasses/SenseActions.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/Hotspot.h"

using namespace Engine;
using Vek::KickStarter;

TEST(ActionSenseOff, TogglesTheGlassesAndKeepsHotspotsUsable) {
    HudGame game(R"({"name": "_SetGeometry", "children": [
            {"name": "Bench", "components": [{"class": "SpriteRenderer", "material": "Char"}, {"class": "BoxShape"}, {"class": "Hotspot"}]}]},
        {"name": "_VirtualGeometry", "children": [{"name": "Tag", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]})",
                 "", "",
                 {{"Char.json", R"({"class": "Material", "shader": "Grey", "keywords": ["GREYSCALE_ON"]})"}});
    const auto& icons = IntractIconManager::Instance();
    // The culling mask has one bit for each layer, so the layer's number has to be shifted before
    // it is compared.
    const int layer = 1 << Layers::number("VirtualGeometry");
    const auto canBeTouched = [&](const char* thing) { return !game.the<Vek::Hotspot>(thing).IsDeactivated(); };
    const auto state = [&] {
        return std::tuple(icons.IsSenseVirtualOn, (KickStarter::CameraMain()->cullingMask & layer) != 0,
                          canBeTouched("_SetGeometry/Bench"));
    };
    const Material& grey = *game.the<SpriteRenderer>("_SetGeometry/Bench").material;
    runAction<Vek::ActionSenseVirtual>([](auto& action) { action.isVirtual = true; });
    runAction<Vek::ActionSenseOff>();
    game.seconds(0.8f);
    // The virtual side stays visible here, but Bench is usable again and its material no longer
    // grey, so that things of both sides can be touched.
    EXPECT_EQ(state(), std::tuple(true, true, true));
    EXPECT_FALSE(grey.hasKeyword("GREYSCALE_ON"));
    EXPECT_TRUE(canBeTouched("_VirtualGeometry/Tag"));

    listWith<Vek::ActionSenseOff>().Skip();  // nothing has started yet
    game.seconds(0.8f);
    EXPECT_EQ(state(), std::tuple(true, true, true));
    runAction<Vek::ActionSenseOff>();
    // The second run leads back to the normal side. It is cut off after 0.3 seconds, and skipping
    // must bring about the same state as finishing.
    game.seconds(0.3f);
    KickStarter::actionListManager()->EndCutscene();
    game.frames(2);
    EXPECT_EQ(state(), std::tuple(false, false, true));
    EXPECT_FALSE(canBeTouched("_VirtualGeometry/Tag"));
}

TEST(ActionSenseOff, IsNotLeftHalfDone) {
    HudGame game;
    const PlayerSense& sense = game.mara().object().add<PlayerSense>();
    // The three moments fall at the start, in the middle and near the end of the action, which the
    // test above gives 0.8 seconds. The rounds build on each other, so it doesn't matter which way
    // the glasses go, only that the player and the manager agree.
    for (const float stoppedAfter : {0.05f, 0.3f, 0.65f}) {
        Vek::Cutscene& list = runAction<Vek::ActionSenseOff>();
        game.seconds(stoppedAfter);
        list.Kill();
        game.seconds(1);
        EXPECT_EQ(sense.nowSense, IntractIconManager::AreGlassesOn()) << stoppedAfter;
    }
}
