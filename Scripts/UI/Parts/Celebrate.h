#pragma once

class Transform;
class UIZintImage;
class UIZintText;
enum class eReward : int;

// Effects on a row or a cell when something good has happened to it. Rings, arrows and sparks become children of the screen, so
// that the edge of a list does not cut them off.
namespace Celebrate {

void Claimed(
    const Ref<Transform>& screen, const Ref<Transform>& row, const Ref<UIZintImage>& flash, const Ref<UIZintImage>& ringAt);
void NameScroll(const Ref<UIZintImage>& at, eReward type, int scroll); // does nothing for other rewards
void BecameReady(const Ref<Transform>& screen, const Ref<Transform>& row);

// The level pops green and an arrow rises from the icon. A spark or a ring is for the caller to add.
void Upgraded(const Ref<Transform>& screen, const Ref<UIZintText>& level, const Ref<UIZintImage>& icon);
void Spark(const Ref<Transform>& screen, const Ref<UIZintImage>& at);
void Ring(const Ref<Transform>& screen, const Ref<UIZintImage>& at);

}
