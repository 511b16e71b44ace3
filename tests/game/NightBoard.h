/*
 * Starts the sample case's full content headless, opens the board scene and hands tests the views
 * in it. The constructor does the whole set-up, and extra posts are cloned from an existing item
 * before the scene opens. The static helpers look things up anew on each call, so they need a
 * board that is still alive.
 */
#pragma once
#include "OwnFolder.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/Classes.h"
#include "game/boot/Bootup.h"
#include "game/data/ItemProperty.h"
#include "game/sns/SNSTabScroller.h"
#include "game/sns/SNSUIController.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/Classes.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/LocalVariables.h"

/// The sample case's Night Board in English, after Mara's first lines.
struct NightBoard {
    // Declared before the loop because members are built in this order and the loop's settings
    // read data.path.
    const OwnFolder data;
    Engine::Loop loop{
        {.content = SOURCE_DIR "/content", .data = data.path, .width = 64, .height = 36, .headless = true}};

    /// Can add posts to timeline 50.
    explicit NightBoard(int posts = 0) {
        Vek::registerClasses();
        registerGame();
        Qarn::Bootup::Bootup::PassBy();
        if (posts > 0) write(posts);
        Engine::Scenes::open("1_3_NightBoard_SNS");
        loop.frames(2);
        Vek::Options::SetLanguage(int(LocalizeLanguage::English));
        Vek::LocalVariables::GetVariable(0)->setBooleanValue(true);
        seconds(3);
    }

    // Counts 60 frames to a second and cuts off the rest: 0.5 gives 30 frames, 0.01 gives none.
    void seconds(float time) { loop.frames(int(time * 60)); }
    template <class T>
    static T& the(const char* path) {
        return *Engine::Scenes::findObject(path)->get<T>();
    }
    static SNSUIController& screen() { return the<SNSUIController>("Board"); }
    static SNSTabScroller& pages() { return *screen().TabScroller(); }
    static SNSTimelineView& page() { return *pages().GetTimelineView(); }
    // The cast is unchecked, so the row must hold a post group.
    static SNSPostGroupView& post(int row) {
        return static_cast<SNSPostGroupView&>(*page().TimelineScroller()->scrollRect->cell(row));
    }
    static void take(int item) { Vek::KickStarter::runtimeInventory().Add(item); }
    static bool has(int item) { return Vek::KickStarter::runtimeInventory().GetCount(item) > 0; }
    static std::vector<int> ids() {
        std::vector<int> all;
        for (const auto& timeline : pages().timelineModels) all.push_back(timeline->snsID);
        return all;
    }

private:
    void write(int count) {
        manager = Engine::Assets::load<Vek::InventoryManager>("managers/inventory");
        // Copied by value, so growing the items below can't pull the original away.
        const Vek::InvItem original = *manager->GetItem(103);
        for (int i = 0; i < count; ++i) {
            Vek::InvItem copy = original;
            copy.id = 10000 + i;
            copy.label = "Post " + std::to_string(i);
            copy.GetProperty(ItemProperty::Timeline)->val = 50;
            copy.GetProperty(ItemProperty::Episode)->val = i;
            // Posts 2, 5, 8 and so on get 1 here and count as replies; the others get 0.
            copy.GetProperty(ItemProperty::Reply)->val = i % 3 == 2;
            manager->items.push_back(copy);
        }
    }
    Engine::Ref<Vek::InventoryManager> manager;
};
