#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "game/conversation/ConversationOption.h"

/// A message of the game itself, with buttons to answer it.
class SystemWindowUI : public Engine::Component {
public:
    COMPONENT(SystemWindowUI)
    virtual void InitButtons() {}
    virtual void RewriteMessage(const std::string& /*text*/) {}
    virtual void SetSelections(const std::vector<ConversationOption>& /*buttonDialogs*/) {}
    virtual void SelectFirstButton() {}
    virtual void InvokeLastButton() = 0;
};
