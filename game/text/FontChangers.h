#pragma once
#include "engine/files/Assets.h"
#include "engine/text/Label.h"
#include "game/text/LanguageChanger.h"

struct LocalizeFontData {
    FIELD(LocalizeLanguage, language, LocalizeLanguage::Japanese);
    FIELD(Engine::Ref<Engine::Font>, fontAsset);
    FIELD(bool, IsLineSpacing);
    FIELD(float, lineSpacing);
};

/// Which font each language has, for many texts at once.
class FontSettings : public Engine::Asset {
public:
    OBJECT_CLASS(FontSettings)
    FIELD(std::vector<LocalizeFontData>, changeFontDatas);
};

/// Gives the label of its object the font of the player's language. What languages are not listed keep the font
/// that it was made with.
class LanguageFont : public LanguageChanger {
public:
    /// Takes the label's font for that of all other languages, once.
    void Capture();
    void ChangeFont(int langID);

protected:
    void Apply(int langID) override { ChangeFont(langID); }
    virtual const std::vector<LocalizeFontData>& Fonts() const = 0;

private:
    Engine::Ref<Engine::Label> targetText;
    Engine::Ref<Engine::Font> defaultFont;
};

class LocalizeFontChanger : public LanguageFont {
public:
    COMPONENT(LocalizeFontChanger)
    FIELD(std::vector<LocalizeFontData>, changeFontDatas);
    FIELD(bool, IsStartSkip);  // whoever fills the label calls StartProc

    void StartProc();
    void onStart() override {
        if (!IsStartSkip) StartProc();
    }

protected:
    const std::vector<LocalizeFontData>& Fonts() const override { return changeFontDatas; }
};

class LocalizeFontSettingChanger : public LanguageFont {
public:
    COMPONENT(LocalizeFontSettingChanger)
    FIELD(Engine::Ref<FontSettings>, fontSettings);

    void onStart() override;

protected:
    const std::vector<LocalizeFontData>& Fonts() const override;
};

/// Does what the FontChangerParent above it says.
class FontChanger : public LocalizeFontSettingChanger {
public:
    COMPONENT(FontChanger)
    void InitializeFontChanger() { Capture(); }
    void onStart() override {}
};

/// Gives every label on its object and below it the font of the player's language.
class FontChangerParent : public LanguageChanger {
public:
    COMPONENT(FontChangerParent)
    FIELD(Engine::Ref<FontSettings>, fontSettings);

    void ChangeAllFonts(int langID);
    void onStart() override;

protected:
    void Apply(int langID) override { ChangeAllFonts(langID); }
};
