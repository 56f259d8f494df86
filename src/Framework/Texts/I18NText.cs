/// <summary>Shows the text of its key on the label beside it.</summary>
public class I18NText : Component
{
    [Authored] string _i18nKey = "";
    Text? _text;

    public string i18nKey
    {
        get => _i18nKey;
        set
        {
            _i18nKey = value;
            Show();
        }
    }

    protected override void OnCreated() => _text = Get<Text>();

    protected override void OnStart() => Show();

    void Show()
    {
        if (_text != null) _text.text = string.IsNullOrEmpty(_i18nKey) ? "" : I18NManager.GetText(_i18nKey);
    }
}
