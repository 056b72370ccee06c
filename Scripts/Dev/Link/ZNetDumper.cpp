#include "Dev/Link/ZNetDumper.h"
#include "Core/Text.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetTypeCache.h"
#include "Dev/Link/ZNetValues.h"

#include <fmt/ranges.h>

using ZNetHelper::COLORIZE;

constexpr size_t BlanksPerLevel = 2;

std::string ZNetDumper::Dump(const AnyValue& target, std::string_view grep)
{
    ZNetDumper dumper;
    dumper.grep = grep;
    dumper.Builder = "[Dump] ";
    if (!target) {
        dumper.WriteLine(dumper.FormatValue(target));
        return dumper.Builder;
    }
    const bool isList = target.IsSequence();
    dumper.WriteLine(isList ? fmt::format("{0} ({1}) [", ZNetTypeCache::GetNiceName(*target.Type()), target.Count())
                            : target.ToString() + " {");
    dumper.DumpInternal(target);
    dumper.WriteLine(isList ? "]" : "}");
    return dumper.Builder;
}

std::string ZNetDumper::GetVarGrep(const ZNetVarInfo& member, const AnyValue& value)
{
    return fmt::format("{} {} {} {}{} {}", ZNetTypeCache::GetNiceName(*member.MetaType),
        !member.MetaInfo || member.MetaInfo->IsPublic() ? "public" : "private",
        member.IsMethod()         ? "method"
            : member.IsProperty() ? "property"
                                  : "field",
        member.IsStatic() ? "static " : "", member.Name, ZNetHelper::GetString(value).value_or(""));
}

void ZNetDumper::Assert(bool expression, std::string_view message)
{
    if (!expression)
        Log::Error(fmt::format("[Assert] {}", message));
}

void ZNetDumper::DumpInternal(const AnyValue& target)
{
    if (target.IsSequence())
        return DumpItems(target);
    if (!target.AsObject())
        return WriteLine(FormatValue(target));
    if (const auto [first, isNew] = DumpedObjects.try_emplace(target.AsObject()->Id(), CurrentLine); !isNew)
        return WriteLine(COLORIZE(fmt::format("(Object already dumped at line {0})", first->second), ZNetColor::Red));

    ++CurrentDepth;
    for (const ZNetVarInfo& member : ZNetVarInfo::GetVarsInfo(*target.Type())) {
        const AnyValue value = member.GetValue(target);
        if (!member.IsMethod() && (grep.empty() || ZNetHelper::GrepMatch(GetVarGrep(member, value), grep)))
            DumpMember(member, value);
    }
    --CurrentDepth;
}

void ZNetDumper::DumpDeeper(const AnyValue& target)
{
    ++CurrentDepth;
    DumpInternal(target);
    --CurrentDepth;
}

void ZNetDumper::DumpMember(const ZNetVarInfo& member, const AnyValue& value)
{
    const std::string name = COLORIZE(member.Name, ZNetColor::Yellow2);
    const bool isList = value.IsSequence();
    if (!isList && !value.AsObject())
        return WriteLine(fmt::format("{0}: {1}", name, FormatValue(value)));
    if (isList && value.Count() == 0)
        return WriteLine(name + " (0): []");
    WriteLine(isList ? fmt::format("{0} ({1}): [", name, value.Count()) : name + ": {");
    DumpInternal(value);
    WriteLine(isList ? "]" : "}");
}

void ZNetDumper::DumpItems(const AnyValue& list)
{
    ++CurrentDepth;
    for (size_t i = 0; i < std::min(list.Count(), MAX_VISIBLE_ITEMS + 1); ++i)
        DumpItem(i, list.Element(i));
    if (list.Count() > MAX_VISIBLE_ITEMS)
        WriteLine("...");
    --CurrentDepth;
}

// Returns the numbers of a vector or a colour, and nothing for any other value.
static std::span<const float> ComponentsOf(const AnyValue& value)
{
    if (!value.As<Vec2>() && !value.As<Vec3>() && !value.As<Vector4>() && !value.As<Color>())
        return {};
    return {static_cast<const float*>(value.Data()), value.Type()->Size / sizeof(float)};
}

void ZNetDumper::DumpItem(size_t index, const AnyValue& item)
{
    Indent();
    Builder += COLORIZE(fmt::format("Item[{0}]: ", index), ZNetColor::Yellow2);
    if (item && (ZintReflectionExtensions::IsPrimitive(*item.Type()) || !ComponentsOf(item).empty()))
        return EndLine(FormatValue(item));
    if (item.IsSequence()) {
        Builder += '\n';
        return DumpDeeper(item);
    }
    EndLine(item ? item.ToString() + " {" : "{");
    DumpDeeper(item);
    WriteLine("}");
}

std::string ZNetDumper::FormatValue(const AnyValue& value) const
{
    if (!value)
        return COLORIZE("null", ZNetColor::Orange);
    if (value.As<std::string>())
        return COLORIZE('"' + value.ToString() + '"', ZNetColor::Cyan);
    if (const bool* truth = value.As<bool>())
        return COLORIZE(value.ToString(), *truth ? ZNetColor::Green : ZNetColor::Orange);
    if (!ComponentsOf(value).empty())
        return fmt::format("({})", fmt::join(ComponentsOf(value), ", "));
    if (value.As<char>() || value.As<char16_t>())
        return "'" + (value.ToInteger() ? Text::FromUnits(std::u16string(1, char16_t(value.ToInteger()))) : "") + "'";
    if (const auto* matrix = value.As<Matrix4x4>()) {
        const std::string newLine = '\n' + std::string(size_t(CurrentDepth + 1) * BlanksPerLevel, ' ');
        List<std::string> rows;
        for (const Vector4& row : matrix->Rows)
            rows.push_back(fmt::format("{0}, {1}, {2}, {3}", row.x, row.y, row.z, row.w));
        return fmt::format("{}[{}]", newLine, fmt::join(rows, newLine + ' '));
    }
    return value.IsSequence() ? "..." : value.AsObject() ? "{ }" : value.ToString();
}

void ZNetDumper::Indent(int level)
{
    Builder.append(size_t(level < 0 ? CurrentDepth : level) * BlanksPerLevel, ' ');
}

void ZNetDumper::EndLine(std::string_view text)
{
    (Builder += text) += '\n';
    ++CurrentLine;
}

void ZNetDumper::WriteLine(std::string_view text)
{
    Indent();
    EndLine(text);
}
