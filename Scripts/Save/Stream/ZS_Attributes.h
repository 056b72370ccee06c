#pragma once
#include "Types/TypeDesc.h"

// Marks for the serializers. The first stands in front of a field, the others inside of a record, with a semicolon.
#define ZS_IgnoreAttribute HIDDEN_FROM_SAVE
#define ZS_IncludeAttribute using ZS_Include = void             // marks the record that holds all others
#define ZS_ParseCallbackAttribute using ZS_ParseCallback = void // OnAfterParse is called after reading from text
