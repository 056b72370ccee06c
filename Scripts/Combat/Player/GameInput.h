#pragma once
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Util/eDirection.h"

class EnemyInst;

// An attack that waits until the fighter can play it.
struct QueuedAttack {
    eAttackType Type = eAttackType::None;
    eDirection Tap = eDirection::None;
    float Snap = 0; // the step towards the enemy that goes with the attack
};

enum class ePlayerAction : int { None, Attack, Dash, Run };

// Turns the player's taps into attacks, dashes and runs.
class GameInput : public ZintObject {
public:
    static constexpr float QUEUE_RESET_TIME = 0.5f;
    // Heights of the rows of taps, as shares of the view; the top row ends at the view's edge.
    static constexpr float LOW_RECT_HEIGHT = 0.5f;
    static constexpr float MID_RECT_HEIGHT = 0.18f;
    static constexpr float TOP_RECT_HEIGHT = 0.5f;
    static constexpr float COMBAT_RANGE_Y = 56; // an enemy farther than this above the fighter's head is out of reach

    void Initialize() { AttackQueueCount = 0; }
    void Tick(float dt); // call it before the fighter ticks
    void ProcessTap(eDirection tap);
    ePlayerAction CombatRangeTest(const Ref<EnemyInst>& enemy, Vec3 range, float& distanceX) const;
    bool GetIsDown() const; // Returns whether the player has pressed in this frame.

    // Returns the zone of a tap at this point of the view (0..1), or None if it lies outside of the view.
    static eDirection GetTapZone(Vec2 viewPoint, float fighterX);
    static void OnGizmos(); // draws the borders of the zones
    // Empty: a developer may fill these in to find a fault in the input.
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
