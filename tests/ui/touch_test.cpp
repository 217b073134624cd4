/*
 * Sends touches and keys through the driver and checks which widgets hear them. Handlers add words
 * to a string, so one comparison shows both who heard something and in what order; std::exchange
 * reads that string and empties it for the next check. Touches start with the foremost widget that
 * takes them and go up through its parents, while keys look for the foremost button with a fitting
 * command. Pop-ups are tested with both, since a touch elsewhere or Escape closes them.
 */
#include <gtest/gtest.h>

#include "tests/ui/stage.h"

using namespace eng;

TEST(Touch, ClicksGoUpUntilTheyAreStopped) {
    Stage stage;
    // "above" comes last and so lies in front of the whole card, but without a handler it lets
    // touches through.
    auto main = stage.show(R"(
        <component name="card" at="100,100" size="300x200">
            <button name="go" at="10,10" size="100x50"/>
            <rectangle name="picture" at="150,10" size="100x50"/>
        </component>
        <rectangle name="above" at="90,90" size="400x300"/>)");
    std::string heard;
    auto card = main->get<Component>("card");
    auto go = main->get<Button>("card/go");
    card->onClick([&] { heard += "card "; });
    go->onClick([&] { heard += "old "; });
    // Takes the place of the handler before it, so "old" is not heard.
    go->onClick([&] { heard += "go "; });

    stage.tap(*go);
    EXPECT_EQ(std::exchange(heard, ""), "go card ");
    // A handler that takes the event can stop it, and then the card doesn't hear this click.
    go->onClick([&](UiEvent& event) {
        heard += "go ";
        event.stop();
    });
    stage.tap(*go);
    stage.tap(*main->get<Rectangle>("card/picture"));  // without a handler it belongs to its card
    // One word from each tap: "go" from the button, "card" from the picture.
    EXPECT_EQ(std::exchange(heard, ""), "go card ");

    go->setGrey(true);
    stage.tap(*go);
    EXPECT_EQ(std::exchange(heard, ""), "go ");  // only a look
    // A disabled button still takes the touch: neither it nor the card behind it hears a click.
    go->setEnabled(false);
    stage.tap(*go);
    EXPECT_EQ(heard, "");
    // An untouchable one is passed over instead, and the touch goes to the card.
    go->setTouchable(false);
    stage.tap(*go);
    EXPECT_EQ(std::exchange(heard, ""), "card ");

    // Even an empty handler makes a widget take touches. The middle of the card, at 250,200, lies
    // under it.
    main->get<Rectangle>("above")->onClick([] {});
    stage.tap(*card);
    EXPECT_EQ(heard, "");
}

TEST(Touch, AHandlerMayEndItsWidgetOrReplaceItself) {
    Stage stage;
    auto main = stage.show(
        R"(<component name="card" at="100,100" size="300x200"><button name="go" size="100x50"/></component>)");
    int clicks = 0;
    auto go = main->get<Button>("card/go");
    // The string is part of the handler and too long to be stored without memory of its own. Had
    // onClick destroyed the running handler, reading its size would touch freed memory.
    go->onClick([&, payload = std::string(100, 'x')] {
        go->onClick([&] { ++clicks; });
        EXPECT_EQ(payload.size(), 100u);  // the running handler is still whole
    });
    stage.tap(*go);
    stage.tap(*go);
    // The first tap only replaced the handler; the second one ran the new one.
    EXPECT_EQ(clicks, 1);

    // A weak pointer, so that the test itself doesn't keep the card alive for the check at the
    // end.
    std::weak_ptr<Component> card = main->get<Component>("card");
    card.lock()->onClick([&] { ++clicks; });
    go->onClick([&, payload = std::string(100, 'x')] {
        // Disposes of the parent of the button whose click is being handled. The click would go up
        // to the card next, but its handler must not run any more.
        card.lock()->dispose();
        EXPECT_EQ(payload.size(), 100u);
    });
    stage.tap(*go);
    EXPECT_EQ(clicks, 1);  // what was disposed of hears nothing
    // The last reference of the test into the card; after a step nothing may hold the card.
    go.reset();
    stage.driver().step();
    EXPECT_TRUE(card.expired());
    EXPECT_EQ(stage.reports(), "");
}

TEST(Touch, FaultsInHandlersAreToldAndTheScreenGoesOn) {
    Stage stage;
    auto main = stage.show(R"(<button name="go" size="100x50"/>)");
    main->get<Button>("go")->onClick([] { throw Fault("no such hero"); });
    stage.tap(*main->get<Button>("go"));
    // The report names the event, the component and the child before the message of the Fault.
    EXPECT_NE(stage.reports().find("click on Test/Main go: no such hero"), std::string::npos);
}

TEST(Touch, OnlyOpaqueAreasKeepTouchesFromWhatLiesBehind) {
    Stage stage;
    // "cover" comes later and fills the screen, so it lies in front of the button. Without a
    // handler and not opaque, it lets the touch through.
    auto main = stage.show(R"(
        <button name="behind" at="100,100" size="100x100"/>
        <component name="cover" size="1334x750"/>)");
    int clicks = 0;
    main->get<Button>("behind")->onClick([&] { ++clicks; });
    stage.tap(*main->get<Button>("behind"));
    EXPECT_EQ(clicks, 1);
    main->get<Component>("cover")->setOpaque(true);
    stage.tap(*main->get<Button>("behind"));
    EXPECT_EQ(clicks, 1);
}

TEST(Touch, WidgetsAndEngineNodesLiveInOneAnother) {
    Stage stage;
    auto main = stage.show("<rectangle name='holder' at='100,100' size='50x50'/>");
    // An engine node in a widget, with a widget on it, turned and scaled.
    auto figure = make<Node>();
    figure->setPosition(atXY(200, 300));
    figure->setScale(2);
    main->get<Rectangle>("holder")->add(figure);
    auto sign = make<Button>();
    sign->setSize(40, 20);
    sign->setXY(10, 0);
    figure->add(sign);
    // The figure's origin is at 100 + 200 = 300 and 100 + 300 = 400. Its scale of 2 doubles the
    // sign's offset of 10 and its size of 40x20, which gives 320,400 and 80x40.
    EXPECT_EQ(sign->screenFrame(), (Rect{320, 400, 80, 40}));
    int clicks = 0;
    sign->onClick([&] { ++clicks; });
    // Just inside the corner at 400,440, and far outside the holder, whose own frame ends at
    // 150,150. The next tap is 2 beyond the right edge.
    stage.driver().tap({398, 438});
    EXPECT_EQ(clicks, 1);
    stage.driver().tap({402, 438});
    EXPECT_EQ(clicks, 1);
}

TEST(Touch, DraggedWidgetsFollowTheFingerAndDoNotClick) {
    Stage stage;
    auto main = stage.show("<rectangle name='slot' at='100,100' size='50x50'/>");
    auto slot = main->get<Rectangle>("slot");
    std::string heard;
    slot->setDraggable(true);
    slot->onClick([&] { heard += "click "; });
    slot->onDragEnd([&] { heard += "dropped "; });
    // The finger moves by 100,50, and the slot goes from 100,100 to 200,150. Letting go counts as
    // a drop, not as a click.
    stage.driver().drag({120, 120}, {220, 170});
    EXPECT_EQ(heard, "dropped ");
    EXPECT_NEAR(slot->x(), 200, 0.1);
    EXPECT_NEAR(slot->y(), 150, 0.1);
    stage.tap(*slot);
    EXPECT_EQ(heard, "dropped click ");
}

TEST(Keys, PressTheForemostThatAFingerCouldReach) {
    Stage stage;
    auto main = stage.show(R"(<button name="below" at="100,100" size="100x50"/>
        <button name="above" at="300,100" size="100x50"/>
        <input name="text" at="100,300" size="200x40"/><input name="letter" at="100,400" size="200x90" kind="lines"/>)");
    std::string heard;
    for (const char* name : {"below", "above"}) {
        // The name is copied, because the loop variable is gone when the handler runs.
        main->get<Button>(name)->onClick([&heard, name] { heard += name + std::string(" "); });
        main->get<Button>(name)->setCommand(Command::Leave);
    }
    Driver& driver = stage.driver();
    // Presses a key and gives back what was heard from it alone.
    auto presses = [&](EditKey key) {
        driver.key(key);
        return std::exchange(heard, "");
    };
    // Both buttons answer to Leave, but only the foremost, the later one, is pressed.
    EXPECT_EQ(presses(EditKey::Escape), "above ");
    EXPECT_EQ(presses(EditKey::Return), "");
    // A hidden button can't be reached by a finger, so the key goes to the next one.
    main->get<Button>("above")->setVisible(false);
    EXPECT_EQ(presses(EditKey::Escape), "below ");

    // Who has typed something only leaves the field at first, and a letter isn't thrown away at all.
    stage.tap(*main->get<TextInput>("text"));
    EXPECT_EQ(presses(EditKey::Escape), "below ");
    stage.tap(*main->get<TextInput>("text"));
    driver.type("a");
    // The first Escape only leaves the field, because something was typed; the second one reaches
    // the button.
    EXPECT_EQ(presses(EditKey::Escape), "");
    EXPECT_EQ(presses(EditKey::Escape), "below ");
    main->get<Button>("below")->setCommand(Command::Confirm);
    stage.tap(*main->get<TextInput>("text"));
    // Return in a field of one line presses the button for Confirm.
    EXPECT_EQ(presses(EditKey::Return), "below ");

    // Added last to the same layer, the opaque cover lies in front of the button and keeps the key
    // from it as it would a finger.
    auto cover = make<Component>();
    UiRoot::fillScreen(cover);
    cover->setOpaque(true);
    stage.root()->layer(0)->add(cover);
    EXPECT_EQ(presses(EditKey::Return), "");
}

TEST(UiRoot, WhatLiesOverThePopupsKeepsTouchesAndKeysFromThem) {
    Stage stage;
    // Of the two layers, layer 1 lies over the pop-ups.
    auto root = make<UiRoot>(2, 1);
    context().director->scene()->add(root);
    auto popup = make<Component>();
    root->showPopupAt(popup, {100, 100});
    auto over = make<Node>();
    // Takes each touch wherever it lands, so the tap beside the pop-up can't close it. Escape is
    // held back by it too.
    over->setTouchListener({.began = [](const Touch&) { return Claim::Swallow; }, .coversAll = true});
    root->layer(1)->add(over);
    stage.driver().tap({600, 300});
    stage.driver().key(EditKey::Escape);
    EXPECT_TRUE(root->showsPopup(*popup));
    over->dispose();
    stage.driver().key(EditKey::Escape);
    EXPECT_FALSE(root->showsPopup(*popup));
}

TEST(UiRoot, PopupsStandBesideTheirTargetAndCloseOnATouchElsewhere) {
    Stage stage;
    auto main = stage.show(
        R"(
        <button name="low" at="1280,700" size="50x40"/>
        <button name="other" at="10,10" size="50x40"/>)",
        "<component name='tip' size='200x100' opaque='yes'><button name='more' size='50x50'/></component>");
    UiRoot& root = *stage.root();
    auto tip = context().packages->create("Test", "tip");
    std::string heard;
    root.showPopup(tip, *main->get<Button>("low"), UiRoot::Side::Auto, [&] { heard += "hidden "; });
    // Only 10 are left below the button, which ends at 740 of 750, so the pop-up stands above: 700
    // - 100 = 600. Its left edge can be at most 1334 - 200 = 1134.
    EXPECT_EQ(tip->frame(), (Rect{1134, 600, 200, 100}));  // above, and within the screen

    // A pop-up opened from within it stands on it.
    auto second = context().packages->create("Test", "tip");
    root.showPopup(second, *tip->get<Button>("more"));
    // This point is inside the first pop-up but outside the second, so only the second closes.
    stage.driver().tap({1300, 690});
    EXPECT_TRUE(root.showsPopup(*tip));
    EXPECT_FALSE(root.showsPopup(*second));

    main->get<Button>("other")->onClick([&] { heard += "other "; });
    stage.tap(*main->get<Button>("other"));
    // The touch that closes the pop-up still clicks the button, after the pop-up has told that it
    // is hidden.
    EXPECT_EQ(heard, "hidden other ");

    // A pop-up that was hidden can be shown again. When its target goes, the next step closes it,
    // and its handler is told as well.
    root.showPopup(tip, *main->get<Button>("low"), UiRoot::Side::Above, [&] { heard += "gone"; });
    main->get<Button>("low")->dispose();
    stage.driver().step();
    EXPECT_FALSE(root.showsPopup(*tip));
    EXPECT_EQ(heard, "hidden other gone");
}
