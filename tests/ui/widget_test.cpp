/*
 * Builds single widgets from XML, works them through code, fingers and keys, and compares places,
 * texts and what their handlers heard. The expected numbers follow from the sizes in the XML and
 * from the letters of Stage, which are half as wide as their size. Some changes show only after a
 * step of the driver, which is why a few tests make one between a change and its check.
 */
#include <gtest/gtest.h>

#include "tests/ui/stage.h"

using namespace eng;

// Letters are 10 wide and 25 high at size 20.
TEST(Text, FramesAndTextsFitOneAnother) {
    Stage stage;
    auto main = stage.show(R"(
        <text name="natural" at="100,10" fontsize="20" text="abcd"/>
        <text name="centred" at="100,10" fontsize="20" align="center" text="abcd"/>
        <text name="wraps" size="60" fontsize="20" spacing="0" text="abc def ghi"/>
        <text name="shrinks" size="60x30" fontsize="20" text="abcdefghijkl"/>
        <text name="leaves" size="60x30" fontsize="20" fit="fixed" text="abcdefghijkl"/>)");
    // Without a size the frame fits the text: four letters make 40, and one line is 25.
    EXPECT_EQ(main->get<Text>("natural")->frame(), (Rect{100, 10, 40, 25}));
    auto centred = main->get<Text>("centred");
    // Without a size, a centred text has its middle at the given place: 100 - 40 / 2 = 80. With
    // two letters it is 100 - 20 / 2 = 90.
    EXPECT_EQ(centred->x(), 80);
    centred->setText("ab");
    EXPECT_EQ(centred->frame(), (Rect{90, 10, 20, 25}));
    // Two words with their space need 70 and don't fit into 60, so each word has its own line: 3 *
    // 25 = 75.
    EXPECT_EQ(main->get<Text>("wraps")->height(), 75);
    // Twelve letters need 120 and have 60. By default the text is made smaller until it fits; with
    // fit="fixed" it keeps its size and runs over.
    EXPECT_FALSE(main->get<Text>("shrinks")->leavesFrame());
    EXPECT_TRUE(main->get<Text>("leaves")->leavesFrame());
}

TEST(Text, VariablesKeepTheirTemplate) {
    Stage stage;
    auto main = stage.show(R"(<text name="label" text="[color={c=#ff0000}]{cur=0}/{max=0}[/color]"/>)");
    auto label = main->get<Text>("label");
    // Values go in as plain text, so "[b]" is shown and not read as a tag.
    label->setVar("cur", 3).setVar("max", "[b]");
    EXPECT_EQ(label->text(), "3/[b]");
    // Only the part marked as source is read as a template. There {max=1} shows "[b]", since the
    // value set earlier outlives the new text and goes before the default 1, while the plain
    // "{cur}" stays as it is.
    label->setText(Markup::source("{max=1} ") + "{cur}");
    EXPECT_EQ(label->text(), "[b] {cur}");
}

TEST(Text, LinksTellTheirAddress) {
    Stage stage;
    auto main =
        stage.show(R"(<text name="label" fontsize="20" text="see &lt;a href='x://y'&gt;here&lt;/a&gt;"/>)");
    std::string opened;
    main->get<Text>("label")->onLink([&](const std::string& address) { opened += address; });
    // "see " takes the first 40, and the link "here" goes from 40 to 80. So 20 is beside the link
    // and 60 is on it.
    stage.driver().tap({20, 10});
    EXPECT_EQ(opened, "");
    stage.driver().tap({60, 10});
    EXPECT_EQ(opened, "x://y");
}

TEST(ProgressBar, ShowsItsValue) {
    Stage stage;
    auto main = stage.show(R"(
        <progress name="across" size="220x20" max="50" value="20" shows="valueofmax">
            <rectangle name="bar" at="10,5" size="200x10"/><text name="title"/><rectangle name="marker" size="6x6"/>
        </progress>
        <progress name="up" size="20x220" value="25" fill="up"><rectangle name="bar" at="5,10" size="10x200"/></progress>)");
    auto across = main->get<ProgressBar>("across");
    // 20 of 50 is 0.4 of the full 200, so the bar is 80 wide.
    EXPECT_EQ(across->get<Rectangle>("bar")->frame(), (Rect{10, 5, 80, 10}));
    // The marker has its middle on the end of the bar: 10 + 80 - 6 / 2 = 87.
    EXPECT_EQ(across->get<Rectangle>("marker")->x(), 87);
    EXPECT_EQ(across->get<Text>("title")->text(), "20/50");
    across->setWidth(320);
    // The margins stay, so the full bar is now 300 wide, and 0.4 of it is 120.
    EXPECT_EQ(across->get<Rectangle>("bar")->width(), 120);
    across->setValue(900);
    // A value beyond max fills the bar and goes no further.
    EXPECT_EQ(across->get<Rectangle>("bar")->width(), 300);
    // Without a max, 25 is a quarter: 50 of 200. The lower end stays at 10 + 200 = 210, so the top
    // is at 160.
    EXPECT_EQ(main->get<ProgressBar>("up")->get<Rectangle>("bar")->frame(), (Rect{5, 160, 10, 50}));

    // A title set by code stays, although the value changes after it.
    across->setTitle("done");
    across->moveTo(0, 0.5f);
    stage.driver().wait(0.6);
    EXPECT_EQ(across->value(), 0);
    EXPECT_EQ(across->get<Text>("title")->text(), "done");
}

TEST(Slider, FollowsTheFingerInSteps) {
    Stage stage;
    auto main = stage.show(R"(<slider name="s" at="100,100" size="200x20" min="1" max="5" value="1" step="1">
        <rectangle name="bar" size="200x20"/></slider>)");
    auto slider = main->get<Slider>("s");
    std::string heard;
    slider->onChange([&](double value) { heard += std::to_string(static_cast<int>(value)) + " "; });
    // Setting the value from code calls no handler, so "2" is not heard.
    slider->setValue(2);
    // Four steps over 200 make 50 for each. The drag starts at value 2 and ends at 1 + 190 / 50 =
    // 4.8, which is rounded to 5. The finger leaves the slider downwards and is still followed.
    stage.driver().drag({150, 110}, {290, 300}, 0.5);
    EXPECT_EQ(heard, "3 4 5 ");
}

TEST(Button, TabsFollowTheirPage) {
    Stage stage;
    auto main = stage.show(R"(
        <controller name="c1" pages="2"/>
        <button name="a" size="100x50" tab="c1:0"/>
        <button name="b" at="100,0" size="100x50" tab="c1:1"/>
        <button name="check" at="200,0" size="100x50" mode="check"/>)");
    auto a = main->get<Button>("a"), b = main->get<Button>("b"), check = main->get<Button>("check");
    // The controller starts on page 0, which is the page of this tab.
    EXPECT_TRUE(a->selected());
    stage.tap(*b);
    EXPECT_EQ(main->controller("c1").page(), 1);
    EXPECT_TRUE(!a->selected() && b->selected());
    main->controller("c1").select(0);
    // The tabs follow a page chosen by code with the next step.
    stage.driver().step();
    EXPECT_TRUE(a->selected() && !b->selected());
    stage.tap(*check);
    EXPECT_TRUE(check->selected());
    stage.tap(*check);
    EXPECT_FALSE(check->selected());
}

TEST(ComboBox, DropsDownAndChooses) {
    Stage stage;
    auto main = stage.show(
        R"(<combo name="sort" at="100,100" size="150x40" items="level|power|stars" dropdown="drop">
        <text name="title"/></combo>)",
        R"(<component name="drop" size="150x60" opaque="yes"><list name="list" at="5,5" size="140x50">
        <row size="140x30"><text name="title"/></row></list></component>)");
    auto combo = main->get<ComboBox>("sort");
    std::string heard;
    combo->onSelect([&](int index) { heard += std::to_string(index); });
    EXPECT_EQ(combo->get<Text>("title")->text(), "level");
    stage.tap(*combo);
    // The list drops down below the button, at 100 + 40 = 140, and starts 5 further down. 45 into
    // rows of 30 is the second row, index 1.
    stage.driver().tap({120, 140 + 5 + 45});
    EXPECT_EQ(heard, "1");
    EXPECT_EQ(combo->get<Text>("title")->text(), "power");
    // A second tap on the button only closes the list.
    stage.tap(*combo);
    stage.tap(*combo);
    // The same place as before, but with the list closed nothing is chosen there.
    stage.driver().tap({120, 140 + 5 + 45});
    EXPECT_EQ(heard, "1");
}

TEST(TextInput, TakesWhatItsKindAllows) {
    Stage stage;
    auto main = stage.show(R"(<input name="name" at="100,100" size="200x40" prompt="name"/>)");
    auto box = main->get<TextInput>("name");
    Driver& driver = stage.driver();
    std::string heard;
    box->onBegin([&] { heard += "began "; });
    box->onChange([&] { heard += box->text() + " "; });
    box->onEnd([&] { heard += "ended "; });
    box->onReturn([&] { heard += "return "; });
    // Without a focus, typed text goes nowhere.
    driver.type("nobody listens");
    stage.tap(*box);
    box->setMaxLength(4);
    // The line break is left out and the rest is cut to four characters, counted as characters and
    // not as bytes. All of it is heard as one change.
    driver.type("道友x\n请留步");
    // The cursor now stands before the last character, so Backspace takes away the "x".
    driver.key(EditKey::Left);
    driver.key(EditKey::Backspace);
    // Return is told first, and then the field loses the focus, so the typing after it is lost.
    driver.key(EditKey::Return);
    driver.type("nobody listens");
    EXPECT_EQ(heard, "began 道友x请 道友请 return ended ");

    heard.clear();
    // The new kind doesn't allow the old text, which is dropped without a call of onChange.
    box->setKind(TextInput::Kind::Number);
    EXPECT_EQ(box->text(), "");
    stage.tap(*box);
    // The letter is left out, and the limit of 4 from above still holds: "1234". With all of it
    // selected, "7" then replaces it.
    driver.type("1a23456");
    driver.key(EditKey::SelectAll);
    driver.type("7");
    driver.tap({900, 600});
    EXPECT_EQ(heard, "began 1234 7 ended ");

    box->focus();
    // The keyboard must let go of a field that is disposed of while it has the focus; the step
    // afterwards would run into a target left behind.
    box->dispose();
    EXPECT_EQ(context().director->keyboard().target(), nullptr);
    driver.step();
}

TEST(TextInput, TabLeadsThroughTheFieldsOfTheWindow) {
    Stage stage;
    auto main = stage.show(R"(<input name="account" at="100,100" size="200x40"/>
        <input name="hidden" at="100,150" size="200x40" visible="false"/>
        <group name="row" at="100,200"><input name="password" at="0,0" size="200x40"/></group>)");
    auto account = main->get<TextInput>("account"), password = main->get<TextInput>("password");
    stage.tap(*account);
    // Tab goes from "account" to "password" and round again, past the hidden field and into the
    // group. So "a" and "b" land in the first field and "p" in the second, and the third Tab ends
    // there.
    for (const char* typed : {"a", "p", "b"}) {
        stage.driver().type(typed);
        stage.driver().type("\t");
    }
    EXPECT_EQ(account->text(), "ab");
    EXPECT_EQ(password->text(), "p");
    EXPECT_TRUE(password->focused());
}

TEST(Group, RowsCloseTheGapOfWhatIsHidden) {
    Stage stage;
    auto main = stage.show(R"(<group name="row" at="50,50" lines="row" gap="10">
        <rectangle name="a" size="20x20"/><rectangle name="b" size="30x20"/><rectangle name="c" size="40x20"/></group>)");
    // Within the group: 20 + 10 + 30 + 10 = 70.
    EXPECT_EQ(main->get<Rectangle>("c")->x(), 70);
    main->get<Rectangle>("b")->setVisible(false);
    stage.driver().step();
    // With "b" its width and one gap are gone: 20 + 10 = 30, and the row is 30 + 40 = 70 wide.
    EXPECT_EQ(main->get<Rectangle>("c")->x(), 30);
    EXPECT_EQ(main->get<Group>("row")->width(), 70);
}
