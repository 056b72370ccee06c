#include "Dev/GameDebug.h"
#include "Dev/InspectClass.h"
#include "Dev/Link/ZNetCommands.h"
#include "Dev/Reflection/ZintReflectionExtensions.h"
#include "Dev/UIDebug.h"
#include "Frame/GameEngine.h"
#include "Presentation/Animation/ZintAnimClip.h"
#include "Presentation/Controls/UIZintImage.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Save/Records/SavedAbilitySlot.h"

using namespace ZintReflectionExtensions;
using Flags = ZintBindingFlags;

TEST(ReflectionTest, BindingFlagsCombineAndPrint)
{
    EXPECT_EQ(Flags::AllMembers.ToString(), "Instance | NonPublic | Public | Static");
    EXPECT_EQ((Flags::PartialNameMatch | Flags::IgnoreCase).ToString(), "IgnoreCase | PartialNameMatch");
    EXPECT_EQ(Flags::None.ToString(), "");
    EXPECT_EQ(int(BindingFlags(Flags::AllMembers | Flags::PartialNameMatch)), 60);
    EXPECT_TRUE(Flags::ExcludeHiddenMembers.IsNotSet(BindingFlags(-1)));
    EXPECT_TRUE(Flags::SetOnlyIf(Flags::AllMembers, Flags::Static, false) == Flags::Default);
    EXPECT_TRUE(Flags::ClearIf(Flags::AllMembers, Flags::Static, false) == Flags::AllMembers);
    EXPECT_TRUE(Flags::InstancePublic - Flags::Public == Flags::Instance);
}

TEST(ReflectionTest, TablesSeeThroughTemplatesAndInterfaces)
{
    const TypeDesc& pool = TypeOf<BounceJuicePool>();
    EXPECT_TRUE(pool.FindField("FreeList"));
    EXPECT_TRUE(IsSubclassOfRawGeneric(pool, "ZintPool"));
    EXPECT_EQ(GetParentGenericArguments(pool, "ZintPool"), TypeList{&TypeOf<BounceJuice>()});
    EXPECT_THROW(GetParentGenericArguments(pool, "Screen"), GameError);
    EXPECT_THROW(GetGenericArgsInRawParents(TypeOf<GameEngine>(), "ZintPool"), GameError);
    EXPECT_EQ(GetBaseClasses(&TypeOf<UIDebug>()), (TypeList{&TypeOf<UIElement>(), &TypeOf<ZintObject>(), &TypeOf<Object>()}));

    EXPECT_TRUE(IsA<IZintGraphic>(TypeOf<UIZintImage>()) && IsInterface(TypeOf<IZintGraphic>()));
    EXPECT_FALSE(IsSubclassOf<IZintGraphic>(TypeOf<UIZintImage>()));
    EXPECT_TRUE(GetConcreteChildren(TypeOf<UIElement>(), true).Has(&TypeOf<UIDebug>()));
    EXPECT_FALSE(GetChildren(TypeOf<ZintObject>(), true).Has(&TypeOf<UIDebug>()));
    EXPECT_TRUE(
        IsStatic(TypeOf<ZNetCommands>()) && IsStruct(TypeOf<Vec2>()) && IsNumeric(TypeOf<int>()) && !IsNumeric(TypeOf<char>()));
}

TEST(ReflectionTest, MembersAreFoundByFlagsAndUsed)
{
    const TypeDesc& engine = TypeOf<GameEngine>();
    EXPECT_TRUE(GetMemberByName(engine, "ISINITIALIZED", Flags::InstancePublic | Flags::IgnoreCase));
    EXPECT_FALSE(GetMemberByName(engine, "isInterruptedByExternalApp", Flags::InstancePublic));
    EXPECT_TRUE(GetMemberByName(engine, "isLive", Flags::InstancePrivate));
    EXPECT_FALSE(GetMemberFromAll(engine, "isLive", Flags::InstancePrivate));
    EXPECT_FALSE(CachedGetMember(engine, "nothing"));
    EXPECT_EQ(CachedGetMember(engine, "ResetartCount")->GetValue({}).ToInteger(), GameEngine::ResetartCount);
    EXPECT_THROW(IsStatic(MemberInfo(engine)), GameError);
    EXPECT_THROW(GetDataType(engine), GameError);

    const AnyValue slot = ActivatorInstance(TypeOf<SavedAbilitySlot>());
    const MemberInfo timer = *CachedGetMember(*slot.Type(), "Timer");
    EXPECT_TRUE(timer.GetValue(slot));
    EXPECT_FALSE(timer.GetValue(EmptyInstance(TypeOf<SavedAbilitySlot>())));
    EXPECT_THROW(timer.SetValue(slot, slot), GameError);
    EXPECT_THROW(timer.GetValue(AnyValue::Of(New<GameDebug>())), GameError);
    EXPECT_EQ(
        CachedGetMember(*slot.Type(), std::string(ZintObject::ID_FIELDNAME))->GetValue(slot).ToInteger(), slot.AsObject()->Id());
    EXPECT_TRUE(IsAutoProperty(*CachedGetMember(TypeOf<Transform>(), "LocalScale")));
    EXPECT_FALSE(IsAutoProperty(*CachedGetMember(TypeOf<InspectClass>(), "PlayerHealth")));
}

TEST(ReflectionTest, MethodsAreFoundByTheirShape)
{
    const TypeDesc& commands = TypeOf<ZNetCommands>();
    EXPECT_EQ(GetMethods(commands, Types::Void(), std::nullopt, Flags::StaticPublic, true).size(), 21u);
    EXPECT_EQ(GetMethods(commands, Types::Void(), TypeList{}, Flags::StaticPublic, true).size(), 13u);
    EXPECT_EQ(GetFullName(*GetMethod(commands, "ZNetCmd_Echo", {&TypeOf<ZNetCmdContext>()}, Flags::AllMembers)),
        "ZNetCmd_Echo(ZNetCmdContext context)");

    const auto extensions = [](const TypeDesc& type, bool exact) {
        return GetExtensionMethods(type, "Game", TypeOf<Object>(), Types::Void(), std::nullopt, Flags::Public, exact);
    };
    EXPECT_EQ(GetFullName(extensions(TypeOf<Transform>(), false).at(0)), "[ext] Disable()");
    EXPECT_TRUE(extensions(TypeOf<Transform>(), true).empty());

    MemberInfo named = *CachedGetMember(TypeOf<Vec2>(), "x");
    named.Name = "my_field";
    EXPECT_EQ(NiceName(named), "My Field");
    EXPECT_EQ(NiceName(TypeOf<std::map<std::string, std::array<float, 2>>>()), "Dictionary<string, float[]>");
    EXPECT_EQ(NiceName(TypeOf<List<std::optional<uint64_t>>>()), "List<ulong?>");
}

TEST(ReflectionTest, MarksAreAttributes)
{
    const MemberInfo flags = *CachedGetMember(TypeOf<ZintAnimClip>(), "Flags");
    EXPECT_TRUE(HasAttribute<BitmaskAttribute>(flags) && HasAttribute<Attribute>(flags) && !HasAttribute<NoteAttribute>(flags));
    EXPECT_EQ(GetAttribute<DisplayAttribute>(*CachedGetMember(*Types::Find("TimedDevNote"), "Message"))->DisplayFlags,
        eDisplay::MultiLine);

    const TypeDesc child{.Name = "Child", .Base = Types::Find("ZNetGraph")};
    EXPECT_TRUE(GetAttributes<ZNetIgnoreAttribute>(child).empty() && !IsDefined<ZNetIgnoreAttribute>(child));
    EXPECT_TRUE(GetCustomAttribute<ZNetIgnoreAttribute>(child, true));
    EXPECT_TRUE(AnyDefined<ZNetIgnoreAttribute>({{child.Base, nullptr}}) && !AnyDefined<ZNetIgnoreAttribute>(flags.Attributes()));
}

TEST(ReflectionTest, NumbersCountOnAboveOneThatWasChosen)
{
    const int chosen = ZintObject::InstanceCounter() + 100;
    Objects::ExpectId(chosen);
    const Ref<GameDebug> object = New<GameDebug>();
    EXPECT_EQ(ZintObject::InstanceLookup(chosen).Id(), object.Id());
    EXPECT_EQ(New<GameDebug>().Id(), chosen + 1);
    EXPECT_THROW(Objects::ExpectId(chosen), GameError);
}
