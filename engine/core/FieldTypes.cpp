#include "engine/core/ClassOf.h"

namespace Engine {

template const FieldType* typeOf<bool>();
template const FieldType* typeOf<int>();
template const FieldType* typeOf<float>();
template const FieldType* typeOf<std::string>();
template const FieldType* typeOf<Colour>();
template const FieldType* typeOf<Vector2>();
template const FieldType* typeOf<Vector3>();
template const FieldType* typeOf<Argument>();
template const FieldType* typeOf<std::vector<int>>();
template const FieldType* typeOf<std::vector<std::string>>();

}
