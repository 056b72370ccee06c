#include "Combat/Projectiles/ProjectileInst.h"
#include "Presentation/Juice/Juice.h"
#include "Render/SpriteRenderer.h"

void ProjectileInst::DashFX(eDashType dashType, float duration)
{
    if (!R.empty())
        GameCode::JuiceDashIt(R[0], dashType, duration, InstanceId());
}
