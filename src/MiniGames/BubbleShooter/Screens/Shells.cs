namespace BrylloEnter;

// Scenes and scripts of the larger game, of which this one is a part, name these. Here there is nothing for them to do.

[WrittenInFull] public class Slot : Component;
[WrittenInFull] public class LoginStage : Component;
[WrittenInFull] public class AdItem : Component;
[WrittenInFull] public class disableOnStart : Component;
[WrittenInFull] public class SelectLevels : Component;
[WrittenInFull] public class Background : Component;
[WrittenInFull] public class MoveUp : Component;
[WrittenInFull] public class Greetings : Component;
[WrittenInFull] public class map : Component;
public class LeadboardPlayerData;
public class GenericClass;

[WrittenInFull]
public class AdsController : Component
{
    public void ShowRewardedAds() { }
}

[WrittenInFull]
public class LevelsMap : Component
{
    public int Count = 10;
    [Runtime] public List<int> MapLevels = [];
}
