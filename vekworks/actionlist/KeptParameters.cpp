#include "vekworks/actionlist/KeptParameters.h"

#include "vekworks/actionlist/ActionList.h"

namespace Vek {

void KeptParameters::TakeFrom(ActionList& list) {
    if (const Values* present = list.RunParameters()) kept = *present;
}

void KeptParameters::GiveTo(ActionList& list) const {
    if (const auto* saved = std::get_if<std::string>(&kept)) return list.SetParameterData(*saved);
    const Values& values = std::get<Values>(kept);
    if (Values* present = values.empty() ? nullptr : list.RunParameters()) *present = values;
}

std::string KeptParameters::GetSaveData() const {
    const auto* saved = std::get_if<std::string>(&kept);
    return saved ? *saved : ActionList::DataOf(std::get<Values>(kept));
}

}
