#include <cctype>
#include <charconv>
#include <cmath>
#include <string_view>

#include "vekworks/core/AdvGame.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

namespace {

/// Evaluates the formula while parsing it: a sum of products of signed numbers and brackets.
class Formula {
public:
    explicit Formula(std::string_view text) : rest(text) {}

    bool compute(double& result) {
        result = sum();
        return isSound && next() == 0;
    }

private:
    static constexpr int deepest = 200;  // formulas can include text entered by players

    char next() {
        while (!rest.empty() && std::isspace(static_cast<unsigned char>(rest[0]))) rest.remove_prefix(1);
        return rest.empty() ? 0 : rest[0];
    }
    bool take(char sign) {
        if (next() != sign) return false;
        rest.remove_prefix(1);
        return true;
    }

    double sum() {
        double value = product();
        while (isSound) {
            if (take('+'))
                value += product();
            else if (take('-'))
                value -= product();
            else
                break;
        }
        return value;
    }
    double product() {
        double value = factor();
        while (isSound) {
            if (take('*'))
                value *= factor();
            else if (take('/'))
                value /= factor();
            else if (take('%'))
                value = std::fmod(value, factor());
            else
                break;
        }
        return value;
    }
    double factor() {
        bool isNegative = false;
        while (take('-')) isNegative = !isNegative;
        const double value = take('(') ? bracket() : number();
        return isNegative ? -value : value;
    }
    double bracket() {
        if (++depth > deepest) return fail();
        const double value = sum();
        --depth;
        return take(')') ? value : fail();
    }
    double number() {
        const char first = next();
        double value = 0;
        if (!std::isdigit(static_cast<unsigned char>(first)) && first != '.') return fail();
        const auto [end, error] =
            std::from_chars(rest.data(), rest.data() + rest.size(), value, std::chars_format::fixed);
        if (error != std::errc{}) return fail();
        rest.remove_prefix(size_t(end - rest.data()));
        return value;
    }
    double fail() {
        isSound = false;
        return 0;
    }

    std::string_view rest;
    int depth = 0;
    bool isSound = true;
};

}

double AdvGame::CalculateFormula(const std::string& formula) {
    double result = 0;
    if (Formula(formula).compute(result)) return result;
    VekDebug::LogWarning("Cannot compute formula: " + formula);
    return 0;
}

}
