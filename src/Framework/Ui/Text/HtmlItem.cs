/// <summary>A piece of a text in HTML, as <see cref="HtmlToRtf"/> reads it.</summary>
public class HtmlItem
{
    public virtual bool is_tag => false;
    public virtual bool is_content => false;
    public virtual bool is_symbol => false;
}

public class HtmlTag : HtmlItem
{
    public string ident = "";
    public Dictionary<string, string>? attributes; // in the order of the text
    public List<HtmlItem>? content;
    /// <summary>It has a "/", as closing tags and those without content do, or it never has content.</summary>
    public bool closed;

    public override bool is_tag => true;
}

/// <summary>A character that is written as "&amp;name;".</summary>
public class HtmlSymbol : HtmlItem
{
    public string symbol = "";
    public override bool is_symbol => true;
}

public class HtmlContent : HtmlItem
{
    public string content = "";
    public override bool is_content => true;
}

public class HtmlBody : HtmlItem
{
    public List<HtmlItem> content = [];
}
