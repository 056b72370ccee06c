/*
 * Turns the names of material properties into PropertyIds and keeps each as one constant shared by
 * the whole program, so that drawing code passes an id and does not repeat the string. The string
 * is what ties an id to a material: it has to match the name used there exactly, underscore
 * included, whereas the C++ name can be changed freely.
 */
#pragma once
#include "Render/Material.h"

// The values that the game's materials know, by name.
namespace ShaderProps {

inline const PropertyId UseTextureAlpha = PropertyOf("_UseTextureAlpha");
inline const PropertyId ColorArray = PropertyOf("_ColorArray");
inline const PropertyId MainTex = PropertyOf("_MainTex");
inline const PropertyId Color = PropertyOf("_Color");
inline const PropertyId ColorFrom = PropertyOf("_ColorFrom");
inline const PropertyId ColorTo = PropertyOf("_ColorTo");
inline const PropertyId HueColor1 = PropertyOf("_HueColor1");
inline const PropertyId HueColor2 = PropertyOf("_HueColor2");
inline const PropertyId LerpT = PropertyOf("_LerpT");
inline const PropertyId UseMask = PropertyOf("_UseMask");
inline const PropertyId Brightness = PropertyOf("_Brightness");
inline const PropertyId UseOutline = PropertyOf("_UseOutline");
inline const PropertyId OutlineColor = PropertyOf("_OutlineColor");
inline const PropertyId UseNightTint = PropertyOf("_UseNightTint");
inline const PropertyId AlphaTex = PropertyOf("_AlphaTex");
inline const PropertyId Alpha = PropertyOf("_Alpha");
// The spelling with one "l" and "ete" belongs to the key. Changing it here alone would make an id
// for a different name.
inline const PropertyId PalleteTex = PropertyOf("_PalleteTex");
inline const PropertyId Cutoff = PropertyOf("_Cutoff");
inline const PropertyId Distort = PropertyOf("_Distort");
inline const PropertyId Rotate = PropertyOf("_Rotate");
inline const PropertyId Random = PropertyOf("_Random");
inline const PropertyId TransitionTex = PropertyOf("_TransitionTex");
inline const PropertyId PrerendTex = PropertyOf("_PrerendTex");
inline const PropertyId PalleteRow = PropertyOf("_PalleteRow");
inline const PropertyId TopRow = PropertyOf("_TopRow");
inline const PropertyId MidRow = PropertyOf("_MidRow");
inline const PropertyId LowRow = PropertyOf("_LowRow");

}
