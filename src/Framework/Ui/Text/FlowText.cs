using System.Collections;

namespace Ostra.UI;

/// <summary>Moves a text that is wider than its parent slowly to and fro, so that all of it can be read.</summary>
public class FlowText : Component
{
    public enum EmoveStatus { left, right }

    const float c_moveSpeed = 30; // units a second

    Text? _text;
    LayoutRect? _parent, _tr;
    float _home; // where a text stands that fits
    EmoveStatus _status;
    float _delaytTime;
    Routine? _flowAni;
    readonly object _wait = Wait.Seconds(0.8f);

    public string text
    {
        get
        {
            Find();
            return _text != null ? _text.text : "";
        }
        set
        {
            Find();
            if (_text == null) return;
            _text.text = value;
            LayoutBuilder.RebuildNow(_tr!); // its width may follow the text
            UpdateStatus();
            if (_flowAni is null && ActiveAndEnabled) _flowAni = StartRoutine(Flow());
        }
    }

    protected override void OnCreated() => Find();

    /// <summary>Scripts may write the text of a screen before it is first shown.</summary>
    void Find()
    {
        if (_text != null) return;
        (_text, _tr, _parent) = (Get<Text>(), Layout, Transform.Parent as LayoutRect);
        if (_tr != null) _home = _tr.AnchoredPosition.X;
    }

    protected override void OnEnabled() => _flowAni = StartRoutine(Flow());

    protected override void OnDisabled()
    {
        StopRoutine(_flowAni);
        _flowAni = null;
    }

    float Hidden => _tr!.Size.X - _parent!.Size.X;

    /// <summary>Back to the beginning of the text, if it is too wide; else to its own place.</summary>
    public void UpdateStatus()
    {
        if (_tr == null || _parent == null) return;
        _status = EmoveStatus.left;
        Move(Hidden > 0 ? _tr.Size.X * _tr.Pivot.X - _parent.Size.X * _tr.AnchorMax.X : _home);
    }

    void Move(float x) => _tr!.AnchoredPosition = new(x, _tr.AnchoredPosition.Y);

    public IEnumerator Flow()
    {
        yield return _wait;
        UpdateStatus();
        while (_tr != null && _parent != null && Hidden > 0)
        {
            if (_delaytTime > 0)
            {
                _delaytTime -= Clock.Delta;
                yield return null;
                continue;
            }
            float x = _tr.AnchoredPosition.X, left = x + _parent.Size.X * _tr.AnchorMax.X - _tr.Size.X * _tr.Pivot.X;
            bool arrived = _status == EmoveStatus.left ? left + _tr.Size.X <= _parent.Size.X : left >= 0;
            if (arrived)
            {
                yield return _wait;
                _status = _status == EmoveStatus.left ? EmoveStatus.right : EmoveStatus.left;
            }
            else Move(x + (_status == EmoveStatus.left ? -c_moveSpeed : c_moveSpeed) * Clock.Delta);
            yield return null;
        }
        _flowAni = null;
    }
}
