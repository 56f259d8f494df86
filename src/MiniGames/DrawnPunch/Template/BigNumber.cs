/*
 * Adapts the shared big number, a Number counted in Units, to this game's rounding and text.
 */
namespace DovrikEnter;

public class BigNumber : BigNumber<BigNumber, LocalSave, RefUnits>
{
    public BigNumber() { }
    public BigNumber(string? key, double number) => Bind(key, number);
    public BigNumber(double number) => Bind(null, number);
    public BigNumber(BigNumber other) => SetNumber(other);

    /// <summary>
    /// Stops at 1000 or more, or when no unit is left, so the result may still be counted in Units.
    /// </summary>
    public override double FixNumber()
    {
        while (Number < 1000 && Units > 0) Lower();
        return Number;
    }

    public override BigNumber FixNumberLowerThan1000()
    {
        while (Number > 1000) Raise();
        return this;
    }

    /// <summary>
    /// Without a unit, 12.34 gives "12.3"; from 1000 or with a unit, decimals are dropped.
    /// </summary>
    public override string ToRoundString()
    {
        BalanceUnits();
        return Units == 0 && Number < 1000 ? Format("0.0") : Format("0") + GetUnit();
    }

    public override string To3LengthString() => Get3LengthNum() + GetUnit();
}
