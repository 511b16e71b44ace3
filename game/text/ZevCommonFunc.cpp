#include "game/text/ZevCommonFunc.h"

#include <algorithm>
#include <utility>

#include "engine/core/Split.h"
#include "game/text/GameLanguage.h"
#include "vekworks/options/Options.h"

namespace {

// Some emotions have special pictures for telephone calls, for a character who is tied up, or with a notebook.
// There is no rule: 電話悲鳴, for example, has none.
constexpr std::pair<std::string_view, std::string_view> emotions[] = {
    {"通常", "normal"},
    {"笑う", "laugh"},
    {"微笑", "smile"},
    {"喜ぶ", "happy"},
    {"怒る", "angry"},
    {"悲しむ", "sad"},
    {"悲しむ2", "sad2"},
    {"驚く", "surprise"},
    {"怖がる", "fear"},
    {"焦る", "panic"},
    {"困惑", "confuse"},
    {"疑問", "question"},
    {"呆れる", "amazed"},
    {"神妙", "mysterious"},
    {"迫真", "veracity"},
    {"関心", "interested"},
    {"シリアス", "serious"},
    {"気が重い", "heavy"},
    {"悲鳴", "scream"},
    {"落ち着け", "calmdown"},
    {"病気", "sick"},
    {"病気2", "sick2"},
    {"呪い", "curse"},
    {"呪い2", "curse2"},
    {"メガネ", "glasses"},
    {"車寝", "sleep"},
    {"電話", "phone"},
    {"画面凝視", "phone2"},
    {"電話着信", "call"},
    {"電話通常", "phone_normal"},
    {"電話笑う", "phone_laugh"},
    {"電話微笑", "phone_smile"},
    {"電話喜ぶ", "phone_happy"},
    {"電話怒る", "phone_angry"},
    {"電話悲しむ", "phone_sad"},
    {"電話泣き", "phone_sad2"},
    {"電話驚く", "phone_surprise"},
    {"電話怖がる", "phone_fear"},
    {"電話焦る", "phone_panic"},
    {"電話困惑", "phone_confuse"},
    {"電話疑問", "phone_question"},
    {"電話呆れる", "phone_amazed"},
    {"電話神妙", "phone_mysterious"},
    {"電話迫真", "phone_veracity"},
    {"電話関心", "phone_interested"},
    {"電話気が重い", "phone_heavy"},
    {"手帳思案", "note"},
    {"手帳電話思案", "phone_note"},
    {"拘束怒る", "angry_bind"},
    {"拘束焦る", "panic_bind"},
    {"腕見せ", "arm"},
    {"マスク・デ・夜野", "masked"},
};

}

std::string ZevCommonFunc::CustomTagReplace(std::string srcString) {
    std::string text = std::move(srcString);
    if (GameLanguage::Of(Vek::Options::GetLanguage()) == LocalizeLanguage::Japanese)
        Engine::replaceAll(text, "、", " ");
    constexpr std::pair<const char*, const char*> tags[] = {
        {"word1", "#ffc926"}, {"word2", ""}, {"word3", "#7AE9FF"}, {"b", "#ff8080"}};
    for (const auto& [name, colour] : tags) {
        const std::string opening = std::string("<") + name + ">", closing = std::string("</") + name + ">";
        for (size_t start; (start = text.find(opening)) != text.npos;) {
            const size_t end = text.find(closing, start);
            if (end == text.npos) break;
            const size_t inside = start + opening.size();
            std::string with = text.substr(inside, end - inside);
            if (*colour) with = "<color=" + std::string(colour) + ">" + with + "</color>";
            Engine::replaceAll(text, text.substr(start, end + closing.size() - start), with);
        }
    }
    return text;
}

std::string ZevCommonFunc::GetEmotionValue(std::string_view emotionLabel) {
    const auto* found =
        std::ranges::find(emotions, emotionLabel, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(emotions) ? std::string() : std::string(found->second);
}
