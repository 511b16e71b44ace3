/*
 * Passes messages to the engine's log and draws temporary lines over the picture. Each message
 * gets the path of its object appended and goes through pass, which applies this class's own
 * switch. Lines wait in a shared list that a listener of Immediate::onDraw draws and then clears
 * of expired entries.
 */
#include "game/debug/Debug.h"

#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Immediate.h"

using namespace Engine;

bool Debug::isEnableDebug_g = Engine::Log::isEnabled();

void Debug::setIsDebugBuild(bool on) {
    isEnableDebug_g = on;
    Engine::Log::setEnabled(on);
}

namespace {

std::string about(std::string_view message, Debug::Context context) {
    std::string text(message);
    const SceneObject* object = dynamic_cast<const SceneObject*>(context);
    // The context may be an object or a component, and a component stands for the object it sits
    // on. Null fails both casts, and the message stays as it is.
    if (const auto* component = dynamic_cast<const Component*>(context)) object = &component->object();
    return object ? text + " (" + object->path() + ")" : text;
}

struct Line {
    Vector3 start, end;
    Colour colour;
    double until;
};
std::vector<Line> lines;

void drawLines() {
    const Camera* camera = nullptr;
    // If several cameras draw without a target, the last one in the list is used.
    for (const Camera* one : Camera::all())
        if (!one->target) camera = one;
    if (camera)
        for (const Line& line : lines) {
            const Vector3 from = camera->worldToScreen(line.start), to = camera->worldToScreen(line.end);
            const float top = camera->targetSize().y;
            // Lines with an end at or behind the camera are left out, since their projection would
            // be meaningless. The height is flipped because the two systems count y from opposite
            // edges: at a height of 1080, 100 becomes 980.
            if (from.z > 0 && to.z > 0) Immediate::line({from.x, top - from.y}, {to.x, top - to.y}, line.colour, 2);
        }
    // Expired lines go after drawing, so one with a duration of 0 still appears once. They also go
    // when there is no camera.
    std::erase_if(lines, [](const Line& line) { return Time::now() >= line.until; });
}

/// The switch only controls what is shown; listeners of the engine's log get everything.
void pass(void (*log)(std::string_view), std::string_view message, Debug::Context context) {
    const bool isShown = Engine::Log::isEnabled();
    // Both switches must be on. isEnableDebug_g can be changed on its own, and then it silences
    // only the messages that come through here.
    Engine::Log::setEnabled(isShown && Debug::isEnableDebug_g);
    log(about(message, context));
    // The engine's own setting is put back, or its other messages would stay hidden as well.
    Engine::Log::setEnabled(isShown);
}

}

void Debug::Log(std::string_view message, Context context) {
    pass(Engine::Log::info, message, context);
}
void Debug::LogWarning(std::string_view message, Context context) {
    pass(Engine::Log::warning, message, context);
}
void Debug::LogError(std::string_view message, Context context) {
    pass(Engine::Log::error, message, context);
}
void Debug::LogException(const std::exception& exception, Context context) {
    LogError(exception.what(), context);
}
void Debug::LogWarning(const std::exception& exception, Context context) {
    LogException(exception, context);
}

std::string Debug::Formatted(std::string_view format, std::initializer_list<std::string> arguments) {
    std::string text;
    for (size_t at = 0; at < format.size();) {
        const size_t end = format[at] == '{' ? format.find('}', at) : format.npos;
        const auto number =
            end == format.npos ? std::nullopt : numberOfText<size_t>(format.substr(at + 1, end - at - 1));
        // With the arguments 3 and 7, "{0} of {1}" becomes "3 of 7", while "{2}" has no argument
        // and stays as written.
        if (number && *number < arguments.size()) {
            text += arguments.begin()[*number];
            at = end + 1;
        } else {
            // Only this one character is copied, so a placeholder right after a stray brace is
            // still found.
            text += format[at++];
        }
    }
    return text;
}

void Debug::DrawLine(Vector3 start, Vector3 end, Colour colour, float duration, bool /*depthTest*/) {
    static int listener = 0;
    if (lines.empty()) {
        // Removing the previous listener first keeps drawLines from being registered twice, which
        // would draw each line twice.
        Immediate::onDraw.remove(listener);  // it must be added again when the engine is restarted
        listener = Immediate::onDraw.add(drawLines);
    }
    lines.push_back({start, end, colour, Time::now() + duration});
}
