namespace Ostra.Battle;

/// <summary>What was changed on a card and <see cref="Card.Reset"/> has to put back.</summary>
[Flags]
public enum CardResetting { None = 0, AnimationSpeed = 1, CardColor = 2, CardDisslove = 4, Grayness = 8, SortingLayer = 16 }

/// <summary>
/// A hero's figure: all that is drawn below its object, changed as a whole. Masks are of object layers.
/// </summary>
public class Card : Component
{
    [Runtime] public CardConfig? config;
    [Runtime] public Animator? animator;
    /// <summary>Every part of the tree belongs to the card, whatever draws it.</summary>
    public bool isOffline;
    public int sortingOffset;
    /// <summary>Stands in for this card while it is set.</summary>
    [Runtime] public Card? avatar;
    [Runtime] public CardResetting resetFlag;

    public void Initialize() => throw new NotImplementedException();
    public void Clear() => throw new NotImplementedException();
    public void SetupTransform(Bounds bounds, Transform space) => throw new NotImplementedException();
    public int GetSortingOrderRange() => throw new NotImplementedException();
    public void GetSortingOrderRange(out int min, out int max) => throw new NotImplementedException();
    public void SetupSortingOrderOffset(int offset) => throw new NotImplementedException();
    public void RevertSortingOrderOffset() => throw new NotImplementedException();
    public void SetupSortingLayerID(int layerID) => throw new NotImplementedException();
    public void SetupSortingLayerName(string layerName) => throw new NotImplementedException();
    public void SetupStencil(int stencilID, int mask) => throw new NotImplementedException();
    public void SetupLayer(int mask) => throw new NotImplementedException();
    public void SetLayerActive(bool active, int mask) => throw new NotImplementedException();
    public void SetBackgroudActive(bool enable) => throw new NotImplementedException(); // scripts spell it so
    public void SetGrayness(float grayness) => throw new NotImplementedException();
    public void EnableKeyword(string keyword, string uniform) => throw new NotImplementedException();
    public void DisableKeyword(string keyword, string uniform) => throw new NotImplementedException();
    public void SetSpriteColor(Color color, int mask) => throw new NotImplementedException();
    public void SetSpriteAlpha(float alpha, int mask) => throw new NotImplementedException();
    public void SetDissolve(float dissolve) => throw new NotImplementedException();
    public void SetDissolveSeed(Vector4 seed) => throw new NotImplementedException();
    public Vector3 LocalToSpace(Vector2 point, Transform? space) => throw new NotImplementedException();
    public Vector3 GetShifaPoint(Transform? space) => throw new NotImplementedException();
    public Vector3 GetShoujiPoint(Transform? space) => throw new NotImplementedException();
    public Vector2 GetAnchorPoint(Transform? space) => throw new NotImplementedException();
    public Card GetAvatarCard() => throw new NotImplementedException();
    public void MarkResetting(CardResetting resetting) => throw new NotImplementedException();
    public void Reset() => throw new NotImplementedException();
    public void ResetSortingLayer() => throw new NotImplementedException();
}
