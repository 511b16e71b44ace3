/*
 * Checks how variables are stored, converted, translated and written to save text. Most tests
 * start from the same authored managers, change variables through the global functions, the
 * actions or the variables themselves, and compare the text that comes out. The current language,
 * the variables and the settings are shared state reached through KickStarter, so the order of the
 * steps inside a test matters. What comes back is often compared in several languages, because a
 * text may carry the ID of a translated line.
 */
#include <clocale>

#include "engine/files/Assets.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/Ids.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LinkVariableToAnimator.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"
#include "vekworks/variables/VarPreset.h"
#include "vekworks/variables/Variables.h"

using namespace Vek;

namespace {

// Everything except the ID and the type keeps its default, so pop-ups have no labels and texts no
// line.
GVar variable(VariableType type, int id) {
    GVar made;
    made.id = id;
    made.type = type;
    return made;
}

// translationText leaves out the first language, so its first entry is German, language 1. An
// empty entry means there is no translation, and language 3 falls back to language 1. The labels
// of a pop-up share one line, separated by "]"; the German ones lack the third label. Two assets
// are called night, in different folders, to make their names ambiguous.
const VekGame::Content authored = {
    {"lamps/night.json", R"({"class": "Template", "object": {"name": "Lamp"}})"},
    {"clocks/night.json", R"({"class": "AnimationController"})"},
    {"figure.json", R"({"class": "AnimationController", "parameters": [{"name": "Speed", "value": 2}]})"},
    {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
        {"label": "Door", "id": 1},
        {"label": "Count", "id": 5, "type": "Integer", "val": 3},
        {"label": "Name", "id": 7, "type": "String", "textVal": "Ann", "textValLineID": 20},
        {"label": "Colour", "id": 8, "type": "PopUp", "popUps": ["Red", "Green", "Blue"], "popUpsLineID": 21},
        {"label": "Volume", "id": 9, "type": "Float", "floatVal": 0.5, "link": "OptionsData"},
        {"label": "Script", "id": 10, "type": "Integer", "val": 1, "link": "CustomScript"},
        {"label": "Place", "id": 11, "type": "Vector3", "vector3Val": [1, 2.5, -3]},
        {"label": "List", "id": 12, "type": "AssetObject"}]})"},
    {"managers/speech.json", R"({"class": "SpeechManager",
        "languages": [{"name": "en"}, {"name": "de"}, {"name": "fr"}, {"name": "at", "fallbackLanguageIndex": 1}], "lines": [
        {"lineID": 20, "textType": "Variable", "text": "Ann", "translationText": ["Anna", "", ""]},
        {"lineID": 21, "textType": "Variable", "text": "Red]Green]Blue", "translationText": ["Rot]Gruen", "", ""]},
        {"lineID": 22, "textType": "Variable", "text": "Bob", "translationText": ["Bernd", "Robert"]},
        {"lineID": 23, "textType": "Variable", "text": "[var:7] has [var:5]. [wait]", "translationText": ["[var:5] hat [var:7]. [wait]", ""]},
        {"lineID": 24, "textType": "Variable", "text": "[param:0] is gone.", "translationText": ["[param:0] ist weg."]},
        {"lineID": 25, "text": "At [var:5].", "translationText": ["Um [var:5]."]}]})"}};

struct VariablesGame : VekGame {
    VariablesGame() : VekGame(authored) {
        open("Room");
        frames();
    }
};

}

TEST(Variables, AllTypesSurviveConversionToText) {
    VariablesGame game;
    std::setlocale(LC_ALL, "de_DE.UTF-8");  // must have no effect; does nothing on machines without this locale
    Engine::SceneObject& lamp = Engine::SceneObject::make("Lamp");
    lamp.add<ConstantID>().constantID = 77;

    std::vector<GVar> vars;
    // The numbers 0 to 7 become the types, so the setters below rely on the order of VariableType:
    // vars[0] is a Boolean with ID 10, vars[7] an AssetObject with ID 17.
    for (int i = 0; i < 8; ++i) vars.push_back(variable(VariableType(i), 10 + i));
    vars[4].popUps = {"a", "b", "c"};
    // Copied after the labels are set, because the save text contains only the index of a pop-up,
    // and before the values are, so that these can come only from the text.
    std::vector<GVar> read = vars;
    vars[0].setBooleanValue(true);
    vars[1].setIntegerValue(INT32_MIN);
    // The colon and the pipe separate the fields and entries of the save text and must be replaced
    // in it. 22 is the line that translates the text.
    vars[2].SetStringValue("a:b|c \xe6\x9c\x9d", 22);
    vars[3].setFloatValue(-0.1f);
    vars[4].setIntegerValue(2);
    // Small and large numbers are written without an exponent. The float nearest to 3e10 is
    // 30000001024, and this is what the text shows.
    vars[5].setVector3Value({1.5f, -1e-8f, 3e10f});
    vars[6].setSceneObjectValue(&lamp);
    vars[7].setAssetObjectValue(Engine::Assets::load("managers/scene"));

    const std::string text = SaveSystem::CreateVariablesData(vars, false, VariableLocation::Local);
    EXPECT_EQ(text,
              "10:1|11:-2147483648|12:a*COLON*b*PIPE*c \xe6\x9c\x9d:22|13:-0.1|14:2|"
              "15:1.5,-0.00000001,30000001024|16:77|17:scene");
    SaveSystem::UnloadVariablesData(text, read, false, VariableLocation::Local);
    // Saving what was loaded must give the same text again, which also covers fields that GetValue
    // doesn't show.
    EXPECT_EQ(SaveSystem::CreateVariablesData(read, false, VariableLocation::Local), text);
    for (int i = 0; i < 8; ++i) EXPECT_EQ(read[i].GetValue(), vars[i].GetValue());
    EXPECT_EQ(read[6].SceneObjectValue(), &lamp);
    EXPECT_EQ(read[7].AssetObjectValue(), vars[7].AssetObjectValue());
    EXPECT_EQ(read[2].GetValue(2), "Robert");
    // The locale belongs to the whole process and would otherwise reach the tests that follow.
    std::setlocale(LC_ALL, "C");
}

/// A variable linked to a script is restored by that script only.
TEST(Variables, ATextRestoresOnlyWhatIsKeptThere) {
    const VariablesGame game;
    for (const bool isOfOptions : {false, true}) {
        // A fresh copy for each pass, so that the first pass can't influence the second. Variable
        // 9 is linked to the options and 10 to a script.
        std::vector<GVar> read = GlobalVariables::GetAllVars();
        SaveSystem::UnloadVariablesData("5:25|9:0.25|10:25", read, isOfOptions, VariableLocation::Global);
        const auto valueOf = [&](int id) { return firstWith(read, id, &GVar::id)->GetValue(); };
        EXPECT_EQ(valueOf(5), isOfOptions ? "3" : "25");
        EXPECT_EQ(valueOf(9), isOfOptions ? "0.25" : "0.5");
        EXPECT_EQ(valueOf(10), "1");
    }
}

TEST(Variables, ObjectsAreSavedByIdNameOrAddress) {
    VariablesGame game;
    auto* night = Engine::Assets::load<Engine::Template>("lamps/night");
    Engine::SceneObject& lamp = Engine::SceneObject::make("Lamp");
    lamp.add<ConstantID>().constantID = 77;
    // setSceneObjectValue takes a pointer that isn't const. The template itself is not changed
    // here.
    auto* original = const_cast<Engine::SceneObject*>(&night->object());  // also called "Lamp"

    // A scene's own variables: some refer to templates, some to objects of the scene, in any order.
    std::vector<GVar> vars(3, variable(VariableType::SceneObject, 0));
    for (int i = 0; i < 3; ++i) vars[i].id = i;
    vars[1].sceneObjectSaveReferences = SceneObjectParameterReferences::ReferenceTemplate;
    // The kind of reference isn't part of the save text, so the copy has to have it already.
    std::vector<GVar> read = vars;
    vars[0].setSceneObjectValue(&lamp);
    vars[1].setSceneObjectValue(original);
    vars[2].setSceneObjectValue(&lamp);
    const std::string text = SaveSystem::CreateVariablesData(vars, false, VariableLocation::Local);
    // Objects of the scene are written as their ConstantID, templates as the name of their asset.
    EXPECT_EQ(text, "0:77|1:night|2:77");
    lamp.setActive(false);  // inactive objects are found too
    SaveSystem::UnloadVariablesData(text, read, false, VariableLocation::Local);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(read[i].SceneObjectValue(), vars[i].SceneObjectValue()) << i;

    // Other scenes don't have the object, so global variables always refer to the template.
    vars[0].setSceneObjectValue(original);
    // This variable doesn't say that it refers to a template; the global location alone decides
    // it.
    read = {variable(VariableType::SceneObject, 0)};
    const std::string global = SaveSystem::CreateVariablesData({vars[0]}, false, VariableLocation::Global);
    SaveSystem::UnloadVariablesData(global, read, false, VariableLocation::Global);
    EXPECT_EQ(read[0].SceneObjectValue(), original);
    // A name that can't be found leaves the old value in place and is reported.
    SaveSystem::UnloadVariablesData("0:Nobody", read, false, VariableLocation::Global);
    EXPECT_EQ(read[0].SceneObjectValue(), original);
    EXPECT_NE(game.said("Could not find 'Nobody' among the resources"), "");

    // Two assets with the same name are distinguished by address, if the settings say so.
    KickStarter::settingsManager().saveAssetReferencesByAddress = true;
    std::vector<GVar> assets(2, variable(VariableType::AssetObject, 0));
    for (int i = 0; i < 2; ++i) {
        assets[i].id = i;
        assets[i].setAssetObjectValue(Engine::Assets::load(i ? "lamps/night" : "clocks/night"));
    }
    const std::string named = SaveSystem::CreateVariablesData(assets, false, VariableLocation::Local);
    EXPECT_EQ(named, "0:clocks/night|1:lamps/night");
    std::vector<GVar> same = assets;
    // IDs and types stay, but the pointers are cleared, so the comparison below can succeed only
    // through the text.
    for (GVar& one : same) one.setAssetObjectValue(nullptr);
    SaveSystem::UnloadVariablesData(named, same, false, VariableLocation::Local);
    for (int i = 0; i < 2; ++i) EXPECT_EQ(same[i].AssetObjectValue(), assets[i].AssetObjectValue());
}

TEST(Variables, InvalidSaveTextIsTolerated) {
    VariablesGame game;
    // An entry without a colon is skipped, so "5" keeps 3, while "5:" sets 0. Spaces and a plus
    // sign are accepted, but "4x" is no number and gives 0, not 4. Indices of pop-ups are limited
    // to the labels: 9 becomes 2 and -1 becomes 0. A vector with two parts becomes zero as a
    // whole, whereas an unreadable part makes only itself zero. A text without a line ID loses its
    // translations, shown as -1.
    const std::pair<const char*, const char*> cases[] = {
        // the saved text, then the expected values; variables linked to options or scripts keep theirs
        {"", "1:0|5:3|7:Ann:20|8:0|10:1|11:1,2.5,-3|12:"},
        {"5|1:1", "1:1|5:3|7:Ann:20|8:0|10:1|11:1,2.5,-3|12:"},
        {"5:|7:|11:1,2", "1:0|5:0|7::-1|8:0|10:1|11:0,0,0|12:"},
        {"5: +4 |8:9|9:2|10:2|7:x:22", "1:0|5:4|7:x:22|8:2|10:1|11:1,2.5,-3|12:"},
        {"5:4x|8:-1|11:x,1e1,2|99:1||:", "1:0|5:0|7:Ann:20|8:0|10:1|11:0,10,2|12:"},
    };
    std::vector<GVar>& all = GlobalVariables::GetAllVars();
    for (const auto& [text, expected] : cases) {
        // Brings back the authored values, so that each case starts from the same state.
        KickStarter::runtimeVariables().TransferFromManager();
        SaveSystem::AssignVariables(text);
        // Variable 10 is written although loading ignores it. Variable 9 is missing here, as it
        // belongs to the text of the options.
        EXPECT_EQ(SaveSystem::CreateVariablesData(all, false, VariableLocation::Global), expected) << text;
        EXPECT_EQ(SaveSystem::CreateVariablesData(all, true, VariableLocation::Global), "9:0.5") << text;
    }
    // As text of the options this reaches only variable 9, and a decimal comma is accepted.
    // Variable 5 is still 0 from "4x" in the last case.
    SaveSystem::AssignVariables("5:7|9:0,25", true);
    EXPECT_EQ(GlobalVariables::GetFloatValue(9), 0.25f);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(5), 0);
}

TEST(Variables, OnlySaveTextClearsTheSpeechLog) {
    VariablesGame game;
    KickStarter::runtimeVariables().AddToSpeechLog({"said"});
    // A default SavedText is not the same as an empty text: it leaves the log alone, while the
    // empty text below clears it.
    SaveSystem::AssignVariables(SavedText());
    EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().size(), 1u);
    SaveSystem::AssignVariables("");
    EXPECT_EQ(KickStarter::runtimeVariables().GetSpeechLog().size(), 0u);
}

TEST(Variables, OnlyRealChangesRaiseEvents) {
    VariablesGame game;
    int changes = 0;
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    EventManager::OnVariableChange.add(&listener, [&](GVar*) { ++changes; });
    // Counts the events raised by one setter alone, by starting from zero each time.
    const auto told = [&](auto set) {
        changes = 0;
        set();
        return changes;
    };
    GVar* colour = GlobalVariables::GetVariable("Colour");
    GVar number = variable(VariableType::Float, 0);
    number.floatVal = 1;
    EXPECT_EQ(told([] { GlobalVariables::SetIntegerValue(5, 3); }), 0);
    EXPECT_EQ(told([] { GlobalVariables::SetIntegerValue(5, 4); }), 1);
    // With three labels, 7 is limited to index 2. The 9 below ends up there as well and so changes
    // nothing.
    EXPECT_EQ(told([&] { colour->setIntegerValue(7); }), 1);
    EXPECT_EQ(colour->val, 2);
    EXPECT_EQ(told([&] { colour->setIntegerValue(9); }), 0);
    EXPECT_EQ(told([&] { colour->setIntegerValue(-1); }), 1);
    EXPECT_EQ(colour->val, 0);
    // The next float after 1 counts as equal, so rounding errors raise no event; a difference of
    // 0.00001 does.
    EXPECT_EQ(told([&] { number.setFloatValue(1.0000001f); }), 0);
    EXPECT_EQ(told([&] { number.setFloatValue(1.00001f); }), 1);
    // Infinity is stored or shown as 0 rather than as a word.
    number.setFloatValue(1 / 0.0f);
    EXPECT_EQ(number.GetValue(), "0") << "players may read it";
    EXPECT_EQ(told([] { GlobalVariables::SetVector3Value(11, {1, 2.5f, -3.000001f}); }), 0);
    EXPECT_EQ(told([] { GlobalVariables::SetStringValue(7, "Bob"); }), 1);
}

TEST(Variables, PresetSetsWhatDiffersAndRestoresTranslations) {
    VariablesGame game;
    // Set before the listener is added, so it isn't counted below.
    GlobalVariables::SetStringValue(7, "Bob");
    int changes = 0;
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    EventManager::OnVariableChange.add(&listener, [&](GVar*) { ++changes; });
    // The preset takes over the current values and an ID that isn't in the given list, here 2
    // after 0 and 1.
    VarPreset preset(GlobalVariables::GetAllVars(), {0, 1});
    EXPECT_EQ(preset.ID, 2);
    preset.GetPresetValue(5)->val = 40;
    preset.GetPresetValue(7)->textVal = "Ann";
    EXPECT_EQ(GlobalVariables::GetVariable(7)->textValLineID, -1);
    KickStarter::runtimeVariables().AssignFromPreset(preset);
    // Only variables 5 and 7 differ from the preset; the others are assigned without an event.
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(GlobalVariables::GetVariable(7)->textValLineID, 20)
        << "the text is back, and its translations with it";
    EXPECT_EQ(GlobalVariables::GetIntegerValue(5), 40);
}

TEST(Variables, TextsAndPopUpsAreTranslated) {
    VariablesGame game;
    GVar* door = GlobalVariables::GetVariable(1);
    // Only 1 counts as true, not just any number other than 0.
    door->val = 2;
    EXPECT_EQ(door->GetValue(), "False");
    EXPECT_EQ(GlobalVariables::GetStringValue(11), "(1, 2.5, -3)");
    // One column for each language: French has no translation and shows the original, the fourth
    // language uses the German text.
    const char* const texts[][4] = {{"Ann", "Anna", "Ann", "Anna"}, {"Green", "Gruen", "Green", "Gruen"}};
    GlobalVariables::SetPopupValue(8, 1);
    for (int language = 0; language < 4; ++language) {
        EXPECT_EQ(GlobalVariables::GetStringValue(7, false, language), texts[0][language]);
        EXPECT_EQ(GlobalVariables::GetPopupValue(8, false, language), texts[1][language]);
    }
    GlobalVariables::SetStringValue(7, "Bob");
    EXPECT_EQ(GlobalVariables::GetStringValue(7, false, 1), "Bob");
    GlobalVariables::SetPopupValue(8, 2);
    // The German line has only two labels. The missing third one stays empty and isn't replaced by
    // "Blue".
    EXPECT_EQ(GlobalVariables::GetPopupValue(8, false, 1), "");
    // An unknown ID gives 0 and a message, not a crash.
    EXPECT_EQ(GlobalVariables::GetIntegerValue(99), 0);
    EXPECT_NE(game.said("Variable with ID=99 not found!"), "");
}

TEST(Variables, AuthorsDecideWhatIsTranslated) {
    const std::pair<const char*, const char*> cases[] = {
        {R"("type": "String", "textVal": "Ann", "textValLineID": 20)", "Anna"},
        {R"("type": "String", "textVal": "Ann", "textValLineID": 20, "canTranslate": false)", "Ann"},
        {R"("type": "PopUp", "val": 1, "popUpID": 3)", "Gruen"},
        {R"("type": "PopUp", "val": 1, "popUpID": 3, "canTranslate": false)", "Green"},
        {R"("type": "PopUp", "val": 1, "popUpID": 4)", "Green"}};
    for (const auto& [fields, german] : cases) {
        // The file added below has the same path as one of the authored files and takes its place.
        VekGame::Content content = authored;
        content.emplace_back("managers/variables.json",
                             filled(R"({"class": "VariablesManager", "vars": [{"id": 1, $1}],
            "popUpLabelData": [{"id": 3, "labels": ["Red", "Green"], "lineID": 21},
                               {"id": 4, "labels": ["Red", "Green"], "lineID": 21, "canTranslate": false}]})",
                                    fields));
        VekGame game(content);
        game.open("Room");
        game.frames();
        EXPECT_EQ(GlobalVariables::GetVariable(1)->GetValue(1), german) << fields;
        Options::SetLanguage(1);
        ActionParameter choice;
        choice.parameterType = ParameterType::PopUp;
        // A parameter can use the shared labels of list 3 as well. They are translated here
        // whatever the variable of the case allows.
        choice.popUpID = 3;
        choice.SetValue(1);
        EXPECT_EQ(choice.GetLabel(), "Gruen");
    }
}

TEST(Variables, ValueSetWithALineIdIsTranslated) {
    VariablesGame game;
    GVar& name = *GlobalVariables::GetVariable(7);
    Options::SetLanguage(1);
    EXPECT_EQ(name.TextValue(), "Ann") << "as it was authored";
    const auto set = ActionVarSet::CreateNew_Global(7, "Bob");
    // The line has to be set before the action runs, since it is passed on to the variable
    // together with the text.
    set->lineID = 22;
    set->AssignValues(nullptr);
    set->Run();
    for (const auto& [language, text] : {std::pair(1, "Bernd"), {2, "Robert"}, {0, "Bob"}}) {
        Options::SetLanguage(language);
        // The text held by the variable follows the current language, and GetValue agrees with it.
        EXPECT_EQ(name.TextValue(), text);
        EXPECT_EQ(name.GetValue(language), text);
    }
    // A text set directly has no line, so it reads the same in every language.
    name.setTextValue("Eve");
    Options::SetLanguage(1);
    EXPECT_EQ(name.TextValue(), "Eve");
    set->setVarMethodString = ActionVarSet::SetVarMethodString::CombinedWithOtherString;
    set->AssignValues(nullptr);
    set->Run();
    // The part without translations stays as it is, and only the added part appears in German.
    EXPECT_EQ(name.TextValue(), "EveBernd");
}

/// Variable 7 is a name with translations, variable 5 a number.
TEST(Variables, TokensOfALineKeepTheValuesTheyHad) {
    VariablesGame game;
    GVar text = variable(VariableType::String, 30);
    text.SetStringValue(AdvGame::ConvertTokens("[var:7] has [var:5]. [wait]", 0), 23);
    const std::string saved = SaveSystem::CreateVariablesData({text}, false, VariableLocation::Local);
    GlobalVariables::SetIntegerValue(5, 8);
    // Loaded only after variable 5 has become 8, so the old 3 must come from the save text.
    std::vector<GVar> loaded{variable(VariableType::String, 30)};
    SaveSystem::UnloadVariablesData(saved, loaded, false, VariableLocation::Local);
    for (GVar* one : {&text, &loaded[0]})
        for (const auto& [language, says] : {std::pair(1, "3 hat Anna. [wait]"), {2, "Ann has 3. [wait]"}}) {
            // Builds the text anew in this language, from the values kept with it.
            one->TakeLine(language);
            EXPECT_EQ(one->TextValue(), says);
            EXPECT_EQ(one->GetValue(language), says);
        }
    // Once variable 7 says something else, the kept name is still "Ann", but it is no longer
    // translated to "Anna".
    GlobalVariables::SetStringValue(7, "Eve");
    text.TakeLine(1);
    EXPECT_EQ(text.TextValue(), "3 hat Ann. [wait]");
}

TEST(Variables, LineCanAddToItsOwnVariable) {
    VariablesGame game;
    GVar& name = *GlobalVariables::GetVariable(7);
    Options::SetLanguage(1);
    // The text mentions the variable that it is assigned to, so the old value has to be read
    // before it is overwritten.
    const auto set = ActionVarSet::CreateNew_Global(7, "[var:7] has [var:5]. [wait]");
    set->lineID = 23;
    set->AssignValues(nullptr);
    set->Run();
    EXPECT_EQ(name.TextValue(), "3 hat Anna. [wait]");
    Options::SetLanguage(2);
    // French has no translation of the line and uses the English sentence, but the name inside it
    // was already fixed as "Anna".
    EXPECT_EQ(name.TextValue(), "Anna has 3. [wait]") << "what it said before stays in the language of then";
    name.CopyFromVariable(name, VariableLocation::Global);
    EXPECT_EQ(name.GetValue(2), "Anna has 3. [wait]") << "and a copy to itself changes nothing";
}

/// Whoever plays in another language takes the same way through it.
TEST(Variables, StoryIsTheSameInEveryLanguage) {
    VariablesGame game;
    std::vector<GVar>& all = GlobalVariables::GetAllVars();
    // Added before any pointer into the list is taken, because growing a vector can move its
    // elements.
    for (const int id : {30, 31}) all.push_back(variable(VariableType::String, id));
    // Output 0 is the one taken when the condition is met.
    const auto reads = [](int id, const char* text) {
        const auto check = ActionVarCheck::CreateNew_Global(id, text);
        check->AssignValues(nullptr);
        return check->GetNextOutputIndex() == 0;
    };
    Options::SetLanguage(1);
    const auto set = ActionVarSet::CreateNew_Global(30, "Bob");
    set->lineID = 22;
    set->AssignValues(nullptr);
    set->Run();
    GVar &original = *GlobalVariables::GetVariable(30), &copy = *GlobalVariables::GetVariable(31);
    ASSERT_EQ(original.TextValue(), "Bernd");
    copy.CopyFromVariable(original, VariableLocation::Global);
    for (const int id : {30, 31}) {
        // The comparison accepts the original text, the one in the current language and a token
        // that leads to the same value. Otherwise a check for "Bob" would fail for those who play
        // in German.
        for (const char* same : {"Bob", "Bernd", "[var:30]"}) EXPECT_TRUE(reads(id, same)) << same;
        EXPECT_FALSE(reads(id, "Ann"));
    }
    EXPECT_TRUE(reads(7, "Ann"));
    Options::SetLanguage(0);
    EXPECT_EQ(copy.TextValue(), "Bob") << "it changes its language, too";

    VarPreset preset;
    // Only the text is changed, and the translation is found by this text.
    preset.presetValues.emplace_back(copy).textVal = "Ann";
    KickStarter::runtimeVariables().AssignFromPreset(preset);
    EXPECT_EQ(copy.GetValue(1), "Anna") << "although it has never had that name";
}

/// A parameter of the list supplies the text, or a part of it.
TEST(Variables, GivenTextCountsInEveryLanguage) {
    VariablesGame game;
    GVar& name = *GlobalVariables::GetVariable(7);
    std::vector<ActionParameter> parameters{ActionParameter(0)};
    parameters[0].parameterType = ParameterType::String;
    const struct {
        const char *written, *given, *german, *english;
        int line, parameter;
    } cases[] = {{"Bob", "Eve", "Eve", "Eve", 22, 0},
                 {"Bob", "Bob", "Bernd", "Bob", 22, 0},
                 {"[param:0] is gone.", "Tim", "Tim ist weg.", "Tim is gone.", 24, -1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.german);
        Options::SetLanguage(1);
        parameters[0].SetValue(std::string(one.given));
        const auto set = ActionVarSet::CreateNew_Global(7, one.written);
        set->lineID = one.line;
        set->setParameterID = one.parameter;
        // The parameters are passed here, so their value must be set before.
        set->AssignValues(&parameters);
        set->Run();
        EXPECT_EQ(name.TextValue(), one.german);
        Options::SetLanguage(0);
        EXPECT_EQ(name.TextValue(), one.english);
    }
}

TEST(Variables, TextsAreJoinedInOneLanguage) {
    VariablesGame game;
    Options::SetLanguage(1);
    const auto join = ActionVarSet::CreateNew_Global(7, "Bob");
    join->lineID = 22;
    join->setVarMethodString = ActionVarSet::SetVarMethodString::CombinedWithOtherString;
    join->AssignValues(nullptr);
    join->Run();
    // The old value is held as "Ann" but joined in its German form, since a mixture such as
    // "AnnBernd" would belong to no language.
    EXPECT_EQ(GlobalVariables::GetStringValue(7, false, 1), "AnnaBernd");
}

TEST(Variables, CanBeCopiedBetweenTypes) {
    VariablesGame game;
    GVar text = variable(VariableType::String, 0), whole = variable(VariableType::Integer, 1),
         number = variable(VariableType::Float, 2);
    const auto copied = [&](GVar& to, GVar& from) {
        to.CopyFromVariable(from, VariableLocation::Local);
        return to.GetValue();
    };
    // Whole numbers are cut off, not rounded, and limited to the range of int: 1e10 becomes
    // 2147483647. Text that isn't a number counts as 0.
    const struct {
        const char *text, *whole, *number;
    } cases[] = {
        {"3.9", "3", "3.9"}, {"-1e1", "-10", "-10"}, {"none", "0", "0"}, {"1e10", "2147483647", "10000000000"}};
    for (const auto& one : cases) {
        text.textVal = one.text;
        EXPECT_EQ(copied(whole, text), one.whole);
        EXPECT_EQ(copied(number, text), one.number);
    }
    number.floatVal = -2.7f;
    // Cut off towards zero, so -2.7 becomes -2 and not -3.
    EXPECT_EQ(copied(whole, number), "-2");
    EXPECT_EQ(copied(text, number), "-2.7");
    // The copy takes the line along with the text, so it can be translated as well.
    EXPECT_EQ(copied(text, *GlobalVariables::GetVariable(7)), "Ann");
    EXPECT_EQ(text.GetValue(1), "Anna");
    // A text receives the label of a pop-up rather than its index, and with it the translation of
    // this label.
    EXPECT_EQ(copied(text, *GlobalVariables::GetVariable(8)), "Red");
    EXPECT_EQ(text.GetValue(1), "Rot");

    // Between lists with different labels, only the index is copied.
    GVar size = variable(VariableType::PopUp, 3), colour = size;
    size.popUps = {"Small", "Large"};
    colour.popUps = {"Red", "Green", "Blue"};
    GlobalVariables::SetPopupValue(8, 1);
    EXPECT_EQ(copied(size, *GlobalVariables::GetVariable(8)), "Large");
    EXPECT_EQ(size.GetValue(1), "Large");
    // With the same labels as the source, the translation is copied too, unlike for size above.
    EXPECT_EQ(copied(colour, *GlobalVariables::GetVariable(8)), "Green");
    EXPECT_EQ(colour.GetValue(1), "Gruen");
}

TEST(Variables, SpeechLogKeepsTheLast100Lines) {
    VariablesGame game;
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    // Adds 101 lines, numbered 0 to 100, so exactly the first one has to go.
    for (int i = 0; i <= 100; ++i) {
        variables.AddToSpeechLog({"line", "Ann", i});
        variables.CropSpeechLog();
    }
    EXPECT_EQ(variables.GetSpeechLog().size(), 100u);
    EXPECT_EQ(variables.GetSpeechLog().front().lineID, 1);
    variables.AddToSpeechLog({"line", "Ann", 5});
    EXPECT_EQ(variables.GetSpeechLog().size(), 100u);
    EXPECT_EQ(variables.GetSpeechLog().back().lineID, 5);
}

TEST(Variables, SpeechLogTellsWhatWasSoThen) {
    VariablesGame game;
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    // Logged while variable 5 is 3. The change to 8 below must not alter what was said.
    variables.AddToSpeechLog({.fullText = "At [var:5].", .lineID = 25});
    GlobalVariables::SetIntegerValue(5, 8);
    const SpeechLog line = variables.GetSpeechLog().back();
    // The log keeps the text with its token; TextIn fills in the old value for the language asked
    // for.
    EXPECT_EQ(line.fullText, "At [var:5].");
    EXPECT_EQ(line.TextIn(0) + " " + line.TextIn(1), "At 3. Um 3.");
}

TEST(Variables, CustomTokensSurviveSaving) {
    VariablesGame game;
    RuntimeVariables& variables = KickStarter::runtimeVariables();
    variables.SetCustomToken(2, "x");
    variables.SetCustomToken(1, "a:b");
    // The same ID again replaces the first value. The saved string is ordered by ID, not by the
    // time of setting.
    variables.SetCustomToken(2, "y|z");
    EXPECT_EQ(variables.GetCustomTokensAsString(), "1:a*COLON*b|2:y*PIPE*z");
    // A token that was never set remains in the text as it is.
    EXPECT_EQ(variables.ConvertCustomTokens("[token:2], [token:1], [token:3]"), "y|z, a:b, [token:3]");
    // An empty string keeps the present tokens, whereas any entries replace them all.
    variables.AssignCustomTokensFromString("");
    EXPECT_EQ(variables.ConvertCustomTokens("[token:1]"), "a:b");
    // "none" has no colon and is skipped. Only the first colon separates, so token 1 becomes
    // "c:d". The ID "x" is read as 0, which gives "e". Token 2 is gone, and so its placeholder
    // stays.
    variables.AssignCustomTokensFromString("none|1:c:d|x:e");
    EXPECT_EQ(variables.ConvertCustomTokens("[token:1][token:0][token:2]"), "c:de[token:2]");
}

TEST(Variables, CanFollowAnAnimator) {
    VariablesGame game;
    Engine::SceneObject& figure = Engine::SceneObject::make("Figure");
    auto& animator = figure.add<Engine::Animator>();
    animator.setController(Engine::Assets::load<Engine::AnimationController>("figure"));
    auto& variables = figure.add<Variables>();
    variables.vars.push_back(variable(VariableType::Float, 1));
    // The same name connects the variable, the link component and the parameter of the animator.
    variables.vars[0].label = "Speed";
    // Switched off so that the link gets its variable name before it becomes active.
    figure.setActive(false);
    figure.add<LinkVariableToAnimator>().sharedVariableName = "Speed";
    figure.setActive(true);
    EXPECT_NE(game.said("The component variable Speed must have its 'Link to' field set to 'Custom Script'"), "");

    variables.vars[0].link = VarLink::CustomScript;
    // Reading fetches the 2 authored in the animation controller.
    EXPECT_EQ(variables.GetVariable("Speed")->FloatValue(), 2);
    variables.vars[0].setFloatValue(0.5f);
    // Hands the new value to the animator; the component is passed along because the variable
    // belongs to it.
    variables.vars[0].Upload(VariableLocation::Component, &variables);
    EXPECT_EQ(animator.floatOf("Speed"), 0.5f);
}
