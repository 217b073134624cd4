/*
 * Loads one package.xml and sorts its elements into maps by name, from which components, pictures,
 * styles and colours are then looked up. The depth is measured before the items are read, because
 * reading them calls itself down the tree. A file that cannot be read or parsed gives no package,
 * while faults of single items are reported with their line. Components stay nodes of the parsed
 * document, and pictures are loaded when first asked for.
 */
#include "engine/ui/package.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "engine/draw/textures.h"
#include "engine/store/files.h"
#include "engine/ui/attribute_text.h"
#include "engine/ui/markup_reader.h"
#include "engine/ui/packages.h"

namespace eng {

namespace {

// Elements in elements; whatever walks them calls itself for each.
class DepthCheck : public pugi::xml_tree_walker {
    // False ends the traversal and makes traverse() give false too. The outermost elements have
    // depth 0, so 200 levels are let through.
    bool for_each(pugi::xml_node&) override { return depth() < 200; }
};

}  // namespace

std::shared_ptr<Package> Package::load(std::string_view path) {
    std::string file = std::string(path) + "/package.xml";
    Expected<std::string> text = context().files->read(file);
    if (!text) {
        warnOnce(text.error());
        return nullptr;
    }
    std::shared_ptr<Package> package(new Package(path, std::move(*text)));
    // load_buffer works on a copy, so m_text stays as it was read and offsets into it still lead
    // to the right line.
    pugi::xml_parse_result parsed =
        package->m_document.load_buffer(package->m_text.data(), package->m_text.size());
    if (!parsed) {
        warnOnce(package->m_file + ":" + std::to_string(package->lineAt(parsed.offset)) + ": " +
                 parsed.description());
        return nullptr;
    }
    if (DepthCheck check; !package->m_document.traverse(check)) {
        reportError("UI package", package->m_file + ": elements are nested too deep");
        return nullptr;
    }
    package->readItems();
    return package;
}

Package::Package(std::string_view path, std::string text)
    : m_name(path.substr(path.rfind('/') + 1)),
      m_path(path),
      m_file(m_path + "/package.xml"),
      m_text(std::move(text)) {}

// borders.json is read first, so a borders attribute of an image replaces its entry of the same
// name. Rect serves here as four sides: x is left, y top, width right and height bottom.
void Package::readItems() {
    // Borders that keep their size stand beside the pictures they belong to.
    if (Expected<Value> borders = context().files->readJson(m_path + "/borders.json"))
        for (const auto& [name, sides] : borders->entries())
            m_borders[name.toText()] = {
                static_cast<float>(sides[0].num()), static_cast<float>(sides[1].num()),
                static_cast<float>(sides[2].num()), static_cast<float>(sides[3].num())};
    for (pugi::xml_node node : m_document.child("package")) {
        std::string_view kind = node.name();
        std::string name = node.attribute("name").value();
        if (node.type() != pugi::node_element) continue;
        if (name.empty())
            complain(node, "has no name");
        else if (kind == "component")
            addComponent(name, node);
        else if (kind == "image")
            readImage(node);
        else if (kind == "style")
            readStyle(node);
        else if (kind == "color")
            m_colors[name] = read(node, "value", &AttributeText::color, Color{});
        else
            complain(node, "is nothing that a package holds");
    }
}

void Package::addComponent(const std::string& name, pugi::xml_node node) {
    // The earlier of two components with one name stays. The nodes kept here are handles into
    // m_document and last as long as it does.
    if (!m_components.emplace(name, node).second) complain(node, "the name is taken by an earlier component");
    listRows(node, name);
}

// A row described inside its list is a component too: "Main.list_mail".
void Package::listRows(pugi::xml_node node, const std::string& component) {
    // A row is named after the element that directly holds it. A row inside a row carries on from
    // the longer name: a list "gifts" in the row above gives "Main.list_mail.gifts".
    for (pugi::xml_node child : node.children()) {
        std::string name = node.attribute("name").value();
        if (std::string_view(child.name()) == "row")
            addComponent(component + "." + name, child);
        else
            listRows(child, component);
    }
}

void Package::readImage(pugi::xml_node node) {
    std::string name = node.attribute("name").value();
    if (node.attribute("file")) m_files[name] = node.attribute("file").value();
    if (node.attribute("borders")) m_borders[name] = read(node, "borders", &AttributeText::sides, Rect{});
}

void Package::readStyle(pugi::xml_node node) {
    // The fallbacks are what the style holds already: the defaults at first, or the values of an
    // earlier style of the same name. The font is overwritten either way, and an outline colour
    // without a width gets a width of 2.
    NamedStyle& style = m_styles[node.attribute("name").value()];
    style.text.font = node.attribute("font").value();
    style.text.size = read(node, "fontsize", &AttributeText::number, style.text.size);
    style.text.color = read(node, "color", &AttributeText::color, style.text.color);
    style.text.outlineColor = read(node, "outline", &AttributeText::color, style.text.outlineColor);
    style.text.outline =
        read(node, "outlinewidth", &AttributeText::number, node.attribute("outline") ? 2.f : 0.f);
    style.lineSpacing = read(node, "spacing", &AttributeText::number, style.lineSpacing);
}

// Wraps the attribute in an AttributeText and calls the wanted reader through the member pointer.
// The fallback is for a missing attribute; one that is present but empty still goes to the reader.
template <class T>
T Package::read(pugi::xml_node node, const char* name, T (AttributeText::*reader)() const, T fallback) const {
    pugi::xml_attribute attribute = node.attribute(name);
    if (!attribute) return fallback;
    return (AttributeText{*this, node, name, attribute.value()}.*reader)();
}

// --- items

pugi::xml_node Package::component(std::string_view name) const {
    auto found = m_components.find(name);
    return found == m_components.end() ? pugi::xml_node() : found->second;
}

std::vector<std::string> Package::components() const {
    std::vector<std::string> names;
    for (auto& [name, node] : m_components) names.push_back(name);
    return names;
}

std::string Package::imageFile(std::string_view item) const {
    if (auto found = m_files.find(item); found != m_files.end()) return found->second;
    // A .jpg goes before a .png. With neither there, the .png path is returned but not remembered,
    // so a file that appears later is found.
    std::string file = m_path + "/" + std::string(item);
    file += context().files->exists(file + ".jpg") ? ".jpg" : ".png";
    // Looking for a missing file searches every folder, so the ending is looked up once.
    if (context().files->exists(file)) m_files.emplace(item, file);
    return file;
}

bool Package::hasImage(std::string_view item) const { return context().files->exists(imageFile(item)); }

PackageImageRef Package::image(std::string_view item) const {
    // exchange stores the current edition and gives the old one, so the images are cleared once
    // after forgetImages() and then kept again. Whoever still holds an old image keeps it alive.
    if (std::exchange(m_edition, s_edition) != s_edition) m_images.clear();
    if (auto known = m_images.find(item); known != m_images.end()) return known->second;
    auto image = std::make_shared<PackageImage>();
    image->image = context().textures->image(imageFile(item));
    if (auto found = m_borders.find(item); found != m_borders.end()) {
        const Rect& sides = found->second;
        Size size = image->image->size;
        // Turns the four borders into the part that stretches: a picture of 100 by 60 with sides
        // 10, 8, 12 and 6 has its middle at 10, 8 with a width of 78 and a height of 46.
        image->middle = {sides.x, sides.y, size.width - sides.x - sides.width,
                         size.height - sides.y - sides.height};
    }
    m_images.emplace(item, image);
    return image;
}

const NamedStyle* Package::style(std::string_view name) const {
    if (auto found = m_styles.find(name); found != m_styles.end()) return &found->second;
    Package* common = context().packages->common();
    // The comparison with this ends the search in the common package, which would otherwise ask
    // itself without end.
    return common && common != this ? common->style(name) : nullptr;
}

std::optional<Color> Package::color(std::string_view text) const {
    if (text.starts_with('#')) return parseColor(text);
    if (auto found = m_colors.find(text); found != m_colors.end()) return found->second;
    Package* common = context().packages->common();
    return common && common != this ? common->color(text) : std::nullopt;
}

// --- reports

int Package::lineAt(std::ptrdiff_t offset) const {
    auto end =
        m_text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(m_text.size()));
    return 1 + static_cast<int>(std::count(m_text.begin(), end, '\n'));
}

void Package::complain(pugi::xml_node node, const std::string& problem) const {
    std::string name = node.attribute("name").value();
    warnOnce(m_file + ":" + std::to_string(lineAt(node.offset_debug())) + ": <" + node.name() +
             (name.empty() ? "" : " " + name) + "> " + problem);
}

}  // namespace eng
