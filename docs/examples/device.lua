-- What scripts can ask of the device and its system. Run it with
--   dotnet run --project src/Player -- --script docs/examples/device.lua
-- Before you send a log, start somebody who takes it, in another terminal:
--   dotnet run docs/examples/receiver.cs
-- Minimise the window for some seconds: afterwards the bars show that the game nearly slept.

local E, IO = native.Engine, native.System.IO
local Vector2, Color = native.System.Numerics.Vector2, E.Color
local Utility, Manager = native.Ostra.Script.Utility, native.Ostra.Script.UtilityManager.GetInstance()
local NotchHelper, LogDebug = native.com.notch.NotchHelper, native.Ostra.Base.LogDebug
local Log = LogDebug.Instance
local ZipInputStream = native.ICSharpCode.SharpZipLib.Zip.ZipInputStream

-- ---- the screen ----

local DARK, PAPER, YELLOW = Color(0.1, 0.1, 0.2, 1), Color(1, 0.96, 0.88, 1), Color(1, 0.78, 0.29, 1)
local panel = E.Resources.Load(E.Sprite, "startup/panel")

local canvas = E.SceneObject("Canvas"):Add(E.Canvas)
canvas.SceneObject:Add(E.CanvasScaler)
canvas.SceneObject:Add(E.CanvasRayCaster)

-- An element between two corners, which are parts of its parent.
local function element(parent, left, bottom, right, top)
    local rect = E.SceneObject("Element", parent, true).Layout
    rect.AnchorMin, rect.AnchorMax, rect.SizeDelta = Vector2(left, bottom), Vector2(right, top), Vector2(0, 0)
    return rect
end

local function image(rect, color)
    local image = rect.SceneObject:Add(E.Image)
    image.Sprite, image.Type, image.Color = panel, E.ImageType.Sliced, color
    return image
end

local function text(rect, size, color, shown)
    local text = rect.SceneObject:Add(E.Text)
    text.FontSize, text.Color, text.Alignment, text.text = size, color, E.TextAlignment.MiddleCenter, shown or ""
    text.PointerTarget = false
    return text
end

image(element(canvas.Transform, 0, 0, 1, 1), DARK).Sprite = nil
local camera_hole = element(canvas.Transform, 0.35, 1, 0.65, 1)
image(camera_hole, Color(0, 0, 0, 1))
local page = element(canvas.Transform, 0, 0, 1, 1)
text(element(page, 0.05, 0.92, 0.45, 0.98), 60, PAPER, "Device")
text(element(page, 0.45, 0.92, 0.95, 0.98), 40, YELLOW).SceneObject:Add(native.Ostra.Base.FPSDisplay)
local facts = text(element(page, 0.05, 0.66, 0.95, 0.78), 34, PAPER)
local answer = text(element(page, 0.05, 0.02, 0.95, 0.16), 32, YELLOW, "Press something")

local function say(shown)
    answer.text = shown
    print(shown)
end

-- ---- the frame rate: a bar for each half second ----

local bars, rates = {}, {}
for i = 1, 40 do bars[i] = element(page, 0.05 + (i - 1) * 0.0225, 0.8, 0.068 + (i - 1) * 0.0225, 0.8) image(bars[i], YELLOW).Sprite = nil end

Manager:RegisterFPSListener(function()
    table.insert(rates, Manager.CurrentFps)
    if #rates > #bars then table.remove(rates, 1) end
    for i, rate in ipairs(rates) do bars[i].AnchorMax = Vector2(bars[i].AnchorMax.X, 0.8 + math.min(rate, 60) / 60 * 0.1) end
end)

-- ---- the cut-out: the page keeps to the part of the screen that is free of it ----

local function keep_clear()
    local profile, area = E.Device.Profile, NotchHelper.GetSafeArea()
    page.AnchorMin = Vector2(area.MinX / E.Screen.Width, area.MinY / E.Screen.Height)
    page.AnchorMax = Vector2(area.MaxX / E.Screen.Width, area.MaxY / E.Screen.Height)
    camera_hole.AnchorMin = Vector2(0.35, 1 - profile.CutOut)
    facts.text = string.format("%s, %d MB, %s, battery %d%%\n%s\nfree of the cut-out: %d x %d pixels", Utility.GetDeviceModel(),
        Utility.GetSystemMemory(), Utility.GetSystemLanguage_Android(), Utility.GetBatteryLevel() * 100 // 1, Utility.GetOperatingSystem(),
        area.Width // 1, area.Height // 1)
end

-- ---- what the buttons do ----

local folder = Utility.GetPersistentDataPath() .. "/example"
local archive, password = folder .. "/logs.zip", "secret"

local function turn_notch()
    local profile = E.Device.Profile -- device.json, beside the program, sets it for good
    profile.CutOut = profile.CutOut == 0 and 0.05 or 0
    NotchHelper.hasNotch = nil
    keep_clear()
    say(profile.CutOut == 0 and "A screen without a cut-out" or "The page keeps clear of the cut-out")
end

local function send_to_web()
    Log:ReadFile(Log:GetCurrentLogFilePath(), function(file)
        LogDebug.DrumalWebReqPostBytes("http://127.0.0.1:8021/", "today.log.gz", file.content, file.size, function(request)
            say(request.Error or string.format("The web server has %d bytes of the log, packed", file.size))
        end)
    end, true)
end

local function send_to_ftp()
    local sent, reason = pcall(Log.SendFileToFtp, Log, Log:GetCurrentLogFilePath(), "ftp://127.0.0.1:2121/today.log", "player", "secret")
    say(sent and "The FTP server has the log" or "Not sent: " .. reason:match("[^\n]*"))
end

local function pack()
    Log:CheckValidPath(archive) -- makes the folder
    Utility.CreateZip(archive, password, Log:GetLogFileRootPath(), 6, IO.FileAccess.Read, IO.FileShare.ReadWrite)
    say("Try: unzip -P " .. password .. " " .. archive)
end

-- Also opens an archive that you put in its place: zip -P secret logs.zip ...
local function unpack_archive()
    if not Utility.FileIsExist(archive) then return say("There is no " .. archive) end
    local zip = ZipInputStream(IO.FileStream(archive, IO.FileMode.Open))
    zip.Password = password
    local good = Utility.DecompressFile(zip, archive, folder .. "/unpacked")
    zip:Close()
    say(good and "Unpacked into " .. folder .. "/unpacked" or "It can't be opened")
end

local buttons = {
    {"Cut-out", turn_notch}, {"Notice", function() Utility.Toast("It is " .. Utility.GetTimezoneStr() .. " here") end},
    {"Log to the web", send_to_web}, {"Log by FTP", send_to_ftp},
    {"Zip the logs", pack}, {"Unzip", unpack_archive},
}
for i, button in ipairs(buttons) do
    local left, top = 0.05 + (i - 1) % 2 * 0.46, 0.62 - (i - 1) // 2 * 0.15
    local rect = element(page, left, top - 0.12, left + 0.44, top)
    image(rect, PAPER)
    text(element(rect, 0, 0, 1, 1), 44, DARK, button[1])
    rect.SceneObject:Add(E.Button).OnClick:Add(button[2])
end

keep_clear()
