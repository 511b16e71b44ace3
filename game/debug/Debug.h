#pragma once
#include <exception>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/Numbers.h"
#include "engine/core/Object.h"

/// A logger that developers can switch off, together with the engine's log. Mistakes of authors belong in
/// Vek::VekDebug, which names their place.
class Debug {
public:
    using Context = const Engine::Object*;  // the object that the message is about

    static bool isEnableDebug_g;
    static bool isDebugBuild() { return isEnableDebug_g; }
    static void setIsDebugBuild(bool on);

    static void Log(std::string_view message, Context context = nullptr);
    static void LogWarning(std::string_view message, Context context = nullptr);
    static void LogWarning(const std::exception& exception, Context context = nullptr);  // logged as an exception
    static void LogError(std::string_view message, Context context = nullptr);
    static void LogException(const std::exception& exception, Context context = nullptr);

    /// {0}, {1} … are replaced by the arguments. The object that the message is about can stand before them all.
    template <class... A>
    static void LogFormat(Context context, std::string_view format, const A&... arguments) {
        Log(Formatted(format, {textOf(arguments)...}), context);
    }
    template <class... A>
    static void LogFormat(std::string_view format, const A&... arguments) {
        LogFormat(Context(), format, arguments...);
    }
    template <class... A>
    static void LogWarningFormat(Context context, std::string_view format, const A&... arguments) {
        LogWarning(Formatted(format, {textOf(arguments)...}), context);
    }
    template <class... A>
    static void LogWarningFormat(std::string_view format, const A&... arguments) {
        LogWarningFormat(Context(), format, arguments...);
    }
    template <class... A>
    static void LogErrorFormat(Context context, std::string_view format, const A&... arguments) {
        LogError(Formatted(format, {textOf(arguments)...}), context);
    }
    template <class... A>
    static void LogErrorFormat(std::string_view format, const A&... arguments) {
        LogErrorFormat(Context(), format, arguments...);
    }

    // Assertions log nothing.
    template <class... A>
    static void LogAssertion(const A&...) {}
    template <class... A>
    static void LogAssertionFormat(const A&...) {}
    template <class... A>
    static void Assert(const A&...) {}
    template <class... A>
    static void AssertFormat(const A&...) {}

    static void Break() {}  // would halt an editor; there is none

    /// Draws on top of the picture, whatever `depthTest` says, even if logging is off. A duration of 0 means one frame.
    static void DrawLine(Engine::Vector3 start, Engine::Vector3 end, Engine::Colour colour = {}, float duration = 0,
                         bool depthTest = true);
    static void DrawRay(Engine::Vector3 start, Engine::Vector3 way, Engine::Colour colour = {}, float duration = 0,
                        bool /*depthTest*/ = true) {
        DrawLine(start, start + way, colour, duration);
    }

private:
    template <class T>
    static std::string textOf(const T& value) {
        if constexpr (std::is_same_v<T, bool>)
            return value ? "True" : "False";
        else if constexpr (std::is_arithmetic_v<T>)
            return Engine::textOfNumber(value);
        else
            return std::string(value);
    }
    static std::string Formatted(std::string_view format, std::initializer_list<std::string> arguments);
};

/// The same switch, for the code that starts the game.
struct DebugLogOverwrap {
    static bool isDebugBuild() { return Debug::isDebugBuild(); }
    static void setIsDebugBuild(bool on) { Debug::setIsDebugBuild(on); }
    static void clearConsole() {}
};
