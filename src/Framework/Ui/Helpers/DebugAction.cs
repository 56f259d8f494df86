/*
 * Shows named entries in a scrolling list and runs the script function registered under the name
 * that is clicked. Scripts register functions by name, call Show, then pass records to UpdateList,
 * which ignores them while the panel is closed. Showing and closing only move the panel, so its
 * object stays active.
 */
using System.Numerics;
using Scripting;
using UI.WidgetExtend;

namespace Ostra.UI;

/// <summary>A panel with a list of things to try, which scripts give it.</summary>
public class DebugAction : Component
{
    const string Clicked = "onBtnEvent", Description = "desc";

    [Runtime] public Dictionary<string, LuaFunction> m_callback = [];
    [Runtime] public ScrollRectTable? m_list;
    [Runtime] public Button? m_closeBtn;
    /// <summary>Where the panel is while it isn't shown.</summary>
    public Vector3 orginPos = new(10000);
    [Runtime] public bool showState;

    protected override void OnStart()
    {
        if (Transform.Find("closeBtn") is { Alive: true } close) m_closeBtn = close.Get<Button>();
        if (Transform.Find("Bg/root/List/Viewport/Content") is { Alive: true } content) m_list = content.Get<ScrollRectTable>();
        if (m_closeBtn) m_closeBtn.OnClick.Add(Close);
        if (m_list) m_list.onItemRenderCS = Draw;
    }

    protected override void OnEnabled()
    {
        // The list is still null if this runs before OnStart has found it.
        if (m_list) m_list.Refresh(0, -1);
    }

    public void Register(string name, LuaFunction function) => m_callback[name] = function;
    public void Unregister(string name) => m_callback.Remove(name);

    /// <param name="records">Each has a name.</param>
    public void UpdateList(LuaTable records)
    {
        if (!m_list || !showState) return;
        m_list.data = records;
        m_list.Refresh(0, -1);
    }

    public void Show()
    {
        if (showState) return;
        Transform.LocalPosition = default;
        showState = true;
    }

    public void Close()
    {
        if (!showState) return;
        Transform.LocalPosition = orginPos;
        showState = false;
    }

    void Draw(ScrollRectItem item, int index, LuaTable? record)
    {
        // The label is also the key that Run looks up, so a record's name has to match a
        // registered name exactly.
        if (item.Get(Description) is Engine.Text { Alive: true } text) text.text = record?.Get<string>("name") ?? "";
        item.InvokeFunc = Run;
    }

    void Run(string eventName, ScrollRectItem item)
    {
        // Other events, and names without a function, are ignored.
        if (eventName == Clicked && item.Get(Description) is Engine.Text { Alive: true } text
            && m_callback.TryGetValue(text.text, out LuaFunction? function)) function.Invoke();
    }
}
