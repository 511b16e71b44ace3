#pragma once

/// Switches an object, or that of a component, on or off. Null is fine, since screens may lack some of their parts.
template <class T>
void Show(const T& part, bool isShown) {
    if (!part) return;
    if constexpr (requires { part->setActive(isShown); })
        part->setActive(isShown);
    else
        part->object().setActive(isShown);
}
