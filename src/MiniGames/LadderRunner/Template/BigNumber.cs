/*
 * Holds an amount as Number plus Units, and rescales it with Raise and Lower. The string methods
 * rescale the object itself before formatting, so its Number and Units may differ afterwards.
 */
namespace VelkorEnter;

public class BigNumber : BigNumber<BigNumber, LocalSave, RefUnits>
{
    public BigNumber() { }
    public BigNumber(string? key, double number) => Bind(key, number);
    public BigNumber(double number) => Bind(null, number);
    public BigNumber(double number, int units) => SetNumber(number, units);
    public BigNumber(BigNumber other) => SetNumber(other);

    public override double FixNumber()
    {
        if (Number < 1000) FixUnit();
        return Number;
    }

    public override BigNumber FixNumberLowerThan1000()
    {
        while (Number >= 1000) Raise();
        return this;
    }

    public BigNumber FixUnit()
    {
        // With no unit left, Number stays as it is.
        if (Units >= 1) Lower();
        return this;
    }

    /// <summary>Makes both count the same thousands.</summary>
    public static void FixEqualUnit(BigNumber a, BigNumber b)
    {
        while (a.Units < b.Units && b.Units >= 1) b.FixUnit();
        while (a.Units > b.Units && a.Units >= 1) a.FixUnit();
    }

    public override string ToRoundString()
    {
        BalanceUnits();
        FixNumberLowerThan1000();
        // One decimal appears only with a unit and from 0 to below 100: a Number of 12.5 at this
        // point gives 12.5 and its unit, 125 gives 125 and its unit.
        return Format(Number is >= 0 and < 100 && Units >= 1 ? "#,0.0" : "0") + GetUnit();
    }

    public override string To3LengthString()
    {
        FixNumberLowerThan1000();
        BalanceUnits();
        return Get3LengthNum() + GetUnit();
    }
}
