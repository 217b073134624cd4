/*
 * Draws the tree of groups, a player's page and the search, and posts what is tapped there to the
 * control. The buttons read usr or result from the model at the moment of the tap, so they fit
 * whoever is shown then. The control updates the model and then calls setPlayerInfo,
 * refreshSearchResult or refreshGroupList to show the outcome. The tree is set up apart from the
 * rest, by buildTree, and its leaves are made when a folder is filled.
 */
#include "app/ui/friend/my_friend/view.h"

#include "app/ui/portraits.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/ui/ui.h"

namespace app::ui::friend_::my_friend {

namespace {

struct Folder {
    const char *title, *icon;
};
// The map is walked in the order of GroupConst, so the requests, with value 1, make the first row,
// on which buildTree() hangs the red dot.
const std::map<GroupConst, Folder> FOLDERS{
    {GroupConst::NewRequests, {"friend_menu_new", "ui://Friend/friend_menu_ico_add"}},
    {GroupConst::Friend, {"friend_menu_friend", "ui://Friend/friend_menu_ico_friend"}},
    {GroupConst::Group, {"friend_menu_group", "ui://Friend/friend_menu_ico_group"}},
    {GroupConst::BlackList, {"friend_menu_shield", "ui://Friend/friend_menu_ico_exclude"}}};

struct Leaf : eng::Tree::Item {
    explicit Leaf(Value record) : player(std::move(record)) {}
    Value player;
};
// Valid only for an item that is no folder: the cast is unchecked, and both callers test folder
// first.
const Value& playerOf(const eng::Tree::Item& leaf) { return static_cast<const Leaf&>(leaf).player; }

void renderRow(const eng::Tree::ItemRef& item, eng::Component& row) {
    if (!item->folder) return row.get<eng::Text>("name")->setText(playerOf(*item).text("name"_k));
    // The tag holds the GroupConst that buildTree() gave the folder; at() throws for a value that
    // has no entry.
    const Folder& folder = FOLDERS.at(static_cast<GroupConst>(item->tag));
    row.setTitle(_(folder.title));
    row.setIcon(folder.icon);
    row.controller("c1").select(item->open ? "open" : "closed");
}

}  // namespace

void View::onCreate() {
    addGrayBg();
    postOnClick("btnClose", MSG_CLOSE);
    setUpPlayer();
    setUpSearch();
}

void View::showPage(Page page) {
    m_page = page;
    // The enum's value selects the controller's page: Tree is 0, Player 1, Search 2. Its order
    // must therefore match the layout.
    u_view->controller("c1").select(static_cast<int>(page));
}

// --- the tree

void View::buildTree() {
    m_tree = get<eng::Tree>("tree");
    m_tree->setRows("ui://Friend/com_friend_list_menu", "ui://Friend/com_friend_list_leaf");
    m_tree->onRenderItem(renderRow);
    m_tree->onClickTreeItem([this](const eng::Tree::ItemRef& item, eng::Component&) {
        if (!item->folder) post(Msg::LookAt, playerOf(*item));
    });
    // Leaves come from the model whenever a folder is filled, so a refresh needs only to empty it.
    m_tree->onFill([this](eng::Tree::Item& folder) {
        for (const Value& player : model().group(static_cast<GroupConst>(folder.tag)).items())
            folder.items.push_back(std::make_shared<Leaf>(player));
    });

    std::vector<eng::Tree::ItemRef> folders;
    // m_folders and the tree share the same items, which lets refreshGroupList() find a folder by
    // its group.
    for (const auto& [group, look] : FOLDERS)
        folders.push_back(m_folders[group] = eng::Tree::folder(static_cast<int>(group)));
    const bool asked = !model().group(GroupConst::NewRequests).empty();
    // Requests start open if there are some, otherwise the friends do.
    m_folders[asked ? GroupConst::NewRequests : GroupConst::Friend]->open = true;
    m_tree->setItems(folders);
    // The first row stays that of the requests, whatever opens and closes below it.
    game_data->reddotData->registerButtonWithKey(m_tree->row(0), ui_const::RD_FRIEND_REQUEST, {},
                                                 {.right = 10});
}

void View::refreshGroupList(GroupConst group) {
    // A player's page opened alone has no tree, but answers still call this.
    if (!m_tree) return;
    const eng::Tree::ItemRef& folder = m_folders[group];
    folder->items.clear();  // filled again while it is open, or when it opens
    // Sets the state it already has, so that an open folder stays open and a closed one stays
    // closed.
    m_tree->setOpen(folder, folder->open);
}

// --- a player's page

void View::postsPlayer(const char* button, Key msg) {
    get<eng::Widget>(button)->onClick([this, msg] { post(msg, model().usr); });
}

void View::toggles(const char* button, Key msg, Key state) {
    get<eng::Widget>(button)->onClick([this, msg, state] {
        // Posts the opposite of the present state: with black false it sends the uid and true. The
        // record itself changes when the server has answered.
        post(msg, Value::list({model().usr["uid"_k], !model().usr.boolean(state)}));
    });
}

void View::setUpPlayer() {
    postsPlayer("friendHeader", "LookAtProfile"_k);
    postsPlayer("btnChat", "private_chat"_k);
    postsPlayer("btnDel", "del_friend"_k);
    get<eng::Widget>("btnAdd")->onClick([this] {
        // One button either accepts or asks, depending on whether the other player has asked
        // first.
        const bool hasAsked = getRelationshipStatus(model().usr) == Relationship::HasAsked;
        post(hasAsked ? "accept_friend"_k : "add_friend"_k, model().usr);
    });
    toggles("radioShield", "shield_guy"_k, "black"_k);
    toggles("radioMute", "mute_guy"_k, "chat_mute"_k);
}

void View::setPlayerInfo() {
    const Value& player = model().usr;
    auto header = get<eng::Component>("friendHeader");
    header->get<eng::Text>("name")->setText(player.text("name"_k));
    updateAvatar(*header->get<eng::Component>("avatar"), player);
    get<eng::Component>("radioShield")->controller("radio").select(player.boolean("black"_k));
    get<eng::Component>("radioMute")->controller("radio").select(player.boolean("chat_mute"_k));

    // A friend has no title here, since the button is hidden then; find() lets that case pass
    // where at() would throw.
    static const std::map<Relationship, const char*> TITLES{{Relationship::Stranger, "friend_add"},
                                                            {Relationship::Asked, "friend_add_requested"},
                                                            {Relationship::HasAsked, "friend_add_accept"}};
    const Relationship status = getRelationshipStatus(player);
    auto add = get<eng::Component>("btnAdd");
    get<eng::Widget>("btnDel")->setVisible(status == Relationship::Friend);
    add->setVisible(status != Relationship::Friend);
    // A request that is already out can't be sent again from here.
    add->setEnabled(status != Relationship::Asked);
    if (const auto title = TITLES.find(status); title != TITLES.end()) add->setTitle(_(title->second));
}

// --- the search

void View::setUpSearch() {
    auto input = get<eng::TextInput>("searchInput");
    auto tip = get<eng::Widget>("lbNoneTip");
    for (const char* part : {"searchResult", "searchResultT", "lbNoneTip"})
        get<eng::Widget>(part)->setVisible(false);
    input->onBegin([tip = tip.get()] { tip->setVisible(false); });
    get<eng::Widget>("searchDo")->onClick([this, input = input.get()] {
        post("search_friend"_k, input->text());
    });
    get<eng::Widget>("searchResult/btnDo")->onClick([this] {
        const bool hasAsked = getRelationshipStatus(model().result) == Relationship::HasAsked;
        post(hasAsked ? "search_accept"_k : "search_add"_k, model().result["uid"_k]);
    });
}

void View::refreshSearchResult() {
    constexpr eng::Color GUILD{0x5f, 0x5f, 0x5f};
    constexpr float GUILD_SIZE = 16;
    const Value& player = model().result;
    auto shown = get<eng::Component>("searchResult");
    shown->setVisible(player.isMap());
    get<eng::Widget>("searchResultT")->setVisible(player.isMap());
    get<eng::Widget>("lbNoneTip")->setVisible(!player.isMap());
    if (!player.isMap()) return;

    eng::Markup name = player.text("name"_k);
    // The guild goes on a second line, in a size and grey of its own, and a player without one
    // gets no empty line.
    if (const std::string guild = player.text("guild_name"_k); !guild.empty())
        name += "\n" + inSize(GUILD_SIZE, inColor(GUILD, guild));
    shown->get<eng::Text>("name")->setText(name);

    const Relationship status = getRelationshipStatus(player);
    // For a friend or someone already asked there is nothing left to do, so a label replaces the
    // button.
    const bool settled = status == Relationship::Friend || status == Relationship::Asked;
    auto added = shown->get<eng::Text>("lbAdded");
    auto button = shown->get<eng::Component>("btnDo");
    added->setVisible(settled);
    // Label and button get their texts in any case, though one of them is hidden: a stranger's
    // label also reads friend_add_requested, unseen.
    added->setText(_(status == Relationship::Friend ? "friend_search_was" : "friend_add_requested"));
    button->setVisible(!settled);
    button->setTitle(_(status == Relationship::HasAsked ? "friend_add_accept" : "friend_search_add"));
}

}  // namespace app::ui::friend_::my_friend
