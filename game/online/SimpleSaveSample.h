#pragma once
#include <cstdint>
#include <string>
#include <type_traits>

/// What a console's saving is begun with. The console itself is no part of this build, so what would speak to it is
/// empty.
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

/// For int, unsigned int and 64 bits.
struct Utils {
    static constexpr bool IndexIsValid(int index) { return index >= 0; }
    template <class Whole>
    static constexpr bool IsPowerOf2(Whole v) {  // 0 is one, too
        const auto bits = std::make_unsigned_t<Whole>(v);
        return (bits & (bits - 1)) == 0;
    }
    /// To a multiple of p; the number itself where p is no power of two.
    template <class Whole>
    static constexpr Whole RoundNumberUpToPowerOf2Boundary(Whole n, Whole p) {
        using Bits = std::make_unsigned_t<Whole>;
        return IsPowerOf2(p) ? Whole((Bits(n) + Bits(p) - 1) & ~(Bits(p) - 1)) : n;
    }
};

/// The console's return codes.
struct PLSCE {
    static constexpr bool Succeeded(int sceReturnCode) { return sceReturnCode >= 0; }
    /// By the result code of the error that a file operation ended with.
    static int MapFileIOExceptionToError(uint32_t resultCode);
    static std::string GetName(int sceReturnCode);  // one without a name as "0x809f0010"
};

}
