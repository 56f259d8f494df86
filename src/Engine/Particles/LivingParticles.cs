using System.Runtime.InteropServices;

namespace Engine;

/// <summary>What is known of a particle. Places and speeds are in the world's or the object's coordinates, as the effect says.</summary>
enum ParticleColumn
{
    /// <summary>From 0 at birth to 1 at death.</summary>
    Age,
    /// <summary>How much older it gets in a second.</summary>
    Aging,
    X, Y, Z,
    SpeedX, SpeedY, SpeedZ,
    Size,
    /// <summary>In radians, as is the turn in a second.</summary>
    Angle, Turn,
    /// <summary>The number of its colour at birth, and of its first picture.</summary>
    Color, Picture,
    /// <summary>Of the angle, after <see cref="LivingParticles.FindSines"/>.</summary>
    Sine, Cosine,
    Count,
}

/// <summary>
/// The living particles of one effect, oldest first: a column of numbers for each thing that is known of them, so that a step runs
/// through memory in order and moves several at once. It grows to the most that ever lived together, and allocates nothing else.
/// </summary>
sealed class LivingParticles
{
    /// <summary>Points of a trail. Where the particles were is kept for all of them at the same moments, in further columns.</summary>
    public const int TrailPoints = 16;

    float[] numbers = [];
    int capacity, columns = (int)ParticleColumn.Count;
    int newestMoment;
    float sinceMoment;

    public int Count { get; private set; }

    public Span<float> this[ParticleColumn column] => Column((int)column);
    Span<float> Column(int column) => numbers.AsSpan(column * capacity, Count);

    /// <summary>Whole vectors: the last one may reach into unused places.</summary>
    Span<Vector<float>> Vectors(ParticleColumn column) =>
        MemoryMarshal.Cast<float, Vector<float>>(numbers.AsSpan((int)column * capacity,
            (Count + Vector<float>.Count - 1) / Vector<float>.Count * Vector<float>.Count));

    public void Clear() => Count = 0;

    /// <summary>Adds one at the end; its columns are to be filled at once.</summary>
    public int Add()
    {
        if (Count == capacity) Resize(Math.Max(64, capacity * 2), columns);
        return Count++;
    }

    void Resize(int newCapacity, int newColumns)
    {
        float[] larger = new float[newCapacity * newColumns];
        for (int c = 0; c < Math.Min(columns, newColumns); c++) Column(c).CopyTo(larger.AsSpan(c * newCapacity));
        (numbers, capacity, columns) = (larger, newCapacity, newColumns);
    }

    // ---- a step ----

    public void Move(float seconds, Vector3 pull, float drag, ReadOnlySpan<float> speedOverLife, ReadOnlySpan<float> turnOverLife)
    {
        if (Count == 0) return;
        Vector<float> step = new(seconds);
        Span<Vector<float>> age = Vectors(ParticleColumn.Age), aging = Vectors(ParticleColumn.Aging);
        for (int i = 0; i < age.Length; i++) age[i] += aging[i] * step;

        float kept = MathF.Exp(-drag * seconds);
        for (int axis = 0; axis < 3; axis++)
        {
            Span<Vector<float>> place = Vectors(ParticleColumn.X + axis), speed = Vectors(ParticleColumn.SpeedX + axis);
            Vector<float> gained = new(pull[axis] * seconds), keep = new(kept);
            for (int i = 0; i < speed.Length; i++)
            {
                speed[i] = (speed[i] + gained) * keep;
                if (speedOverLife.IsEmpty) place[i] += speed[i] * step;
            }
            if (!speedOverLife.IsEmpty)
                AddOverLife(this[ParticleColumn.X + axis], this[ParticleColumn.SpeedX + axis], speedOverLife, seconds);
        }

        if (turnOverLife.IsEmpty)
        {
            Span<Vector<float>> angle = Vectors(ParticleColumn.Angle), turn = Vectors(ParticleColumn.Turn);
            for (int i = 0; i < angle.Length; i++) angle[i] += turn[i] * step;
        }
        else AddOverLife(this[ParticleColumn.Angle], this[ParticleColumn.Turn], turnOverLife, seconds);
    }

    void AddOverLife(Span<float> to, ReadOnlySpan<float> perSecond, ReadOnlySpan<float> overLife, float seconds)
    {
        ReadOnlySpan<float> age = this[ParticleColumn.Age];
        for (int i = 0; i < to.Length; i++) to[i] += perSecond[i] * CurveTable.Read(overLife, MathF.Min(age[i], 1)) * seconds;
    }

    public void FindSines()
    {
        Span<Vector<float>> angle = Vectors(ParticleColumn.Angle), sine = Vectors(ParticleColumn.Sine),
            cosine = Vectors(ParticleColumn.Cosine);
        for (int i = 0; i < angle.Length; i++) (sine[i], cosine[i]) = Vector.SinCos(angle[i]);
    }

    /// <summary>The next one whose life is over, or the next one alive; the count if there is none.</summary>
    public int Next(int from, bool dead)
    {
        // Positive floats are in the order of their bits, and whole numbers are searched many at a time.
        ReadOnlySpan<int> age = MemoryMarshal.Cast<float, int>(this[ParticleColumn.Age])[from..];
        int one = BitConverter.SingleToInt32Bits(1);
        int found = dead ? age.IndexOfAnyInRange(one, int.MaxValue) : age.IndexOfAnyExceptInRange(one, int.MaxValue);
        return found < 0 ? Count : from + found;
    }

    /// <summary>Takes the dead out; the others keep their order, so that none jumps before another in the picture.</summary>
    public void RemoveDead()
    {
        int to = Next(0, dead: true), from = to;
        while (from < Count)
        {
            from = Next(from, dead: false);
            int end = Next(from, dead: true), length = end - from;
            for (int c = 0; c < columns; c++) Array.Copy(numbers, c * capacity + from, numbers, c * capacity + to, length);
            to += length;
            from = end;
        }
        Count = to;
    }

    /// <summary>The box around all places.</summary>
    public Bounds Bounds()
    {
        if (Count == 0) return default;
        Vector3 min = default, max = default;
        for (int axis = 0; axis < 3; axis++)
        {
            ReadOnlySpan<float> place = this[ParticleColumn.X + axis];
            int whole = Count / Vector<float>.Count * Vector<float>.Count;
            Vector<float> low = new(place[0]), high = low;
            foreach (Vector<float> v in MemoryMarshal.Cast<float, Vector<float>>(place[..whole]))
                (low, high) = (Vector.Min(low, v), Vector.Max(high, v));
            (min[axis], max[axis]) = (place[0], place[0]);
            for (int i = 0; i < Vector<float>.Count; i++)
                (min[axis], max[axis]) = (MathF.Min(min[axis], low[i]), MathF.Max(max[axis], high[i]));
            foreach (float f in place[whole..]) (min[axis], max[axis]) = (MathF.Min(min[axis], f), MathF.Max(max[axis], f));
        }
        return Engine.Bounds.FromCorners(min, max);
    }

    // ---- trails ----

    static int TrailColumn(int moment) => (int)ParticleColumn.Count + moment * 3;

    /// <summary>Notes where all are, as often as the length of the trails asks for.</summary>
    public void Trace(float seconds, float trailTime)
    {
        if (!HasTrails)
        {
            Resize(Math.Max(64, capacity), TrailColumn(TrailPoints));
            for (int i = 0; i < Count; i++) BeginTrail(i);
        }
        float interval = trailTime / (TrailPoints - 1);
        sinceMoment = MathF.Min(sinceMoment + seconds, trailTime);
        for (; sinceMoment >= interval; sinceMoment -= interval)
        {
            newestMoment = (newestMoment + 1) % TrailPoints;
            for (int axis = 0; axis < 3; axis++) this[ParticleColumn.X + axis].CopyTo(Column(TrailColumn(newestMoment) + axis));
        }
    }

    public bool HasTrails => columns > (int)ParticleColumn.Count;

    /// <summary>A newborn particle was always where it is now.</summary>
    public void BeginTrail(int i)
    {
        if (!HasTrails) return;
        for (int moment = 0; moment < TrailPoints; moment++)
            for (int axis = 0; axis < 3; axis++) Column(TrailColumn(moment) + axis)[i] = this[ParticleColumn.X + axis][i];
    }

    /// <summary>The way of one particle, from where it is now backwards.</summary>
    public void ReadTrail(int i, Span<Vector3> way)
    {
        way[0] = PlaceOf(i);
        for (int n = 0; n < TrailPoints; n++)
        {
            int c = TrailColumn((newestMoment - n + TrailPoints) % TrailPoints);
            way[n + 1] = new(Column(c)[i], Column(c + 1)[i], Column(c + 2)[i]);
        }
    }

    public Vector3 PlaceOf(int i) => new(this[ParticleColumn.X][i], this[ParticleColumn.Y][i], this[ParticleColumn.Z][i]);
}
