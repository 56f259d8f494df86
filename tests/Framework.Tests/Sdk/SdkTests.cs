/*
 * Drives ZorvoSDK_Android as the game does and follows a call through the desktop classes of the
 * SDK to its callback. Calls go to classes registered by their phone names; answers are made on
 * other threads and handed over while the world is stepped, and where the player has a say a
 * question with buttons appears first. So a test usually makes a call, presses a choice and steps
 * until the answer is there. The constructor sets up folders, pace and classes, and Dispose lets
 * open work finish before it takes them down.
 */
using System.Linq.Expressions;
using System.Reflection;
using System.Text.Json;
using Engine;
using Ostra.Base;
using Ostra.Script;
using Scripting;
using Zorvo;
using Zorvo.Desktop;

namespace Framework.Tests;

/// <summary>The publisher's services, from a call of the game to the answer that comes from another thread.</summary>
public sealed class SdkTests : IDisposable
{
    const string WrapperClass = "com.zorvo.support.ZorvoSDKWrapper";

    readonly TempFolder folder = new();
    /// <summary>
    /// Initializers run before the constructor's body, so this is the setting from before the test,
    /// which Dispose puts back.
    /// </summary>
    readonly ContentFolders folders = ContentFolders.Current;
    /// <summary>
    /// Not readonly, because one test replaces it to start with a configuration of its own.
    /// </summary>
    World world = new();
    readonly LogCapture log = new();
    /// <summary>
    /// The thread that steps the world. Callbacks are expected on it, although the answers are made
    /// elsewhere.
    /// </summary>
    readonly int thread = Environment.CurrentManagedThreadId;

    public SdkTests()
    {
        ContentFolders.Current = ContentFolders.Below(folder.Path);
        // A hundredth of the pace that Dispose restores, so that the tests don't sit through the
        // SDK's waits.
        SdkThreads.Pace = 0.01;
        SdkClasses.Register();
        ZorvoHelper.CreateObject();
    }

    /// <summary>
    /// The order matters. Open questions are answered and the threads run dry while the world can
    /// still be stepped, and events are flushed while their folder exists. Registering the classes
    /// again undoes what a test put in their place. The folder goes last, when nothing points to it
    /// any more.
    /// </summary>
    public void Dispose()
    {
        AnswerAll();
        Until(() => SdkThreads.Idle); // the next test hears none of it
        EventFile.Flush();
        Accounts.Forget();
        CrashReporter.End();
        SdkClasses.Register();
        SdkThreads.Pace = 1;
        log.Dispose();
        world.Dispose();
        ContentFolders.Current = folders;
        folder.Dispose();
    }

    /// <summary>
    /// Answers come in through a step of the world, so sleeping alone would wait in vain. After ten
    /// seconds the test fails instead of hanging.
    /// </summary>
    void Until(Func<bool> done) => Assert.True(SpinWait.SpinUntil(() =>
    {
        world.Step(0.01);
        return done();
    }, 10_000));

    /// <summary>
    /// Null while no question is open; a button of a closed question may still be found, so callers
    /// ask for Alive too.
    /// </summary>
    static SceneObject? Choice(int i) => SceneObject.Find($"/Question/panel/choice{i}");

    /// <summary>
    /// Waits for the button, since the question comes some steps after the call, and then steps
    /// once so that the answer takes effect before anyone looks for the next question.
    /// </summary>
    void Choose(int i)
    {
        Until(() => Choice(i) is { Alive: true });
        Choice(i)!.Get<Button>()!.OnClick.Invoke();
        world.Step(0.01);
    }

    /// <summary>
    /// Answering one question may bring up the next, so it goes on until none is left. The step
    /// before gives a waiting question the chance to appear.
    /// </summary>
    void AnswerAll()
    {
        world.Step(0.01);
        while (Choice(1) is { Alive: true }) Choose(1);
    }

    /// <summary>
    /// For tests that need a player: choice 0 accepts the login.
    /// </summary>
    void LogIn()
    {
        bool done = false;
        new ZorvoSDK_Android().ExtLogin((_, _, _, _, _) => done = true);
        Choose(0);
        Until(() => done);
    }

    // ---- calls ----

    [Fact]
    public void Every_operation_finds_its_method()
    {
        ZorvoSDK_Android sdk = new();
        // These don't fit the sweep below. CallStatic, for one, takes lists, for which Sample
        // throws.
        string[] apart = ["Init", "CallStatic", "GetPluginClassInstance", "PluginInstCallStatic", "PluginLogInstCallStatic", "SessionValid"];
        const BindingFlags Own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        // Takes the methods by reflection, so a new operation is tried without being added here.
        // Special names are the accessors of properties.
        foreach (MethodInfo operation in typeof(ZorvoSDK_Android).GetMethods(Own).Where(o => !o.IsSpecialName && !apart.Contains(o.Name)))
        {
            object?[] arguments = [.. operation.GetParameters().Select(p => Sample(p, operation.Name))];
            // This argument names the method to call, which "{}" would not. The same goes for the
            // pause below.
            if (operation.Name == "Login") arguments[1] = "guestLogin";
            if (operation.Name == "CallSDKonPauseonResume") arguments[0] = "onPause";
            operation.Invoke(sdk, arguments);
        }
        // A method that can't be found is logged and not thrown, so the log is where a failure
        // shows.
        Assert.DoesNotContain(log.Lines, line => line.Level >= LogLevel.Error);

        // "{}" serves as plain text and as JSON alike, and 1 converts to any number and to true.
        // Another kind of parameter throws, so that it gets a sample of its own.
        static object? Sample(ParameterInfo p, string operation) =>
            p.ParameterType == typeof(string) ? "{}"
            : p.ParameterType.IsValueType ? Convert.ChangeType(1, p.ParameterType)
            : typeof(Delegate).IsAssignableFrom(p.ParameterType) ? Nothing(p.ParameterType)
            : throw new NotSupportedException(operation);

        // Compiles an empty body with the parameters that the delegate's Invoke asks for, so any
        // callback without a result can be made.
        static Delegate Nothing(Type type) => Expression.Lambda(type, Expression.Empty(),
            type.GetMethod("Invoke")!.GetParameters().Select(p => Expression.Parameter(p.ParameterType))).Compile();
    }

    [Fact]
    public void Arguments_go_in_the_order_that_the_publisher_wants()
    {
        // The expected texts show type, value and order as sent. PayOrder puts the role behind the
        // sign, adds USD and an empty text, and leaves out true and 9. UserBind sends 3 as 2. The
        // shifted 1 is 1099511627776, too much for an int, so it has to go as a long.
        ZorvoSDK_Android sdk = new();
        (Action Ask, string Sent)[] calls =
        [
            (() => sdk.PayOrder(1, "u", "0.99", "item", "no", "sign", true, 9, null!, "role"),
                "pay(int 1, String \"u\", String \"0.99\", String \"item\", String \"no\", String \"sign\", String \"role\", String \"USD\", String \"\", IZorvoSdkPayCallback)"),
            (() => sdk.ExtPay(1, "u", "0.99", "item", "no", "sign", true, 9, null!, "role", "CNY", "url"),
                "extPay(int 1, String \"u\", String \"0.99\", String \"item\", String \"no\", String \"sign\", String \"role\", String \"CNY\", IZorvoSdkPayCallback, String \"url\")"),
            (() => sdk.StartTrack(1, 2, "ann", 3, 4, 5), "startTrack(int 1, int 2, String \"ann\", int 3, int 4, int 5)"),
            (() => sdk.StartEvent("openSDK", null), "startEvent(String \"openSDK\", String null)"),
            (() => sdk.UserAddSingle("gold", 1L << 40), "userAdd(String \"gold\", long 1099511627776)"),
            (() => sdk.UserSetOnceSingle("a", "b"), "userSetOnce(String \"a\", String \"b\")"),
            (() => sdk.SupportConversation(2), "supportShowConversation(int 2)"),
            (() => sdk.UserBind(3, null!), "userBind(int 2, IZorvoBindingCallback)"),
            (() => sdk.ThirdLogin(null!), "thridLogin(IZorvoSdkLoginCallback)"),
            (() => sdk.ShareSocial("x"), "socialShareUrL(String \"x\", ShareCallback)"),
            (() => sdk.logAddPaymentInfoEvent(true, 1.5), "logAddPaymentInfoEvent(boolean true, double 1.5)"),
        ];
        List<string> sent = [];
        void Hear(string type, string method, string values) => sent.Add($"{method}({values})");
        SdkCalls.Sent += Hear;
        foreach ((Action ask, _) in calls) ask();
        // Steps before the handler is taken off, so that a call put off until the next step would
        // be heard as well.
        world.Step(0.01);
        SdkCalls.Sent -= Hear;
        Assert.Equal(calls.Select(call => call.Sent), sent);
    }

    /// <summary>
    /// Five methods of one name that differ in the first parameter alone. Each notes the value in
    /// the type it took, which tells which of them ran.
    /// </summary>
    [PhoneClass]
    static class Overloads
    {
        /// <summary>
        /// Shared by the cases of the theory, so each clears it first.
        /// </summary>
        public static readonly List<object?> Got = [];
        public static void take(int value, string text) => Got.AddRange([value, text]);
        public static void take(long value, string text) => Got.AddRange([value, text]);
        public static void take(double value, string text) => Got.AddRange([value, text]);
        public static void take(bool value, string text) => Got.AddRange([value, text]);
        public static void take(string value, string text) => Got.AddRange([value, text]);
    }

    /// <summary>
    /// The letter names the type of the first parameter and the value is converted to it. Halves go
    /// to the even neighbour: 2.5 gives 2 and 3.5 gives 4. For S no method takes a short, so the
    /// int one is called. Without a letter the value stays a long. An unknown letter is complained
    /// of, but the call goes through; 1e10 is beyond an int, so nothing is called.
    /// </summary>
    [Theory]
    [InlineData("I", 2.5, 2)]
    [InlineData("I", "7", 7)]
    [InlineData("J", 3.5, 4L)]
    [InlineData("S", 5L, 5)] // nothing takes it as it is: the next wider
    [InlineData("F", 0.5, 0.5)]
    [InlineData("Z", "true", true)]
    [InlineData("", 6L, 6L)]
    [InlineData("L", "x", "x", "不支持的格式")]
    [InlineData("I", 1e10, null, "take exception:System.OverflowException")]
    public void Letters_say_which_method_a_script_means(string letter, object value, object? got, string? complaint = null)
    {
        PhoneObject.AddClass("test.Overloads", typeof(Overloads));
        Overloads.Got.Clear();
        List<object?> arguments = [value, "text"];
        new ZorvoSDK_Android().CallStatic("test.Overloads", "take", [letter, ""], arguments);
        Assert.Equal(got == null ? [] : [got, "text"], Overloads.Got);
        // An error is logged exactly when a complaint is expected.
        Assert.Equal(complaint == null, !log.Lines.Any(line => line.Level == LogLevel.Error));
        if (complaint != null) Assert.Contains(log.Lines, line => line.Text.StartsWith(complaint));
    }

    [Fact]
    public void Scripts_reach_no_other_types_by_name()
    {
        using Lua lua = LuaEnvironment.Make(LuaEnvironment.Assemblies);
        string file = folder.Write("kept.txt", "");
        lua.Set("sdk", new ZorvoSDK_Android());
        lua.Set("file", file);
        // The three names are real .NET types, and File.Delete with this path would remove the
        // file. CallStatic looks among the registered classes, finds none of them and logs once
        // for each, hence the three lines below. The last call names a class that is registered,
        // but GetType, which it has from object, is not on offer either.
        lua.Run("""
            for _, name in ipairs {"System.IO.File", "Engine.Preferences", "Zorvo.Desktop.Store"} do sdk:CallStatic(name, "Delete", {""}, {file}) end
            sdk:CallStatic("com.zorvo.sdk.AppEventsLogger", "GetType", {}, {})
            """, "test");
        Assert.True(File.Exists(file));
        Assert.Equal(3, log.Lines.Count(line => line.Text.StartsWith("CallStatic javaClass is null")));
        Assert.Contains(log.Lines, line => line.Text.Contains("has no method GetType"));
    }

    // ---- answers ----

    [Theory]
    [InlineData(0, (int)LoginErrorCode.OK)]
    [InlineData(1, (int)LoginErrorCode.Cancel)]
    [InlineData(2, (int)LoginErrorCode.Error)]
    public void The_player_decides_how_a_login_ends(int choice, int end)
    {
        ZorvoSDK_Android sdk = new();
        List<(int Code, string? Token, string? User, int Thread)> answers = [];
        // Notes the thread inside the callback, for that is the place where the game's code would
        // run.
        sdk.Login((code, _, token, user, _) => answers.Add((code, token, user, Environment.CurrentManagedThreadId)), "guestLogin");
        Choose(choice);
        Until(() => answers.Count > 0);
        (int code, string? token, string? user, int on) = Assert.Single(answers);
        // Token and user come with success alone; after a cancel or an error both are null.
        Assert.Equal((end, thread, end == 0, end == 0), (code, on, token != null, user != null));

        string? bound = null;
        // Binding needs a player. After a failed login it is refused with code 2 and asks nothing,
        // so no choice is made then.
        sdk.UserBind(3, (done, code, _, info) => bound = $"{done} {code} {info}");
        if (end == 0) Choose(0);
        Until(() => bound != null);
        // The partner comes back as 3, the number that the game gave, although 2 is what goes out
        // to the SDK.
        Assert.Equal(end == 0 ? $$"""True 0 {"user":{{user}},"partner_id":3}""" : "False 2 ", bound);
        if (end != 0) return;
        bound = null;
        // The same partner a second time is refused with code 1, again without a question.
        sdk.UserBind(3, (done, code, _, info) => bound = $"{done} {code} {info}");
        Until(() => bound != null);
        Assert.Equal("False 1 ", bound);
    }

    [Fact]
    public void The_back_key_cancels_the_question_and_nothing_below_it()
    {
        int code = -1;
        new ZorvoSDK_Android().ExtLogin((end, _, _, _, _) => code = end);
        Until(() => Choice(0) is { Alive: true });
        Input.Post(InputEvent.KeyDown(KeyCode.Escape));
        world.Step(0.01);
        // The question has used the key up, so the game doesn't see it pressed in the same step.
        Assert.False(Input.KeyPressed(KeyCode.Escape));
        Until(() => code == (int)LoginErrorCode.Cancel);
        Input.Post(InputEvent.KeyUp(KeyCode.Escape));
        // Released and pressed again with no question open, the key now reaches the game.
        Input.Post(InputEvent.KeyDown(KeyCode.Escape));
        world.Step(0.01);
        Assert.True(Input.KeyPressed(KeyCode.Escape));
    }

    [Fact]
    public void Each_order_is_answered_to_whoever_made_it()
    {
        LogIn();
        ZorvoSDK_Android sdk = new();
        Dictionary<string, string> answers = [];
        // Fresh numbers, since an order number that was used before is refused.
        string[] orders = [.. Enumerable.Range(0, 12).Select(i => $"{Guid.NewGuid()}")];
        foreach (string order in orders)
            sdk.PayOrder(1, "", "", "gems_60", order, "", false, 1, (done, code, text) => answers.Add(order, $"{done} {code} {text}"), "");
        // The same number again and an unknown item are both turned down without a question, so
        // twelve choices below are enough for fourteen orders. Add throws on a key that is there
        // already, so a second answer to one order would not pass unseen.
        sdk.PayOrder(1, "", "", "gems_60", orders[0], "", false, 1, (done, code, text) => answers.Add("twice", $"{done}"), "");
        sdk.PayOrder(1, "", "", "no such thing", "x", "", false, 1, (done, code, text) => answers.Add("unknown", $"{done}"), "");
        // No callback runs inside the call that ordered, not even for the two that are refused.
        Assert.Empty(answers);
        // Questions come in the order of the calls, so choice i belongs to order i. Numbers 2, 5,
        // 8 and 11 have their card refused, the others are paid.
        for (int i = 0; i < orders.Length; i++) Choose(i % 3 == 2 ? 2 : 0);
        Until(() => answers.Count == orders.Length + 2);
        for (int i = 0; i < orders.Length; i++)
            Assert.Equal(i % 3 == 2 ? "False 403 the card was refused" : $"True {sdk.ZORVO_PAY_SUCCESS} {orders[i]}", answers[orders[i]]);
        Assert.Equal(("False", "False"), (answers["twice"], answers["unknown"]));
    }

    /// <summary>
    /// Takes the place of the SDK's wrapper and fails in several ways: extLogin throws, guestLogin
    /// hands over whatever User holds, and the methods for sessions and payments are missing
    /// altogether.
    /// </summary>
    [PhoneClass]
    static class Broken
    {
        public static readonly List<string> Reports = [];
        /// <summary>
        /// What guestLogin passes on as the player; the test changes it between logins.
        /// </summary>
        public static object User = "";
        public static void trackEvent(string name, string properties) => Reports.Add(name + properties);
        /// <summary>
        /// Answers from a thread of its own, as the real one does, so the hand-over to the game's
        /// thread is tried too.
        /// </summary>
        public static void guestLogin(IZorvoSdkLoginCallback callback) => new Thread(() => callback.onLogin(User)).Start();
        public static void extLogin(IZorvoSdkLoginCallback callback) => throw new InvalidOperationException("a \"bad\" \\ day");
    }

    /// <summary>
    /// Has the methods that are asked of a player, but its session is null.
    /// </summary>
    [PhoneClass]
    sealed class NoToken
    {
        public string? getSession() => null;
        public int getUserId() => 1;
        public string getOpenInfo() => "";
    }

    [Fact]
    public void An_sdk_that_fails_still_answers_and_is_reported()
    {
        // Same name as the real wrapper, so the SDK's calls land in Broken until Dispose registers
        // the classes again.
        PhoneObject.AddClass(WrapperClass, typeof(Broken));
        Broken.Reports.Clear();
        ZorvoSDK_Android sdk = new();
        List<string> answers = [];
        void Hear(int code, string? message, string? token, string? user, string? info) => answers.Add($"{code} {message}");
        sdk.ExtLogin(Hear);
        sdk.getLatestSession((found, code, _) => answers.Add($"session {found}"));
        sdk.PayOrder(1, "", "", "", "", "", false, 1, (done, code, _) => answers.Add($"pay {done}"), "");
        Assert.Empty(answers); // never inside the call
        Until(() => answers.Count == 3);
        // A thrown error and two missing methods each still give one answer, in the order of the
        // calls.
        Assert.Equal(["2 a \"bad\" \\ day", "session False", "pay False"], answers);
        // Quotes and the backslash of the message are escaped, so the report stays valid JSON.
        Assert.Equal("""PluginInstCallStatic{"message":"a \"bad\" \\ day"}""", Broken.Reports[0]);
        // The name of a report is what stands before its first brace; the two missing methods are
        // reported under different names.
        Assert.Equal(["getLatestSession", "pay_str_call_catch_e"], Broken.Reports[1..].Select(report => report.Split('{')[0]));

        // A plain object has no getSession, and NoToken has one that gives null. They lead to
        // different messages, but both to code 2.
        Broken.User = new object();
        sdk.Login(Hear, "guestLogin");
        Until(() => answers.Count == 4);
        Broken.User = new NoToken();
        sdk.Login(Hear, "guestLogin");
        Until(() => answers.Count == 5);
        Assert.StartsWith("2 Object has no method getSession", answers[3]);
        Assert.Equal("2 Failed to get token", answers[4]);
    }

    [Fact]
    public void A_link_into_the_game_is_kept_and_told_to_who_listens()
    {
        int heard = 0;
        ZorvoSDK_Android sdk = (ZorvoSDK_Android)ZorvoSDK.Instance;
        sdk.RegisterAndroidDeepLink();
        // Links of earlier tests may still be in the list, so the count and the comparison below
        // start from here.
        int before = DeepLink.GetDeepLink().Count;
        sdk.CallStatic("com.zorvo.ext.DeepLinks", "follow", [], ["ostra://a"]);
        // Nobody listens yet, and still the link is kept.
        Until(() => DeepLink.GetDeepLink().Count == before + 1);
        sdk.RegisterOnUserActivity(() => heard++);
        sdk.CallStatic("com.zorvo.ext.DeepLinks", "follow", [], ["ostra://a"]);
        // The listener hears of the second link alone; the one from before it registered is not
        // told again, but both stay in the list.
        Until(() => heard == 1);
        Assert.Equal(["ostra://a", "ostra://a"], DeepLink.GetDeepLink()[before..]);
    }

    [Fact]
    public void The_customer_service_answers_later()
    {
        ZorvoSDK_Android sdk = new();
        bool ready = false;
        List<int> unread = [];
        // The return value comes at once, while readiness is told later through the callback.
        Assert.True(sdk.SupportInit("", "", "", () => ready = true, unread.Add));
        Until(() => ready);
        sdk.SupportConversation(1);
        Choose(0);
        // Choice 0 leaves one message unread. Choice 2, in the next talk, brings the last count
        // told back to 0.
        Until(() => unread.Contains(1));
        sdk.SupportConversation(1);
        Choose(2);
        Until(() => unread[^1] == 0);
    }

    // ---- the first use, events, errors ----

    [Theory]
    [InlineData(1001001, false, "")]
    [InlineData(1001002, false, "5e7f1b09c3a24d68b9e0f13c7a2d6e05")]
    [InlineData(1001003, true, "9c0a71e2f5d84b36a0c1e7f92d5b0a48")]
    public void The_start_tells_who_plays(int channel, bool debug, string analytics)
    {
        // Channel 1001001 stands in distrib_channels.json and gets neither analytics nor a region.
        // The other two get both, and the one in debug mode uses another analytics id.
        string config = $$"""{"CHANNEL_ID":{{channel}},"ENABLE_ZORVO_DEBUG_MODE":{{(debug ? "true" : "false")}}}""";
        using BuiltInContent content = new(("game_config.json", config), ("distrib_channels.json", """{"1001001":""}"""));
        // The world from the field was made before this content was there, so a new one is started
        // with it.
        world.Dispose();
        world = new();
        ZorvoSDK_Android sdk = new();
        ZorvoSDK.Start(sdk);
        sdk.SetRegion(7);
        JsonElement[] events = Events();
        // JsonElement is a struct: when no event fits, FirstOrDefault gives one of kind Undefined
        // and not null, so the pattern asks for an object.
        Assert.Equal(analytics, events.FirstOrDefault(e => Event(e) == "initAnalytics") is { ValueKind: JsonValueKind.Object } found
            ? found.GetProperty("with").GetProperty("appId").GetString() : "");
        // Single also checks that the first use is told once and not twice.
        Assert.Equal($$"""{"first_pid":{{channel}},"first_pid_name":"","first_install_id":"","first_source_id":""}""",
            events.Single(e => Event(e) == "userSetOnce").GetProperty("with").GetProperty("properties").GetRawText());
        Assert.Equal(channel != 1001001, events.Any(e => Event(e) == "setRegion")); // another publisher's dress of the game has none
    }

    [Fact]
    public void Events_are_sound_json_whatever_they_hold()
    {
        ZorvoSDK_Android sdk = new();
        // Holds what breaks JSON put together by hand: quotes, a backslash and a line break, and
        // letters beyond ASCII as well.
        const string Odd = "a \"quote\", a \\ and 中文\n";
        sdk.TrackEvent(Odd, Json.Write(new Dictionary<string, object?> { ["text"] = Odd }, JsonModule.Compact));
        // Not valid JSON, since the name has no quotes. It is kept as a plain text in the event
        // and mentioned in the log.
        sdk.TrackEvent("broken", "{text:1}");
        // Valid, but spread over three lines. The file holds one event per line, so it has to be
        // written in one, or reading it back would fail.
        sdk.TrackEvent("in lines", "{\n \"a\": 1\n}");
        // JSON has no number for NaN, and yet this line must be readable like the others.
        sdk.logPurchase(double.NaN, Odd, Odd);
        JsonElement[] events = Events();
        Assert.Equal(Odd, events[0].GetProperty("with").GetProperty("properties").GetProperty("text").GetString());
        Assert.Equal("{text:1}", events[1].GetProperty("with").GetProperty("properties").GetString());
        Assert.Contains(log.Lines, line => line.Text.Contains("{text:1}"));
        Assert.Equal(Odd, events[3].GetProperty("with").GetProperty("id").GetString());
    }

    /// <summary>
    /// Flushes first, as events may still wait to be written. Each line is parsed by itself, so one
    /// unsound line fails the test that asked.
    /// </summary>
    JsonElement[] Events()
    {
        EventFile.Flush();
        string[] lines = File.ReadAllLines(folder["persistent/Publisher/events.jsonl"]);
        return [.. lines.Select(line => JsonSerializer.Deserialize<JsonElement>(line))];
    }

    static string? Event(JsonElement line) => line.GetProperty("event").GetString();

    [Fact]
    public void An_error_that_nobody_caught_leaves_one_report()
    {
        CrashReporter.Init("id");
        Log.Warning("before it");
        // The same error from the same place three times over. The objects named with it differ,
        // which must not make three reports.
        for (int frame = 0; frame < 3; frame++)
            try { throw new InvalidOperationException("坏了 " + folder.Path); }
            catch (Exception e) { Log.Exception(e, new SceneObject("one of many " + frame)); }
        // Single fails on a second file as well as on none.
        string report = File.ReadAllText(Assert.Single(Directory.GetFiles(folder["persistent/Publisher/Crashes"])));
        JsonElement read = JsonSerializer.Deserialize<JsonElement>(report);
        Assert.Contains("坏了", read.GetProperty("error").GetString());
        // The report carries the log up to the error: the warning is the last entry, with its
        // level in front.
        Assert.Equal("Warning: before it", read.GetProperty("log").EnumerateArray().Last().GetString());
    }

    /// <summary>What fails after a wait is raised anew by whoever went on, always in the same place.</summary>
    [Fact]
    public void Different_errors_of_coroutines_are_reports_of_their_own()
    {
        CrashReporter.Init("id");
        using Lua lua = new();
        // table.remove takes from the end, so the first go fails with 'bag' and the second with
        // 'shop'. Both are raised by the same error line, and level 0 adds no position, so what
        // tells them apart is the text with the coroutine's own trace.
        lua.Run("""
            local tasks = {function() error 'shop' end, function() error 'bag' end}
            function go()
                local task = coroutine.create(table.remove(tasks))
                local _, problem = coroutine.resume(task)
                error(debug.traceback(task, problem), 0)
            end
            """, "async");
        Action go = lua.Get<Action>("go")!;
        for (int i = 0; i < 2; i++)
            try { go(); }
            catch (LuaException e) { Log.Exception(e); }
        // Two files, so the place of raising alone doesn't make two errors the same.
        Assert.Equal(2, Directory.GetFiles(folder["persistent/Publisher/Crashes"]).Length);
    }
}
