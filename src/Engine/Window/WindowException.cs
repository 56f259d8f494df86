namespace Engine;

/// <summary>No window can be opened here. The message is one sentence that says what the machine lacks.</summary>
public sealed class WindowException(string message) : Exception(message);
