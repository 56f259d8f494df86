using System.Text;
using datatools.DataCenterLite;

namespace datatools;

/// <summary>
/// The data-table library. A data set is a resource script (<see cref="CResScript2"/>) that lists binary chunk files and
/// the structs of their records; a data center (<see cref="CDataCenterLite"/>) opens one and exports its tables to Lua.
/// </summary>
public interface IBaseToolsLib
{
    IResScript2 CreateResScript(uint dwStartID);
    IDataCenterLite CreateDataCenter();
}

public static class CBaseToolsExporter
{
    public static IBaseToolsLib CreateBaseToolsLib() => new CBaseToolsLib();
}

public class CBaseToolsLib : IBaseToolsLib
{
    // Tables and scripts may be GBK, which .NET knows only after this.
    static CBaseToolsLib() => Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);

    public IResScript2 CreateResScript(uint dwStartID) => new CResScript2(dwStartID);
    public IDataCenterLite CreateDataCenter() => new CDataCenterLite { m_pBaseLib = this };
}
