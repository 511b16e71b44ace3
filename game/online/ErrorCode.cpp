#include "game/online/ErrorCode.h"

namespace Qarn {

std::string ErrorCodeHelper::ToDisplayString(ErrorCode self) {
    return "E" + std::to_string(int(self));
}

std::string ErrorCodeHelper::ToDebugString(ErrorCode self) {
    const auto name = [&]() -> std::string {
        switch (self) {
            case ErrorCode::None:
                return "None";
            case ErrorCode::Unknown:
                return "Unknown";
            case ErrorCode::CloudOtherAccount:
                return "CloudOtherAccount";
            case ErrorCode::CloudOhterDevice:
                return "CloudOhterDevice";
        }
        return std::to_string(int(self));
    };
    return ToDisplayString(self) + ": " + name();
}

}
