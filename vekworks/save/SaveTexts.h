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

/// The format of save data.
class SaveTexts {
public:
    // ---- Formats

    static inline std::unique_ptr<iFileFormatHandler> fileFormatHandlerOverride, optionsFileFormatHandlerOverride;
    static const iFileFormatHandler& FileFormatHandler();
    static const iFileFormatHandler& OptionsFileFormatHandler();

    // ---- Save data consists of the game's state, "||" and the scenes

    static size_t GetDivider(std::string_view text) { return text.find("||"); }
    static std::string MergeData(std::string mainData, std::string levelData);
    static std::optional<SaveData> ExtractMainData(std::string_view text);
    static std::optional<std::vector<SingleLevelData>> ExtractSceneData(std::string_view text);
    /// The scene in which the saved game continues; "" if there is no player in it.
    static std::string SceneOf(const SaveData& saveData);
    /// Why the save can't be loaded, as the end of a sentence; "" if it can.
    static std::string FaultOf(std::string_view text);

    // ---- Variables, saved as "3:1|4:name:-1"

    /// For global variables: either only those linked to the options, or all others.
    static std::string CreateVariablesData(const std::vector<GVar>& vars, bool isOptionsData,
                                           VariableLocation location);
    /// Sets the variables to the values in the text: with `fromOptions` only those linked to the options, otherwise
    /// only the others.
    static void UnloadVariablesData(std::string_view data, std::vector<GVar>& existingVars, bool fromOptions,
                                    VariableLocation location);
    /// The same for all global variables. Does nothing if the text is missing.
    static void AssignVariables(SavedText runtimeVariablesData, bool fromOptions = false);
};

}
