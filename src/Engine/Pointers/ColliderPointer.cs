namespace Engine;

// Calls for objects with a collider, when the left button or the first finger touches that. No ray caster is needed for them.
// Interfaces that take input hide the colliders beneath them.

public interface IColliderEnter { void OnColliderEnter(); }

public interface IColliderExit { void OnColliderExit(); }

/// <summary>In every frame while the pointer is over the collider, and before a release there.</summary>
public interface IColliderOver { void OnColliderOver(); }

public interface IColliderPress { void OnColliderPress(); }

/// <summary>
/// At each place that the pointer comes to while the button stays down, wherever that is and however seldom pictures are drawn, and in
/// every later frame.
/// </summary>
public interface IColliderHold { void OnColliderHold(); }

/// <summary>Goes to the object that was pressed.</summary>
public interface IColliderRelease { void OnColliderRelease(); }

/// <summary>Colliders that a pointer can meet: each world of physics is such a space and joins <see cref="Pointers.Spaces"/>.</summary>
public interface IColliderSpace
{
    /// <summary>Adds every collider on a ray that is on one of the layers, with its object, place, normal and distance.</summary>
    void Cast(in Ray ray, float reach, int layerMask, List<RayHit> hits);
}

/// <summary>What the first pointer does to colliders, one step behind the interface.</summary>
sealed class ColliderPointer
{
    readonly List<RayHit> hits = [];
    SceneObject? over, pressed;
    bool known, seen; // in this frame whoever is pressed has heard where the pointer is, and what it is over that it is
    Vector2 place, told; // where the pointer is, and where whoever is pressed knows it to be

    internal static void Cast(Camera camera, Vector2 position, int layers, List<RayHit> hits)
    {
        if (camera.Target != null || !camera.PixelArea.Contains(position)) return;
        Ray ray = camera.ScreenToRay(position);
        foreach (IColliderSpace space in World.Current.Pointers.Spaces)
            space.Cast(ray, camera.Far - camera.Near, layers & camera.LayerMask, hits);
    }

    /// <param name="covered">Whether something of an interface lies under the pointer.</param>
    public void Follow(Vector2 position, bool covered)
    {
        place = position;
        SceneObject? now = covered ? null : Find(position);
        if (ReferenceEquals(now, over)) return;
        Pointers.Call<IColliderExit>(over, null!, static (h, _) => h.OnColliderExit());
        (over, seen) = (now, false);
        Pointers.Call<IColliderEnter>(over, null!, static (h, _) => h.OnColliderEnter());
    }

    SceneObject? Find(Vector2 position)
    {
        if (World.Current.Pointers.Spaces.Count == 0) return null;
        Camera? seenBy = null;
        RayHit first = default;
        foreach (Camera camera in World.Current.Drawing.Cameras)
        {
            if (seenBy != null && camera.Depth < seenBy.Depth) continue;
            hits.Clear();
            Cast(camera, position, -1, hits);
            foreach (RayHit hit in hits)
                if (!ReferenceEquals(seenBy, camera) || Pointers.Compare(hit, first) < 0) (first, seenBy) = (hit, camera);
        }
        return first.Object;
    }

    public void Press()
    {
        (pressed, known, told) = (over, true, place);
        Pointers.Call<IColliderPress>(pressed, null!, static (h, _) => h.OnColliderPress());
    }

    public void Move(Vector2 position)
    {
        place = position;
        if (place != told) Hold();
    }

    void Hold()
    {
        (known, told) = (true, place);
        Pointers.Call<IColliderHold>(pressed, null!, static (h, _) => h.OnColliderHold());
    }

    void TellOver()
    {
        if (!seen) Pointers.Call<IColliderOver>(over, null!, static (h, _) => h.OnColliderOver());
        seen = true;
    }

    public void Release()
    {
        if (place != told) Hold();
        TellOver();
        LetGoOfPressed();
    }

    void LetGoOfPressed()
    {
        SceneObject? was = pressed;
        pressed = null;
        Pointers.Call<IColliderRelease>(was, null!, static (h, _) => h.OnColliderRelease());
    }

    /// <summary>Pointers were switched off.</summary>
    public void LetGo()
    {
        if (pressed != null) LetGoOfPressed(); // the rest of the way doesn't count
        Follow(default, covered: true);
    }

    public void EndFrame()
    {
        if (!known) Hold();
        TellOver();
        known = seen = false;
    }
}
