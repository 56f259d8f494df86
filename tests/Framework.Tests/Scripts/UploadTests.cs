/*
 * Sends a log in LogDebug's two ways, as a web form and over FTP, to servers that run inside the
 * test on the loopback address. The web request goes on while the world is stepped and answers
 * through a callback; the FTP call has finished when it returns, so its server is looked at
 * directly.
 */
using System.Net;
using System.Net.Sockets;
using Engine;
using Ostra.Base;
using Task = System.Threading.Tasks.Task;

namespace Framework.Tests;

public class UploadTests
{
    [Fact]
    public async Task A_web_server_receives_the_log_as_a_file_of_a_form()
    {
        using World world = new();
        using HttpListener server = new();
        string address = $"http://127.0.0.1:{FreePort()}/";
        server.Prefixes.Add(address);
        server.Start();
        Task<string> received = Task.Run(() =>
        {
            // Blocks until the request comes, so it runs on another thread while the test steps
            // the world.
            HttpListenerContext call = server.GetContext();
            string body = new StreamReader(call.Request.InputStream).ReadToEnd();
            call.Response.StatusCode = 201;
            call.Response.Close();
            return body;
        });

        int answer = 0;
        LogDebug.DrumalWebReqPostBytes(address, "日志 \"1\".log", "some lines"u8.ToArray(), 0, request => answer = request.StatusCode);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            world.Step(0.01);
            return answer != 0;
        }, 5000));
        Assert.Equal(201, answer);
        string body = await received;
        // A bare quote would end the file name early, so it travels as %22; the Chinese letters
        // stay as they are.
        Assert.Contains("name=\"file\"; filename=\"日志 %221%22.log\"", body);
        Assert.Contains("\r\n\r\nsome lines\r\n", body);
    }

    [Fact]
    public void An_ftp_server_receives_the_log_under_the_given_account()
    {
        using TempFolder folder = new();
        string path = folder.Write("today.log", "some lines");
        using FtpServer server = new();
        new LogDebug(folder.Path).SendFileToFtp(path, $"ftp://127.0.0.1:{server.Port}/logs/today.log", "player", "secret");
        Assert.Equal("some lines", server.Content);
        Assert.Equal(["USER player", "PASS secret"], server.Commands[..2]);
        Assert.Contains(server.Commands, command => command.StartsWith("STOR ") && command.EndsWith("today.log"));
    }

    /// <summary>
    /// Port 0 lets the system pick a free one. The probe is closed on return, which leaves the port
    /// to the caller.
    /// </summary>
    static int FreePort()
    {
        using TcpListener probe = new(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
