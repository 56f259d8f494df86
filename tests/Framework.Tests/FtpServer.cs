/*
 * Plays an FTP server on the loopback address so that client code can be tested without a network.
 * A background thread takes one visitor after another, records the commands and answers them from
 * a fixed table, while file contents travel over a second listener. A test sets Sends, Pause,
 * Refuses and Ends before the client comes, and reads Commands and Content afterwards. Dispose
 * stops the listeners, which also ends the thread.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Framework.Tests;

/// <summary>Just enough of the protocol to take one upload a visit, and to send what it was given.</summary>
sealed class FtpServer : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free one, so servers of parallel tests do not collide; the
    /// real number is read back from LocalEndpoint.
    /// </summary>
    readonly TcpListener control = new(IPAddress.Loopback, 0);
    readonly TcpListener data = new(IPAddress.Loopback, 0);
    /// <summary>
    /// Filled on the server thread while the test may read it, hence a concurrent queue.
    /// </summary>
    readonly ConcurrentQueue<string> commands = [];

    public FtpServer()
    {
        control.Start();
        data.Start();
        new Thread(Serve) { IsBackground = true }.Start();
    }

    public int Port => ((IPEndPoint)control.LocalEndpoint).Port;
    public string[] Commands => [.. commands];
    /// <summary>
    /// Set before "226 kept" is sent, so it is complete once the client has seen that reply.
    /// </summary>
    public string? Content { get; private set; }

    /// <summary>What it answers to LIST, NLST and RETR.</summary>
    public string Sends { get; set; } = "";
    /// <summary>Milliseconds from one byte of that to the next; 0 for all at once.</summary>
    public int Pause { get; set; }
    /// <summary>
    /// The command word that gets a 550 instead of being carried out; null refuses nothing.
    /// </summary>
    public string? Refuses { get; set; }
    /// <summary>Its last word after that.</summary>
    public string Ends { get; set; } = "226 sent";

    public void Dispose()
    {
        control.Stop();
        data.Stop();
    }

    void Serve()
    {
        // The try surrounds the loop, so a stopped listener ends the thread quietly, and so does a
        // connection that breaks: no visitor is served after that.
        try
        {
            while (true) Serve(control.AcceptTcpClient());
        }
        catch (Exception e) when (e is SocketException or InvalidOperationException or IOException)
        {
            // the test is over
        }
    }

    void Serve(TcpClient visitor)
    {
        using TcpClient client = visitor;
        using StreamReader reader = new(client.GetStream());
        using StreamWriter writer = new(client.GetStream()) { NewLine = "\r\n", AutoFlush = true };
        // A reply of several lines: "220-" opens it and only "220 " with a blank closes it, so a
        // client must read past the middle line.
        writer.WriteLine("220-ready\r\n for everybody\r\n220 ready");
        while (reader.ReadLine() is { } command)
        {
            // Recorded before the answer goes out, so a client that has its reply can count on
            // finding the command here.
            commands.Enqueue(command);
            int port = ((IPEndPoint)data.LocalEndpoint).Port;
            switch (command.Split(' ')[0])
            {
                // Stands first so that it overrides the normal answer of whichever command it
                // names.
                case var word when word == Refuses: writer.WriteLine("550 no files found"); break;
                case "USER": writer.WriteLine("331 password"); break;
                case "PASS": writer.WriteLine("230 welcome"); break;
                case "PWD": writer.WriteLine("257 \"/\""); break;
                case "EPSV": writer.WriteLine($"229 Entering Extended Passive Mode (|||{port}|)"); break;
                // The port is sent as its high and low byte: 50000 becomes 195,80, since 195 * 256
                // + 80 = 50000.
                case "PASV": writer.WriteLine($"227 Entering Passive Mode (127,0,0,1,{port >> 8},{port & 255})"); break;
                case "STOR":
                    writer.WriteLine("150 go on");
                    // ReadToEnd returns when the client closes the data connection, which is how
                    // the end of an upload is marked.
                    using (TcpClient upload = data.AcceptTcpClient()) Content = new StreamReader(upload.GetStream()).ReadToEnd();
                    writer.WriteLine("226 kept");
                    break;
                case "LIST" or "NLST" or "RETR":
                    writer.WriteLine("150 here it comes");
                    // With a pause, single bytes are sent, which also cuts characters of several
                    // bytes. Leaving the using closes the connection and so tells the client that
                    // the data is complete.
                    using (TcpClient download = data.AcceptTcpClient())
                        foreach (byte[] piece in Encoding.UTF8.GetBytes(Sends).Chunk(Pause > 0 ? 1 : int.MaxValue))
                        {
                            download.GetStream().Write(piece);
                            Thread.Sleep(Pause);
                        }
                    // Comes after the data, so a test can let a transfer fail although its bytes
                    // have arrived.
                    writer.WriteLine(Ends);
                    break;
                case "QUIT": writer.WriteLine("221 bye"); return;
                default: writer.WriteLine("200 fine"); break;
            }
        }
    }
}
