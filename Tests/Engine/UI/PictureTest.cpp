#include "Gallery.h"

TEST(UIPicture, ShowsEveryControlInEveryState)
{
    Gallery gallery(true);
    gallery.AddImage({0, 0, 320, 180}, nullptr)->SetColor(Color::From({52, 35, 78, 255}));
    gallery.AddLabel({4, 152, 200, 26}, "Velvet Quarter", 22, gallery.Title)->Align = TextAlign::Left;
    gallery.AddLabel({200, 160, 116, 16}, "WAVE 12 / 40", 12, gallery.Title)->SetColor(Color::From({255, 210, 74, 255}));

    gallery.AddButton({4, 130, 56, 16}, "Fight!");
    gallery.AddButton({64, 130, 56, 16}, "Upgrade");
    gallery.AddButton({124, 130, 56, 16}, "Locked")->Interactable = false;

    const char* lines[] = {"Tap left or right to strike. Hits: 48", "Zurück zum Kampf, Übermut tut gut", "Нажми, чтобы ударить. Волна 7",
        "点击屏幕攻击敌人，收集金币。", "画面をタップして敵を攻撃しよう。", "화면을 눌러 적을 공격하세요."};
    for (int i = 0; i < 6; ++i)
        gallery.AddLabel({4, 112.f - i * 9, 150, 9}, lines[i], 6.5f)->Align = TextAlign::Left;
    gallery.AddLabel({160, 84, 74, 40}, "This text is far too long for its frame, so it wraps, and then it shrinks until all of it fits.", 8);
    gallery.AddLabel({240, 84, 74, 40}, "<color=red><s></color>1200</s> <b>990</b><br>half <color=#6ef08c>price</color> <not a tag>", 8);

    const Ref<Sprite> bar = gallery.Frame({100, 20, 30, 255}, {230, 60, 50, 255});
    int x = 4;
    for (FillMethod method : {FillMethod::Horizontal, FillMethod::Vertical, FillMethod::Radial})
        for (float amount : {0.3f, 0.8f}) {
            const Ref<Image> image = gallery.AddImage({float(x), 36, 20, 20}, bar);
            image->Mode = ImageMode::Filled;
            image->Fill = method;
            image->FillAmount = amount;
            x += 24;
        }
    gallery.AddImage({150, 36, 42, 12}, bar)->Mode = ImageMode::Tiled;

    gallery.Frames();
    gallery.Save("controls");
}
