#pragma once

/// Switches an object, or that of a component, on or off. None is fine: screens can do without some of their parts.
template <class T>
void Show(const T& part, bool isShown) {
    if (!part) return;
    if constexpr (requires { part->setActive(isShown); })
        part->setActive(isShown);
    else
        part->object().setActive(isShown);
}
