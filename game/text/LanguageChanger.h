#pragma once
#include "engine/scene/SceneObject.h"
#include "game/text/GameLanguage.h"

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
        const auto language = GameLanguage::Of(langID);
        for (const Entry& entry : entries)
            if (entry.language == language) return &entry;
        return nullptr;
    }

private:
    void OnChangeLanguage(int langID) { Apply(langID); }
    bool isFollowing = false;
};
