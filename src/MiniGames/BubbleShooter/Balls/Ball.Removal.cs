namespace BrylloEnter;

public sealed partial class Ball : IContactBegin
{
    /// <summary>It has left the game; its object goes at the end of the frame.</summary>
    [Runtime] public bool destroyed;
    [Runtime] public bool falling;
    [Runtime] public bool disableBasicExplosion;

    bool destroyStarted;

    /// <summary>Bursts, and scores. What hits only by colour leaves cubs and other unbreakable things, and opens breakable ones.</summary>
    /// <param name="byPower">Nothing withstands.</param>
    public void destroy(bool byPower = false, Action? done = null)
    {
        if (destroyStarted)
        {
            done?.Invoke();
            return;
        }
        if (!byPower && (Color == ItemColor.Unbreakable || Opens()))
        {
            picture!.Enabled = true;
            done?.Invoke();
            return;
        }
        destroyStarted = destroyed = true;
        mainscript main = mainscript.Instance!;
        if (setTarget) main.SeekAndDestroyAloneBall(); // a shot that lands nowhere is over, too
        setTarget = false;
        if (isTarget) Rescue();
        if (powerUp != Powerups.NONE) RunPowerUp(done ?? (static () => { })); // begins from its square
        LeaveSquare();
        main.bounceCounter = 0;
        OnBallDestroyed?.Invoke(Color);
        if (!disableBasicExplosion) Explode();
        if (ItemKind.onDestroyEffect is { Alive: true } effect) ShowEffect(effect);
        int points = score * scoreCombo;
        mainscript.Score += points;
        if (LevelEditorBase.Instance!.showPopupScores) main.ShowScore(points, Transform.Position, ItemKind.tint);
        if (powerUp == Powerups.NONE) done?.Invoke();
        Destroy(SceneObject);
    }

    bool Opens()
    {
        if (ItemKind is not { itemType: ItemTypes.Breakable, appearBallAfterDestroyNum: > 0 }) return false;
        if (ItemKind.GetNextBallAfterDestroy() is not { } next) return false;
        SetItem(next);
        return true;
    }

    void Explode()
    {
        SoundBase.Play(s => s.pops);
        if (explosion is not { Alive: true } template) return;
        SceneObject burst = ShowEffect(template);
        List<Color> colors = [ItemKind.tint, Engine.Color.Lerp(ItemKind.tint, Engine.Color.White, 0.5f)];
        foreach (Particles part in burst.GetAllInChildren<Particles>()) part.Colors = colors;
    }

    SceneObject ShowEffect(SceneObject template)
    {
        SceneObject effect = Copy(template);
        effect.Transform.Position = Transform.Position;
        effect.Active = true;
        BrylloEnter.Instance.InsertTempPool(effect);
        return effect;
    }

    /// <summary>Nothing holds it any more. A cub gets out of its bubble and into safety.</summary>
    public void StartFall()
    {
        if (falling || destroyed) return;
        if (isTarget)
        {
            destroy(byPower: true);
            return;
        }
        falling = true;
        SetFree(new(RandomSource.Shared.Range(-2, 2), 0));
    }

    /// <summary>From now on it falls, and bursts on the ground.</summary>
    void SetFree(Vector2 velocity)
    {
        SceneObject.Tag = "Destroy";
        LeaveSquare();
        BrylloEnter.Instance.InsertTempPool(SceneObject);
        SceneObject.Layer = 0;
        if (Get<CircleCollider2D>() is { Alive: true } shape) shape.Enabled = true;
        Body2D body = SceneObject.GetOrAdd<Body2D>();
        body.FreezeRotation = true;
        body.Velocity = velocity;
        mainscript.Instance!.destroyingBalls.Add(this);
    }

    public void OnContactBegin(Contact contact)
    {
        if (!falling || destroyed || HasCall(nameof(Burst))) return;
        SoundBase.Play(s => s.bug);
        CallLater(nameof(Burst), RandomSource.Shared.Range(0.1f, 0.4f));
    }

    void Burst() => destroy(byPower: true);

    /// <summary>A move that was left over after the win flies up, and bursts like a firework.</summary>
    public void PushBallAFterWin()
    {
        SoundBase.Play(s => s.bubble_cannon);
        Square.waitForAnim = false;
        Tween.KillAll(SceneObject);
        Transform.LocalScale = Vector3.One;
        (newBall, falling) = (false, true);
        SetFree(new(RandomSource.Shared.Range(-3f, 3f), RandomSource.Shared.Range(11f, 14f)));
        CallLater(nameof(Burst), RandomSource.Shared.Range(0.8f, 1.2f));
    }

    /// <summary>The picture of a freed cub flies to where the others wait. Each counts once.</summary>
    void Rescue()
    {
        int number = LevelData.GetTargetCount();
        LevelData.AddTargetCount(1);
        if (SceneObject.Find("Target_Icon") is not { Alive: true } home) return;
        if (LevelEditorBase.Instance!.freeCub is not { Alive: true } cub) return;
        SceneObject copy = Copy(cub);
        copy.Transform.Position = Transform.Position;
        BrylloEnter.Instance.InsertTempPool(copy);
        mainscript.Instance!.StartRoutine(copy.Get<FreeCub>()!.FlyTo(home, number));
    }

    public void HideBallAndPrefabs()
    {
        foreach (SpriteRenderer part in SceneObject.GetAllInChildren<SpriteRenderer>()) part.Enabled = false;
    }

    void RunPowerUp(Action done)
    {
        mainscript main = mainscript.Instance!;
        if (executed)
        {
            done();
            return;
        }
        executed = true;
        if (powerUp == Powerups.FIRE) main.DestroyAround(this, 2, done);
        else if (powerUp == Powerups.GROW) main.GrowEffectPub(this, done);
        else if (powerUp == Powerups.WATER) main.DestroyLine(this, water: true, done);
        else main.DestroyAround(this, 1, done);
    }
}
