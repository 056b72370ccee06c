/*
 * Turns one authored YAML tree into a flat JSON array in which objects name their parents by
 * index. A first pass resolves likeness, copies and new names, and records each object with its
 * place and with its components still in YAML. A second pass writes the components, so that a
 * reference can point to an object that comes later in the tree. Errors met on an object are
 * collected with its path and raised together at the end. A separate search lists the component
 * types that the schema does not know.
 */
#include "Template.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <set>

using nlohmann::json;

namespace {

// Keys that an object may have besides its components. AddObject raises an error for any other, so
// a new key must be added here as well as handled.
const std::set<std::string> ObjectKeys = {"at", "scale", "angle", "size", "anchor", "pivot", "stretch", "layer", "tag", "active",
    "like", "copies", "step", "names", "children"};

bool IsComponent(const std::string& key)
{
    // The capital letter alone tells a component from the keys of the object itself.
    return std::isupper(key[0]);
}

// The base's entries with the changes laid over them: maps are merged, anything else is replaced.
YAML::Node Merge(const YAML::Node& base, const YAML::Node& changes)
{
    // Lists are replaced whole: [1, 2] changed by [3] gives [3].
    if (!base.IsMap() || !changes.IsMap())
        return YAML::Clone(changes);
    // A YAML::Node is a handle to shared data. Without the clone the changes would be written into
    // the base template, and whatever else is like it would get them too.
    YAML::Node result = YAML::Clone(base);
    for (const auto& entry : changes) {
        const std::string key = entry.first.as<std::string>();
        if (result[key])
            result[key] = Merge(result[key], entry.second);
        else
            result[key] = YAML::Clone(entry.second);
    }
    return result;
}

// Fractions of width and height, counted from the bottom left: Top is half the width and the full
// height.
struct Anchor {
    double x, y;
};
const std::map<std::string, Anchor> Anchors = {{"TopLeft", {0, 1}}, {"Top", {0.5, 1}}, {"TopRight", {1, 1}}, {"Left", {0, 0.5}},
    {"Center", {0.5, 0.5}}, {"Right", {1, 0.5}}, {"BottomLeft", {0, 0}}, {"Bottom", {0.5, 0}}, {"BottomRight", {1, 0}}};

// Serves one template: objects and mistakes start empty and grow during Write. An object's
// position in the list is its identity in parents, children and references, so entries must not be
// moved or removed once added.
class TemplateWriter {
public:
    TemplateWriter(const TemplateSources& sources, const Schema& schema, ValueWriter& values)
        : sources(sources)
        , schema(schema)
        , values(values)
    {
    }

    // The root is added first and so has index 0, on which FindPart relies. Each parent precedes
    // its children.
    json Write(const std::string& name)
    {
        AddObject(name, sources.at(name), -1, false);
        // Starts only when the whole tree is recorded, because names are searched among all
        // objects and IsView needs their component lists.
        for (size_t i = 0; i < objects.size(); ++i)
            WriteComponents(i);
        if (!mistakes.empty())
            throw std::runtime_error(fmt::format("{}", fmt::join(mistakes, "\n  ")));
        json result = json::array();
        for (Entry& object : objects)
            result.push_back(std::move(object.Json));
        return result;
    }

private:
    struct Entry {
        std::string Name;
        // Index in objects, -1 for the root.
        int Parent;
        std::vector<int> Children;
        std::vector<std::pair<std::string, YAML::Node>> Components; // the transform first
        json Json;
        std::map<std::string, std::string> NewNames; // for the objects below this one, by the names that they were written with
    };

    // Turns an exception into an entry in mistakes, so that the remaining objects and components
    // are still checked in the same run. Whatever the call did before it failed stays in place,
    // which does no harm as Write then returns no result.
    template <class F> void Try(int object, F&& call)
    {
        try {
            call();
        } catch (const std::exception& error) {
            mistakes.push_back(PathOf(object) + ": " + error.what());
        }
    }

    // Joins the names from the root down, as in "Menu/Panel/Title".
    std::string PathOf(int object) const
    {
        const Entry& entry = objects[object];
        return entry.Parent < 0 ? entry.Name : PathOf(entry.Parent) + "/" + entry.Name;
    }

    // Follows a chain of likeness to its end and lays the changes over it from the far end back,
    // so the nearest template wins. Only the node's own "like" is resolved here; that of a child
    // waits until AddObject reaches the child.
    YAML::Node WithBase(const YAML::Node& node) const
    {
        if (!node.IsMap() || !node["like"])
            return node;
        const std::string base = node["like"].as<std::string>();
        const auto found = sources.find(base);
        if (found == sources.end())
            throw std::runtime_error("there is no template " + base + " to be like");
        YAML::Node changes = YAML::Clone(node);
        changes.remove("like");
        return Merge(WithBase(found->second), changes);
    }

    // Goes from the parent up to the root and lets each level rename the result of the level
    // below. If the parent turns Icon into Badge and the root turns Badge into Medal, Icon becomes
    // Medal.
    std::string Renamed(std::string name, int parent) const
    {
        for (int above = parent; above >= 0; above = objects[above].Parent)
            if (const auto found = objects[above].NewNames.find(name); found != objects[above].NewNames.end())
                name = found->second;
        return name;
    }

    void AddObject(const std::string& name, const YAML::Node& authored, int parent, bool isBelowRect)
    {
        // The index is kept instead of a reference, since adding children can move the entries of
        // the vector.
        const int index = int(objects.size());
        objects.push_back({Renamed(name, parent), parent, {}, {}, json::object()});
        if (parent >= 0)
            objects[parent].Children.push_back(index);
        // Children are added inside this call but have a Try of their own, so a mistake in one
        // does not stop its siblings. A mistake in this object's own keys does leave out its
        // children.
        Try(index, [&] {
            const YAML::Node node = WithBase(authored);
            // Everything below a rect is a rect too, whether or not it has one of these keys.
            const bool isRect = isBelowRect || node["size"] || node["anchor"] || node["stretch"];
            // Must run before the loop over the keys, as it adds the transform, which has to be
            // component 0.
            WritePlace(objects[index], node, isRect);
            for (const auto& entry : node)
                if (const std::string key = entry.first.as<std::string>(); IsComponent(key))
                    objects[index].Components.emplace_back(key.substr(0, key.find('~')), entry.second); // "Image~2": a second one
                else if (!ObjectKeys.contains(key))
                    throw std::runtime_error(fmt::format("an object has no {}", key));
            // Must be set before the children are added, because Renamed reads it for each of
            // them.
            if (node["names"])
                objects[index].NewNames = node["names"].as<std::map<std::string, std::string>>();
            if (node["children"])
                AddChildren(index, node["children"], isRect);
        });
    }

    // Children are a map from names to objects, or a list of such maps if names repeat.
    void AddChildren(int parent, const YAML::Node& children, bool isRect)
    {
        if (children.IsSequence()) {
            for (const YAML::Node& part : children)
                AddChildren(parent, part, isRect);
            return;
        }
        for (const auto& child : children) {
            const std::string name = child.first.as<std::string>();
            // Looks at the child as written, before its "like" is resolved, so "copies" in the
            // base template does not multiply the child.
            if (!child.second.IsMap() || !child.second["copies"]) {
                AddObject(name, child.second, parent, isRect);
                continue;
            }
            // Makes the copies Name_1, Name_2..., each a step further than the one before.
            const auto step = child.second["step"] ? child.second["step"].as<std::vector<double>>() : std::vector<double>{0, 0};
            const auto start = child.second["at"] ? child.second["at"].as<std::vector<double>>() : std::vector<double>{0, 0};
            // With at [10, 0], step [5, 0] and 3 copies, Name_1 is at 10, Name_2 at 15 and Name_3
            // at 20.
            for (int i = 0; i < child.second["copies"].as<int>(); ++i) {
                // Each copy needs a node of its own, as the next line would otherwise change the
                // template's source. The keys "copies" and "step" stay in it, but AddObject does
                // not act on them.
                YAML::Node copy = YAML::Clone(child.second);
                copy["at"] = std::vector<double>{start.at(0) + i * step.at(0), start.at(1) + i * step.at(1)};
                AddObject(fmt::format("{}_{}", name, i + 1), copy, parent, isRect);
            }
        }
    }

    // Puts name, parent and flags straight into the object's JSON, and everything about position
    // into a transform component.
    void WritePlace(Entry& object, const YAML::Node& node, bool isRect)
    {
        object.Json["name"] = object.Name;
        object.Json["parent"] = object.Parent;
        if (isRect)
            object.Json["isRect"] = true;
        if (node["active"])
            object.Json["active"] = node["active"].as<bool>();
        if (node["tag"])
            object.Json["tag"] = node["tag"].as<std::string>();
        if (node["layer"])
            object.Json["layer"] = node["layer"].as<int>();

        // Built as YAML so that WriteComponents can treat it like a component that an author
        // wrote. If nothing is set it stays null and the transform gets no fields.
        YAML::Node place;
        const auto pair = [](double x, double y) { return YAML::Load(fmt::format("[{}, {}]", x, y)); };
        if (node["angle"])
            place["localEulerZ"] = node["angle"];
        if (node["scale"]) {
            // A single number scales both axes: 2 gives [2, 2, 1].
            const auto scale = node["scale"].IsSequence() ? node["scale"].as<std::vector<double>>()
                                                          : std::vector<double>(2, node["scale"].as<double>());
            place["localScale"] = YAML::Load(fmt::format("[{}, {}, 1]", scale.at(0), scale.at(1)));
        }
        if (!isRect) {
            if (node["at"])
                place["localPosition"] = node["at"];
            object.Components.emplace_back("Transform", place);
            return;
        }

        // A rect without an anchor hangs on the centre of its parent.
        Anchor anchor{0.5, 0.5};
        if (node["anchor"]) {
            const auto found = Anchors.find(node["anchor"].as<std::string>());
            if (found == Anchors.end())
                throw std::runtime_error(
                    "anchors are TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight");
            anchor = found->second;
        }
        // The pivot follows the anchor, so a rect at TopRight is placed by its own top right
        // corner.
        place["anchorMin"] = place["anchorMax"] = place["pivot"] = pair(anchor.x, anchor.y);
        if (node["size"])
            place["sizeDelta"] = node["size"];
        if (node["at"])
            place["anchoredPosition"] = node["at"];
        // Comes after size, at and anchor because it replaces what they set.
        if (node["stretch"]) {
            // Margins: left, bottom, right, top.
            const auto m = node["stretch"].IsSequence() ? node["stretch"].as<std::vector<double>>() : std::vector<double>(4, 0);
            place["anchorMin"] = pair(0, 0);
            place["anchorMax"] = pair(1, 1);
            place["pivot"] = pair(0.5, 0.5);
            // Margins [10, 20, 30, 40] give a size of [-40, -60] against the parent, and the next
            // line moves the centre by [-10, -10], half the difference between opposite sides.
            place["sizeDelta"] = pair(-m.at(0) - m.at(2), -m.at(1) - m.at(3));
            place["anchoredPosition"] = pair((m[0] - m[2]) / 2, (m[1] - m[3]) / 2);
        }
        // Comes last, so an authored pivot wins over those from anchor and stretch.
        if (node["pivot"])
            place["pivot"] = node["pivot"];
        object.Components.emplace_back("RectTransform", place);
    }

    void WriteComponents(int index)
    {
        // Names in the fields are searched from this object, so the search has to be set anew
        // before its components are written.
        values.FindInTemplate = [&](const std::string& name, const std::string& type) { return FindPart(index, name, type); };
        json components = json::array();
        for (const auto& [type, fields] : objects[index].Components) {
            json component = {{"type", type}};
            // Each component is tried on its own, and is added below even if it fails. That keeps
            // its position equal to the one that ReferenceTo counts.
            Try(index, [&, &type = type, &fields = fields] {
                if (!schema.Is(type, "Component"))
                    throw std::runtime_error("there is no component " + type);
                Named(type, [&] {
                    // A component without a map, such as a bare key, is written without fields.
                    json written = fields.IsMap() ? values.WriteFields(fields, type) : json::object();
                    if (schema.Is(type, "BaseRefs"))
                        BindMembers(index, type, written);
                    if (!written.empty())
                        component["fields"] = std::move(written);
                });
            });
            components.push_back(std::move(component));
        }
        objects[index].Json["components"] = std::move(components);
    }

    // A view binds its members to the objects of the same name below it, lists to Name_1, Name_2...
    void BindMembers(int index, const std::string& type, json& written)
    {
        for (const Schema::Field& field : schema.Fields(type)) {
            std::string element = ElementOf(field.Type, "List");
            const bool isList = !element.empty();
            // "List<Ref<Image>>" gives "Ref<Image>" and then "Image". A field that is no reference
            // gives an empty target and is passed over below.
            const std::string target = ElementOf(isList ? element : field.Type, "Ref");
            const bool isPart = schema.Is(target, "Component") || target == "SceneObject";
            // A member that the author set stays as it is, even if it was set to null.
            if (!isPart || written.contains(field.Name) || field.Has("NotCopied"))
                continue;
            if (isList) {
                json list = json::array();
                for (const int part : FindList(index, field.Name))
                    list.push_back(Named(field.Name, [&] { return ReferenceTo(part, target); }));
                if (list.empty() && !field.Has("MayBeUnbound"))
                    mistakes.push_back(
                        fmt::format("{}: {}.{} finds no objects {}_1...", PathOf(index), type, field.Name, field.Name));
                written[field.Name] = std::move(list);
                continue;
            }
            // Members called T or RT refer to the object itself; the others are searched by name
            // below it.
            const bool isOwnPlace = field.Name == "T" || field.Name == "RT";
            const int part = isOwnPlace ? index : FindBelow(index, field.Name);
            if (part >= 0)
                written[field.Name] = Named(field.Name, [&] { return ReferenceTo(part, target); });
            else if (!field.Has("MayBeUnbound"))
                mistakes.push_back(fmt::format("{}: {}.{} finds no object of that name", PathOf(index), type, field.Name));
        }
    }

    // Returns the objects Name_1, Name_2..., or if there are none, all that are called Name, in the order of the file.
    std::vector<int> FindList(int index, const std::string& name) const
    {
        std::vector<int> parts;
        // The number to look for is one more than the count found, so the list ends at the first
        // gap: with Slot_1, Slot_2 and Slot_4 it holds two.
        for (int part; (part = FindBelow(index, fmt::format("{}_{}", name, parts.size() + 1))) >= 0;)
            parts.push_back(part);
        if (parts.empty())
            AddAllBelow(index, name, parts);
        return parts;
    }

    void AddAllBelow(int index, const std::string& name, std::vector<int>& parts) const
    {
        for (int child : objects[index].Children) {
            if (objects[child].Name == name)
                parts.push_back(child);
            // A view can itself be a part, but its inside is not searched, as in FindBelow.
            if (!IsView(child))
                AddAllBelow(child, name, parts);
        }
    }

    // A view is an object with a component that derives from BaseRefs.
    bool IsView(int index) const
    {
        for (const auto& [type, fields] : objects[index].Components)
            if (schema.Is(type, "BaseRefs"))
                return true;
        return false;
    }

    // Searches breadth first, and not inside other views, whose parts belong to them. Returns -1 if there is no such object.
    int FindBelow(int index, const std::string& name) const
    {
        // Begins with the children, so the object does not find itself. The object nearest to it
        // wins, and on the same level the one found first.
        std::vector<int> level = objects[index].Children;
        while (!level.empty()) {
            std::vector<int> next;
            for (int child : level) {
                if (objects[child].Name == name)
                    return child;
                if (!IsView(child))
                    next.insert(next.end(), objects[child].Children.begin(), objects[child].Children.end());
            }
            level = std::move(next);
        }
        return -1;
    }

    // Writes "#3" for object 3 and "#3.0" for its first component. Among several components that
    // fit, the first is taken, and one of a derived type fits too.
    std::string ReferenceTo(int object, const std::string& type) const
    {
        if (type == "SceneObject")
            return fmt::format("#{}", object);
        const auto& components = objects[object].Components;
        for (size_t i = 0; i < components.size(); ++i)
            if (schema.Is(components[i].first, type))
                return fmt::format("#{}.{}", object, i);
        throw std::runtime_error(fmt::format("{} has no {}", PathOf(object), type));
    }

    // "." is the object itself. A path starts at the object or at the template's root. A single name is also found deeper down.
    std::string FindPart(int index, const std::string& name, const std::string& type) const
    {
        if (name == ".")
            return ReferenceTo(index, type);
        if (name.starts_with("./")) // finds the object by the name that it was written with, even if it has been renamed
            return FindPart(index, Renamed(name.substr(2), index), type);
        // The object's own children come before those of the root, so a name near the object hides
        // the same name elsewhere.
        for (int start : {index, 0}) {
            int found = start;
            // "Panel/Title" goes to the child Panel and then to its child Title. Unlike FindBelow,
            // these steps also lead into views.
            for (size_t begin = 0; begin <= name.size() && found >= 0;) {
                const size_t end = std::min(name.find('/', begin), name.size());
                const std::string step = name.substr(begin, end - begin);
                int next = -1;
                for (int child : objects[found].Children)
                    if (next < 0 && objects[child].Name == step)
                        next = child;
                found = next;
                begin = end + 1;
            }
            if (found < 0 && name.find('/') == name.npos)
                found = FindBelow(start, name);
            if (found >= 0)
                return ReferenceTo(found, type);
        }
        // Empty tells ValueWriter to look among the assets. An object that is found but lacks the
        // component raises an error in ReferenceTo instead.
        return {};
    }

    const TemplateSources& sources;
    const Schema& schema;
    ValueWriter& values;
    std::vector<Entry> objects;
    std::vector<std::string> mistakes;
};

}

// Collects from the object, the template that it is like and all children, by recursion. It reads
// the sources as written and merges nothing.
std::set<std::string> MissingComponents(const YAML::Node& object, const TemplateSources& sources, const Schema& schema)
{
    std::set<std::string> missing;
    if (!object.IsMap())
        return missing;
    const auto addBelow = [&](const YAML::Node& child) { missing.merge(MissingComponents(child, sources, schema)); };
    for (const auto& entry : object) {
        const std::string key = entry.first.as<std::string>(), type = key.substr(0, key.find('~'));
        if (IsComponent(key) && !schema.Knows(type))
            missing.insert(type);
    }
    // An unknown base is passed over here; WithBase raises the error when the template is written.
    if (object["like"])
        if (const auto base = sources.find(object["like"].as<std::string>()); base != sources.end())
            addBelow(base->second);
    const YAML::Node children = object["children"];
    // Handles children given as a list of maps. In any other case it runs over an empty list, and
    // the map is handled below.
    for (const YAML::Node& part : children&& children.IsSequence() ? children : YAML::Load("[]"))
        for (const auto& child : part)
            addBelow(child.second);
    if (children && children.IsMap())
        for (const auto& child : children)
            addBelow(child.second);
    return missing;
}

json WriteTemplate(const std::string& name, const TemplateSources& sources, const Schema& schema, ValueWriter& values)
{
    return TemplateWriter(sources, schema, values).Write(name);
}
