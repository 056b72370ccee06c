#include "Dev/UIDebug.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Dev/Link/ZNetHelper.h"
#include "Dev/Link/ZNetVarInfo.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIDebugRefs.h"
#include "Render/DebugDraw.h"
#include "Scene/Scene.h"
#include "UI/Parts/TabBar.h"

using GameCode::Game;

void UIDebug::SetCallbacks()
{
    const UIDebugRefs& refs = *Refs();
    for (const Ref<UIZintLayout>& page : refs.TabLayouts)
        while (page->GetTransform().ChildCount() > 0)
            Scene::DestroyNow(&page->GetTransform().Child(0));
    Functions.clear();
    Fields.clear();
    AddFunction("Debug shapes", [] { DebugDraw::IsOn = !DebugDraw::IsOn; });
    AddFunction("Full health", [] { Game->Player->ResetHealth(); });
    AddFunction("Remove enemies", [] { Game->Battle->KillAllEnemies(false); });
    AddFields(AnyValue::Of(Game->InspectMe));
    AddFields(AnyValue::Of(Game->SaveData));

    SetCloseButton(refs.CloseButton, eAudio::UIClose);
    TabBar::Bind<eDebugTab>(refs.TabButtons, [this](eDebugTab tab) { SelectTab(tab); });
    refs.FilterInput->OnChange.Clear();
    refs.FilterInput->OnChange.Add([this](const std::string&) { ShowRows(); });
    SelectTab(Tab);
}

void UIDebug::AddFunction(std::string name, std::function<void()> action)
{
    const Ref<UIZintButton> button
        = Scene::Copy(*Refs()->DebugFunction, &Refs()->TabLayouts[size_t(eDebugTab::Functions)]->GetTransform());
    button->Owner().FindBelow<UIZintText>(true)->SetText(name);
    button->SetCallback([this, index = Functions.size()] { Functions[index].Invoke(); });
    Functions.push_back({std::move(name), [action] { return action(), AnyValue(); }, button, "void"});
}

void UIDebug::AddFields(const AnyValue& owner)
{
    for (const ZNetVarInfo& member : ZNetVarInfo::GetVarsInfo(*owner.Type())) {
        if (member.IsMethod() || member.MetaType->Element)
            continue;
        Fields.push_back({std::string(member.Name), member.MetaType,
            [=](const AnyValue& value) { member.SetValue(owner, value); }, [=] { return member.GetValue(owner); },
            Scene::Copy(*Refs()->DebugField, &Refs()->TabLayouts[size_t(eDebugTab::Values)]->GetTransform())});
    }
}

void UIDebug::SelectTab(eDebugTab tab)
{
    TabBar::Select(Tab, tab, true, Refs()->TabButtons, Refs()->TabLayouts);
    Refs()->TabSelection->GetTransform().SetParent(&Refs()->TabButtons[size_t(tab)]->GetTransform(), false);
    ShowRows();
}

void UIDebug::ShowRows()
{
    const UIDebugRefs& refs = *Refs();
    const std::string& filter = refs.FilterInput->Text();
    for (const DebugFunction& function : Functions)
        function.Button->Owner().SetActive(ZNetHelper::GrepMatch(function.Name, filter));
    for (const DebugField& field : Fields) {
        field.Label->SetText(fmt::format("{}: {}", field.Name, field.GetValue().ToString()));
        field.Label->Owner().SetActive(ZNetHelper::GrepMatch(field.Label->text(), filter));
    }
    refs.Scrollview->SetContentSize(*refs.TabLayouts[size_t(Tab)]);
    refs.Scrollview->ResetPosition();
}
