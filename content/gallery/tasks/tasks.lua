-- Shows the soldier-drawing game's shop, calendar and tasks. They keep what was reached until "Begin anew".
local E, T = native.Engine, native.TraxenEnter
local Text, Image, Button, Color = E.Text, E.Image, E.Button, E.Color
local Int32 = native.System.Int32
local Shop, Sign, Tasks, Gold, Score = T.ShopMgr.Instance, T.SignMgr.Instance, T.TaskMgr.Instance, T.CurrencyMgr.Instance, T.ScoreMgr.Instance

local ROUND = 400
local LIT, PLAIN, DULL = Color(1, 0.84, 0.42), Color(1, 1, 1), Color(0.72, 0.68, 0.78)
local TASKS = {"Reach %d points", "Sign in on %d day", "Play %d rounds"}

local page = {}

function page:New() return setmetatable({}, {__index = page}) end

function page:part(path) return self.page.Transform:Find(path).SceneObject end

function page:Awake(arguments)
    self.page = arguments[0]
    self.assets = self.page:Get(native.UI.WidgetExtend.ScrollRectItem)
    for name, record in pairs {shop = T.RefShop, sign = T.RefSign, task = T.RefTask} do
        local rows = T.D2TableMgr.LoadTableByText(name, self.assets:Get(name).Text, 2, 3)
        T.D2TableMgr.LoadByTable(Int32, record, record.cacheMap, rows)
    end
    self:part("play"):Get(Button).OnClick:Add(function() self:round() end)
    self:part("again"):Get(Button).OnClick:Add(function() self:begin(true) end)
    Gold:Refresh()
    self:begin(false)
end

function page:OnDestroy() self:stop() end

function page:stop()
    Tasks:Clear()
    Shop:Clear()
end

-- The shop starts before the tasks: one that is done already unlocks its thing at once.
function page:begin(anew)
    if anew then
        self:stop()
        T.LocalSave.DeleteAll()
        Gold:Refresh()
    end
    Score:Init()
    Score.Score = 0
    Shop:Init()
    Sign:Init()
    Tasks:Init()
    if Shop.UseItemId == 0 then
        Shop:TryUnLockItem(1)
        Shop.UseItemId = 1
    end
    self:fill("sign", Sign.signInfoList, function(day) Sign:TrySign(day.refSign.Day) end)
    self:fill("task", Tasks.taskInfoList, function() end)
    self:fill("shop", Shop.itemInfoList, function(item)
        if item:TryUnLockItem() == T.UnLockItemResult.Unlocked then Shop.UseItemId = item.refShop.ItemId end
    end)
    self:show()
end

function page:fill(name, list, click)
    local row = self:part(name).Transform
    for i = row.ChildCount - 1, 0, -1 do E.EngineObject.DestroyNow(row:Child(i).SceneObject) end
    for i = 0, #list - 1 do
        local tile = E.EngineObject.Copy(self.assets:Get("tile"), row)
        tile:Get(Button).OnClick:Add(function()
            click(list[i])
            self:show()
        end)
    end
end

function page:round()
    Score.Score = Score.Score + ROUND
    Tasks:TaskValueChange(T.TaskType.GameTimes, T.LocalSave.GetInt("GameTimes", 0) + 1)
    self:show()
end

function page:write(row, i, title, note, state, color)
    local tile = self:part(row).Transform:Child(i)
    for name, text in pairs {title = title, note = note, state = state} do tile:Find(name).SceneObject:Get(Text).text = text end
    tile.SceneObject:Get(Image).Color = color
end

function page:show()
    self:part("have/txt"):Get(Text).text = string.format("%d gold · best score %d", Gold.Gold, Score.BestScore)
    Sign:RefreshList()
    for i = 0, #Sign.signInfoList - 1 do
        local day = Sign.signInfoList[i]
        local can, signed = day.signState == T.SignState.CanSign, day.signState == T.SignState.Signed
        self:write("sign", i, "Day " .. day.refSign.Day, day.refSign.RewardNum .. " gold", signed and "✓" or can and "Sign in" or "", can and LIT or signed and PLAIN or DULL)
    end
    for i = 0, #Tasks.taskInfoList - 1 do
        local task = Tasks.taskInfoList[i]
        local done = task.taskState == T.TaskState.Complete
        self:write("task", i, "Task " .. task.refTask.TaskId, string.format(TASKS[i + 1], task.refTask.Condition),
            done and "✓" or string.format("%d/%d", task.CurValue, task.refTask.Condition), done and LIT or PLAIN)
    end
    for i = 0, #Shop.itemInfoList - 1 do
        local item = Shop.itemInfoList[i]
        item:Refresh()
        local locked, used = item.itemState == T.ShopItemState.Lock, item.itemState == T.ShopItemState.InUse
        self:write("shop", i, "Hat " .. item.refShop.ItemId, item:GetDesc(), locked and item:GetProgress() or used and "in use" or "use it", locked and DULL or used and LIT or PLAIN)
    end
end

return page
