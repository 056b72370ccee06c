/*
 * Holds the map's district nodes, texts, character images and scroll view for the code that drives
 * the screen.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class UINodeRefs;

class UIMapRefs : public BaseRefs {
public:
    /* The list position carries no level number; a node tells its own through
       UINodeRefs::GetTypeId. */
    List<Ref<UINodeRefs>> Nodes;
    Ref<UIZintText> TapText;
    Ref<UIZintText> NewsText;
    Ref<UIZintImage> Fighter;
    Ref<UIZintImage> DrZDrone;
    Ref<UIZintImage> DrZGas;
    Ref<UIZintButton> ContinueButton;
    Ref<UIZintScrollview> Scrollview;
};
