#pragma once

// What tasks ask for, and go-to links lead to: rows of the table "task_type".
namespace app::rules::Deed {

enum Kind : int {
    HaveBuilding = 1001,
    RaiseAnyBuilding = 1002,
    RaiseBuilding = 1003,
    Research = 1006,
    ResearchOne = 1007,
    RecoverVigour = 1010,
    HastenBaths = 1011,  // seconds
    HarvestFood = 1012,
    HarvestWood = 1013,
    HarvestJade = 1014,
    HarvestReiki = 1015,
    Harvest = 1016,
    Sow = 1017,
    SowGrade = 1018,    // `what` is the grade; a better seed also counts for the lower ones
    GatherFood = 1019,  // on the world map; wood, jade and dew follow
    Gather = 1023,
    PassChapter = 1025,
    CharactersOfLevel = 1027,
    CharactersOfStar = 1028,
    RaiseStar = 1029,
    RaiseSkill = 1030,
    HelpMember = 1031,
    Donate = 1032,
    BuyMystery = 1037,
    BuyNormal = 1038,
    BuyPrivilege = 1039,
    BuyFromAlliance = 1040,
    DefeatMonster = 1041,
    DefeatMonsterOfLevel = 1042,  // `what` is the level
    ChoosePortrait = 1043,
    UseItem = 1046,  // `what` is the item
    SpendCrystal = 1047,
    SpendFood = 1048,
    SpendWood = 1049,
    SpendJade = 1050,
    SpendReiki = 1051,
    Summon = 1052,
    MakeDrawing = 1053,
    Forge = 1054,  // `what` is the quality
    WearEquipment = 1055,
    AllianceDefeatsKing = 1064,
    AllianceRank = 1066,
    JoinAlliance = 1077,
    DefeatKing = 1079,
    ChooseName = 1080,
    ExploreBlocks = 1083,
};

}  // namespace app::rules::Deed
