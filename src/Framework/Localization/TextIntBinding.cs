using Binding;
using Engine;

namespace SVCore;

/// <summary>Shows one of several texts, chosen by a number. A number without a text shows nothing.</summary>
public sealed class TextIntBinding : IntBinding
{
    [Authored] TextElement[] _elements = [];

    /// <summary>True shows the first text for smaller numbers, and the last text for greater ones.</summary>
    [Authored] bool _useBoundaryValues;
    [Authored] LocalizedString _default;
    Text? _text;

    [Authored]
    public sealed class TextElement
    {
        [Authored] int _value;
        [Authored] LocalizedString _text;

        public int Value => _value;

        public LocalizedString Text => _text;
    }

    protected override void OnWake()
    {
        _text = Get<Text>();
        LocalizationService.OnLocaleChanged += HandleLocaleChanged;
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        LocalizationService.OnLocaleChanged -= HandleLocaleChanged;
        base.OnDestroy();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (_elements.Length == 0 || _text == null)
            return;
        var chosen = Choose(IntValue);
        _text.Enabled = !chosen.IsEmpty;
        _text.Content = LocalizationKeys.Localize(chosen);
    }

    LocalizedString Choose(int value)
    {
        if (Array.Find(_elements, element => element.Value == value) is { } exact)
            return exact.Text;
        if (_useBoundaryValues && value < _elements[0].Value)
            return _elements[0].Text;
        return _useBoundaryValues && value > _elements[^1].Value ? _elements[^1].Text : _default;
    }

    void HandleLocaleChanged(string code)
    {
        if (HasValue)
            OnValueUpdated(true);
    }
}
