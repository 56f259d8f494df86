/*
 * Carries messages of a level from the framework and the games to one replaceable sink. The
 * overloads with a format go through Write, which builds the text with
 * MorvaneUtility.String.Format, while those with a lone message hand it over untouched.
 * DefaultLogHelper is a sink that forwards to the engine's log once it is given to SetLogHelper.
 * The exception type and the formatter that the framework shares are also here.
 */
using System.Text;

namespace Morvane;

public enum MorvaneFrameworkLogLevel : byte { Info, Warning, Error }

public interface ILogHelper
{
    void Log(MorvaneFrameworkLogLevel level, object? message);
}

/// <summary>What the framework says, through one sink. Without a sink nothing is said, and nothing is formatted.</summary>
public abstract class MorvaneFrameworkLog
{
    /// <summary>
    /// Shared by the whole program, Log included; null until set, and null again after
    /// SetLogHelper(null).
    /// </summary>
    static ILogHelper? s_LogHelper;

    public static void SetLogHelper(ILogHelper? helper) => s_LogHelper = helper;

    public static void Info(object? message) => s_LogHelper?.Log(MorvaneFrameworkLogLevel.Info, message);
    /// <summary>
    /// Not treated as a format, so braces in the text stay as they are.
    /// </summary>
    public static void Info(string? message) => s_LogHelper?.Log(MorvaneFrameworkLogLevel.Info, message);
    /// <summary>
    /// Passes a as a single argument even if it holds null or an array, since its declared type is
    /// object.
    /// </summary>
    public static void Info(string format, object? a) => Write(MorvaneFrameworkLogLevel.Info, format, a);
    public static void Info(string format, object? a, object? b) => Write(MorvaneFrameworkLogLevel.Info, format, a, b);
    public static void Info(string format, object? a, object? b, object? c) => Write(MorvaneFrameworkLogLevel.Info, format, a, b, c);
    /// <summary>
    /// Hands the array on as the arguments themselves, not as one argument.
    /// </summary>
    public static void Info(string format, object?[] args) => Write(MorvaneFrameworkLogLevel.Info, format, args);

    public static void Warning(object? message) => s_LogHelper?.Log(MorvaneFrameworkLogLevel.Warning, message);
    public static void Warning(string? message) => s_LogHelper?.Log(MorvaneFrameworkLogLevel.Warning, message);
    public static void Warning(string format, object? a) => Write(MorvaneFrameworkLogLevel.Warning, format, a);
    public static void Warning(string format, object? a, object? b) => Write(MorvaneFrameworkLogLevel.Warning, format, a, b);
    public static void Warning(string format, object? a, object? b, object? c) => Write(MorvaneFrameworkLogLevel.Warning, format, a, b, c);
    public static void Warning(string format, object?[] args) => Write(MorvaneFrameworkLogLevel.Warning, format, args);

    public static void Error(object? message) => s_LogHelper?.Log(MorvaneFrameworkLogLevel.Error, message);
    public static void Error(string? message) => s_LogHelper?.Log(MorvaneFrameworkLogLevel.Error, message);
    public static void Error(string format, object? a) => Write(MorvaneFrameworkLogLevel.Error, format, a);
    public static void Error(string format, object? a, object? b) => Write(MorvaneFrameworkLogLevel.Error, format, a, b);
    public static void Error(string format, object? a, object? b, object? c) => Write(MorvaneFrameworkLogLevel.Error, format, a, b, c);
    public static void Error(string format, object?[] args) => Write(MorvaneFrameworkLogLevel.Error, format, args);

    static void Write(MorvaneFrameworkLogLevel level, string format, params object?[] args) =>
        s_LogHelper?.Log(level, MorvaneUtility.String.Format(format, args));
}

/// <summary>The same log under the name that games use.</summary>
public abstract class Log : MorvaneFrameworkLog;

/// <summary>Writes to the engine's log.</summary>
public class DefaultLogHelper : ILogHelper
{
    public void Log(MorvaneFrameworkLogLevel level, object? message)
    {
        // A null message becomes an empty line instead of an error.
        string text = message?.ToString() ?? "";
        switch (level)
        {
            // Engine has to be spelled out, because Log alone means this method here.
            case MorvaneFrameworkLogLevel.Info: Engine.Log.Info(text); break;
            case MorvaneFrameworkLogLevel.Warning: Engine.Log.Warning(text); break;
            case MorvaneFrameworkLogLevel.Error: Engine.Log.Error(text); break;
            // A level outside the enum is refused, with the message as the text of the exception
            // so that it isn't lost.
            default: throw new MorvaneFrameworkException(text);
        }
    }
}

/// <summary>The framework was used in a way that can't work.</summary>
public class MorvaneFrameworkException : Exception
{
    public MorvaneFrameworkException() { }
    public MorvaneFrameworkException(string message) : base(message) { }
    public MorvaneFrameworkException(string message, Exception? inner) : base(message, inner) { }
}

public static class MorvaneUtility
{
    public abstract class String
    {
        /// <summary>
        /// One builder per thread, so that threads can format at the same time without a lock. It
        /// is made on first use in Format, because an initializer on a thread-static field would
        /// run for one thread only.
        /// </summary>
        [ThreadStatic] static StringBuilder? s_CachedStringBuilder;

        public static string Format(string format, object? a) => Format(format, [a]);
        public static string Format(string format, object? a, object? b) => Format(format, [a, b]);
        public static string Format(string format, object? a, object? b, object? c) => Format(format, [a, b, c]);

        public static string Format(string format, object?[] args)
        {
            // Both checks turn a null into the framework's own exception; a placeholder without an
            // argument still ends in a FormatException from AppendFormat.
            if (format is null) throw new MorvaneFrameworkException("Format is invalid.");
            if (args is null) throw new MorvaneFrameworkException("Args is invalid.");
            StringBuilder text = s_CachedStringBuilder ??= new(1024);
            // Clears first, so that text left by a failed call can't leak into this one. "{0}
            // Expand, Now Capacity : {1}" with UpdateContainer and 128 gives "UpdateContainer
            // Expand, Now Capacity : 128".
            return text.Clear().AppendFormat(format, args).ToString();
        }
    }
}
