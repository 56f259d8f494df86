namespace BrylloEnter;

// Scenes and scripts of the larger game, of which this one is a part, name these. Here there is nothing for them to do.

public class Slot : Component;
public class LoginStage : Component;
public class AdItem : Component;
public class disableOnStart : Component;
public class SelectLevels : Component;
public class Background : Component;
public class MoveUp : Component;
public class Greetings : Component;
public class map : Component;
public class LeadboardPlayerData;
public class GenericClass;

public class AdsController : Component
{
    public void ShowRewardedAds() { }
}

public class LevelsMap : Component
{
    public int Count = 10;
    [Runtime] public List<int> MapLevels = [];
}
