/*
 * Gathers the movement curves in one asset, as public members without any logic of their own. Each
 * is a separate AnimationCurve that code reads by its member name, so reshaping one leaves the
 * others as they are.
 */
#pragma once
#include "Assets/Asset.h"
#include "Assets/Curve.h"

// Curves for movements, over 0..1. A curve without keys is a straight line.
class CurvesAsset : public Asset {
public:
    AnimationCurve transIn;
    AnimationCurve transOut;
    AnimationCurve bulgeIn;
    AnimationCurve bulgeOut;
    AnimationCurve buttonBulge;
    AnimationCurve slowIn;
    AnimationCurve fastToSlow;
    AnimationCurve backHalfToFinal;
    AnimationCurve bombItemThrow;
    AnimationCurve bombShadowThrow;
    AnimationCurve dropletBounce;
    AnimationCurve sideScreenSlide;
    AnimationCurve playerStatArrow;
    AnimationCurve barCurve;
    AnimationCurve gameOverZoomIn;
    AnimationCurve playerGameOverGlow;
    AnimationCurve hugeOverShoot;
    AnimationCurve bezierThrow;
    AnimationCurve playerHop;
    AnimationCurve bgFlash;
    AnimationCurve flashCurve;
    AnimationCurve alphaFlickerCurve;
    AnimationCurve smoothParabola;
    AnimationCurve volumeCurve;
    AnimationCurve dashPunchCurve;
    AnimationCurve dashSlideCurve;
    AnimationCurve introSlide;
    AnimationCurve trainLeave;
    AnimationCurve shadowKickCurve;
    AnimationCurve boomBoxCurve;
    AnimationCurve doggyJumpCurveX;
    AnimationCurve doggyJumpCurveY;
};
