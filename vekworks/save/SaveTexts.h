#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "vekworks/save/files/FileFormatHandler.h"
#include "vekworks/save/records/SaveData.h"
#include "vekworks/save/records/SingleLevelData.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

/// What stands in a save.
class SaveTexts {
public:
    // ---- Formats

    static inline std::unique_ptr<iFileFormatHandler> fileFormatHandlerOverride, optionsFileFormatHandlerOverride;
    static const iFileFormatHandler& FileFormatHandler();
    static const iFileFormatHandler& OptionsFileFormatHandler();

    // ---- A save text: the game's state, "||", its scenes

    static size_t GetDivider(std::string_view text) { return text.find("||"); }
    static std::string MergeData(std::string mainData, std::string levelData);
    static std::optional<SaveData> ExtractMainData(std::string_view text);
    static std::optional<std::vector<SingleLevelData>> ExtractSceneData(std::string_view text);
    /// In which a game goes on from it; "" if nobody is in it.
    static std::string SceneOf(const SaveData& saveData);
    /// Why no game can go on from it, as the end of a sentence; "" if one can.
    static std::string FaultOf(std::string_view text);

    // ---- Variables as text: "3:1|4:name:-1"

    /// Of the global ones either those that the options keep, or all others.
    static std::string CreateVariablesData(const std::vector<GVar>& vars, bool isOptionsData,
                                           VariableLocation location);
    /// Gives the variables the values in the text.
    static void UnloadVariablesData(std::string_view data, std::vector<GVar>& existingVars, bool fromOptions,
                                    VariableLocation location);
    /// The same for all global variables. A missing text changes nothing.
    static void AssignVariables(SavedText runtimeVariablesData, bool fromOptions = false);
};

}
