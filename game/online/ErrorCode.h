#pragma once
#include <string>

namespace Qarn {

/// The errors that the dialog can show. Players quote these numbers, so they must never change.
enum class ErrorCode { None = 0, Unknown = 1000, CloudOtherAccount = 3000, CloudOhterDevice = 3001 };

struct ErrorCodeHelper {
    static std::string ToDisplayString(ErrorCode self);  // "E3000"
    static std::string ToDebugString(ErrorCode self);    // "E3000: CloudOtherAccount"
};

}
