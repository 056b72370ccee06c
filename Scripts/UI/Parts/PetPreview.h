#pragma once

class UIZintImage;
enum class eAnimTag : int;
struct PetDef;

// A pet that moves in a Part_PetPreview. The image carries a ZintAnimScript, and stands at the pet's offset from the middle
// of its parent.
namespace PetPreview {

void Stand(const Ref<UIZintImage>& image, const PetDef& pet); // the pet does not move
void Loop(const Ref<UIZintImage>& image, const PetDef& pet, eAnimTag clip);
void PlayThenIdle(const Ref<UIZintImage>& image, const PetDef& pet, eAnimTag clip);
void Stop(const Ref<UIZintImage>& image); // call this before the image shows a plain picture again

}
