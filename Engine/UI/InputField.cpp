/*
 * Edits one line of text at a caret, for at most one open field at a time. Selecting a field makes
 * it the open one, and Tick then applies the frame's strokes to it in their order. Insert and
 * Erase change the text and tell the listeners, and Show brings label, placeholder and caret up to
 * date. The caret is a byte offset that has to lie at the start of a character or at the end of
 * the text.
 */
#include "Core/Text.h"
#include "UI/Controls.h"
#include "UI/Input.h"

static constexpr float BlinkSeconds = 1;
static constexpr float CaretWidth = 0.75f; // layout units

static Ref<InputField> open;

bool InputField::IsSelected() const
{
    return open.Get() == this;
}

void InputField::SetText(std::string value)
{
    text = Text::Clean(value);
    caret = text.size();
    Show();
}

void InputField::Select()
{
    // Closes this field too if it is already open; it opens again with the caret at the end.
    CloseAll();
    open = this;
    caret = text.size();
    blink = 0;
    Show();
}

void InputField::CloseAll()
{
    // The field is taken out of open first, so that its Show finds it unselected and hides the
    // caret.
    if (InputField* field = std::exchange(open, nullptr).Get())
        field->Show();
}

void InputField::OnDisable()
{
    if (IsSelected())
        open = nullptr;
}

void InputField::OnRelease(Vec2, bool isOver)
{
    if (isOver)
        Select();
}

static size_t Before(const std::string& text, size_t at)
{
    // Steps back over UTF-8 continuation bytes (10xxxxxx) to the lead byte. With C3 A9 before the
    // caret, 2 becomes 0. At 0 it stays, and Erase then has nothing to do.
    while (at > 0 && (text[--at] & 0xC0) == 0x80) { }
    return at;
}

static size_t After(const std::string& text, size_t at)
{
    if (at < text.size())
        Text::Next(text, at);
    return at;
}

static int CountCharacters(std::string_view text)
{
    return int(std::count_if(text.begin(), text.end(), [](char byte) { return (byte & 0xC0) != 0x80; }));
}

void InputField::Insert(char32_t character)
{
    if (character < ' ' || character == 0x7F || (Limit > 0 && CountCharacters(text) >= Limit))
        return;
    // Validate gets the caret's place in characters, not bytes. It may swap the character, or
    // refuse it with 0.
    if (Validate)
        character = Validate(text, CountCharacters(std::string_view(text).substr(0, caret)), character);
    if (!character)
        return;
    std::string added;
    Text::Append(added, character);
    text.insert(std::min(caret, text.size()), added);
    caret += added.size();
    OnChange.Fire(text);
}

void InputField::Erase(size_t from, size_t to)
{
    if (from == to)
        return;
    text.erase(from, to - from);
    caret = from;
    OnChange.Fire(text);
}

void InputField::Tick()
{
    if (!IsSelected())
        return;
    blink += Clock::UnscaledDt();
    for (const Input::Stroke& stroke : Input::Strokes()) {
        blink = 0;
        if (stroke.Character)
            Insert(stroke.Character);
        else if (stroke.Key == Input::EditKey::Backspace)
            Erase(Before(text, caret), caret);
        else if (stroke.Key == Input::EditKey::Delete)
            Erase(caret, After(text, caret));
        else if (stroke.Key == Input::EditKey::Left)
            caret = Before(text, caret);
        else if (stroke.Key == Input::EditKey::Right)
            caret = After(text, caret);
        else if (stroke.Key == Input::EditKey::Home)
            caret = 0;
        else if (stroke.Key == Input::EditKey::End)
            caret = text.size();
        else if (stroke.Key == Input::EditKey::Enter) {
            // Closed before the listeners run, so they may select another field. Strokes after
            // Enter are dropped.
            CloseAll();
            return OnEnter.Fire();
        }
    }
    Show();
}

void InputField::Show()
{
    if (Placeholder)
        Placeholder->SetEnabled(text.empty() && !IsSelected());
    if (!TextLabel)
        return;
    TextLabel->HasTags = false; // the player's text is shown as it is
    if (TextLabel->Text() != text)
        TextLabel->SetText(text);
    // Comes after SetText, because the caret's place is measured in the label's present text.
    ShowCaret();
}

void InputField::ShowCaret()
{
    if (!caretImage && IsSelected()) {
        const Ref<SceneObject> object = SceneObject::CreateRect("Caret", &TextLabel->GetTransform());
        caretImage = object->Add<Image>();
        caretImage->TakesPointer = false;
        caretImage->GetRect().SetAnchors({0, 0.5f}, {0, 0.5f});
    }
    if (!caretImage)
        return;
    // Lit in the first half of each period: at 1.2 seconds it shows, at 1.7 it doesn't. Strokes
    // set blink to 0, which keeps it lit during typing.
    const bool isLit = IsSelected() && std::fmod(blink, BlinkSeconds) < BlinkSeconds / 2;
    caretImage->SetEnabled(isLit);
    caretImage->SetColor(TextLabel->GetColor());
    caretImage->GetRect().SetSizeDelta({CaretWidth, TextLabel->FontSize()});
    caretImage->GetRect().SetAnchoredPosition({TextLabel->CaretX(caret), 0});
}
