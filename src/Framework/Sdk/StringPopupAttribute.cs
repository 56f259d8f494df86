using System.Reflection;
using Scripting.Replacement;

/// <summary>On a text of a component: the values that editors offer for it, or the method that knows them.</summary>
[AttributeUsage(AttributeTargets.Field), Replaceable(false)]
public class StringPopupAttribute : Attribute
{
    public readonly string[]? _displayedOptions;
    public readonly MethodInfo? displayedGetFnc;
    public readonly string? methodOwnPath;

    public StringPopupAttribute(params string[] options) => _displayedOptions = options;

    public StringPopupAttribute(Type type, string methodOwnPath, string methodName)
    {
        displayedGetFnc = type.GetMethod(methodName);
        if (displayedGetFnc != null) this.methodOwnPath = methodOwnPath;
        else Log.Error($"No Such Method :{methodName} for {type.Name}");
    }
}
