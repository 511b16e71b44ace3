/*
 * Checks that saved records survive the way to Base64 text and back, that data in other record
 * orders and layouts reads the same, and that a refused message leaves the target as it was.
 * `playedGame` and `playedScenes` supply the records for the round trips; the message in
 * `collider` anchors the format, because a writer and a reader that shared one mistake would still
 * agree with each other. `MessageMaker` builds further messages record by record, so the order of
 * its chained calls is the order of the bytes. A read has succeeded when `reason` is empty, and a
 * result that tests as true is a failure.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/savetext/RecordText.h"

#include <gtest/gtest.h>

#include "vekworks/StoredMessage.h"
#include "vekworks/save/records/SaveData.h"
#include "vekworks/save/records/SingleLevelData.h"
#include "vekworks/save/remember/RememberObjects.h"

using namespace Vek;
using Member = MessageMaker::Member;

namespace {

/// Written by hand from the published format; 104 bytes of the buffer are unused.
const std::string collider = [] {
    // Numbers are little-endian. After the first byte come four of them, and the third, 1, is the
    // one that the case "another version" replaces by 2. At the end, d2040000 is 1234, 00 and 01
    // are the two booleans, and 0b closes the message.
    const std::string hex =
        "0001000000ffffffff01000000000000000c020000003a56656b2c2056657273"
        "696f6e3d302e302e302e302c2043756c747572653d6e65757472616c2c205075"
        "626c69634b6579546f6b656e3d6e756c6c05010000001056656b2e436f6c6c69"
        "6465724461746103000000086f626a65637449440d7361766550726576656e74"
        "65640469734f6e00000008010102000000d204000000010b";
    // The zeros behind the 152 message bytes are encoded too: 256 bytes make 86 groups of four
    // characters, which is the length of 344 that the first test expects. The reader has to accept
    // this padding and the writer has to produce it.
    std::string bytes(256, '\0');
    for (size_t i = 0; i < hex.size() / 2; ++i) bytes[i] = char(std::stoi(hex.substr(2 * i, 2), nullptr, 16));
    return Base64::encode(bytes);
}();

SaveData playedGame() {
    SaveData save;
    save.mainData.timeScale = 0.1f;
    // An assigned empty text differs from a missing one. The test of whole games expects this
    // field to come back present, but `menuLockData`, which is not set here, to come back missing.
    save.mainData.previousSceneName = "";
    save.mainData.runtimeVariablesData = "3:caf\xc3\xa9*COLON* \xe6\x9c\x9d:-1|4:1";
    save.mainData.musicTimeSamples = -7;
    save.mainData.persistentScriptData.resize(2);
    // Element 0 keeps its defaults, so a default script is written next to a filled one. The data
    // is itself an encoded message, carried as plain text inside the outer one.
    save.mainData.persistentScriptData[1] = {.objectID = -40, .data = collider};
    save.playerData.resize(2);
    save.playerData[1].playerLocX = -1.5e-20f;
    // Text lengths are stored with 7 bits in each byte. Two bytes reach 16,383, so 70,000
    // characters need a length of three bytes.
    save.playerData[1].playerPathData = std::string(70'000, 'p');
    save.playerData[1].tempTeleportPlayerStartMethod = TeleportPlayerStartMethod::EnteredHere;
    save.playerData[1].playerScriptData = save.mainData.persistentScriptData;
    return save;
}

std::vector<SingleLevelData> playedScenes() {
    std::vector<SingleLevelData> scenes(3);
    scenes[1].sceneName = "1_2_Depot";
    scenes[1].allScriptData = playedGame().mainData.persistentScriptData;
    scenes[1].allTransformData.resize(2);
    scenes[1].allTransformData[1].heldHand = Hand::Right;
    scenes[2].tintMap = 9;
    return scenes;
}

/// Compares all fields by their text form.
template <class T>
void expectReadsAs(const std::string& text, const T& expected) {
    T read;
    EXPECT_EQ(RecordText::read(text, read).reason, "");
    // Both sides go through the writer, so a new field is compared without a change here once the
    // writer includes it. A field that the writer left out would not be noticed, which is why the
    // tests also check some fields directly.
    EXPECT_EQ(RecordText::write(read), RecordText::write(expected));
}

}

TEST(RecordTextTest, WritesAndReadsThePublishedFormat) {
    ColliderData record;
    ASSERT_EQ(RecordText::read(collider, record).reason, "");
    EXPECT_EQ(record.objectID, 1234);
    EXPECT_FALSE(record.savePrevented);
    EXPECT_TRUE(record.isOn);
    EXPECT_EQ(RecordText::write(record), collider);
    EXPECT_EQ(collider.size(), 344u);
}

TEST(RecordTextTest, WritesAndReadsWholeGames) {
    SaveData read;
    ASSERT_EQ(RecordText::read(RecordText::write(playedGame()), read).reason, "");
    EXPECT_TRUE(read.mainData.menuLockData.isMissing());
    EXPECT_FALSE(read.mainData.previousSceneName.isMissing());
    EXPECT_EQ(read.mainData.runtimeVariablesData, playedGame().mainData.runtimeVariablesData);
    EXPECT_EQ(read.playerData.at(1).playerLocX, -1.5e-20f);
    EXPECT_EQ(read.playerData[1].tempTeleportPlayerStartMethod, TeleportPlayerStartMethod::EnteredHere);
    expectReadsAs(RecordText::write(playedGame()), playedGame());
    // Spaces and line ends around the Base64 text are accepted, unlike the foreign character in
    // the case "no Base64".
    expectReadsAs(" \n" + RecordText::write(playedScenes()) + "\r\n", playedScenes());
}

TEST(RecordTextTest, ReadsRecordsInAnyOrder) {
    const MessageReverser save(RecordText::write(playedGame())), scenes(RecordText::write(playedScenes()));
    EXPECT_EQ(save.classes.at("Vek.SaveData"), (std::vector<std::string>{"mainData", "playerData"}));
    // The counts describe the written text, so adding or removing a written member of one of these
    // records means changing its number here. Enums appear in `classes` under names of their own.
    EXPECT_EQ(save.classes.at("Vek.MainData").size(), 40u);
    EXPECT_EQ(save.classes.at("Vek.PlayerData").size(), 98u);
    EXPECT_EQ(save.classes.at("Vek.ScriptData"), (std::vector<std::string>{"objectID", "data"}));
    EXPECT_TRUE(save.classes.contains("Vek.TeleportPlayerStartMethod"));
    EXPECT_EQ(scenes.classes.at("Vek.SingleLevelData").size(), 12u);
    EXPECT_EQ(scenes.classes.at("Vek.TransformData").size(), 19u);
    EXPECT_TRUE(scenes.classes.contains("Vek.Hand"));
    // The rearranged text must give the same record as the plain one, so the reader cannot rely on
    // the order in which the writer puts objects.
    expectReadsAs(save.text(), playedGame());
    expectReadsAs(scenes.text(), playedScenes());
}

TEST(RecordTextTest, ReadsEveryFormOfAList) {
    // The names `a`, `b` and `c` are arbitrary, so a list has to be understood without known
    // member names: first the array, then the count, then a number that does not affect the
    // result.
    const std::vector<Member> list = {{"a", 4}, {"b", 0, 8}, {"c", 0, 8}};
    // `data` comes before `objectID`, the reverse of the written order, so values must be matched
    // to fields by member name and not by position.
    const std::vector<Member> script = {{"data", 1}, {"objectID", 0, 8}};
    // Two scenes share an empty array and a text; the classes come in the order 05, 04, 01; arrays are longer than
    // their count; references point forwards; unknown members contain all kinds of values.
    MessageMaker made;
    // The outer list counts 2 items, while its array 3 has 4 slots: references to objects 4 and 5,
    // then a run of 2 nulls. The nulls lie beyond the count and do not become scenes.
    made.header().ofClass(1, "Some.Collection", list, false).refer(3).number(2).number(77);
    made.library().array(3, 4, {"", 4}).refer(4).refer(5).byte(13).byte(2);
    // The part of the class name before the plus sign must not stop the object from being read as
    // a `SingleLevelData`. Values of `unknown` and `later` have no place in the record but must
    // still be read past, since `tintMap` lies between them.
    made.ofClass(4, "Vek.Outside+SingleLevelData",
                 {{"sceneName", 1},
                  {"allScriptData", 3},
                  {"allTransformData", 3},
                  {"unknown", 4},
                  {"tintMap", 0, 8},
                  {"later", 0, 6}});
    made.string(6, "Depot").refer(7).refer(8).library(9, "Late").ofClass(-10, "What", {{"x", 4}});
    // One reference and 1,999,999,999 nulls fill the 2,000,000,000 slots exactly. All of this
    // belongs to `unknown`. The 5 behind it is already the `tintMap` of the first scene, and the 8
    // raw bytes are its `later`.
    made.array(-11, 2'000'000'000, {"", 4}).refer(4).byte(14).number(1'999'999'999).number(5).raw("12345678", 8);
    // Object 5 takes over the layout of object 4, so just the values follow: text 6 again, lists
    // 12 and 13, null for `unknown`, 6 for `tintMap` and 8 bytes for `later`.
    made.same(5, 4).refer(6).refer(12).refer(13).null().number(6).raw("12345678", 8);
    made.ofClass(7, "Scripts", list).refer(14).number(2).number(0);
    // Three scripts follow, but list 7 counts 2, so the one with `objectID` 3 is dropped. The
    // second takes its text from reference 6, "Depot".
    made.array(14, 3, {"", 4}).ofClass(-15, "Vek.ScriptData", script).null().number(1);
    made.ofClass(-16, "Vek.ScriptData", script, false).refer(6).number(2).same(-17, -15).string(19, "").number(3);
    // Lists 8 and 12 are separate objects that share the empty array 18. List 13 has no array at
    // all, which is fine with a count of 0.
    made.same(8, 7).refer(18).number(0).number(0).same(12, 7).refer(18).number(0).number(0).same(13, 7).null();
    made.number(0).number(0).array(18, 0, {"", 4});

    std::vector<SingleLevelData> scenes;
    ASSERT_EQ(RecordText::read(made.end(), scenes).reason, "");
    ASSERT_EQ(scenes.size(), 2u);
    EXPECT_EQ(scenes[0].sceneName, "Depot");
    EXPECT_EQ(scenes[1].sceneName, "Depot");
    EXPECT_EQ(scenes[1].tintMap, 6);
    EXPECT_TRUE(scenes[1].allScriptData.empty());
    ASSERT_EQ(scenes[0].allScriptData.size(), 2u);
    EXPECT_TRUE(scenes[0].allScriptData[0].data.isMissing());
    EXPECT_EQ(scenes[0].allScriptData[1].data, "Depot");
    EXPECT_EQ(scenes[0].allScriptData[1].objectID, 2);
}

TEST(RecordTextTest, RejectsInvalidData) {
    const std::vector<Member> id = {{"objectID", 0, 8}}, text = {{"sceneName", 1}},
                              script = {{"allScriptData", 3}, {"allTransformData", 3}};
    const auto start = [] { return MessageMaker().header().library(); };
    /// One scene with a list as its scripts.
    const auto scene = [&](int items, int count) {
        // `items` is the id of the array that the caller adds next, and `count` is what the list
        // claims to hold. They are independent, so a case can make the count disagree with the
        // array.
        return start().ofClass(1, "Vek.SingleLevelData", {script[0]}).refer(3).list(3, items, count);
    };
    // The first object and the 100 "Deeper" ones each hold the next in their single member. The
    // null appended in the case "great depth" fills the innermost, so the message is complete and
    // its depth of 101 is the reason to refuse it.
    std::string deep = start().ofClass(1, "Vek.SingleLevelData", {{"deep", 4}}).bytes;
    for (int i = 0; i < 100; ++i) deep += MessageMaker().ofClass(10 + i, "Deeper", {{"deep", 4}}).bytes;
    const std::string shared(200'000, 's');
    // The message contains the text of 200,000 bytes once, but 5,000 scripts refer to it. A copy
    // for each would take 1,000,000,000 bytes.
    MessageMaker bomb =
        scene(4, 5000).array(4, 5000, {"", 4}).ofClass(-1, "Vek.ScriptData", {{"data", 1}}).refer(5);
    for (int i = 2; i <= 5000; ++i) bomb.same(-i, -1).refer(5);
    // The length is written by hand, lowest 7 bits first: 0xc0 gives 64, 0x9a gives 26 * 128 =
    // 3,328 and 0x0c gives 12 * 16,384 = 196,608, together 200,000.
    bomb.byte(6).number(5).byte(0xc0).byte(0x9a).byte(0x0c).raw(shared.data(), shared.size());

    // Some cases lie close to what the previous test accepts. Nulls beyond the count are fine, but
    // "a null that counts" has one within it. Two lists may share an array, but "a list used
    // twice" puts the same list object into two members. An unknown member may hold other kinds of
    // values, yet a reference in it must lead to an object. In "a text of no length", all five
    // length bytes announce another one, so the length never ends.
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"no Base64", "AAEC*AAA"},
        {"another version", Base64::encode(MessageMaker().byte(0).number(1).number(-1).number(2).number(0).bytes)},
        {"another class", start().ofClass(1, "Vek.TransformData", id).number(1).end()},
        {"another nested class", scene(4, 1).array(4, 1, {"", 4}).ofClass(5, "Vek.Other", id).number(1).end()},
        {"a text for a list", start().ofClass(1, "Vek.SingleLevelData", {script[0]}).string(3, "").end()},
        {"a list for a text", start().ofClass(1, "Vek.SingleLevelData", text).refer(3).list(3, 0, 0).end()},
        {"a float for an int", start().ofClass(1, "Vek.SingleLevelData", {{"tintMap", 0, 11}}).number(1).end()},
        {"an int for a text", start().ofClass(1, "Vek.SingleLevelData", {{"sceneName", 0, 8}}).number(1).end()},
        {"a method call", MessageMaker().header().byte(21).number(1).number(0).end()},
        {"an untyped class", start().byte(3).number(1).text("Vek.SingleLevelData").number(0).end()},
        {"a boxed value", start().ofClass(1, "Vek.SingleLevelData", {{"x", 2}}).byte(8).byte(8).number(1).end()},
        {"a boxed value in a class", start().ofClass(1, "Vek.SingleLevelData", {{"x", 4}}).byte(8).number(1).end()},
        {"a date", start().ofClass(1, "Vek.SingleLevelData", {{"x", 0, 13}}).raw("12345678", 8).end()},
        {"two dimensions", scene(4, 0).array(4, 0, {"", 4}, 2).number(0).end()},
        {"an id twice", scene(4, 0).array(4, 0, {"", 4}).array(4, 0, {"", 4}).end()},
        {"a member twice", start().ofClass(1, "Vek.SingleLevelData", {id[0], id[0]}).number(1).number(1).end()},
        {"an unresolved reference", start().ofClass(1, "Vek.SingleLevelData", text).refer(9).end()},
        {"an unresolved one nobody reads", start().ofClass(1, "Vek.SingleLevelData", {{"x", 4}}).refer(9).end()},
        {"no root", start().ofClass(3, "Vek.SingleLevelData", {}).end()},
        {"no earlier class", start().ofClass(1, "Vek.SingleLevelData", {{"x", 4}}).same(3, 4).end()},
        {"too high a count", scene(4, 2).array(4, 1, {"", 4}).ofClass(5, "Vek.ScriptData", id).number(1).end()},
        {"a negative count", scene(4, -1).array(4, 0, {"", 4}).end()},
        {"a negative length", scene(4, 0).array(4, -1, {"", 4}).end()},
        {"a null that counts", scene(4, 1).array(4, 1, {"", 4}).null().end()},
        {"a long array of nulls that count",
         scene(4, 2'000'000'000).array(4, 2'000'000'000, {"", 4}).byte(14).number(2'000'000'000).end()},
        {"too many nulls", scene(4, 0).array(4, 1, {"", 4}).byte(13).byte(2).end()},
        {"too few items", scene(4, 0).array(4, 2'000'000'000, {"", 4}).null().end()},
        {"too long a text", start().ofClass(1, "Vek.SingleLevelData", text).byte(6).number(3).byte(127).end()},
        {"a text of no length",
         start().ofClass(1, "Vek.SingleLevelData", text).byte(6).number(3).raw("\xff\xff\xff\xff\xff", 5).end()},
        {"a class of endless members",
         start().byte(5).number(1).text("Vek.SingleLevelData").number(INT32_MAX).end()},
        {"a list used twice",
         start().ofClass(1, "Vek.SingleLevelData", script).refer(3).refer(3).list(3, 0, 0).end()},
        {"an object that is its own item", scene(4, 1).array(4, 1, {"", 4}).refer(1).end()},
        {"great depth", Base64::encode(deep + "\x0a\x0b")},
        {"a text shared by thousands", bomb.end()},
        {"no end", Base64::encode(start().ofClass(1, "Vek.SingleLevelData", {}).bytes)},
    };
    SingleLevelData record;
    // The same record goes through all cases, and its name is not the default, so a failed read
    // that cleared or replaced the record would show.
    record.sceneName = "as before";
    for (const auto& [name, message] : cases) {
        EXPECT_TRUE(RecordText::read(message, record)) << name;
        EXPECT_EQ(record.sceneName, "as before") << name;
    }
    // The counterpart to the cases: the same helpers produce a readable message when nothing is
    // wrong with it, and a class without members is enough for a record.
    EXPECT_EQ(RecordText::read(start().ofClass(1, "Vek.SingleLevelData", {}).end(), record).reason, "");
    EXPECT_TRUE(RecordText::read(collider, record).isOtherClass);

    // No incomplete file may be accepted.
    const std::string whole = *Base64::decode(RecordText::write(playedScenes()));
    // The last byte that is not zero closes the message. Cutting inside the padding would leave a
    // complete message, so the lengths stop here, and even the longest piece lacks that closing
    // byte.
    const size_t end = whole.find_last_not_of('\0');
    std::vector<SingleLevelData> scenes;
    for (size_t length = 0; length <= end; length += 7)
        EXPECT_TRUE(RecordText::read(Base64::encode(whole.substr(0, length)), scenes)) << length;
    EXPECT_TRUE(RecordText::read(start().ofClass(1, "List", {}).end(), scenes));
    // Covers all the failed reads above: none of them may leave scenes behind.
    EXPECT_TRUE(scenes.empty());
}

TEST(RecordTextTest, ReadsXml) {
    const std::string start = "<?xml version=\"1.0\"?>\n";
    SaveData save;
    // `save` is reset first, so values from an earlier document cannot satisfy a later check. The
    // type is passed separately from the pointer and has to match it.
    const auto read = [&](const std::string& text) {
        save = {};
        return RecordText::readXml(text, &save, *Engine::typeOf<SaveData>());
    };
    ASSERT_EQ(read(start + R"(<SaveData xmlns:i="any"><later>1</later>
        <playerData><PlayerData/><PlayerData>
            <tempTeleportPlayerStartMethod>EnteredHere</tempTeleportPlayerStartMethod>
            <playerLocX>-1.5E-3</playerLocX><playerIdleAnim i:nil="true"/><playerIsRunning>true</playerIsRunning>
        </PlayerData></playerData>
        <mainData><timeScale>1</timeScale><menuLockData> a &amp; &#233;<![CDATA[<b>]]></menuLockData>
            <customTokenData/></mainData></SaveData>)")
                  .reason,
              "");
    // The leading space is kept, `&#233;` becomes the two UTF-8 bytes c3 a9, and the CDATA part is
    // joined on with its angle brackets as plain text.
    EXPECT_EQ(save.mainData.menuLockData, " a & \xc3\xa9<b>");
    EXPECT_EQ(save.mainData.timeScale, 1);
    EXPECT_TRUE(save.mainData.menuJournalData.isMissing());
    // An empty element counts as present, while an absent one, such as `menuJournalData`, leaves
    // the text missing.
    EXPECT_FALSE(save.mainData.customTokenData.isMissing());
    // The empty `PlayerData` element still counts as a player, which puts the filled one at index
    // 1.
    ASSERT_EQ(save.playerData.size(), 2u);
    EXPECT_EQ(save.playerData[1].playerLocX, -1.5e-3f);
    EXPECT_EQ(save.playerData[1].tempTeleportPlayerStartMethod, TeleportPlayerStartMethod::EnteredHere);
    EXPECT_TRUE(save.playerData[1].playerIsRunning);

    EXPECT_TRUE(read(start + "<!DOCTYPE SaveData SYSTEM \"file:///etc/passwd\"><SaveData/>"));
    EXPECT_TRUE(read(start + "<PlayerData/>").isOtherClass);
    EXPECT_TRUE(read(start + "<SaveData><mainData><timeScale>fast</timeScale></mainData></SaveData>"));
    EXPECT_TRUE(read(start + "<SaveData><mainData>"));
    std::string many = "<SaveData><playerData>";
    // Each element has 13 characters but stands for a whole player record. The document is well
    // formed, so the refusal is due to the number of players.
    for (int i = 0; i < 20'000; ++i) many += "<PlayerData/>";
    EXPECT_TRUE(read(many + "</playerData></SaveData>"));
}
