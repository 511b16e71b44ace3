#pragma once
#include <string>

namespace Vek {
class SpeechLine;
}

namespace LineText {

/// A speech line in the player's language, or the original if there is no translation. "" if there is no such line.
/// Unlike RuntimeLanguages::GetTranslation, it ignores fallback languages and never warns.
std::string Of(int lineID);
std::string In(int language, const Vek::SpeechLine& line);  // the same in this one

}
