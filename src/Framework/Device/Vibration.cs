using Scripting.Replacement;

namespace Ostra.Base;

[Replaceable(false)]
public static class Vibration
{
    public static void Vibrate(long milliseconds) => Device.Vibrate(TimeSpan.FromMilliseconds(milliseconds));
}
