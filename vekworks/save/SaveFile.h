#pragma once
#include <string>

namespace Vek {

/// One save as the lists show it.
class SaveFile {
public:
    int saveID = 0;
    std::string label;
};

}
