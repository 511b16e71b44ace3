/*
 * Keeps the single per-frame event, which is constructed on the first call.
 */
#include "engine/frame/Stream.h"

namespace Engine {

Event<>& everyFrame() {
    static Event<> event;
    return event;
}

}
