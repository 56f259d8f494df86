/*
 * Lets the player turn over a pile of cards and judges the top one once a heart has filled. A
 * press advances TopIndex and starts the card's clip, and further presses are ignored until
 * SubSortOrder ends the move. Match clears isPassed, which lets OnUpdate fill the heart and blocks
 * presses meanwhile. A right card wins and leaves the heart until the particles call back; a wrong
 * one empties and hides it, so that Match can be tried again.
 */
namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>
/// A pile of cards. A touch puts the top one below; <see cref="Match"/> chooses what lies on top, and a heart fills before that is judged.
/// </summary>
public class MatchLevelBehavior0 : TimedLevelBehavior, IColliderPress
{
    public List<SpriteRenderer> Cards = [];
    /// <summary>The right card.</summary>
    public int MatchIndex;

    [Runtime] public int TopIndex;
    [Runtime] public Image? HeartLoading;
    /// <summary>No time runs.</summary>
    [Runtime] public bool isPassed = true;
    /// <summary>A card is on its way.</summary>
    [Runtime] public bool isMoving;

    bool won;

    public MatchLevelBehavior0() => LoadTime = 1;

    protected override bool Filling => !isPassed;

    protected override void OnStart()
    {
        base.OnStart();
        for (int i = 0; i < Cards.Count; i++) Cards[i].SortingOrder = Cards.Count - i;
        Bring("HeartLoading", picture => HeartLoading = picture);
    }

    protected override void OnDestroyed()
    {
        OpenResultPanel();
        if (GameMgr.Instance is { Alive: true } game) game.ParticleCallback -= OpenResultPanel;
        base.OnDestroyed();
    }

    public void OnColliderPress()
    {
        if (isMoving || !isPassed) return;
        isMoving = true;
        if (Get<Animator>() is { Alive: true } animator) animator.SetTrigger($"Move{TopIndex + 1}");
        // Advances before the card has arrived, so a Match during the move judges the new top
        // card.
        TopIndex = (TopIndex + 1) % Cards.Count;
        foreach (SpriteRenderer card in Cards) card.SortingOrder++;
    }

    /// <summary>A card has arrived below the others.</summary>
    public void SubSortOrder()
    {
        // This is the card before TopIndex, the former top one; adding Count keeps the index from
        // falling below 0. With three cards the orders 3, 2, 1 become 4, 3, 2 on a press and 1, 3,
        // 2 here, so they stay within 1 to 3.
        Cards[(TopIndex + Cards.Count - 1) % Cards.Count].SortingOrder = 1;
        isMoving = false;
    }

    public void Match()
    {
        if (won) return;
        isPassed = false;
        ShowHeart(true);
    }

    void ShowHeart(bool shown)
    {
        if (HeartLoading is { Alive: true } heart) heart.SceneObject.Active = shown;
    }

    protected override void OnUpdate()
    {
        if (isPassed || !Fill()) return;
        isPassed = true;
        if (TopIndex == MatchIndex)
        {
            won = true;
            ResMgr.Instance.LoadAsync<Texture>("Heart", ShowFull);
            Win();
            if (GameMgr.Instance is { Alive: true } game) game.ParticleCallback = OpenResultPanel;
            return;
        }
        ShowFilled(0);
        ShowHeart(false);
        if (GameMgr.Instance is { Alive: true } judge) judge.PlayErrorX(false, Vector3.Zero, 1, true, null);
    }

    void ShowFull(Texture? picture)
    {
        // The load may end after the heart has been destroyed.
        if (picture is not { Alive: true } full || HeartLoading is not { Alive: true } heart) return;
        if (heart.Transform.Find("Heart") is { Alive: true } place && place.SceneObject.Get<Image>() is { Alive: true } image)
            image.Sprite = new(full, new(default, image.Sprite is { Alive: true } before ? before.Area.Size : full.Size), new(0.5f));
    }

    /// <summary>The heart goes before the result comes.</summary>
    public void OpenResultPanel()
    {
        // Can run twice, from the particles' callback and from OnDestroyed; clearing the field
        // makes the second run do nothing.
        if (HeartLoading is { Alive: true } heart) Destroy(heart.SceneObject);
        HeartLoading = null;
    }
}
