#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/text.h"
#include "engine/ui/image.h"

namespace eng {

struct AttributeText;

// A look of texts by name.
struct NamedStyle {
    TextStyle text;
    float lineSpacing = 4;
};

// One package file: its items by name and the places of its elements, for reports.
class Package : public std::enable_shared_from_this<Package> {
  public:
    // Null when there is no such file or it is no XML. Both are reported, and so are faulty items.
    static std::shared_ptr<Package> load(std::string_view path);

    const std::string& name() const { return m_name; }  // "Login", the last part of the path
    const std::string& file() const { return m_file; }

    pugi::xml_node component(std::string_view name) const;  // empty when there is none
    std::vector<std::string> components() const;
    // Every picture of the package's folder is an image; <image> names those that lie elsewhere.
    PackageImageRef image(std::string_view item) const;
    // The files of all packages' pictures may be others: each is read anew at its next use.
    static void forgetImages() { ++s_edition; }
    bool hasImage(std::string_view item) const;
    // Of this package or, when it has none, of Common.
    const NamedStyle* style(std::string_view name) const;
    std::optional<Color> color(std::string_view text) const;  // a name or "#RRGGBB"

    // Tells once of a fault at an element: "res/ui/Login/package.xml:12 <text lbVer>: …"
    void complain(pugi::xml_node node, const std::string& problem) const;

  private:
    Package(std::string_view path, std::string text);
    void readItems();
    void readImage(pugi::xml_node node);
    void readStyle(pugi::xml_node node);
    void listRows(pugi::xml_node node, const std::string& component);
    void addComponent(const std::string& name, pugi::xml_node node);
    std::string imageFile(std::string_view item) const;
    int lineAt(std::ptrdiff_t offset) const;
    template <class T>
    T read(pugi::xml_node node, const char* name, T (AttributeText::*reader)() const, T fallback) const;

    std::string m_name, m_path, m_file, m_text;
    pugi::xml_document m_document;
    std::map<std::string, pugi::xml_node, std::less<>> m_components;
    // Of pictures that lie elsewhere, and of those found so far.
    mutable std::map<std::string, std::string, std::less<>> m_files;
    mutable std::map<std::string, PackageImageRef, std::less<>> m_images;  // that were asked for
    mutable int m_edition = 0;                                             // of m_images
    inline static int s_edition = 0;
    std::map<std::string, Rect, std::less<>>
        m_borders;  // left, top, right and bottom part that never stretch
    std::map<std::string, NamedStyle, std::less<>> m_styles;
    std::map<std::string, Color, std::less<>> m_colors;
};

}  // namespace eng
