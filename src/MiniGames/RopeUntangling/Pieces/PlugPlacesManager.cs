/*
 * Keeps the plug places of a level by number, and creates, spreads and removes them. A level sets
 * each position itself through InstantiateNewPlugPlace, while the editor's AddPlugPlace and
 * RemovePlugPlace finish with RestPosition, which lays out whatever places there are. A place and
 * the rope plugged into it refer to each other, so moving a plug means changing both links.
 */
using static SnarvelMiniGame.GameConfig;

namespace SnarvelMiniGame;

/// <summary>The places of the level, by their numbers from 0 to 4.</summary>
public sealed class PlugPlacesManager : PembleSingleton<PlugPlacesManager>
{
    internal const int Most = 5;

    readonly Dictionary<int, PlugPlace> _plugPlaces = [];

    /// <summary>Only the first serves.</summary>
    public List<SceneObject> plugPlacePref = [];
    public SceneObject? plugPlaceParents;

    public Dictionary<int, PlugPlace> plugPlaces => _plugPlaces;

    public void Init() => RemoveAll();

    public void RemoveAll()
    {
        foreach (PlugPlace place in _plugPlaces.Values)
            if (place != null) Remove(place);
        _plugPlaces.Clear();
    }

    /// <summary>Spreads the places; the plugs in them go along.</summary>
    public void RestPosition()
    {
        // Goes by ascending number, not by order of insertion: with 0, 2 and 3 present, they take
        // entries 0, 1 and 2 of the row for three places, which is at index 2.
        int[] present = [.. Enumerable.Range(0, Most).Where(_plugPlaces.ContainsKey)];
        for (int i = 0; i < present.Length; i++)
        {
            PlugPlace place = _plugPlaces[present[i]];
            place.Transform.LocalPosition = PlugPlacePosInfo[_plugPlaces.Count - 1].vector3s[i];
            if (place.curRopePlugger != null) place.curRopePlugger.rodHost.SetPluggedAbs();
        }
    }

    /// <summary>A place of a level, where that says.</summary>
    public PlugPlace InstantiateNewPlugPlace(int ID, int colorID, Vector3 pos)
    {
        Log.Info("InstantiateNewPlugPlaces" + ID);
        PlugPlace place = Make(ID, colorID);
        place.Transform.LocalPosition = pos;
        return place;
    }

    /// <summary>One more in the editor.</summary>
    public void AddPlugPlace(int colorID)
    {
        if (_plugPlaces.Count >= Most) return;
        // Takes the lowest free number, such as 2 when 0, 1 and 3 are in use. The check above
        // guarantees that there is one.
        Make(Enumerable.Range(0, Most).First(i => !_plugPlaces.ContainsKey(i)), colorID);
        RestPosition();
    }

    PlugPlace Make(int id, int colorID)
    {
        SceneObject made = Copy(plugPlacePref[0], plugPlaceParents!.Transform)!;
        PlugPlace place = _plugPlaces[id] = made.Get<PlugPlace>()!;
        made.Active = true;
        place.Init(id, colorID);
        return place;
    }

    /// <summary>
    /// A plug in it moves to the first empty place; if there is none, nothing is removed.
    /// </summary>
    public void RemovePlugPlace(int ID)
    {
        Log.Info("删除PlugPlace " + ID);
        if (!_plugPlaces.TryGetValue(ID, out PlugPlace? place)) return;
        if (place.curRopePlugger != null)
        {
            // Can't be the place that is to go, since that one still has its plug.
            PlugPlace? left = GetLeftOverPlugPlace();
            if (left == null)
            {
                Log.Info("不可删除");
                return;
            }
            Rope rope = place.curRopePlugger.rodHost;
            (rope.curPlugPlace, left.curRopePlugger) = (left, place.curRopePlugger);
            rope.SetPluggedAbs();
        }
        place.curRopePlugger = null;
        Destroy(place.SceneObject);
        _plugPlaces.Remove(ID);
        // Has to follow the removal, because the number of places left picks the row of positions.
        RestPosition();
    }

    /// <summary>The first without a plug.</summary>
    public PlugPlace? GetLeftOverPlugPlace() => _plugPlaces.Values.FirstOrDefault(place => place.curRopePlugger == null);
    public bool IsHaveSameColor(int colorID) => _plugPlaces.Values.Any(place => place.colorID == colorID);
    public PlugPlace? GetPlugPlaceByID(int ID) => _plugPlaces.Values.FirstOrDefault(place => place.ID == ID);
}
