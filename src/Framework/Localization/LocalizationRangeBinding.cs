using Binding;
using Core.Bindings.Components;
using Engine;

namespace SVCore;

/// <summary>Chooses one of several texts by the range in which a number lies.</summary>
public sealed class LocalizationRangeBinding : BaseBinding<IProperty>
{
    public RangeNode[] Ranges = [];
    public LocalizedString DefaultLocalization;
    public bool ForceUpperCase;

    /// <summary>The most characters that are shown; 0 for no limit.</summary>
    public int CharacterLimit;

    /// <summary>True shows the end of a text that is too long, and not its beginning.</summary>
    public bool TrimStartCharacters;

    RangeNode? _current;
    Text? _text;

    [Authored]
    public sealed class RangeNode
    {
        public LocalizedString Localization;
        public int FromValue, ToValue;

        public bool Contains(int value) => value >= FromValue && value <= ToValue;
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
        var value = Property switch
        {
            IEnumProperty choice => choice.ToInt(),
            IntProperty number => number.Value,
            LongProperty number => unchecked((int)number.Value),
            FloatProperty number => (int)number.Value,
            _ => 0,
        };
        if (!IsForcedUpdate && _current?.Contains(value) == true)
            return;
        _current = Array.Find(Ranges, range => range.Contains(value));
        var text = LocalizationKeys.Localize(_current?.Localization ?? DefaultLocalization);
        text = LocalizedText.Cut(text, CharacterLimit, TrimStartCharacters);
        if (_text != null)
            _text.Content = LocalizedText.Raise(text, ForceUpperCase);
    }

    void HandleLocaleChanged(string code)
    {
        _current = null;
        Refresh(true);
    }
}
