/*
 * Checks reading, writing and searching of files on a real temporary folder, and the coding of
 * URLs. Folder works below one root and refuses names that lead out of it. Files looks through a
 * writable folder and the shipped ones and remembers where it found a name until changed() is
 * called. NewFile gathers a file's content apart from its final name, and finish() puts it in
 * place whole.
 */
#include "engine/store/files.h"

#include <gmock/gmock.h>

#include "engine/codec/url.h"
#include "engine/store/new_file.h"
#include "tests/base/temp_folder.h"

namespace eng {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

bool ok(const Outcome& outcome) { return static_cast<bool>(outcome); }

TEST(Files, SearchesDownloadsFirstAndResourcesByEitherName) {
    TempFolder temp;
    Folder shipped(temp.path() + "shipped");
    Files files(temp.path() + "own", {shipped.path()}, "res/");
    ASSERT_TRUE(ok(shipped.write("res/icon/a.png", "shipped")));
    ASSERT_TRUE(ok(shipped.write("version.json", R"({"GameVersion":"1.0.0"})")));
    EXPECT_EQ(*files.read("icon/a.png"), "shipped");
    EXPECT_EQ(*files.read("res/icon/a.png"), "shipped");
    EXPECT_EQ(files.readJson("version.json")->text("GameVersion"), "1.0.0");

    // Downloads lie under Resources/, shipped files under res/, and a short name is looked for in
    // both. The full name res/icon/a.png still gives the shipped file afterwards, as no download
    // has that name.
    ASSERT_TRUE(ok(files.writable().write("Resources/icon/a.png", "downloaded")));
    ASSERT_TRUE(ok(files.writable().write("Resources/icon/b.png", "new")));
    EXPECT_EQ(*files.read("icon/a.png"), "shipped");  // remembered
    EXPECT_EQ(*files.read("icon/b.png"), "new");
    files.changed();
    EXPECT_EQ(*files.read("icon/a.png"), "downloaded");
    EXPECT_EQ(*files.read("res/icon/a.png"), "shipped");
    EXPECT_THAT(files.list("icon"), ElementsAre("a.png", "b.png"));
    EXPECT_FALSE(files.exists("icon"));
    EXPECT_THAT(files.read("icon/none.png").error(), HasSubstr("icon/none.png"));
}

TEST(Folder, NamesThatLeaveItFindAndChangeNothing) {
    TempFolder temp;
    Folder outside(temp.path()), inside(temp.path() + "inside");
    ASSERT_TRUE(ok(outside.write("secret", "kept")));
    // With sub there, sub/../../secret really would lead to the file outside. The last name holds
    // a zero byte, where a system call would stop reading and see ../secret.
    ASSERT_TRUE(ok(inside.write("sub/known", "")));
    for (std::string name : {std::string("../secret"), std::string("sub/../../secret"),
                             temp.path() + "secret", std::string(".."), std::string("../secret\0x", 11)}) {
        EXPECT_FALSE(inside.exists(name)) << name;
        EXPECT_FALSE(inside.read(name)) << name;
        EXPECT_FALSE(inside.write(name, "spoiled")) << name;
        EXPECT_FALSE(inside.removeFile(name)) << name;
        EXPECT_FALSE(inside.removeFolder(name)) << name;
        EXPECT_FALSE(inside.rename(name, "here")) << name;
        EXPECT_THAT(inside.list(name), IsEmpty()) << name;
    }
    EXPECT_EQ(*outside.read("secret"), "kept");
}

TEST(Folder, WritesWholeFilesAndTellsWhatFails) {
    TempFolder temp;
    Folder folder(temp.path());
    // Long enough to need more than one small buffer, and with a zero byte that would end a C
    // string early.
    std::string bytes(300'000, 'x');
    bytes[5] = '\0';
    ASSERT_TRUE(ok(folder.write("new/deep/file", bytes)));
    ASSERT_TRUE(ok(folder.write("new/deep/file", bytes + "y")));
    EXPECT_EQ(*folder.read("new/deep/file"), bytes + "y");
    // The list shows that neither the first version nor a helper file stays behind. The failed
    // writes below must leave nothing either.
    EXPECT_THAT(folder.list("new/deep"), ElementsAre("file"));

    EXPECT_FALSE(folder.write("new/deep/file/below", "a file is no folder"));
    EXPECT_FALSE(folder.write("new/deep", "a folder is no file"));
    EXPECT_THAT(folder.list("new"), ElementsAre("deep"));
    EXPECT_FALSE(folder.removeFile("new/deep"));

    ASSERT_TRUE(ok(folder.rename("new", "old")));
    EXPECT_FALSE(folder.rename("new", "older"));
    // Removing a file that isn't there counts as done, while renaming a folder that is gone fails.
    EXPECT_TRUE(folder.removeFile("old/none"));
    ASSERT_TRUE(ok(folder.removeFolder("old")));
    EXPECT_THAT(folder.list(), IsEmpty());
}

TEST(Folder, TwoWritersOfOneFileDoEachOtherNoHarm) {
    TempFolder temp;
    Folder folder(temp.path());
    // The slow writer begins first and finishes last. Readers see the second text in between,
    // never half of the first, and whoever finishes last wins.
    NewFile slow(folder.fullPath("settings"));
    slow.write("the first ");
    ASSERT_TRUE(ok(folder.write("settings", "second")));
    EXPECT_EQ(*folder.read("settings"), "second");
    slow.write("writer");
    EXPECT_TRUE(ok(slow.finish()));
    EXPECT_EQ(*folder.read("settings"), "the first writer");
    {
        // Without finish() the destructor throws the content away and the old file stays.
        NewFile dropped(folder.fullPath("settings"));
        dropped.write("half");
    }
    EXPECT_EQ(*folder.read("settings"), "the first writer");
    EXPECT_THAT(folder.list(), ElementsAre("settings"));
}

TEST(Folder, SumsFiles) {
    TempFolder temp;
    Folder folder(temp.path());
    ASSERT_TRUE(ok(folder.write("a", "message digest")));
    EXPECT_EQ(*folder.md5("a"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_FALSE(folder.md5("b"));
}

TEST(Url, EncodesWhatHasAMeaningAndReadsItBack) {
    // A space becomes %20 and not a plus, and 仙 becomes its three UTF-8 bytes.
    std::string text = "{\"key\":\"a b+c/仙&=%\"}~-_.";
    std::string encoded = urlEncode(text);
    EXPECT_EQ(encoded, "%7B%22key%22%3A%22a%20b%2Bc%2F%E4%BB%99%26%3D%25%22%7D~-_.");
    EXPECT_EQ(urlDecode(encoded), text);
    // Decoding also takes a plus as a space. An escape that is cut short or has no two hex digits
    // stays as it is, even %-1, which a lenient number parser would accept.
    EXPECT_EQ(urlDecode("a+b%2"), "a b%2");
    EXPECT_EQ(urlDecode("%-1%zz%"), "%-1%zz%");
}

}  // namespace
}  // namespace eng
