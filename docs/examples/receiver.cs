// Receives what device.lua sends: a web server and an FTP server of this machine alone. It keeps the files in the folder "received".
//   dotnet run docs/examples/receiver.cs
using System.Net;
using System.Net.Sockets;

Directory.CreateDirectory("received");
HttpListener web = new();
web.Prefixes.Add("http://127.0.0.1:8021/");
web.Start();
new Thread(ServeFtp) { IsBackground = true }.Start();
Console.WriteLine("Waiting at http://127.0.0.1:8021/ and ftp://127.0.0.1:2121/");

while (true)
{
    HttpListenerContext call = web.GetContext();
    Keep("web-form", call.Request.InputStream); // the whole form, with the file in it
    call.Response.Close();
}

static void Keep(string name, Stream content)
{
    using FileStream file = File.Create(Path.Combine("received", Path.GetFileName(name)));
    content.CopyTo(file);
    Console.WriteLine($"{file.Length} bytes: {file.Name}");
}

// The few commands of one upload after the other.
static void ServeFtp()
{
    TcpListener control = new(IPAddress.Loopback, 2121), data = new(IPAddress.Loopback, 0);
    control.Start();
    data.Start();
    int port = ((IPEndPoint)data.LocalEndpoint).Port;
    while (true)
    {
        using TcpClient client = control.AcceptTcpClient();
        using StreamReader commands = new(client.GetStream());
        using StreamWriter answers = new(client.GetStream()) { NewLine = "\r\n", AutoFlush = true };
        answers.WriteLine("220 ready");
        while (commands.ReadLine() is { } line)
        {
            string[] words = line.Split(' ', 2);
            if (words[0] == "STOR")
            {
                answers.WriteLine("150 go on");
                using TcpClient upload = data.AcceptTcpClient();
                Keep(words[1], upload.GetStream());
            }
            answers.WriteLine(words[0] switch
            {
                "USER" => "331 password",
                "PASS" => "230 welcome",
                "PWD" => "257 \"/\"",
                "EPSV" => $"229 Entering Extended Passive Mode (|||{port}|)",
                "PASV" => $"227 Entering Passive Mode (127,0,0,1,{port >> 8},{port & 255})",
                "STOR" => "226 kept",
                _ => "200 fine",
            });
        }
    }
}
