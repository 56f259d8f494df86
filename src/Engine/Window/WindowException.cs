namespace Engine;

/// <summary>No window can be opened here. The message says what the machine lacks, and what helps.</summary>
public sealed class WindowException(string message) : Exception(message);
