using Binding;
using Core.Bindings.Components;
using Engine;

namespace SVCore;

/// <summary>
/// Shows a text of the tables in the player's language. The template or a property of the view model names the text. Other properties fill
/// places such as {0}, and the text follows them. Several changes in a frame are written once.
/// </summary>
public sealed class LocalizationBinding : BaseBinding<LocalizedStringProperty>
{
    public LocalizedString Key;

    /// <summary>The names of properties, in the order of their places in the text.</summary>
    [Authored] string[] _formatArguments = [];

    /// <summary>True lets the text format the values itself, instead of taking the properties' own texts.</summary>
    [Authored] bool _convertArgumentsToValues;

    /// <summary>True fills the places with <see cref="_formatArguments"/> themselves, and not with properties of these names.</summary>
    [Authored] bool _useRawArguments;
    [Authored] bool _forceUpperCase;

    /// <summary>The most characters that are shown; 0 for no limit.</summary>
    [Authored] int _characterLimit;

    /// <summary>True shows the end of a text that is too long, and not its beginning.</summary>
    [Authored] bool _characterLimitBegining;

    (IBindingTarget? Target, IProperty? Property)[] _arguments = [];
    Text? _text;
    bool _isDirty, _follows;

    protected override void OnWake()
    {
        _text = Get<Text>();
        ResolveArguments();
        LocalizationService.OnLocaleChanged += HandleLocaleChanged;
        base.OnWake();
        _isDirty = true;
    }

    protected override void OnDestroy()
    {
        LocalizationService.OnLocaleChanged -= HandleLocaleChanged;
        Follow(false);
        base.OnDestroy();
    }

    protected override void OnLateUpdate()
    {
        if (!_isDirty)
            return;
        _isDirty = false;
        Write();
    }

    protected override bool IsEmptyPathAllowedCore() => true;

    protected override void OnValueUpdated(bool instant)
    {
        Key = TypedProperty!.Value;
        _isDirty = true;
    }

    public override void CheckContent(Action<string> report)
    {
        base.CheckContent(report);
        if (_useRawArguments)
            return;
        foreach (var name in _formatArguments)
            BindingCheck.Property(this, name, typeof(IProperty), report);
    }

    void Localize(bool instant) => _isDirty = true;

    void HandleLocaleChanged(string code) => _isDirty = true;

    void Write()
    {
        if (_text == null)
            return;
        if (Key.IsEmpty)
        {
            _text.Content = "";
            return;
        }
        var text = LocalizationKeys.Localize(Key, CollectArguments());
        text = LocalizedText.Cut(text, _characterLimit, _characterLimitBegining);
        if (TypedProperty is { FormatString.Length: > 0 } property)
            text = property.GetFormattedString(text);
        _text.Content = LocalizedText.Raise(text, _forceUpperCase);
    }

    object?[] CollectArguments()
    {
        if (_useRawArguments)
            return [.. _formatArguments];
        return Array.ConvertAll(_arguments, argument => _convertArgumentsToValues ? argument.Property?.ToObject() : argument.Property);
    }

    /// <summary>Looks for each property at the nearest target that has it. The text follows them only when all were found.</summary>
    void ResolveArguments()
    {
        if (_useRawArguments || _formatArguments.Length == 0)
            return;
        _arguments = new (IBindingTarget?, IProperty?)[_formatArguments.Length];
        var missing = _arguments.Length;
        for (var place = Transform; place != null && missing > 0; place = place.Parent)
        {
            foreach (var component in place.SceneObject.Components)
                if (component is IBindingTarget target)
                    missing -= Take(target);
        }
        if (missing == 0)
            Follow(true);
    }

    int Take(IBindingTarget target)
    {
        var found = 0;
        for (var i = 0; i < _arguments.Length; i++)
        {
            if (_arguments[i].Property != null || target.GetProperty(_formatArguments[i]) is not { } property)
                continue;
            _arguments[i] = (target, property);
            found++;
        }
        return found;
    }

    void Follow(bool follows)
    {
        if (_follows == follows)
            return;
        _follows = follows;
        foreach (var (target, property) in _arguments)
        {
            if (follows)
            {
                target!.OnForceUpdateProperties += RefetchArguments;
                property?.OnValueChanged += Localize;
            }
            else
            {
                target!.OnForceUpdateProperties -= RefetchArguments;
                property?.OnValueChanged -= Localize;
            }
        }
    }

    void RefetchArguments()
    {
        Follow(false);
        for (var i = 0; i < _arguments.Length; i++)
            _arguments[i].Property = _arguments[i].Target!.GetProperty(_formatArguments[i]);
        Follow(true);
        _isDirty = true;
    }
}
