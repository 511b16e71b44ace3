#pragma once

namespace Qarn::Bootup {

struct BootupUtil {
    /// 60 frames a second, in step with a display that shows no more than that.
    static void setTargetFrameRate();
};

}
