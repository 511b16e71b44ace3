#pragma once
#include "vekworks/actionlist/ActionListAsset.h"

namespace Vek {

/// An older name for the lists of items.
class InvActionList : public ActionListAsset {
public:
    OBJECT_CLASS(InvActionList)
};

}
