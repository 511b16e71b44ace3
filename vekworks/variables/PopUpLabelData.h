#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/ITranslatable.h"

namespace Vek {

/// A set of labels that several pop-up variables can share.
class PopUpLabelData : public ITranslatable {
public:
    static constexpr int MaxPresets = 50;

    PopUpLabelData() = default;
    /// Takes the lowest ID, from 1, that isn't in the array.
    PopUpLabelData(const std::vector<int>& idArray, std::vector<std::string> existingLabels, int lineID);

    static std::string Join(const std::vector<std::string>& labels);  // separated by "]"

    int ID() const { return id; }
    int LineID() const { return lineID; }
    const std::vector<std::string>& Labels() const { return labels; }
    int Length() const { return int(labels.size()); }
    std::string GetValue(int index) const;
    std::string GetPopUpsString() const { return Join(labels); }
    bool CanTranslate() const { return canTranslate && !GetPopUpsString().empty(); }

    std::string GetTranslatableString(int /*index*/) const override { return GetPopUpsString(); }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Variable; }

private:
    FIELD(int, id, 1);
    FIELD(std::vector<std::string>, labels);
    FIELD(int, lineID, -1);
    FIELD(bool, canTranslate, true);
};

}
