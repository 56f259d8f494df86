using System.Collections;

namespace Olmeth;

public class LogicViewTemplate : BaseBehaviour, ILogicViewTemplate
{
    public LogicViewData? data { get; set; }

    public static LogicViewTemplate? Create() => null;
    public static void BuildData(LogicViewTemplate view) { }
}
