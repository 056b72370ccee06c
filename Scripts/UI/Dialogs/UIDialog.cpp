/*
 * Types a character's messages letter by letter and moves through them by taps. SetContent resets
 * the state and starts the first message. Tick then types until FinishWriting shows the whole
 * text, with an arrow if more messages follow, or with the okay button after the last. Taps and
 * the back key all end in Continue, which finishes the current text, turns to the next message or
 * closes the dialog.
 */
#include "UI/Dialogs/UIDialog.h"
#include "Data/Defs/CharacterDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/PopJuice.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIDialogRefs.h"
#include "Util/ZintRandom.h"

// Letters that are not typed yet are in the label already, but invisible. Otherwise half a word could jump to the next line.
constexpr const char* Unseen = "<color=#00000000>";

void UIDialog::OnLoaded()
{
    UIElement::OnLoaded();
    const Ref<UIZintImage> portrait = Refs()->CharIcon;
    const auto clips = GameCode::Game->Resources->GetAsset<ZintAnimStorage>(AB::shared, "Dialog_Animations", ".asset");
    DialogAnim = ZintAnimator(clips, &portrait->transform(), portrait, nullptr, portrait->transform().LocalPosition2());
}

void UIDialog::SetCallbacks()
{
    const UIDialogRefs& views = *Refs();
    views.CharButton->SetCallback([this] { ClickedChar(); }).SetClickSFX(eAudio::UIClick_2);
    views.OkayButton->SetCallback([this] { ClickedOkay(); }).SetClickSFX(eAudio::UIClick_2);
    for (const Ref<UIZintButton>& button : {views.WindowButton, views.BodyButton})
        button->SetCallback([this] { ClickedWindow(); }).SetClickSFX(eAudio::UIClick_2);
}

void UIDialog::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    ClearText();
    const Ref<UIDialogContent> content = Content();
    if (!GameCode::SanityNull(content, "Content"))
        return;
    Refs()->TitleText->SetText(content->Title);
    LastSpeaker = int(content->Speaker);
    StartTalking();
    MessageIndex = 0;
    // TapDelay counts from here, so a tap meant for the previous screen does not cut the first
    // message short.
    ClickLastTime = GameCode::Game->FrameTimeUnscaled;
    SkippedDuringWriting = false;
    StartWriting();
    Refs()->OkayButton->Owner().SetActive(false);
}

// Typing

void UIDialog::ClearText()
{
    Refs()->BodyText->SetText("");
}

void UIDialog::StartWriting()
{
    SetArrow(false);
    ClearText();
    LetterIndex = 0;
    WriteTimer = 0;
    IsWriting = true;
}

void UIDialog::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!IsLoaded())
        return;
    DialogAnim.Tick(dt);
    if (!IsWriting || !Content())
        return;
    WriteTimer -= dt;
    if (WriteTimer > 0)
        return;
    // The timer is set anew, not added to, so a tick types one letter at most. At 64 letters a
    // second it is set to about 0.016 s, and at 30 frames a second only 30 letters appear.
    WriteTimer = 1.f / CharactersPerSecond;
    TypeLetter();
}

static bool IsInsideLetter(const std::string& text, int index)
{
    // In UTF-8, the bytes after a letter's first have the form 10xxxxxx. For the bytes C3 A9,
    // index 1 is inside the letter, because A9 & C0 is 80.
    return index < int(text.size()) && (text[size_t(index)] & 0xC0) == 0x80;
}

void UIDialog::TypeLetter()
{
    const std::string& message = Content()->Messages[size_t(MessageIndex)];
    if (message.empty()) {
        GameCode::fatal("Empty dialog message. Index: " + std::to_string(MessageIndex));
        FinishWriting();
        return;
    }
    // Goes at least one byte on, then to the start of the next letter, so that the text is not cut
    // within a letter.
    do
        ++LetterIndex;
    while (IsInsideLetter(message, LetterIndex));
    // In "a<br>b" the index goes from 0 to 1 and then to 5, so the tag is not split by the colour
    // tag that TypeLetter inserts.
    EscapeNewLine();
    EscapeBold();
    const auto typed = message.begin() + LetterIndex;
    Refs()->BodyText->SetText(std::string(message.begin(), typed) + Unseen + std::string(typed, message.end()));
    if (LetterIndex >= int(message.size()))
        FinishWriting();
}

void UIDialog::SkipTag(std::string_view tag)
{
    // At the message's end, compare sees an empty rest and finds no match. It would throw only for
    // an index beyond the end.
    if (Content()->Messages[size_t(MessageIndex)].compare(size_t(LetterIndex), tag.size(), tag) == 0)
        LetterIndex += int(tag.size());
}

bool UIDialog::IsOnLastMessage() const
{
    return MessageIndex + 1 == Content()->Messages.Count();
}

void UIDialog::FinishWriting()
{
    IsWriting = false;
    Refs()->BodyText->SetText(Content()->Messages[size_t(MessageIndex)]);
    SetArrow(!IsOnLastMessage());
    if (!IsOnLastMessage())
        return;
    Refs()->OkayText->SetText(GameCode::TOKEN("g_okay"));
    Refs()->OkayButton->Owner().SetActive(true);
    GameCode::JuicePopIt(&Refs()->OkayButton->transform(), 0.1f, 0.1f);
}

void UIDialog::SetArrow(bool isShown)
{
    const Ref<UIZintImage> arrow = Refs()->ArrowIcon;
    const bool wasShown = arrow->Owner().IsActive();
    arrow->Owner().SetActive(isShown);
    // Animates only on the change from hidden to shown. When messages appear whole, StartWriting
    // is not called and the arrow stays on, so it would otherwise get another pair of animations
    // with each message.
    if (!isShown || wasShown)
        return;
    arrow->SetAlpha(1);
    GameCode::JuicePopIt(arrow, 0.1f, 0.1f);
    RunLocal(GameCode::AlphaTweenItWhileActive(arrow, 1, 0.666f, 1, eTime::Real));
    RunLocal(GameCode::HoverItWhileActive(&arrow->transform(), -2, 2, 2));
}

// A tap anywhere on the dialog

void UIDialog::Continue()
{
    const Ref<UIDialogContent> content = Content();
    const float now = GameCode::Game->FrameTimeUnscaled;
    // Drops taps within TapDelay seconds of the opening. The first accepted tap sets the delay to
    // 0 in the content itself, and from then on only another tap in the same frame is refused.
    if (!content || now - ClickLastTime <= content->TapDelay)
        return;
    ClickLastTime = now;
    content->TapDelay = 0;
    if (IsWriting) {
        SkippedDuringWriting = true;
        FinishWriting();
    } else if (IsOnLastMessage()) {
        Close();
    } else {
        ++MessageIndex;
        if (SkippedDuringWriting)
            FinishWriting();
        else
            StartWriting();
    }
    Speak();
}

// The speaker

void UIDialog::StartTalking()
{
    DialogAnim.PlayByName(GameCode::Datas->GetCharacter(Content()->Speaker)->ClipName);
    Speak();
}

void UIDialog::Speak() const
{
    const List<eAudio>& voices = GameCode::Datas->GetCharacter(Content()->Speaker)->VoiceClips;
    if (!voices.empty())
        GameCode::Game->Audio->Play(ZintRandom::RandomValue(voices));
}
