namespace Ostra.Battle;

/// <summary>What was changed on a card and <see cref="Card.Reset"/> has to put back.</summary>
[Flags]
public enum CardResetting { None = 0, AnimationSpeed = 1, CardColor = 2, CardDisslove = 4, Grayness = 8, SortingLayer = 16 }

/// <summary>
/// A hero's figure: all that is drawn below its object, changed as a whole. Masks are of object layers.
/// </summary>
public class Card : Component
{
    const int allLayers = -1;
    const string grayKeyword = "GRAY_ON", graySwitch = "_EnableGray", dissolveKeyword = "DISSOLVE_ON", dissolveSwitch = "_UseDissolve";

    // The parts, found once; inactive ones among them.
    [Runtime] public Component[] spriteMeshes = [];
    [Runtime] public Particles[] particleSystems = [];
    [Runtime] public Renderer[] particles = [];
    [Runtime] public SpriteRenderer[] sprites = [];
    [Runtime] public MeshRenderer[] meshes = [];
    [Runtime] public SkinnedMeshRenderer[] skinnedMeshes = [];
    [Runtime] public CardConfig? config;
    [Runtime] public Animator? animator;
    [Runtime] public Component[] combiners = [];

    /// <summary>The card's own materials, by the layer of what they are on.</summary>
    [Runtime] public Dictionary<int, List<Material>> materials = [];

    /// <summary>Every part of the tree belongs to the card, whatever draws it.</summary>
    public bool isOffline;
    public int sortingOffset;
    /// <summary>Stands in for this card while it is set.</summary>
    [Runtime] public Card? avatar;
    [Runtime] public CardResetting resetFlag;

    readonly List<(Renderer Part, Material? Shared)> before = []; // whose materials were replaced by copies

    protected override void OnCreated() => Initialize();
    protected override void OnDestroyed() => Clear();

    // ---- parts ----

    /// <summary>What a walk through the tree has found so far.</summary>
    public class CollectContext(bool processed)
    {
        public List<Component> spriteMeshes = new(10), combiners = new(10);
        public List<SpriteRenderer> sprites = new(10);
        public List<Particles> particleSystems = new(10);
        public List<Renderer> particles = new(10);
        public List<MeshRenderer> meshes = new(10);
        public List<SkinnedMeshRenderer> skinnedMesh = new(10);
        /// <summary>Whatever draws a part, it counts.</summary>
        public bool processed = processed;
    }

    /// <summary>Finds all parts and gives them materials of their own.</summary>
    public void Initialize()
    {
        config = Get<CardConfig>();
        if (!config) Log.Warning($"{Name} has no CardConfig.");
        CollectContext found = new(isOffline);
        Collect(Transform, found);
        (spriteMeshes, combiners, sprites) = ([.. found.spriteMeshes], [.. found.combiners], [.. found.sprites]);
        (particleSystems, particles) = ([.. found.particleSystems], [.. found.particles]);
        (meshes, skinnedMeshes) = ([.. found.meshes], [.. found.skinnedMesh]);
        animator = Get<Animator>() is { Alive: true } own ? own : GetInChildren<Animator>();

        foreach (Component c in spriteMeshes) before.Add(((Renderer)c, ((Renderer)c).SharedMaterial));
        foreach (Renderer[] parts in (Renderer[][])[particles, meshes, sprites, skinnedMeshes])
            foreach (Renderer r in parts) before.Add((r, r.SharedMaterial));
        CardUtility.InstantiateMaterial(spriteMeshes, materials);
        CardUtility.InstantiateMaterial(particles, materials);
        CardUtility.InstantiateMaterial(meshes, materials);
        CardUtility.InstantiateMaterial(sprites, materials);
        CardUtility.InstantiateMaterial(skinnedMeshes, materials);
    }

    static void Collect(Transform at, CollectContext into)
    {
        MeshRenderer? mesh = null;
        bool hasSpriteMesh = false;
        foreach (Component c in at.SceneObject.Components)
            if (c.GetType() == SpriteMeshInstanceReflection.type)
            {
                into.spriteMeshes.Add(c);
                hasSpriteMesh = true;
            }
            else if (c is SpriteRenderer sprite) into.sprites.Add(sprite);
            else if (c is Particles system)
            {
                into.particleSystems.Add(system);
                into.particles.Add(system);
            }
            else if (c is SkinnedMeshRenderer skinned)
            {
                if (into.processed) into.skinnedMesh.Add(skinned);
            }
            else if (c is MeshRenderer renderer)
            {
                if (into.processed) into.meshes.Add(renderer);
                else mesh = renderer;
            }
            else if (c.GetType() == SkinnedMeshCombinerReflection.type) into.combiners.Add(c);
        if (!hasSpriteMesh && mesh) into.meshes.Add(mesh);
        foreach (Transform child in at.Children) Collect(child, into);
    }

    /// <summary>Takes the card's own materials away; its parts have those of its template again.</summary>
    public void Clear()
    {
        for (int i = before.Count - 1; i >= 0; i--) // the first ones last: they were the template's
            if (before[i].Part) before[i].Part.SharedMaterial = before[i].Shared;
        before.Clear();
        foreach (List<Material> list in materials.Values)
            foreach (Material m in list) Destroy(m);
        materials.Clear();
    }

    // ---- place ----

    /// <summary>Fits the card into a box of the world and makes it a child of a space.</summary>
    public void SetupTransform(Bounds bounds, Transform? space)
    {
        if (!config) Log.Error($"Config is null name:{Name}");
        if (!space) Log.Error("space is null");
        if (!config || !space) return;

        Vector2 size = config.size;
        CardConfig.Alignment fit = config.aligment;
        if (fit is CardConfig.Alignment.Auto or < 0 or > CardConfig.Alignment.FitHead)
            fit = bounds.Size.X / bounds.Size.Y > size.X / size.Y ? CardConfig.Alignment.HeadFit : CardConfig.Alignment.FitHead;
        bool byWidth = fit is CardConfig.Alignment.UpperFit or CardConfig.Alignment.MiddleFit or CardConfig.Alignment.LowerFit
            or CardConfig.Alignment.HeadFit;
        Vector3 world = space.WorldScale;
        float scale = byWidth ? bounds.Size.X / world.X / size.X : bounds.Size.Y / world.Y / size.Y;
        Vector2 place = fit switch
        {
            CardConfig.Alignment.UpperFit or CardConfig.Alignment.FitRight =>
                CardUtility.GetOffsetUpperRight(bounds, config, scale, space),
            CardConfig.Alignment.LowerFit or CardConfig.Alignment.FitLeft =>
                CardUtility.GetOffsetLowerLeft(bounds, config, scale, space),
            CardConfig.Alignment.MiddleFit or CardConfig.Alignment.FitCenter =>
                CardUtility.GetOffsetMiddleCenter(bounds, config, scale, space),
            CardConfig.Alignment.HeadFit => new(CardUtility.GetOffsetUpperRight(bounds, config, scale, space).X,
                CardUtility.GetOffsetHeadCenterFixed(bounds, config, scale, space).Y),
            _ => new(CardUtility.GetOffsetHeadCenterFixed(bounds, config, scale, space).X,
                CardUtility.GetOffsetUpperRight(bounds, config, scale, space).Y),
        };
        Transform own = config.Transform;
        own.SetParent(space, keepWorldPlacement: false);
        own.LocalPosition = new(place, 0);
        own.LocalScale = new(scale);
    }

    /// <summary>How many sorting orders the card takes up.</summary>
    public int GetSortingOrderRange()
    {
        GetSortingOrderRange(out int min, out int max);
        return HasParts ? max - min + 1 : 0;
    }

    /// <summary>The lowest and the highest sorting order of its parts, 0 and 0 without parts.</summary>
    public void GetSortingOrderRange(out int min, out int max)
    {
        (min, max) = HasParts ? (int.MaxValue, int.MinValue) : (0, 0);
        CardUtility.GetMaxMinSortingOrder(spriteMeshes, ref min, ref max);
        CardUtility.GetMaxMinSortingOrder(particles, ref min, ref max);
        CardUtility.GetMaxMinSortingOrder(meshes, ref min, ref max);
        CardUtility.GetMaxMinSortingOrder(sprites, ref min, ref max);
        CardUtility.GetMaxMinSortingOrder(skinnedMeshes, ref min, ref max);
    }

    bool HasParts => spriteMeshes.Length + particles.Length + meshes.Length + sprites.Length + skinnedMeshes.Length > 0;

    /// <summary>Moves the card in the drawing order, by so much from where it is now.</summary>
    public void SetupSortingOrderOffset(int offset)
    {
        sortingOffset = offset;
        Shift(offset);
    }

    /// <summary>Takes back the last offset.</summary>
    public void RevertSortingOrderOffset() => Shift(-sortingOffset);

    void Shift(int offset)
    {
        CardUtility.SetupSortingOrderOffset(spriteMeshes, offset);
        CardUtility.SetupSortingOrderOffset(particles, offset);
        CardUtility.SetupSortingOrderOffset(meshes, offset);
        CardUtility.SetupSortingOrderOffset(sprites, offset);
        CardUtility.SetupSortingOrderOffsetForCombiner(combiners, offset);
        CardUtility.SetupSortingOrderOffset(skinnedMeshes, offset);
    }

    public void SetupSortingLayerID(int layerID)
    {
        CardUtility.SetupSortingLayerID(spriteMeshes, layerID);
        CardUtility.SetupSortingLayerID(particles, layerID);
        CardUtility.SetupSortingLayerID(meshes, layerID);
        CardUtility.SetupSortingLayerID(sprites, layerID);
        CardUtility.SetupSortingLayerIDForCombiner(combiners, layerID);
        CardUtility.SetupSortingLayerID(skinnedMeshes, layerID);
    }

    public void SetupSortingLayerName(string layerName) => SetupSortingLayerID(World.Current.Drawing.Layers.SortingNumber(layerName));

    /// <summary>Parts on the mask's layers are drawn only where the stencil holds these bits, the others everywhere.</summary>
    public void SetupStencil(int stencilID, int mask)
    {
        foreach ((int layer, List<Material> list) in materials)
            if ((mask & 1 << layer) != 0) CardUtility.SetupStencil(list, stencilID, (int)CompareFunction.Equal);
            else CardUtility.ClearStencil(list);
    }

    // ---- what is shown ----

    /// <summary>Shows exactly the parts on the mask's layers.</summary>
    public void SetupLayer(int mask)
    {
        CardUtility.SetupLayerForSpriteMesh(spriteMeshes, mask);
        CardUtility.SetupLayer(particles, mask);
        CardUtility.SetupLayer(meshes, mask);
        CardUtility.SetupLayer(sprites, mask);
        CardUtility.SetupLayer(combiners, mask);
        CardUtility.SetupLayer(skinnedMeshes, mask);
    }

    /// <summary>Shows or hides the parts on the mask's layers and leaves the others.</summary>
    public void SetLayerActive(bool active, int mask)
    {
        CardUtility.SetLayerActiveForSpriteMesh(spriteMeshes, active, mask);
        CardUtility.SetLayerActive(particles, active, mask);
        CardUtility.SetLayerActive(meshes, active, mask);
        CardUtility.SetLayerActive(sprites, active, mask);
        CardUtility.SetLayerActive(combiners, active, mask);
        CardUtility.SetLayerActive(skinnedMeshes, active, mask);
    }

    public void SetBackgroudActive(bool enable) => // scripts spell it so
        SetLayerActive(enable, World.Current.Drawing.Layers.Mask("BattleActorModelBg"));

    // ---- colours ----

    /// <summary>1 is wholly grey.</summary>
    public void SetGrayness(float grayness)
    {
        SetFloat("_Grayness", grayness);
        if (grayness == 1) EnableKeyword(grayKeyword, graySwitch);
        else DisableKeyword(grayKeyword, graySwitch);
    }

    /// <summary>On all materials that have the switch; the others don't know the keyword either.</summary>
    public void EnableKeyword(string keyword, string uniform) => Switch(keyword, uniform, true);
    public void DisableKeyword(string keyword, string uniform) => Switch(keyword, uniform, false);

    void Switch(string keyword, string uniform, bool on)
    {
        foreach (List<Material> list in materials.Values)
            foreach (Material m in list)
            {
                if (!m.HasProperty(uniform)) continue;
                m.SetFloat(uniform, on ? 1 : 0);
                if (on) m.EnableKeyword(keyword);
                else m.DisableKeyword(keyword);
            }
    }

    void SetFloat(string name, float value)
    {
        foreach (List<Material> list in materials.Values)
            foreach (Material m in list) m.SetFloat(name, value);
    }

    /// <summary>Tints sprite meshes and meshes; sprites and particles keep their colours.</summary>
    public void SetSpriteColor(Color color, int mask)
    {
        foreach (Component c in spriteMeshes)
            if (c && CardUtility.IsOn(c, mask)) SpriteMeshInstanceReflection.SetColor(c, color);
        Tint(meshes, mask, color);
        Tint(skinnedMeshes, mask, color);
    }

    /// <summary>Fades all but particles.</summary>
    public void SetSpriteAlpha(float alpha, int mask)
    {
        foreach (Component c in spriteMeshes)
            if (c && CardUtility.IsOn(c, mask))
                SpriteMeshInstanceReflection.SetColor(c, SpriteMeshInstanceReflection.GetColor(c) with { A = alpha });
        foreach (SpriteRenderer s in sprites)
            if (s && CardUtility.IsOn(s, mask)) s.Color = s.Color with { A = alpha };
        Tint(meshes, mask, null, alpha);
        Tint(skinnedMeshes, mask, null, alpha);
    }

    static void Tint(MeshRenderer[] renderers, int mask, Color? color, float alpha = 1)
    {
        foreach (MeshRenderer r in renderers)
            if (r && CardUtility.IsOn(r, mask) && r.SharedMaterial is { Alive: true } own)
                own.Color = color ?? own.Color with { A = alpha };
    }

    /// <summary>0 is whole, 1 is gone; the keyword has to be on, see <see cref="MarkResetting"/>.</summary>
    public void SetDissolve(float dissolve) => SetFloat("_SliceAmount", dissolve);

    /// <summary>Moves the pattern in which the card dissolves, so that no two go alike.</summary>
    public void SetDissolveSeed(Vector4 seed)
    {
        foreach (List<Material> list in materials.Values)
            foreach (Material m in list) m.SetVector("_BurnSeed", seed);
    }

    // ---- points ----

    /// <summary>A point of the card, as its config gives them, in another space or, without one, in the world.</summary>
    public Vector3 LocalToSpace(Vector2 point, Transform? space)
    {
        Vector3 place = Transform.TransformPoint(new(point, 0));
        return space ? space.InverseTransformPoint(place) : place;
    }

    public Vector3 GetShifaPoint(Transform? space) => LocalToSpace(config ? config.shifaPoint : default, space);
    public Vector3 GetShoujiPoint(Transform? space) => LocalToSpace(config ? config.shoujiPoint : default, space);

    public Vector2 GetAnchorPoint(Transform? space)
    {
        Vector3 p = LocalToSpace(config ? config.anchor : default, space);
        return new(p.X, p.Y);
    }

    /// <summary>The card that is seen in place of this one, or itself.</summary>
    public Card GetAvatarCard()
    {
        Card card = this;
        while (card.avatar) card = card.avatar;
        return card;
    }

    // ---- putting back ----

    /// <summary>Notes what <see cref="Reset"/> is to put back. Greyness and dissolving, marked alone, are switched on by it.</summary>
    public void MarkResetting(CardResetting resetting)
    {
        if (resetting == CardResetting.Grayness) EnableKeyword(grayKeyword, graySwitch);
        if (resetting == CardResetting.CardDisslove) EnableKeyword(dissolveKeyword, dissolveSwitch);
        resetFlag |= resetting;
    }

    public void Reset()
    {
        if (Has(CardResetting.AnimationSpeed) && animator) animator.Speed = 1;
        if (Has(CardResetting.CardColor)) SetSpriteColor(Color.White, allLayers);
        if (Has(CardResetting.CardDisslove))
        {
            SetDissolve(0);
            DisableKeyword(dissolveKeyword, dissolveSwitch);
        }
        if (Has(CardResetting.Grayness)) SetGrayness(0);
        ResetSortingLayer();
        resetFlag = CardResetting.None;
    }

    public void ResetSortingLayer()
    {
        if (Has(CardResetting.SortingLayer)) SetupSortingLayerName("Default");
        resetFlag &= ~CardResetting.SortingLayer;
    }

    bool Has(CardResetting resetting) => (resetFlag & resetting) != 0;
}
