#pragma once
#include "engine/ui/Label.h"
#include "vekworks/inventory/InvItem.h"

// Values that authors attach to objects of a screen, for the screen's code to read. `comment` is a note for
// authors.

class ValueIntegerProperty : public Engine::Component {
public:
    COMPONENT(ValueIntegerProperty)
    FIELD(int, value);
    FIELD(std::string, comment);
};

class ValueListIntProperty : public Engine::Component {
public:
    COMPONENT(ValueListIntProperty)
    FIELD(std::vector<int>, values);
    FIELD(std::string, comment);
};

class ValueListInvItemProperty : public Engine::Component {
public:
    COMPONENT(ValueListInvItemProperty)
    FIELD(std::vector<Vek::InvItem>, values);
    FIELD(std::string, comment);
};

class ValueRichTextProperty : public Engine::Component {
public:
    COMPONENT(ValueRichTextProperty)
    FIELD(Engine::Ref<Engine::Label>, value);
    FIELD(std::string, comment);
};
