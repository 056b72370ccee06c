#pragma once
#include "Presentation/Screens/UIElement.h"

// A screen that knows the types of its view record and of its content. Both types need only be declared here.
template <class RefsType, class ContentType = Object, class Base = UIElement> class Screen : public Base {
public:
    Ref<RefsType> Refs() const { return Cast<RefsType>(this->RefsValue); }           // nothing until it is loaded
    Ref<ContentType> Content() const { return Cast<ContentType>(this->RawContent); } // nothing if the content is of another type
};
