namespace UI.WidgetExtendMini;

/// <summary>The same by the name that scripts of mini-games know.</summary>
public class ScrollRectItem : WidgetExtend.ScrollRectItem;
