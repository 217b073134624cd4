/*
 * Shows markup samples beside their source, and one row with text as a player might have typed it.
 * The render handler chooses between parsing and literal text, and a timer changes the variables
 * of one sample to show that its text follows.
 */
#include <iterator>

#include "app/gallery/pages.h"
#include "engine/ui/ui.h"

namespace app::gallery {

using namespace eng;

namespace {

const char* const samples[] = {
    "[color=#2f7f6b]翠色[/color]与[color=#b8483a]朱色[/color]",
    "[size=30]大[/size][size=22]中[/size][size=16]小[/size]  [b]粗体[/b]",
    "需要<img src='ui://Common/common_currency_0007' width='30' height='30'/> 120",
    "<font color='#b8842c' size='26'>战力</font> +12000",
    "[color={color=#b38b64}]变量：{count=0} 次[/color]",
    "[10级激活] 攻击 +5% [未知标签]",
    "第一行<br/>第二行",
    "公告见<a href='https://example.com'>[color=#4f86b8]此处[/color]</a>（可点击）",
};
const char* const PLAYERS_TEXT = "[color=#ff0000]玩家[/color]<img src='x'/>{count}";

struct Sample {
    explicit Sample(Component& row) : source(row.get<Text>("source")), shown(row.get<Text>("shown")) {}
    Ref<Text> source, shown;
};

}  // namespace

void fillTexts(Component& page) {
    auto list = page.get<List>("samples");
    list->onRender<Sample>([](int index, Sample& row) {
        // The row after the last sample, index 8, is the player's.
        bool fromPlayer = index == std::ssize(samples);
        const char* text = fromPlayer ? PLAYERS_TEXT : samples[index];
        row.source->setText(fromPlayer ? "玩家输入的文字永远照原样显示" : text);
        // Markup::source reads the tags, while plain Markup shows them as characters, so a
        // player's text cannot bring in colours or pictures.
        row.shown->setText(fromPlayer ? Markup(text) : Markup::source(text));
        row.shown->onLink(
            [shown = row.shown.get()](const std::string& address) { shown->setText("打开 " + address); });
    });
    list->setCount(std::size(samples) + 1);

    // Row 4 is the sample with {count} and {color}; if the samples change places, this number has
    // to change too. The row can be asked for here because the count is already set.
    auto counter = list->row(4)->get<Text>("shown");
    page.every(1, [counter, count = 0](double) mutable {
        // The count goes up before the colour is chosen, so the first tick shows 1 in the odd
        // colour.
        counter->setVar("count", ++count).setVar("color", count % 2 ? "#2f7f6b" : "#b38b64");
    });
}

}  // namespace app::gallery
