/*
 * Shows the mail box: the category buttons, the list of mails, the content of the open one and its
 * action buttons. The view changes no mail itself; clicks are posted as messages, mostly with the
 * mail they concern. m_mails with curMailIndex gives the lit row, while curSelMail is the mail
 * whose content and buttons are shown. The list callbacks read these members whenever they draw a
 * row, so they have to be set before a list is counted or refreshed.
 */
#include "app/ui/mail/view.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/mail/notices.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"

namespace app::ui::mail {

using namespace eng;
using namespace ui_const::EMSG_CAT;

namespace {

const char* const ALLIANCE_ICON = "mail_3_xm";  // shows the alliance's emblem, too

std::string menuName(int category) { return "btn_menu" + std::to_string(category); }

}  // namespace

void View::onCreate() {
    addGrayBg();
    setPopInfoWindow(*u_view, richText("mail_box"), [this] { post("close"_k); });
    const char* const redDots[] = {ui_const::RD_MAIL_PERSONAL, ui_const::RD_MAIL_REPORT,
                                   ui_const::RD_MAIL_ALLIANCE, ui_const::RD_MAIL_SYSTEM};
    for (int category = 1; category <= Model::CATEGORIES; ++category) {
        auto button = get<Button>(menuName(category));
        postOnClick(button, "MenuSwitch"_k, category);
        // The dots stand in the order of the categories, which count from 1. Categories above
        // SYSTEM have no entry in the array and must not reach the lookup.
        if (category <= SYSTEM) game_data->reddotData->registerButtonWithKey(button, redDots[category - 1]);
    }
    postOnClick("btn_write_email", "Write"_k);
    postOnClick("btnOnekeyRead", "OneKeyRead"_k);
    postOnClick("btnDelReaded", "DeleteReaded"_k);
    auto acts = [this](const char* button, Key msg) {
        // curSelMail is read at the click, not when the handler is set, so the buttons needn't be
        // wired again for another mail.
        get<Widget>(button)->onClick([this, msg] { post(msg, curSelMail); });
    };
    acts("btnReply", "Reply"_k);
    acts("btnCollect", "Collect"_k);
    acts("btnShare", "Share"_k);
    acts("btnDel", "DeleteMail"_k);

    m_list = get<List>("mailList");
    m_list->onRender([this](int index, Component& row) { showCell(recordOf(m_mails[index]), row); });
    m_list->onClickItem([this](int index, Component&) {
        // Set before the refresh, because showCell lights the row by this index.
        curMailIndex = index;
        m_list->refresh();
        post("ReadMail"_k, m_mails[index]);
    });
    m_content = get<List>("contentList");
    // Row 0 is the head and the parts follow, so a report with three parts has four rows, and rows
    // 1 to 3 show the parts 0 to 2.
    m_content->onRowKind([this](int index) {
        return std::string("ui://Mail/") +
               (index == 0 ? "mail_com_content_head" : componentOf(recordOf(curSelMail)));
    });
    m_content->onRender([this](int index, Component& row) {
        const Value& record = recordOf(curSelMail);
        if (index == 0) {
            row.get<Widget>("btnReport")->onClick([this] { post("ReportMail"_k, curSelMail); });
            return showHead(record, row);
        }
        showNotice({.record = record,
                    .body = bodyOf(record),
                    .post = [this](Key msg, Value data) { post(msg, std::move(data)); },
                    .index = index - 1},
                   row);
    });
}

void View::onDestroy() {
    game_data->cacheData->setUserCache(ui_const::CACHE_KEY::MAIL_SEL_CATEGORY, m_category);
}

void View::selectMenu(int category) {
    m_category = category;
    for (int each = 1; each <= Model::CATEGORIES; ++each)
        get<Button>(menuName(each))->setSelected(each == category);
    curMailIndex = 0;
    // Without an open mail and with the index at 0, the next loadMailList starts from the first
    // mail of the new category.
    curSelMail = {};
    m_list->scroll().toTop();
}

// The open mail stays open, wherever it stands now.
void View::loadMailList(const Value& mails) {
    m_mails = mails;
    const int count = static_cast<int>(mails.size()), open = positionOf(mails, curSelMail);
    // When the open mail is gone, the one that took its place is chosen, or the last: index 4 in a
    // list now of 4 becomes 3. The inner max keeps the upper bound from falling below 0 for an
    // empty list, which std::clamp doesn't allow.
    curMailIndex = open >= 0 ? open : std::clamp(curMailIndex, 0, std::max(0, count - 1));
    // Who has scrolled down stays there, though new mail comes above.
    eng::Scroll& scroll = m_list->scroll();
    const bool pushedDown = count > m_list->count() && scroll.offset().y > 0;
    // Measured before setCount changes the range. At offset 300 of 1000 there are 700 below; if
    // new rows make the range 1200, the offset becomes 500 and the same mails stay in view.
    const float below = scroll.range().y - scroll.offset().y;
    m_list->setCount(count);
    if (pushedDown) scroll.setOffset({0, scroll.range().y - below});
    get<Widget>("groupListNone")->setVisible(count == 0);
    get<Widget>("groupContentNone")->setVisible(count == 0);
    // Must return here, as an empty list has no mail at curMailIndex. Showing nothing also hides
    // the action buttons.
    if (count == 0) return showContent({});
    if (open < 0) return post("ReadMail"_k, mails[curMailIndex]);
    // Takes the newly loaded copy of the same mail; its content isn't drawn again, so the reader's
    // scroll position remains.
    curSelMail = mails[open];
}

void View::showCell(const Value& record, Component& row) const {
    const Value& sender = record["usr"_k];
    row.setTitle(record.text("title"_k));
    row.get<Text>("title_sub")->setText(truncatMenuMsg(record.text("subject"_k)));
    row.get<Text>("date")->setText(time_util::fmtTime(record.num("ts"_k)));
    row.get<Widget>("dot")->setVisible(!isRead(record));
    row.controller("state").select(isRead(record) ? "read" : "unread");
    row.get<Widget>("selLight")
        ->setVisible(sameId(record["eid"_k], recordOf(m_mails[curMailIndex])["eid"_k]));
    auto avatar = row.get<Component>("avatar");
    // A mail with a sender shows the avatar, one without shows the icon of its kind. Each branch
    // also hides or empties what belongs to the other.
    avatar->setVisible(!sender.empty());
    const std::string icon = getTableConfig("mail_msg")[std::to_string(kindOf(record))]["icon"_k].text();
    auto picture = row.get<Picture>("eventImg");
    picture->setVisible(sender.empty());
    picture->setUrl(icon.empty() ? "" : res_utils::getIcon(icon));
    row.get<Picture>("eventImg2")
        ->setUrl(sender.empty() && icon == ALLIANCE_ICON && !model().myGuildFlag().empty()
                     ? res_utils::getIcon("mine_alliance_icon_" + model().myGuildFlag())
                     : "");
    if (!sender.empty())
        updateAvatar(*avatar, Value::map({{"avatar", sender["ico"_k]}, {"icon_frame", sender["frame"_k]}}));
}

void View::showContent(const Value& item) {
    // Comes first: setCount leads to the row callbacks, and showActions reads it too.
    curSelMail = item;
    m_content->setVisible(!item.isNone());
    m_content->setCount(item.isNone() ? 0 : 1 + partsOf(recordOf(item)));
    m_content->scroll().toTop();
    showActions();
}

void View::showActions() {
    using namespace ui_const::EMSG_SUB_CAT;
    auto actions = get<Widget>("groupAction");
    actions->setVisible(!curSelMail.isNone());
    const std::string open = recordOf(curSelMail).text("eid"_k);
    actions->setSubject(open);
    get<Widget>("btnDelReaded")->setSubject(open);  // the next letter opens by itself: read, too
    const int kind = kindOf(recordOf(curSelMail));
    const bool sent = categoryOf(recordOf(curSelMail)) == SENT;
    const bool fight = isFight(recordOf(curSelMail));
    // Alliance mail can be answered even from the sent ones, personal mail only when received. A
    // received mail offers either sharing or collecting, depending on whether it is a fight; a
    // sent one offers neither.
    get<Widget>("btnReply")->setVisible(kind == PERSONAL_ALLIANCE || (kind == PERSONAL_PERSONAL && !sent));
    get<Widget>("btnShare")->setVisible(fight && !sent);
    get<Widget>("btnCollect")->setVisible(!fight && !sent);
}

}  // namespace app::ui::mail
