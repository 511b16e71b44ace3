#pragma once
#include "vekworks/actionlist/ActionListAsset.h"

namespace Vek {

/// The former class name of lists for items. Equivalent to ActionListAsset.
class InvActionList : public ActionListAsset {
public:
    OBJECT_CLASS(InvActionList)
};

}
