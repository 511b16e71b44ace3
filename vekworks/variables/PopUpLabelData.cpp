/*
 * Creates a set of pop-up labels under a free ID, joins labels into one text and reads them by
 * position.
 */
#include "vekworks/variables/PopUpLabelData.h"

#include "engine/core/Split.h"
#include "vekworks/core/Ids.h"

namespace Vek {

PopUpLabelData::PopUpLabelData(const std::vector<int>& idArray, std::vector<std::string> existingLabels,
                               int lineID) {
    id = newID(idArray, id);
    labels = std::move(existingLabels);
    this->lineID = lineID;
}

std::string PopUpLabelData::Join(const std::vector<std::string>& labels) {
    return Engine::joined(labels, "]");
}

std::string PopUpLabelData::GetValue(int index) const {
    // With three labels, 0 to 2 are valid; -1 or 3 gives an empty text.
    return index >= 0 && index < Length() ? labels[index] : "";
}

}
