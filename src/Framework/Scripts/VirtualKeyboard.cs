using Ostra.Base;

namespace VirtualKeyboardArea;

public enum KeyboardError { Unknown, OK, NoDrumalView, NoDialog, NoDecor }

/// <summary>Heights in pixels of the phone's display.</summary>
public struct KeyboardInfo
{
    public int screenHeight;
    /// <summary>What the keyboard covers.</summary>
    public int graphicHeight;
    /// <summary>Of the system's own input line.</summary>
    public int decorHeight;
    public int visibleDisplayHeight;
    public KeyboardError error;
}

public static class VirtualKeyboard
{
    /// <summary>How much of the display the phone's keyboard covers; 0 while it is closed.</summary>
    /// <param name="includeInput">With the system's input line. This phone has none: people write into the game's own fields.</param>
    /// <param name="screenResolutionFactor">The game's pixels for each of the display's.</param>
    public static int GetHeight(out KeyboardInfo keyboardInfo, bool includeInput, string? inputDlgFiledName, float screenResolutionFactor)
    {
        keyboardInfo = new()
        {
            screenHeight = (int)(Screen.Height / screenResolutionFactor),
            visibleDisplayHeight = (int)(GameActivity.Current.GetWindowVisibleBottom() / screenResolutionFactor),
            error = includeInput ? KeyboardError.NoDecor : KeyboardError.OK,
        };
        return keyboardInfo.graphicHeight = keyboardInfo.screenHeight - keyboardInfo.visibleDisplayHeight;
    }
}
