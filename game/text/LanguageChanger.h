#pragma once
#include "engine/core/Field.h"
#include "engine/scene/SceneObject.h"

/// The languages by their numbers.
ENUMERATION(LocalizeLanguage, Japanese, English, Korean, SimplifiedChinese, TraditionalChinese, Arabic, Deutsch,
            France, Spanish, Hindi, Russian, Brazilian, Italian)

/// Adapts something to the player's language: when it starts, and whenever the language changes.
class LanguageChanger : public Engine::Component {
public:
    void onStart() override { Follow(); }

protected:
    /// Applies the present language, and each later one until it is destroyed.
    void Follow();
    virtual void Apply(int langID) = 0;

    /// The first entry of the language, or none.
    template <class Entry>
    static const Entry* EntryOf(const std::vector<Entry>& entries, int langID) {
        for (const Entry& entry : entries)
            if (int(entry.language) == langID) return &entry;
        return nullptr;
    }

private:
    void OnChangeLanguage(int langID) { Apply(langID); }
    bool isFollowing = false;
};
