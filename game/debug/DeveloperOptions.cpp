/*
 * Builds one table of developer entries on first use. Each entry joins its names with plain
 * function pointers, either a single action or a getter and a setter, so the table holds no game
 * values and a getter reads the current one whenever it is asked. The templates and constants
 * above the constructor make the getter and setter pairs, and setLanguage adds the extra steps
 * that one of them needs.
 */
#include "game/debug/DeveloperOptions.h"

#include "engine/core/ClassOf.h"
#include "engine/platform/Screen.h"
#include "game/data/Variables.h"
#include "game/debug/Cheats.h"
#include "game/input/GameReset.h"
#include "game/loading/MemoryUtil.h"
#include "game/settings/SettingManager.h"
#include "game/speech/Subtitles.h"
#include "game/text/FontSizeScaler.h"
#include "game/title/CatchUp.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/ScreenShotWorkUtil.h"

using Qarn::MemoryUtil;
using Qarn::ScreenShotWorks::ScreenShotWorkUtil;
using Qarn::UI::FontSizeScaler;
using Vek::KickStarter;

namespace {

// The pointer is a template argument, so the lambdas capture nothing and can convert to the
// function pointers of Switch.
template <bool* flag>
constexpr DeveloperOptions::Switch switchOf{[] { return *flag; }, [](bool on) { *flag = on; }};

// Shows a float as a whole number of hundredths: 1.25 reads as 125, and writing 130 stores 1.3.
// The conversion to int cuts off the rest, so 1.259 also reads as 125.
template <float* value>
constexpr DeveloperOptions::Number hundredthsOf{[] { return int(*value * 100); },
                                                [](int hundredths) { *value = float(hundredths) / 100; }};

// Asks KickStarter for the state handler at each call instead of keeping a reference, so the entry
// doesn't depend on one handler's lifetime.
template <bool (Vek::StateHandler::*get)() const, void (Vek::StateHandler::*set)(bool)>
constexpr DeveloperOptions::Switch systemOf{[] { return (KickStarter::stateHandler().*get)(); },
                                            [](bool on) { (KickStarter::stateHandler().*set)(on); }};

constexpr DeveloperOptions::Switch statusBox{
    [] {
        // EditorAndBuild alone reads as on; any other setting reads as off.
        const Vek::SettingsManager& settings = KickStarter::settingsManager();
        return settings.showActiveActionLists == Vek::DebugWindowDisplays::EditorAndBuild;
    },
    [](bool on) {
        // Switching off writes Never, so a different setting from before isn't brought back by
        // switching on and off.
        KickStarter::settingsManager().showActiveActionLists =
            on ? Vek::DebugWindowDisplays::EditorAndBuild : Vek::DebugWindowDisplays::Never;
    }};

// While there is no SettingManager, this reads as off and a change is dropped.
constexpr DeveloperOptions::Switch debugMode{[] {
                                                 const SettingManager* settings = SettingManager::s_Instance();
                                                 return settings && settings->IsDebugMode;
                                             },
                                             [](bool on) {
                                                 if (SettingManager* settings = SettingManager::s_Instance())
                                                     settings->IsDebugMode = on;
                                             }};

/// Mara's notebook lays out its pages only once, so it must be recreated.
void setLanguage(int language) {
    Vek::Menu* notebook = Vek::PlayerMenus::GetMenuWithName("Doc");
    // Without a canvas there are no laid out pages to throw away, so changing the language is
    // enough.
    if (!notebook || !notebook->runtimeCanvas) return Vek::Options::SetLanguage(language);
    // Must be read before TurnOff, or the notebook could not be opened again below.
    const bool wasOpen = notebook->IsEnabled();
    notebook->TurnOff(false);
    // The canvas has to be gone before TurnOn, or the notebook would keep the pages laid out in
    // the former language.
    Engine::destroyNow(&notebook->runtimeCanvas->object());
    // Set between destroying and reopening, so that the new pages are laid out in the new
    // language.
    Vek::Options::SetLanguage(language);
    if (wasOpen) notebook->TurnOn(true);
}

}

// The static is built at the first call and stays unchanged until the program ends, so references
// to its entries remain valid.
const DeveloperOptions& DeveloperOptions::Current() {
    static const DeveloperOptions current;
    return current;
}

// Member names must be unique, since get returns the first match. The texts are literals because
// the entries store views of them, and DeveloperPanel passes their data() on as zero-terminated
// strings.
DeveloperOptions::DeveloperOptions() {
    using States = Vek::StateHandler;
    // The panel shows categories in the order in which they first appear in the table, and puts
    // the heading "Default" over the empty one.
    constexpr auto general = "General", time = "Time", pictures = "スクショ作業", fonts = "FontSizeScaler",
                   own = "";
    // As a constant it can be used in a lambda without being captured; a capture would stop the
    // lambda from converting to Button.
    constexpr int lastClue = 567;  // an item that GetITems44 leaves for the developer to find
    // The form of the last value picks the kind of entry: a lambda or function becomes a Button,
    // while Switch and Number are named or come from the constants above. Kasetu1 passes 0 and
    // Kasetu2 passes 1, as SolveHypothesis gets an index that is one below the number in the
    // label.
    entries = {
        {"GeneralSoftResetToLogo", general, "ソフトリセット:0_Logo", [] { GameReset::ResetGame("0_Logo"); }},
        {"GeneralSoftResetToBott", general, "ダメなソフトリセット: Bootup", [] { GameReset::ResetGame("Bootup"); }},
        {"GeneralCleanMemoryImmediate", general, "CleanMemoryImmediate",
         [] { MemoryUtil::CleanMemoryImmediate("DeveloperOptions"); }},
        {"GeneralCleanMemoryEnabled", general, "GeneralCleanMemoryEnabled",
         switchOf<&MemoryUtil::cleanMemoryEnabled>},
        {"GeneralSubtitlesAutoButtonAutoDisplay", general, "字幕表示時にAUTOボタン表示",
         switchOf<&Subtitles::autoButtonAutoDisplay>},
        {"GeneralVekInteractionSystem", general, "Vek.InteractionSystem",
         systemOf<&States::GetInteractionSystem, &States::SetInteractionSystem>},
        {"GeneralVekMovementSystem", general, "Vek.MovementSystem",
         systemOf<&States::GetMovementSystem, &States::SetMovementSystem>},
        {"GeneralLogInfo", general, "LogInfo", [] {}},  // on purpose without effect
        {"GeneralVekStatusBox", general, "VekStatusBox", statusBox},
        {"GeneralTargetFrameRate", time, "targetFrameRate",
         Number{Engine::Screen::frameRate, Engine::Screen::setFrameRate}},
        {"GeneralVSyncCount", time, "vSyncCount",
         Number{Engine::Screen::verticalSync, Engine::Screen::setVerticalSync}},
        {"ScreenShotWork_CurrentLanguage", pictures, "言語", Number{Vek::Options::GetLanguage, setLanguage}},
        {"ScreenShotWork_UseLanguageChangePatch", pictures, "言語が差し替わらない問題の緩和",
         switchOf<&ScreenShotWorkUtil::useLanguageChangePatch>},
        {"ScreenShotWork_UseTextSkipTapArea", pictures, "テキスト送りのタップ判定を画面下1/4に制限",
         switchOf<&ScreenShotWorkUtil::useTextSkipTapArea>},
        {"ScreenShotWork_DebugSpeechLanguage", pictures, "Speech をループ",
         switchOf<&Vek::ActionSpeech::useDebugLoop_>},
        {"FontScale", fonts, "FontScale/100", hundredthsOf<&FontSizeScaler::globalFontScale>},
        {"FontUnit", fonts, "丸める単位/100", hundredthsOf<&FontSizeScaler::fontUnit>},
        {"IsDebugMode", own, "IsDebugMode", debugMode},
        {"Kasetu1", own, "1つめの仮説まで", [] { Cheats::SolveHypothesis(0); }},
        {"Kasetu2", own, "2つめの仮説まで", [] { Cheats::SolveHypothesis(1); }},
        {"ProcKaiseki", own, "シーン解析", Cheats::AnalyseScene},
        {"GetITems", own, "GetItems", [] { Cheats::GiveCurrentQuest(); }},
        {"GetITems44", own, "GetItems4_4", [] { Cheats::GiveCurrentQuest(lastClue); }},
        {"Debug1", own, "Item 4tu ", [] { Cheats::GiveFirstQuest(4); }},
        {"Debug2", own, "Item 5tu get", [] { Cheats::GiveFirstQuest(5); }},
        {"Debug3", own, "ZenItem Get And Smartphone",
         [] {
             // The same items as Debug2, followed by the phone.
             Cheats::GiveFirstQuest(5);
             Cheats::LetPhoneRing();
         }},
        {"SNSFlagOn", own, "SNS Flag On", [] { SetFlag(Variable::ConversationSNSButton, true); }},
        {"Debug2_5", own, "2syou Item all get", [] { CatchUp::GiveQuest(2); }},
        {"Debug3_5", own, "3syou Item all get", [] { CatchUp::GiveQuest(3); }},
        {"Debug3_kouhan", own, "3syou kouhan Item all get",
         [] {
             // Debug3_kouhandesu gives the same quest without the phone.
             CatchUp::GiveQuest(4);
             Cheats::LetPhoneRing();
         }},
        {"Debug3_kouhandesu", own, "3syou kouhan Item all get!!", [] { CatchUp::GiveQuest(4); }}};
}
