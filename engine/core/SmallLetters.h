#pragma once
#include <cctype>
#include <string>

namespace Engine {

// Only for the letters from A to Z, as in the names of keys and files.

inline char smallLetter(char letter) {
    return char(std::tolower(static_cast<unsigned char>(letter)));
}
inline std::string inSmallLetters(std::string text) {
    for (char& letter : text) letter = smallLetter(letter);
    return text;
}

}
