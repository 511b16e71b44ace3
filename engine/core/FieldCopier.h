#pragma once
#include <functional>

#include "engine/core/Class.h"

namespace Engine {

/// Copies authored fields. References to objects that `redirect` knows will point to their copies.
class FieldCopier {
public:
    std::function<Object*(Object*)> redirect;  // null for an object that was not copied
    void copy(void* to, const void* from, const Fields& fields) const;

private:
    void copyValue(void* to, const void* from, const FieldType& type) const;
};

}
