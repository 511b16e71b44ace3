#pragma once
#include <cstdint>
#include <string>
#include <type_traits>

/// Helper code for saving on a console. Everything that would call the console's system is empty in this build.
namespace SimpleSaveSample {

class PS5_SaveManager {};
class PLID_UserManager {};

struct DbgLog {
    static void PL_User(const std::string& /*message*/) {}
    static void PL_UserVerbose(const std::string& /*message*/) {}
    static void PL_UserData(const std::string& /*message*/) {}
    static void PL_UserDataVerbose(const std::string& /*message*/) {}
    static void PL_UserDataOtherThread(const std::string& /*message*/) {}
    static void InternalLog(const std::string& /*message*/) {}
};

struct Assert {
    static void Fatal(bool /*assertIsTrue*/, const std::string& /*assertMessage*/) {}
};

/// For int, unsigned int and 64-bit integers.
struct Utils {
    static constexpr bool IndexIsValid(int index) { return index >= 0; }
    template <class Whole>
    static constexpr bool IsPowerOf2(Whole v) {  // accepts 0 too
        const auto bits = std::make_unsigned_t<Whole>(v);
        return (bits & (bits - 1)) == 0;
    }
    /// Rounds up to a multiple of p. Returns n unchanged if p is not a power of two.
    template <class Whole>
    static constexpr Whole RoundNumberUpToPowerOf2Boundary(Whole n, Whole p) {
        using Bits = std::make_unsigned_t<Whole>;
        return IsPowerOf2(p) ? Whole((Bits(n) + Bits(p) - 1) & ~(Bits(p) - 1)) : n;
    }
};

/// The console's return codes.
struct PLSCE {
    static constexpr bool Succeeded(int sceReturnCode) { return sceReturnCode >= 0; }
    /// Converts the result code of a failed file operation.
    static int MapFileIOExceptionToError(uint32_t resultCode);
    static std::string GetName(int sceReturnCode);  // unknown codes are returned as "0x809f0010"
};

}
