#pragma once
#include "Combat/Actors/eDirection.h"
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class EnemyInst;

// An attack that waits until the fighter can play it.
struct QueuedAttack {
    eAttackType Type = eAttackType::None;
    eDirection Tap = eDirection::None;
    float Snap = 0; // the step to the enemy that goes with it
};

enum class ePlayerAction : int { None, Attack, Dash, Run };

// Makes attacks, dashes and runs of the player's taps.
class GameInput : public ZintObject {
public:
    static constexpr float QUEUE_RESET_TIME = 0.5f;
    static constexpr float LOW_RECT_HEIGHT = 0.5f; // the rows of taps, in heights of the view: the top one ends with it
    static constexpr float MID_RECT_HEIGHT = 0.18f;
    static constexpr float TOP_RECT_HEIGHT = 0.5f;
    static constexpr float COMBAT_RANGE_Y = 56; // an enemy so high above the fighter's head is out of reach

    void Initialize() { AttackQueueCount = 0; }
    void Tick(float dt); // before the fighter's own
    void ProcessTap(eDirection tap);
    ePlayerAction CombatRangeTest(const Ref<EnemyInst>& enemy, Vec3 range, float& distanceX) const;
    bool GetIsDown() const; // in this frame

    // Where a tap on the game's picture falls: the view counts from 0 to 1. None: beside it.
    static eDirection GetTapZone(Vec2 viewPoint, float fighterX);
    static void OnGizmos(); // where the zones meet
    // For a developer to fill while he hunts a fault of the input.
    static void DebugInput() { }
    static void DrawEdgeLineX(float, float, Color, float) { }
    static void DrawEdgeLineY(float, float, Color, float) { }

    std::array<QueuedAttack, 3> AttackQueue; // the last one is played first
    int AttackQueueCount = 0;
    float QueueResetTimer = 0;

private:
    void ReadTap();
    void TickQueue(float dt);
};
