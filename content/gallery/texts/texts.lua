-- The script of the gallery's page of texts: writes everything in the chosen language and answers the links.
local E, UI, Vector2 = native.Engine, native.Ostra.UI, native.System.Numerics.Vector2
local html = native.HtmlToRtf.Instance

local texts = {
    en = {
        sign = "Harvest feast",
        notice = [[<font size="8" color="#7a2a3a"><b>Harvest feast</b></font>
            <p>From Monday on every visitor gets <img src="coin" height="34"> 200 and a <span style="color: #22604a; font-size: 20px">jade</span>
            <img src="gem" height="34">. See <a href="prizes">all prizes</a> &amp; the <a href="rules">rules of the feast, which are long enough to need a second line</a>.</p>
            <p>This is how it goes:</p>
            <ol>
                <li>Light a lantern</li>
                <li>Let it swim<ul><li>by day for <img src="coin" height="30"> 5</li><li>by night for <img src="gem" height="30"> 1</li></ul></li>
                <li>Wait for the wind</li>
            </ol>
            <p>Invited by <b>محمد علي</b>, <b>שרה (רחל)</b> and <b>한국 &amp; Zoë</b>.</p>]],
        said = "Click a link", link = "You clicked: %s",
        spacing = "Gaps between letters", cut = "What finds no room", flow = "What runs to and fro", sample = "Letters with room to breathe",
        long = "A text that is longer than the field around it ends in three dots",
        ticker = "News from the harbour: the ferry leaves an hour later today, the market is open until ten, and somebody has lost a red umbrella.",
        typed = "The <color=#ffc94d>lantern</color> on the lake",
    },
    zh = {
        sign = "丰收节",
        notice = [[<font size="8" color="#7a2a3a"><b>丰收节</b></font>
            <p>从星期一起，每位来客可得 <img src="coin" height="34"> 200 和一块<span style="color: #22604a; font-size: 20px">翡翠</span>
            <img src="gem" height="34">。请看<a href="奖品">全部奖品</a>和<a href="规则">节日规则，规则很长，长得要写到第二行去才写得完，所以请大家耐心看完</a>。</p>
            <p>玩法如下：</p>
            <ol>
                <li>点一盏灯</li>
                <li>放进湖里<ul><li>白天 <img src="coin" height="30"> 5</li><li>夜里 <img src="gem" height="30"> 1</li></ul></li>
                <li>等风来</li>
            </ol>
            <p>邀请人：<b>محمد علي</b>、<b>שרה (רחל)</b>、<b>한국 &amp; Zoë</b>。</p>]],
        said = "请点一个链接", link = "你点了：%s",
        spacing = "字与字的间隔", cut = "放不下的文字", flow = "来回滚动的文字", sample = "字里行间，留些余地",
        long = "比框更长的文字，末尾会变成三个点，把框拉宽就能看到更多的内容",
        ticker = "码头消息：今天的渡船晚一小时开，集市开到十点，另外有人丢了一把红色的雨伞，捡到的人请送到灯塔旁边的小屋里去。",
        typed = "湖上的<color=#ffc94d>灯</color>",
    },
}

local Texts = {}
Texts.__index = Texts
function Texts.New(class) return setmetatable({}, class) end

function Texts:Part(path, type) return self.root:Find(path).SceneObject:Get(type) end

function Texts:Awake(arguments)
    self.root, self.subtitles = arguments[0].Transform, arguments[0]:Get(native.UI.WidgetExtend.ScrollRectItem)
    for code in pairs(texts) do self:Part(code, E.Button).OnClick:Add(function() self:Show(code) end) end
    self:Part("notice/window/text", UI.LinkImageTextEx).onHrefClick:Add(function(name)
        self:Part("said", E.Text).text = string.format(texts[self.code].link, name)
    end)
    self:Part("slider", E.Slider).OnChange:Add(function(value) self:Slide(value) end)
end

function Texts:Start()
    self:Show(E.Device.Profile.Locale:sub(1, 2) == "zh" and "zh" or "en")
    self:Slide(self:Part("slider", E.Slider).Value)
end

function Texts:Slide(value)
    self:Part("spacing/sample", UI.TextSpacing).Spacing = value * 20
    self.root:Find("cut/sample").SizeDelta = Vector2(240 + 720 * value, 70)
end

function Texts:Show(code)
    self.code = code
    local t = texts[code]
    local sign = E.SceneObject.Find("sign"):Get(native.Ostra.Render.OutlineTextMeshWrapper)
    sign.text, sign.outlineColor = t.sign, E.Color(0.55, 0.16, 0.24, 1)
    self:Part("notice/window/text", UI.LinkImageTextEx).text = html:to_richtext(t.notice, true)
    for path, written in pairs {
        said = t.said, ["spacing/name"] = t.spacing, ["cut/name"] = t.cut, ["flow/name"] = t.flow, ["spacing/sample"] = t.sample,
        ["cut/sample/text"] = t.long, ["film/typed"] = t.typed,
    } do self:Part(path, E.Text).text = written end
    self:Part("flow/sample/text", UI.FlowText).text = t.ticker

    local film = self:Part("film", E.VideoPlayer)
    self:Part("film", UI.SubtitlePlayer).subtitle = self.subtitles:Get(code)
    film:Stop()
    film:Play()
end

return Texts
