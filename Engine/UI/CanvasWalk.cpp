#include "UI/CanvasWalk.h"
#include "UI/Canvas.h"
#include "UI/Controls.h"
#include "UI/Pointer.h"

namespace {

// What a component means to the walk, worked out once for each type.
enum Role : uint8_t { NoRole, IsCanvas, IsGroup, IsGraphic, IsScrollView, IsSelectable };

Role FindRole(const Component& component)
{
    if (dynamic_cast<const Graphic*>(&component))
        return IsGraphic;
    if (dynamic_cast<const Selectable*>(&component))
        return IsSelectable;
    if (dynamic_cast<const Canvas*>(&component))
        return IsCanvas;
    if (dynamic_cast<const CanvasGroup*>(&component))
        return IsGroup;
    return dynamic_cast<const ScrollView*>(&component) ? IsScrollView : NoRole;
}

Role RoleOf(const Component& component)
{
    static std::vector<std::pair<const TypeDesc*, Role>> roles; // types that are asked for most often move to the front
    const TypeDesc* const type = &component.Type();
    const auto found = std::ranges::find(roles, type, &std::pair<const TypeDesc*, Role>::first);
    if (found == roles.end())
        return roles.emplace_back(type, FindRole(component)).second;
    const Role role = found->second;
    if (found != roles.begin())
        std::iter_swap(found, found - 1);
    return role;
}

}

const CanvasWalk& CanvasWalk::Now()
{
    static CanvasWalk walk;
    walk.Start();
    return walk;
}

void CanvasWalk::Start()
{
    Items.clear();
    Clips.clear();
    parts.clear();
    for (const Canvas* canvas : Canvas::Live())
        if (canvas->IsOutermost())
            parts.push_back({&canvas->GetTransform(), {}, canvas->SortingOrder});
    for (size_t i = 0; i < parts.size(); ++i) {
        const Part part = parts[i]; // a copy, since the list grows meanwhile
        parts[i].First = Items.size();
        Visit(*part.Top, part.Above);
        parts[i].End = Items.size();
    }

    const auto isLower = [](const Part& a, const Part& b) { return a.Order < b.Order; };
    if (std::is_sorted(parts.begin(), parts.end(), isLower))
        return;
    std::stable_sort(parts.begin(), parts.end(), isLower);
    static std::vector<Item> sorted;
    sorted.clear();
    for (const Part& part : parts)
        sorted.insert(sorted.end(), Items.begin() + ptrdiff_t(part.First), Items.begin() + ptrdiff_t(part.End));
    std::swap(Items, sorted);
}

int CanvasWalk::ClipTo(const RectTransform& area, int outer)
{
    Vec3 corners[4];
    area.WorldCorners(corners);
    Vec2 min = corners[0].XY(), max = min;
    for (const Vec3& corner : corners) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    if (outer >= 0) {
        const Rect& limit = Clips[size_t(outer)];
        min = {std::max(min.x, limit.x), std::max(min.y, limit.y)};
        max = {std::min(max.x, limit.Max().x), std::min(max.y, limit.Max().y)};
    }
    min = {std::round(min.x), std::round(min.y)};
    max = {std::max(min.x, std::round(max.x)), std::max(min.y, std::round(max.y))};
    Clips.push_back({min.x, min.y, max.x - min.x, max.y - min.y});
    return int(Clips.size()) - 1;
}

void CanvasWalk::Visit(const Transform& transform, State state)
{
    const SceneObject& object = transform.Owner();
    if (!object.IsActiveInScene())
        return;

    static std::vector<std::pair<Component*, Role>> shown; // shared by all calls: no longer used when children are visited
    shown.clear();
    for (Component* component : object.Components()) {
        const Role role = component == &transform ? NoRole : RoleOf(*component);
        if (role == NoRole)
            continue;
        if (role == IsCanvas) {
            const auto& canvas = static_cast<const Canvas&>(*component);
            if (!canvas.IsLive())
                return;
            if (canvas.OverridesSorting && !state.IsTop) {
                state.IsTop = true;
                parts.push_back({&transform, state, canvas.SortingOrder});
                return;
            }
            const auto* caster = object.Find<RayCaster>();
            state.HasCaster = caster && caster->IsLive();
        } else if (role == IsGroup && component->IsLive()) {
            const auto& group = static_cast<const CanvasGroup&>(*component);
            state.Alpha *= group.Alpha;
            state.IsInteractable &= group.Interactable ? !PointerEvents::HasRefused(group) : group.KeepsLook;
            state.BlocksPointer &= group.BlocksPointer;
        } else if (role == IsScrollView) {
            const auto& view = static_cast<const ScrollView&>(*component);
            state.Viewport = view.Viewport ? static_cast<const Transform*>(view.Viewport.Get()) : &transform;
        } else if ((role == IsGraphic || role == IsSelectable) && component->IsLive())
            shown.emplace_back(component, role);
    }
    if (state.Viewport == &transform && transform.IsRect())
        state.Clip = ClipTo(static_cast<const RectTransform&>(transform), state.Clip);

    for (const auto& [component, role] : shown)
        if (role == IsSelectable)
            static_cast<Selectable*>(component)->ShowState(state.IsInteractable);
        else {
            const auto* graphic = static_cast<const Graphic*>(component);
            Items.push_back({graphic, state.Alpha, state.Clip, graphic->TakesPointer && state.BlocksPointer && state.HasCaster});
        }
    state.IsTop = false;
    for (const Transform* child : transform.Children())
        Visit(*child, state);
}
