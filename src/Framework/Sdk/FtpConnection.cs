using System.Globalization;
using System.Net.Sockets;
using System.Text;

/// <summary>
/// One visit to an FTP server: it logs in, goes to a folder, and does what it is told. The platform's own client asks for sizes in a way
/// that servers refuse.
/// </summary>
sealed class FtpConnection : IDisposable
{
    const int BlockSize = 65536, LongestLine = 8192, StandardPort = 21;
    const int LeastSpeed = 50; // bytes a millisecond

    /// <summary>Milliseconds that a visit may take, besides those for what is sent or brought: the game stands still meanwhile.</summary>
    internal static int Patience = 5000;

    readonly TcpClient control;
    readonly BufferedStream lines;
    readonly string host;
    long giveUp = Environment.TickCount64 + Patience;

    /// <param name="server">The host, with a port if it isn't the usual one.</param>
    public FtpConnection(string server, string user, string password, string folder)
    {
        Uri address = new("ftp://" + server);
        host = address.DnsSafeHost;
        control = Connect(address.Port < 0 ? StandardPort : address.Port);
        try
        {
            lines = new(control.GetStream());
            Take();
            if (Say("USER " + user) == 331) Say("PASS " + password);
            Say("TYPE I");
            if (folder != "") Say("CWD " + folder);
        }
        catch
        {
            control.Dispose();
            throw;
        }
    }

    public string Answer { get; private set; } = "";

    /// <summary>Milliseconds until the server is given up.</summary>
    int Left => giveUp - Environment.TickCount64 is > 0 and var left
        ? (int)Math.Min(left, int.MaxValue) : throw new TimeoutException("the server comes to no end");

    TcpClient Connect(int port)
    {
        TcpClient client = new() { SendTimeout = Patience, ReceiveTimeout = Patience };
        try
        {
            if (client.ConnectAsync(host, port).Wait(Left)) return client;
            throw new TimeoutException($"{host} doesn't answer");
        }
        catch (Exception e)
        {
            client.Dispose();
            throw e.InnerException ?? e;
        }
    }

    /// <summary>Gives the answer's code.</summary>
    /// <exception cref="FtpException">The server refuses.</exception>
    public int Say(string command)
    {
        // A line's end in a name would be a second command.
        if (command.AsSpan().ContainsAny('\r', '\n', '\0')) throw new FormatException("a name on the server has one line");
        control.GetStream().Write(Encoding.UTF8.GetBytes(command + "\r\n"));
        return Take();
    }

    public void Send(string command, Stream content) =>
        Transfer(command, line => Copy(line, content, line.GetStream(), long.MaxValue));

    /// <param name="most">More bytes are an error.</param>
    public void Bring(string command, Stream into, long most) => Transfer(command, line => Copy(line, line.GetStream(), into, most));

    /// <summary>Opens a second connection for the command.</summary>
    void Transfer(string command, Action<TcpClient> pass)
    {
        using (TcpClient line = Connect(DataPort()))
        {
            Say(command);
            pass(line);
        }
        Take(); // only this tells that all has arrived
    }

    void Copy(TcpClient line, Stream from, Stream to, long most)
    {
        byte[] block = new byte[BlockSize];
        for (int read; (read = from.Read(block)) > 0; line.ReceiveTimeout = line.SendTimeout = Left)
        {
            if ((most -= read) < 0) throw new IOException("it comes to no end");
            to.Write(block, 0, read);
            giveUp += read / LeastSpeed;
        }
    }

    int DataPort()
    {
        try
        {
            Say("EPSV"); // Entering Extended Passive Mode (|||6446|)
            return int.Parse(Answer.Split('|')[3], CultureInfo.InvariantCulture);
        }
        catch (FtpException)
        {
            Say("PASV"); // Entering Passive Mode (127,0,0,1,25,46); only the port counts: the rest may lead elsewhere
            string[] numbers = Answer[(Answer.IndexOf('(') + 1)..].Split(')')[0].Split(',');
            return int.Parse(numbers[4], CultureInfo.InvariantCulture) * 256 + int.Parse(numbers[5], CultureInfo.InvariantCulture);
        }
    }

    /// <summary>An answer of several lines begins with "220-" and ends with "220 ".</summary>
    int Take()
    {
        string line = ReadLine(), end = line[..Math.Min(3, line.Length)] + " ";
        while (line.Length > 3 && !line.StartsWith(end, StringComparison.Ordinal)) line = ReadLine();
        Answer = line;
        if (!int.TryParse(end, CultureInfo.InvariantCulture, out int code)) throw new IOException("this is no FTP server");
        return code < 400 ? code : throw new FtpException(code, line);
    }

    string ReadLine()
    {
        List<byte> line = [];
        while (line.Count < LongestLine)
        {
            control.ReceiveTimeout = Left;
            int next = lines.ReadByte();
            if (next < 0) throw new IOException("the server hung up");
            if (next == '\n') return Encoding.UTF8.GetString([.. line]).TrimEnd('\r');
            line.Add((byte)next);
        }
        throw new IOException("the server talks without end");
    }

    public void Dispose()
    {
        try
        {
            control.GetStream().Write("QUIT\r\n"u8);
        }
        catch (Exception e) when (e is IOException or InvalidOperationException)
        {
            // it has hung up first
        }
        control.Dispose();
    }
}

/// <summary>What an FTP server refused, with its code and its words.</summary>
sealed class FtpException(int code, string message) : Exception(message)
{
    public int Code => code;
}
