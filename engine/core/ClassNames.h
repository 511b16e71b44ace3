#pragma once
#include <functional>
#include <map>
#include <string>

namespace Engine {

class Class;

/// All classes that data can name, in the order of the alphabet.
const std::map<std::string, const Class*, std::less<>>& classNames();

}
