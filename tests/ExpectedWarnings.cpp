// Unexpected warnings make a test fail. This lists those that tests provoke on purpose. When a test fails, its
// whole log is shown.
#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <string>
#include <vector>

#include "engine/core/Log.h"

namespace {

using Engine::Log::Level;

constexpr struct {
    const char *tests, *words;  // the beginning of the test's full name; "" for all tests
} expected[] = {
    {"", "Font made at run time"},  // has only a few letters
    {"AnyActions.", ""},            // random actions
    {"Skipping.EndsAsPlayingDoes", ""},
    {"SceneTest.ObjectsThatSwitch", ""},

    {"AnimatorTest.ParametersChooseTheState", "has no such parameter"},
    {"AnimatorTest.NamesTransitions", "astray: a transition names"},
    {"AssetsTest.LoadBeside", "torn"},
    {"AssetsTest.LoadBeside", "sky"},
    {"AssetsTest.ContentCannot", "cannot be destroyed"},
    {"AudioSourceTest.BrokenFile", "broken.ogg"},
    {"ControlsPage.", "there is no class"},  // it belongs to the game
    {"Curve.", "ramp.json"},
    {"FilesTest.AFailure", "could not be written"},
    {"FilesTest.NamesThatLead", "is no name for a file"},
    {"FilesTest.Folders", "Permission denied"},
    {"FilesTest.Preferences", "cannot be read and start anew"},
    {"InputMapsTest.", "nosuchkey"},
    {"LanguagePage.", "there is no class"},
    {"MaterialTest.", "shaders/broken"},
    {"TextureTest.ABroken", "is a broken PNG picture"},
    {"ReaderTest.TellsOfASecondClass", "Two classes are named Neon"},
    {"ReaderTest.", "street.json"},
    {"ReaderTest.", "house.json"},
    {"ReaderTest.", "Moon.json"},
    {"RoutineTest.Interleave", "is switched off"},
    {"RoutineTest.Outcomes", "the lamp is broken"},
    {"SceneTest.ALayerBeyond", "more than 32 layers"},
    {"SceneTest.Copies", "Left/Blub"},
    {"SceneTest.TemplatesThat", "would contain itself"},
    {"SceneTest.TemplatesThatAreOnlyNamed", "torn.json"},
    {"SceneTest.TemplatesThatAreOnlyNamed", "lamp.json"},
    {"SceneTest.Calls", "There is no operation"},
    {"SceneTest.WhatIsWrong", ""},
    {"SceneTest.WhatIsNamedTwice", "Door/Handle"},
    {"SceneTest.ObjectsNested", "deep"},
    {"SceneTest.ScenesOpen", "is the only one and stays open"},
    {"SceneTest.ScenesOpen", "There is no scene"},
    {"TextLayoutTest.FaultsInAText", "Text \""},
    {"TextLayoutTest.ABrokenFont", "Font "},
    {"TimelineTest.PlaysWhat", "there is no class \"Nope\""},
    {"TimelineTest.PlaysWhat", "has no audio source"},
    {"TweenTest.ThrowingCalls", "no "},
    {"VideoTest.FileThatIsNoVideo", "broken"},

    {"Authors.WhatNoTap", "Sign/Hotspot"},
    {"Authors.ACopy", "Other/Hnad"},
    {"Authors.AFileWithASlip", ""},
    {"Authors.AListIsNot", "There is no item 905"},
    {"Continue.", "Ruin.json"},
    {"Events.Listeners", "a listener failed"},
    {"FaceTest.", "has no blend shape"},
    {"FigureTracks.AFigureThatItCannotShow", "has no such parameter"},
    {"Inputs.Parameters", "There is no"},
    {"InventoryActions.Documents", "There is no document"},
    {"Items.", "inventory.json"},
    {"Languages.ATextWithAnothersNumber", "speech.json: "},
    {"Lists.Endings", "There is no action"},
    {"Lists.AMisspelt", "A/Cutscene.actions"},
    {"ObjectActions.ATemplate", "\"nowhere\""},
    {"Options.AreKept", "could not be written"},
    {"PlaybackActions.AListWaits", "broken"},
    {"Players.StayTogether", "There is no scene"},
    {"RunningLists.ItsConversation", "there is no Conversation"},
    {"SavesCloud.", "cannot be read and start anew"},
    {"SavesCloud.AnAutosaveWhoseScene", "Cellar.json"},
    {"Saving.", "Ruin.json"},
    {"SceneChanger.", "There is no scene"},
    {"SceneChanger.", "Broken.json"},
    {"SceneInfo.", "There is no scene"},
    {"Speech.Pauses", "there is no tag"},
    {"StateHandler.EveryPass", "cracked"},
    {"StockActions.Variables", "There is no variable"},

    {"ActionLoadMusic.", "\"gone\""},
    {"ChapterPanel.WaitsNoLonger", "chapter_1_1"},
    {"ConversationSentences.OfAWrongForm", "Porter"},
    {"Debug.ItsSwitch", "torn"},
    {"ErrorDialog.DoesNothingFurther", "can't show E1000"},
    {"ImageAssetManagerTest.", "\"sun\""},
    {"LoadImageDelay.", "\"missing\""},
    {"Online.", "Download Failed"},
    {"SoundCuesTest.Music", "There is no"},
    {"SpeechTextRelay.", "there is no tag"},
    {"TextBarabara.", "there is no CanvasScaler"},
};

std::vector<std::pair<Level, std::string>> lines;

void show(const std::pair<Level, std::string>& line) {
    std::fprintf(stderr, "%s%s\n", Engine::Log::markOf(line.first), line.second.c_str());
}

class Silence : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        lines.clear();
        Engine::Log::setEnabled(false);
        listener = Engine::Log::listen([](Level level, std::string_view text) { lines.emplace_back(level, text); });
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        Engine::Log::stopListening(listener);
        const std::string name = std::string(test.test_suite_name()) + "." + test.name();
        const auto isExpected = [&](const auto& line) {
            return line.first == Level::Info || std::ranges::any_of(expected, [&](const auto& one) {
                       return name.starts_with(one.tests) && line.second.find(one.words) != std::string::npos;
                   });
        };
        if (!test.result()->Failed()) {
            std::erase_if(lines, isExpected);
            if (!lines.empty()) ADD_FAILURE() << "It logs what it is not expected to.";
        }
        if (!lines.empty()) std::fprintf(stderr, "%s logged:\n", name.c_str());
        std::ranges::for_each(lines, show);
        lines.clear();
    }
    int listener = 0;
};

const bool isSilent = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new Silence);
    std::signal(SIGABRT, [](int) { std::ranges::for_each(lines, show); });
    return true;
}();

}
