#pragma once
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

/// Global variables by their labels; one that is missing is off, or 0.
inline bool IsSet(const std::string& label, bool synchronise = false) {
    return Vek::GVar::ValueOf<bool>(Vek::GlobalVariables::GetVariable(label, synchronise), &Vek::GVar::BooleanValue);
}
inline int NumberOf(const std::string& label) {
    return Vek::GVar::ValueOf<int>(Vek::GlobalVariables::GetVariable(label), &Vek::GVar::IntegerValue);
}
