/*
 * Checks three services that scripts call: finding a location, passing on push messages and
 * sending mail. The location test steps a simulated world by tenths of a second, and the push test
 * registers Lua functions and calls the bridge as a platform would. The mail tests talk to a real
 * aiosmtpd process, started and killed by WithMailbox, or to a small listener that plays a
 * stubborn server. They read the server's own record of the talk to see which commands the client
 * sent. Device.Profile, LocationService and SmtpClass.Patience are static, so whatever a test
 * changes there is put back.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Engine;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>Location, mail and push messages, as scripts use them.</summary>
public sealed class ServiceTests : IDisposable
{
    readonly DeviceProfile profile = Device.Profile;
    readonly World world = new();
    readonly TempFolder folder = new();

    public void Dispose()
    {
        LocationService.Stop();
        Device.Profile = profile;
        world.Dispose();
        folder.Dispose();
    }

    [Theory]
    [InlineData(true, 1.9f, false, GPS_STATE.SUC, 2)]
    [InlineData(true, 1.9f, true, GPS_STATE.FAIL, 2)]
    [InlineData(true, 4.5f, false, GPS_STATE.TIMEOUT, 5)]
    [InlineData(false, 0, false, GPS_STATE.NOT_ENABLE_BY_USER, 0)]
    public void A_place_is_found_or_the_reason_told(bool allowed, float start, bool fails, GPS_STATE end, int seconds)
    {
        LocationProfile location = new() { Allowed = allowed, StartSeconds = start, Fails = fails, Latitude = 31, Longitude = 121 };
        Device.Profile = new() { Location = location };
        GPS gps = new SceneObject("GPS").Add<GPS>();
        gps.StartGPS();
        int frames = 0;
        // A step is 0.1 seconds, so a start after 1.9 seconds should be noticed at 2 seconds,
        // between 20 and 23 frames. A start after 4.5 seconds is too late: the timeout at 5
        // seconds wins, between 50 and 53 frames. The limit of 100 keeps a GPS that does not
        // finish from hanging the test.
        for (; !gps.IsFinished() && frames < 100; frames++) world.Step(0.1);
        Assert.Equal((end, end == GPS_STATE.SUC), (gps.m_state, gps.IsSuc()));
        Assert.InRange(frames, seconds * 10, seconds * 10 + 3);
        Assert.Equal(end == GPS_STATE.SUC ? new Vector2(31, 121) : default, gps.GetLatLng());
        gps.StopGPS();
        Assert.Equal((GPS_STATE.NONE, LocationStatus.Stopped), (gps.m_state, LocationService.Status));
    }

    [Fact]
    public void Push_messages_reach_every_function_that_registered()
    {
        using Lua lua = new();
        lua.Types.Add(typeof(PushLuaBridge).Assembly);
        // With no handler registered yet, a token must pass without an exception.
        PushLuaBridge.OnTokenReceived("nobody listens");
        lua.Run("""
            said = ''
            Push = native.Ostra.Script.PushLuaBridge
            local function hear(title, body, from, link, data) said = said .. title .. body .. from .. link .. data .. ' ' end
            Push.RegisterMessageHandler(hear)
            Push.RegisterMessageHandler(hear)
            Push.RegisterTokenHandler(function(token) said = said .. token .. ' ' end)
            """, "test");
        PushLuaBridge.OnTokenReceived("token");
        PushLuaBridge.OnMessageReceived("a", "b", "c", "d", "e");
        // Setting both handlers to nil unregisters them, so the second message adds nothing. The
        // text "abcde" still appears twice, because hear was registered twice and both
        // registrations are called.
        lua.Run("Push.HandleMessageReceived, Push.HandleTokenReceived = nil, nil", "test");
        PushLuaBridge.OnMessageReceived("a", "b", "c", "d", "e");
        Assert.Equal("token abcde abcde ", lua.Get<string>("said"));
    }

    [PythonFact("aiosmtpd")]
    public void Mail_reaches_a_mailbox_but_no_password_goes_unencrypted()
    {
        using FileStream open = new(folder["note.log"], FileMode.Create, FileAccess.Write, FileShare.ReadWrite);
        // The file stays open for writing during the send, as a log in use would be, so the
        // attachment has to be read beside a writer. Flush hands the bytes to the system, where
        // the mail code can read them.
        open.Write("第一行"u8);
        open.Flush();
        string server = "";
        string talk = WithMailbox([], place =>
        {
            server = place;
            Assert.False(SmtpClass.SendMail(place, "a@b.c", "ann", "secret", [], "x", "x", null));
            Assert.False(SmtpClass.SendMail(place, "a@b.c", "ann", "secret", ["d@e.f"], "x", "x", new() { ["log"] = folder["missing"] }));
            // The first call has no recipient and the second names an attachment that does not
            // exist, so both must be refused. The one file in the mailbox afterwards shows that
            // just this third mail arrived.
            Assert.True(SmtpClass.SendMail(place, "a@b.c", "ann", "secret", ["d@e.f", "g@h.i"], "你好", "x", new() { ["log"] = open.Name }));
        });
        string mail = File.ReadAllText(Assert.Single(Directory.GetFiles(folder["box/new"])));
        Assert.Contains("X-RcptTo: d@e.f, g@h.i", mail);
        // Nine bytes make twelve base64 characters without padding, short enough to stand on one
        // line of the mail.
        Assert.Contains(Convert.ToBase64String("第一行"u8), mail);
        Assert.DoesNotContain(">> b'AUTH", talk);
        Assert.False(SmtpClass.SendMail(server, "a@b.c", "ann", "secret", ["d@e.f"], "x", "x", null));   // nobody is there any more
    }

    /// <summary>Only who says that he knows no encryption gets the mail without it.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("250 fine\r\n")]
    [InlineData("454 not now\r\n")]
    public void A_mail_server_that_offers_encryption_and_gives_none_gets_nothing(string answer)
    {
        int patience = SmtpClass.Patience;
        // With the empty answer the client waits for a reply that does not come; a smaller
        // patience keeps that case short.
        SmtpClass.Patience = 1000;
        TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        List<string> heard = [];
        _ = System.Threading.Tasks.Task.Run(() =>
        {
            // Stopping the listener makes AcceptTcpClient throw, which ends this loop. Until then
            // each client is served in turn, also after one has broken off.
            while (true)
            {
                using TcpClient client = listener.AcceptTcpClient();
                using StreamReader reader = new(client.GetStream());
                void Say(string text) => client.GetStream().Write(System.Text.Encoding.ASCII.GetBytes(text));
                try
                {
                    Say("220 ready\r\n");
                    while (reader.ReadLine() is { } line)
                    {
                        lock (heard) heard.Add(line.Split(' ')[0]);
                        // EHLO promises STARTTLS, and the answer to STARTTLS is then silence, a
                        // 250 in place of the 220 that starts encryption, or a refusal. In each
                        // case the client must leave before it says MAIL.
                        Say(line.StartsWith("EHLO") ? "250-here\r\n250 STARTTLS\r\n" : line.StartsWith("STARTTLS") ? answer : "250 fine\r\n");
                    }
                }
                catch (IOException) { } // he has gone
            }
        });
        try
        {
            int port = ((IPEndPoint)listener.LocalEndpoint).Port;
            Assert.False(SmtpClass.SendMail($"127.0.0.1:{port}", "a@b.c", "ann", "secret", ["d@e.f"], "x", "x", null));
            lock (heard) Assert.DoesNotContain("MAIL", heard);
        }
        finally
        {
            SmtpClass.Patience = patience;
            listener.Stop();
        }
    }

    [Fact]
    public void Mail_without_an_address_stays_and_is_no_error()
    {
        using LogCapture log = new();
        // One empty address holds back the whole mail, though the other recipient is fine, and the
        // log gets a warning.
        Assert.False(SmtpClass.SendMail("127.0.0.1:1", "a@b.c", "ann", "secret", ["d@e.f", ""], "x", "x", null));
        Assert.Contains((LogLevel.Warning, "no mail can go out: '' is no address"), log.Lines);
    }

    [PythonFact("aiosmtpd")]
    public void A_mail_server_that_nobody_vouches_for_gets_nothing()
    {
        using RSA key = RSA.Create(2048);
        // The name is localhost and today lies within the valid days, so the missing trust is the
        // reason left for a refusal.
        CertificateRequest request = new("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        using X509Certificate2 certificate = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        folder.Write("cert.pem", certificate.ExportCertificatePem());
        folder.Write("key.pem", key.ExportPkcs8PrivateKeyPem());
        // With --no-requiretls the server would also take mail without encryption, so if AUTH and
        // MAIL are missing from the record, it was the client that held them back.
        string talk = WithMailbox(["--tlscert", folder["cert.pem"], "--tlskey", folder["key.pem"], "--no-requiretls"], place =>
            Assert.False(SmtpClass.SendMail(place, "a@b.c", "ann", "secret", ["d@e.f"], "x", "x", null)));
        Assert.Contains(">> b'STARTTLS", talk);
        Assert.DoesNotContain(">> b'AUTH", talk);
        Assert.DoesNotContain(">> b'MAIL", talk);
    }

    /// <summary>Runs a mail server that keeps all it gets in a folder, and gives what was said there.</summary>
    string WithMailbox(string[] options, Action<string> use)
    {
        int port = FreePort();
        string place = $"localhost:{port}";
        ProcessStartInfo start = new(PythonFactAttribute.Python,
            ["-m", "aiosmtpd", "-n", "-d", "-l", place, .. options, "-c", "aiosmtpd.handlers.Mailbox", folder["box"]]);
        start.RedirectStandardError = true;
        using Process mailbox = Process.Start(start)!;
        // Reading begins at once, so the server can't block on a full pipe. The task completes
        // when the process has ended, which is why Result is asked for after Kill.
        Task<string> talk = mailbox.StandardError.ReadToEndAsync();
        try
        {
            // Python needs a while to start, so the port is probed for up to 20 seconds before the
            // test uses it.
            Assert.True(SpinWait.SpinUntil(() => Answers(port), 20_000));
            use(place);
        }
        finally
        {
            mailbox.Kill();
        }
        return talk.Result;
    }

    static int FreePort()
    {
        using TcpListener free = new(IPAddress.Loopback, 0);
        // Binding to port 0 makes the system choose a free number, which is read before the
        // listener is disposed and the port released.
        free.Start();
        return ((IPEndPoint)free.LocalEndpoint).Port;
    }

    static bool Answers(int port)
    {
        try
        {
            using TcpClient probe = new("localhost", port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
