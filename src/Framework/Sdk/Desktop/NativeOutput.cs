using System.Globalization;
using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;
using Scripting.Replacement;

namespace Zorvo.Desktop;

/// <summary>
/// com.zorvo.sample.logcat.LogcatManager. A desktop's system keeps no log of a program, but libraries and drivers write to its standard
/// error. This reads along, and writes all of it where it was going. What the program itself writes isn't heard, or each line that is
/// passed on would make the next. Windows has no such way in.
/// </summary>
[PhoneClass, Replaceable(false)]
sealed class NativeOutput
{
    const int StandardError = 2;

    static readonly NativeOutput instance = new();

    readonly Lock gate = new();
    SafeFileHandle? original;

    public static NativeOutput getInstance() => instance;

    public void start(ILogcatCallback callback)
    {
        lock (gate)
        {
            if (original != null) return;
            Console.Error.Flush(); // from its first use on it has a way of its own
            original = new(Checked(dup(StandardError)), true);
            AnonymousPipeServerStream pipe = new(PipeDirection.In);
            Checked(dup2((int)pipe.ClientSafePipeHandle.DangerousGetHandle(), StandardError));
            pipe.DisposeLocalCopyOfClientHandle();
            AppDomain.CurrentDomain.UnhandledException += Stop;
            Background.Start("Native output", () => Read(pipe, original, callback));
        }
    }

    /// <summary>Standard error is as it was; the thread reads what is still under way, and ends.</summary>
    public void destroy()
    {
        lock (gate)
        {
            if (original == null) return;
            Checked(dup2((int)original.DangerousGetHandle(), StandardError));
            AppDomain.CurrentDomain.UnhandledException -= Stop;
            original = null;
        }
    }

    /// <summary>The runtime's last words must not depend on a thread that is about to die.</summary>
    void Stop(object sender, UnhandledExceptionEventArgs e) => destroy();

    static void Read(Stream pipe, SafeFileHandle original, ILogcatCallback callback)
    {
        using (original)
        using (StreamReader lines = new(pipe))
            while (lines.ReadLine() is { } line)
            {
                byte[] bytes = Encoding.UTF8.GetBytes(line + "\n");
                _ = write((int)original.DangerousGetHandle(), bytes, bytes.Length); // a stream would write over what others wrote
                try
                {
                    callback.onReceiveLog(string.Create(CultureInfo.InvariantCulture,
                        $"{DateTime.Now:MM-dd HH:mm:ss.fff} {Environment.ProcessId} I stderr: {line}"));
                }
                catch (Exception e)
                {
                    Log.Exception(e);
                }
            }
    }

    static int Checked(int result) =>
        result >= 0 ? result : throw new IOException(Marshal.GetPInvokeErrorMessage(Marshal.GetLastPInvokeError()));

    [DllImport("libc", SetLastError = true)]
    static extern int dup(int descriptor);

    [DllImport("libc", SetLastError = true)]
    static extern int dup2(int descriptor, int place);

    [DllImport("libc")]
    static extern nint write(int descriptor, byte[] bytes, nint count);
}
