/*
 * Keeps an amount as m_number times 1000 to the power of m_units, and calculates, compares and
 * writes it from that pair. Changes go through the Number and Units properties, so a bound amount
 * is saved along the way, and many end in BalanceUnits, which moves thousands into the units. The
 * named methods change the object and return it for chaining, while the operators that yield an
 * amount work on a copy. The second class supplies the storage and the unit texts.
 */
using System.Globalization;

namespace Ulvane;

/// <summary>
/// An amount that may grow beyond every integer: a number and how many thousands it counts (12.5 and 2 are 12.5 million). One with a key is
/// read from the player's data when it is made, and written there at every change.
/// </summary>
public abstract class BigNumber<T> where T : BigNumber<T>, new()
{
    const string NUMBER_KEY = "NUMBER_KEY", UNITS_KEY = "UNITS_KEY";
    /// <summary>
    /// BalanceUnits raises only above Limit, so 1,000,000 itself keeps its units; MostUnits caps
    /// just what Bind reads.
    /// </summary>
    const int Limit = 1_000_000, MostUnits = 1000;

    string? str; // the key
    /// <summary>
    /// Outside the setters only Bind writes these two fields; any other change must use the
    /// properties, or the save falls behind.
    /// </summary>
    double m_number;
    int m_units;

    public double Number
    {
        get => m_number;
        set
        {
            m_number = Finite(value);
            if (str is not null) Save(NUMBER_KEY + str, Text(value));
        }
    }

    public int Units
    {
        get => m_units;
        set
        {
            m_units = value;
            if (str is not null) Save(UNITS_KEY + str, value);
        }
    }

    T Self => (T)this;

    protected abstract void Save(string key, string value);
    protected abstract void Save(string key, int value);
    protected abstract string Saved(string key, string otherwise);
    protected abstract int Saved(string key);
    /// <summary>What stands behind an amount of this many thousands, from 1 on.</summary>
    protected abstract string UnitText(int units);

    /// <summary>
    /// Without a key the amount lives in memory only. With one, the number given is merely the
    /// fallback for Saved, and the fields are filled directly, so that reading writes nothing back.
    /// Text that can't be parsed leaves 0.
    /// </summary>
    protected void Bind(string? key, double number)
    {
        str = key;
        if (key is null)
        {
            ResetBigNum(number);
            return;
        }
        string saved = Saved(NUMBER_KEY + key, Text(number));
        if (!double.TryParse(saved, CultureInfo.InvariantCulture, out m_number))
            Log.Error($"the saved amount '{key}' is no number: {saved}");
        m_number = Finite(m_number);
        m_units = Math.Clamp(Saved(UNITS_KEY + key), 0, MostUnits);
    }

    /// <summary>What is endless would be counted in thousands without end.</summary>
    static double Finite(double number) => double.IsNaN(number) ? 0 : Math.Clamp(number, double.MinValue, double.MaxValue);

    /// <summary>
    /// Bind parses with the same invariant culture, so a save reads back alike whatever the
    /// player's locale.
    /// </summary>
    static string Text(double number) => number.ToString("G15", CultureInfo.InvariantCulture);

    // ---- setting ----

    public T ResetBigNum(double number) => SetNumber(number, 0);
    public T SetNumber(double number) => SetNumber(number, 0);

    public T SetNumber(double number, int units)
    {
        (Number, Units) = (number, units);
        return BalanceUnits();
    }

    public T SetNumber(BigNumber<T> other)
    {
        (Number, Units) = (other.m_number, other.m_units);
        return Self;
    }

    /// <summary>
    /// The cast cuts toward zero within the units: 12.7 at 2 units becomes 12 at 2 units.
    /// </summary>
    public T SetIntegerNumber(BigNumber<T> other)
    {
        (Number, Units) = ((int)other.m_number, other.m_units);
        return Self;
    }

    // ---- calculating ----

    public T Add(BigNumber<T> other)
    {
        // The amount with fewer units is scaled to the other's: 5 at 1 unit plus 2 at 2 units
        // gives 2.005 at 2 units.
        double smaller = Math.Pow(0.001, Math.Abs(m_units - other.m_units));
        if (m_units > other.m_units) Number = m_number + other.m_number * smaller;
        else (Number, Units) = (other.m_number + m_number * smaller, other.m_units);
        return BalanceUnits();
    }

    public T Add(double number)
    {
        // The argument is a plain number without units: 1500 added to 2 at 1 unit gives 3.5.
        Number = m_number + number * Math.Pow(0.001, m_units);
        return BalanceUnits();
    }

    /// <summary>Never below nothing.</summary>
    public T Minus(BigNumber<T> other)
    {
        // 5 at 2 units minus 500 at 1 unit gives 4.5. More than 5 units apart, the other amount
        // counts as nothing; if it has more units than this one, an error is logged and nothing is
        // subtracted.
        int smaller = m_units - other.m_units;
        if (smaller < 0) Log.Error("BigNumber Minus Error!!!!!!");
        else if (smaller <= 5) Number = m_number - other.m_number * Math.Pow(0.001, smaller);
        if (m_number < 0) (Number, Units) = (0, 0);
        FixNumber();
        return Self;
    }

    public T Times(double number) => Multiply(number, number);
    public T PerTimes(double number) => Multiply(1 + number, number);

    /// <summary>
    /// The caller's own argument, not the factor, picks the tidying: PerTimes(0.2) multiplies by
    /// 1.2 but still goes to FixNumber.
    /// </summary>
    T Multiply(double factor, double given)
    {
        Number = m_number * factor;
        if (given >= 1) return BalanceUnits();
        FixNumber();
        return Self;
    }

    /// <summary>
    /// Units add up like exponents: 2 at 1 unit times 3 at 2 units is 6 at 3 units.
    /// </summary>
    public T Times(BigNumber<T> other)
    {
        (Number, Units) = (m_number * other.m_number, m_units + other.m_units);
        return BalanceUnits();
    }

    // ---- the same amount with other thousands ----

    public static int BalanceNum() => Limit;

    /// <summary>
    /// 3,000,000 at 0 units becomes 3000 at 1 and stops there. It only raises: 0.5 at 2 units stays
    /// as it is.
    /// </summary>
    public T BalanceUnits()
    {
        while (m_number > Limit) Raise();
        return Self;
    }

    public abstract T FixNumberLowerThan1000();
    public abstract double FixNumber();

    /// <summary>
    /// Raise and Lower both write first the half that shrinks a positive amount, so a save cut off
    /// between the two holds less, not a thousand times more.
    /// </summary>
    protected void Raise() => (Number, Units) = (m_number / 1000, m_units + 1);
    protected void Lower() => (Units, Number) = (m_units - 1, m_number * 1000);

    // ---- comparing ----

    /// <summary>By their values, whatever thousands they count.</summary>
    int CompareTo(BigNumber<T> other)
    {
        // Taking the lower units keeps the exponent in In from going negative: 1.5 at 2 units
        // against 1500 at 1 compares 1500 with 1500.
        int units = Math.Min(m_units, other.m_units);
        return In(units).CompareTo(other.In(units));
    }

    double In(int units) => Math.Round(m_number * Math.Pow(1000, m_units - units), 4);

    /// <summary>
    /// Also true for equal amounts, unlike the &gt; operator.
    /// </summary>
    public bool IsBiggerThan(BigNumber<T> other) => CompareTo(other) >= 0;
    public bool IsBiggerAndNotEquals(BigNumber<T> other) => CompareTo(other) > 0;
    public bool ExactEquals(BigNumber<T> other) => m_units == other.m_units && Math.Round(m_number, 4) == Math.Round(other.m_number, 4);
    /// <summary>
    /// Coarser than the comparisons in one way and stricter in another: 12.3 and 12.9 at the same
    /// units are equal, 1 at 1 unit and 1000 at 0 aren't. GetHashCode uses the same cut pair, so an
    /// amount mustn't change while it is a dictionary key.
    /// </summary>
    public override bool Equals(object? other) =>
        other is BigNumber<T> number && m_units == number.m_units && (int)m_number == (int)number.m_number;
    public override int GetHashCode() => HashCode.Combine(m_units, (int)m_number);

    public static bool operator >(BigNumber<T> a, BigNumber<T> b) => a.CompareTo(b) > 0;
    public static bool operator >=(BigNumber<T> a, BigNumber<T> b) => a.CompareTo(b) >= 0;
    public static bool operator <(BigNumber<T> a, BigNumber<T> b) => a.CompareTo(b) < 0;
    public static bool operator <=(BigNumber<T> a, BigNumber<T> b) => a.CompareTo(b) <= 0;

    /// <summary>
    /// The key isn't copied, so an operator leaves its left operand and that one's save alone.
    /// </summary>
    T Copy() => new T().SetNumber(this);
    public static T operator +(BigNumber<T> a, BigNumber<T> b) => a.Copy().Add(b);
    public static T operator +(BigNumber<T> a, double b) => a.Copy().Add(b);
    public static T operator -(BigNumber<T> a, BigNumber<T> b) => a.Copy().Minus(b).BalanceUnits();
    public static T operator *(BigNumber<T> a, BigNumber<T> b) => a.Copy().Times(b);
    public static T operator *(BigNumber<T> a, double b) => a.Copy().Times(b).BalanceUnits();
    /// <summary>
    /// A plain ratio: 6 at 2 units by 3 at 1 unit is 2000. A zero divisor gives infinity or NaN, no
    /// exception.
    /// </summary>
    public static double operator /(BigNumber<T> a, BigNumber<T> b) =>
        a.m_number / b.m_number * Math.Pow(1000, a.m_units - b.m_units);

    // ---- showing ----

    public string GetUnit() => m_units < 1 ? "" : UnitText(m_units);

    public override string ToString()
    {
        // FixNumber runs on this object, not on a copy, so showing an amount may change its pair.
        if (m_units != 0) FixNumber();
        return Format("#,0") + GetUnit();
    }

    public abstract string ToRoundString();
    public abstract string To3LengthString();
    /// <summary>
    /// Keeps about three digits: 1.234 shows as 1.23, 12.34 as 12.3 and 123.4 as 123.
    /// </summary>
    public string Get3LengthNum() => Format(m_number < 10 ? "#,0.00" : m_number < 100 ? "#,0.0" : "#,0");
    protected string Format(string format) => m_number.ToString(format, CultureInfo.InvariantCulture);
}

/// <summary>One that is kept in the game's own data, and written with the units of its table.</summary>
public abstract class BigNumber<T, TSave, TUnits> : BigNumber<T>
    where T : BigNumber<T>, new() where TSave : LocalSave<TSave>, ISaveKeys where TUnits : RefUnits<TUnits>
{
    protected override void Save(string key, string value) => LocalSave<TSave>.SetString(key, value);
    protected override void Save(string key, int value) => LocalSave<TSave>.SetInt(key, value);
    protected override string Saved(string key, string otherwise) => LocalSave<TSave>.GetString(key, otherwise);
    protected override int Saved(string key) => LocalSave<TSave>.GetInt(key);
    protected override string UnitText(int units) =>
        units < RefUnits<TUnits>.cacheMap.Count ? RefUnits<TUnits>.GetRef(units - 1)?.Part ?? "" : "";
}
