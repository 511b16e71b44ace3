#pragma once
#include "engine/core/Field.h"
#include "engine/scene/SceneObject.h"

/// The languages by their ids.
ENUMERATION(LocalizeLanguage, Japanese, English, Korean, SimplifiedChinese, TraditionalChinese, Arabic, Deutsch,
            France, Spanish, Hindi, Russian, Brazilian, Italian)

/// The base of components that adapt something to the player's language, at the start and when it changes.
class LanguageChanger : public Engine::Component {
public:
    void onStart() override { Follow(); }

protected:
    /// Applies the current language now, and every new one until the component is destroyed.
    void Follow();
    virtual void Apply(int langID) = 0;

    /// The first entry for the language, or null.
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
