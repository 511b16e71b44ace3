#pragma once
#include <string>

#include "vekworks/actionlist/Action.h"

/// Calls those of the checks that are about the action's class.
template <class... Kinds>
void CheckByClass(const Vek::Action& action, const std::string& place,
                  void (*... checks)(const Kinds&, const std::string&)) {
    const auto check = [&]<class Kind>(void (*tell)(const Kind&, const std::string&)) {
        if (const auto* one = dynamic_cast<const Kind*>(&action)) tell(*one, place);
    };
    (check(checks), ...);
}
