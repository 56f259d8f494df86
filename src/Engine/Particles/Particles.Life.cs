namespace Engine;

// A step of an effect: the living move on, the dead go, new ones come.
public sealed partial class Particles
{
    const float Shortest = 1e-4f; // of lives and durations

    const int MostAtOnce = 100_000; // are born in a step, and live: for more the frame would hardly end

    readonly CurveTable speedOverLife = new(), turnOverLife = new();
    int room; // for births in this step

    internal void Step(float seconds, int pass)
    {
        if (steppedIn == pass) return;
        (steppedIn, room) = (pass, MostAtOnce);
        // Those that this one feeds go first: what they get in this step has its full age already.
        foreach (Particles fed in AlongWay) StepFed(fed, seconds, pass);
        foreach (Particles fed in AtDeath) StepFed(fed, seconds, pass);
        if (phase != Phase.Playing) return;

        if (!begun) lastPosition = Transform.Position; // it may have been hung elsewhere since its start
        begun = true;
        living.Move(seconds, Pull(), Drag, speedOverLife.Of(SpeedOverLife), turnOverLife.Of(TurnOverLife));
        if (TrailTime > 0) living.Trace(seconds, TrailTime);
        GiveAlongWay(0, seconds);
        GiveAtDeath();
        living.RemoveDead();
        int born = living.Count;
        if (fedIn == pass) Emitting = feederPlays;
        else if (Emitting) Emit(seconds);
        GiveAlongWay(born, seconds);
        lastPosition = Transform.Position;
        if (!Emitting && living.Count == 0) phase = Phase.Stopped;
    }

    static void StepFed(Particles? fed, float seconds, int pass)
    {
        if (fed is { ActiveAndEnabled: true }) fed.Step(seconds, pass);
    }

    /// <summary>Gravity in the coordinates that the particles are kept in.</summary>
    Vector3 Pull() => Gravity == 0 ? default
        : Space == ParticleSpace.Local ? Transform.InverseTransformDirection(new(0, -Gravity, 0))
        : new(0, -Gravity * MathF.Abs(Transform.WorldScale.Y), 0);

    // ---- births ----

    void Emit(float seconds)
    {
        if (waiting > 0)
        {
            float wait = MathF.Min(waiting, seconds);
            waiting -= wait;
            seconds -= wait;
        }
        float whole = seconds, duration = MathF.Max(Duration, Shortest);
        while (seconds > 0 && Emitting)
        {
            float part = Math.Clamp(duration - Time, 0, seconds);
            seconds -= part;
            EmitBetween(Time, Time + part, seconds, whole);
            Time += part;
            if (Time < duration) continue;
            if (Loop) Time = 0;
            else Emitting = false;
        }
    }

    /// <param name="after">The rest of the step, by which those born at the end are older than it.</param>
    void EmitBetween(float from, float to, float after, float step)
    {
        float before = owed, rate = MathF.Max(Rate, 0);
        owed += rate * (to - from);
        int due = Math.Min((int)(owed + 1e-3f), room); // fifty steps of a fiftieth make a whole one
        for (int n = 1; n <= due; n++) Arrive(MathF.Max(0, to - from - (n - before) / rate) + after);
        room -= due;
        owed = owed - due < 1 ? owed - due : 0; // who finds no room is never born

        foreach (ref readonly ParticleBurst burst in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Bursts))
            foreach (float time in new BurstTimes(burst, from, to))
            {
                if (room == 0) break;
                for (int count = CountOf(burst); count > 0; count--) Arrive(to - time + after);
            }

        // While the object moves, its particles begin all along its way.
        void Arrive(float age) => Bear(age, Space == ParticleSpace.World ? (lastPosition - Transform.Position) * (age / step) : default);
    }

    int CountOf(in ParticleBurst burst)
    {
        int count = Math.Clamp((int)MathF.Round(burst.count.At(random.Value)), 0, room);
        room = Math.Max(room - Math.Max(count, 1), 0); // rounds without any take their time, too
        return count;
    }

    /// <summary>When a burst comes between two moments. Of countless repeats only those are looked at that may lie there.</summary>
    struct BurstTimes(in ParticleBurst burst, float from, float to)
    {
        readonly float begin = burst.time, interval = burst.interval;
        long next = burst.interval > 0 ? (long)MathF.Max((from - burst.time) / burst.interval - 1, 0) : 0;
        readonly long last = burst.interval > 0 ? (long)MathF.Min((to - burst.time) / burst.interval + 1, burst.repeats)
            : burst.time >= from && burst.time < to ? burst.repeats : -1;

        public readonly BurstTimes GetEnumerator() => this;
        public float Current { get; private set; }

        public bool MoveNext()
        {
            while (next <= last)
            {
                Current = begin + next++ * interval;
                if (Current >= from && Current < to) return true;
            }
            return false;
        }
    }

    /// <param name="age">In seconds; it moves on by that much at once.</param>
    /// <param name="away">From the object, in the coordinates that the particles are kept in.</param>
    void Bear(float age, Vector3 away)
    {
        float life = MathF.Max(Life.At(random.Value), Shortest);
        Shape.Choose(random, out Vector3 place, out Vector3 speed);
        speed *= Speed.At(random.Value);
        float size = Size.At(random.Value), angle = Rotation.At(random.Value), turn = Turn.At(random.Value), color = random.Value,
            picture = random.Value;
        if (living.Count >= Math.Min(Limit, MostAtOnce) || age >= life) return; // after all draws, so that those behind it stay the same
        if (Space == ParticleSpace.World)
        {
            place = Transform.TransformPoint(place);
            speed = Transform.TransformVector(speed);
        }
        place += away + speed * age;

        int i = living.Add();
        living[ParticleColumn.Age][i] = age / life;
        living[ParticleColumn.Aging][i] = 1 / life;
        for (int axis = 0; axis < 3; axis++)
        {
            living[ParticleColumn.X + axis][i] = place[axis];
            living[ParticleColumn.SpeedX + axis][i] = speed[axis];
        }
        living[ParticleColumn.Size][i] = size;
        living[ParticleColumn.Angle][i] = angle * Angles.ToRadians;
        living[ParticleColumn.Turn][i] = turn * Angles.ToRadians;
        living[ParticleColumn.Color][i] = MathF.Floor(color * 0.9999f * Colors.Count);
        living[ParticleColumn.Picture][i] = Sheet.First(picture);
        living.BeginTrail(i);
    }

    // ---- births from other particles ----

    /// <param name="first">From this particle on.</param>
    void GiveAlongWay(int first, float seconds)
    {
        if (AlongWay.Count == 0) return;
        ReadOnlySpan<float> ages = living[ParticleColumn.Age], aging = living[ParticleColumn.Aging];
        for (int i = first; i < ages.Length; i++)
        {
            float age = ages[i] / aging[i], now = MathF.Min(age, 1 / aging[i]), before = MathF.Max(0, age - seconds);
            Vector3 speed = SpeedOf(i), place = living.PlaceOf(i) - speed * (age - now);
            foreach (Particles fed in AlongWay)
                if (fed is { ActiveAndEnabled: true }) fed.TakeAlongWay(this, before, now, place, speed);
        }
    }

    /// <summary>What another particle gives off between two moments of its life. How much that is follows from its age alone.</summary>
    void TakeAlongWay(Particles from, float before, float now, Vector3 place, Vector3 speed)
    {
        if (now <= before) return;
        for (float n = MathF.Floor(before * Rate) + 1; n <= now * Rate && room > 0; n++, room--) TakeOne(now - n / Rate);
        foreach (ref readonly ParticleBurst burst in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Bursts))
            foreach (float time in new BurstTimes(burst, before, now))
            {
                if (room == 0) break;
                for (int count = CountOf(burst); count > 0; count--) TakeOne(now - time);
            }

        void TakeOne(float age) => Take(from, place - speed * age, age);
    }

    void GiveAtDeath()
    {
        if (AtDeath.Count == 0) return;
        for (int i = living.Next(0, dead: true); i < living.Count; i = living.Next(i + 1, dead: true))
            foreach (Particles fed in AtDeath)
            {
                if (fed is not { ActiveAndEnabled: true }) continue;
                float since = (living[ParticleColumn.Age][i] - 1) / living[ParticleColumn.Aging][i];
                foreach (ref readonly ParticleBurst burst in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(fed.Bursts))
                    for (int count = fed.CountOf(burst); count > 0; count--) fed.Take(this, living.PlaceOf(i), since);
            }
    }

    /// <summary>One particle that begins at a place of another effect.</summary>
    void Take(Particles from, Vector3 place, float age)
    {
        if (from.Space == ParticleSpace.Local) place = from.Transform.TransformPoint(place);
        Bear(age, Space == ParticleSpace.World ? place - Transform.Position : Transform.InverseTransformPoint(place));
        if (phase == Phase.Stopped) (phase, begun) = (Phase.Playing, true);
    }
}
