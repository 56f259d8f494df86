namespace DovrikEnter;

public class BigNumber : BigNumber<BigNumber>
{
    public BigNumber() { }
    public BigNumber(string? key, double number) => Bind(key, number);
    public BigNumber(double number) => Bind(null, number);
    public BigNumber(BigNumber other) => SetNumber(other);

    protected override void Save(string key, string value) => LocalSave.SetString(key, value);
    protected override void Save(string key, int value) => LocalSave.SetInt(key, value);
    protected override string Saved(string key, string otherwise) => LocalSave.GetString(key, otherwise);
    protected override int Saved(string key) => LocalSave.GetInt(key);
    protected override string UnitText(int units) => units < RefUnits.cacheMap.Count ? RefUnits.GetRef(units - 1)?.Part ?? "" : "";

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

    public override string ToRoundString()
    {
        BalanceUnits();
        return Units == 0 && Number < 1000 ? Format("0.0") : Format("0") + GetUnit();
    }

    public override string To3LengthString() => Get3LengthNum() + GetUnit();
}
