#pragma once
#include "engine/files/Assets.h"
#include "engine/ui/Label.h"
#include "game/text/Default.h"
#include "game/text/LanguageChanger.h"

struct LocalizeFontData {
    FIELD(LocalizeLanguage, language, LocalizeLanguage::Japanese);
    FIELD(Engine::Ref<Engine::Font>, fontAsset);
    FIELD(bool, IsLineSpacing);
    FIELD(float, lineSpacing);  // only with IsLineSpacing; stays until another language sets its own
};

/// The font for each language, shared by many texts.
class FontSettings : public Engine::Asset {
public:
    OBJECT_CLASS(FontSettings)
    FIELD(std::vector<LocalizeFontData>, changeFontDatas);
};

/// Gives the label on its object the font for the player's language. Languages that aren't listed keep the label's
/// original font.
class LanguageFont : public LanguageChanger {
public:
    void Capture();  // remembers the label's original font
    void ChangeFont(int langID);

protected:
    void Apply(int langID) override { ChangeFont(langID); }
    virtual const std::vector<LocalizeFontData>& Fonts() const = 0;

private:
    KEPT_FIELD(Default<Engine::Ref<Engine::Font>>, defaultFont);
};

/// Has its own list of fonts.
class LocalizeFontChanger : public LanguageFont {
public:
    COMPONENT(LocalizeFontChanger)
    FIELD(std::vector<LocalizeFontData>, changeFontDatas);
    FIELD(bool, IsStartSkip);  // code that fills the label calls StartProc instead

    void StartProc();
    void onStart() override {
        if (!IsStartSkip) StartProc();
    }

protected:
    const std::vector<LocalizeFontData>& Fonts() const override { return changeFontDatas; }
};

/// Uses a list that many texts share.
class LocalizeFontSettingChanger : public LanguageFont {
public:
    COMPONENT(LocalizeFontSettingChanger)
    FIELD(Engine::Ref<FontSettings>, fontSettings);

    void onStart() override;

protected:
    const std::vector<LocalizeFontData>& Fonts() const override;
};

/// Uses the settings of the FontChangerParent above it.
class FontChanger : public LocalizeFontSettingChanger {
public:
    COMPONENT(FontChanger)
    void InitializeFontChanger() { Capture(); }
    void onStart() override {}
};

/// Sets the font for the player's language on all labels of its object and its children.
class FontChangerParent : public LanguageChanger {
public:
    COMPONENT(FontChangerParent)
    FIELD(Engine::Ref<FontSettings>, fontSettings);

    void ChangeAllFonts(int langID);
    void onStart() override;

protected:
    void Apply(int langID) override { ChangeAllFonts(langID); }
};
