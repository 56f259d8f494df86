namespace Weaving;

/// <summary>Something in the source that its author must change before it can be woven.</summary>
sealed class WeavingException(string message) : Exception(message);
