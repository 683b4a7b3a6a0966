using System.Globalization;
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Which end of a text that is too long stays.</summary>
public enum TextLimitMode
{
    /// <summary>A text that is too long loses its end.</summary>
    StripRight = 0,

    /// <summary>A text that is too long loses its beginning.</summary>
    StripLeft = 1,
}

/// <summary>
/// Writes any property into the text on its object, or into an input field. What the player types goes back into the
/// property, if it is one of texts or numbers.
/// </summary>
public class TextBinding : BaseBinding<IProperty>
{
    /// <summary>The text to write, with {0} for that of the property.</summary>
    public string FormatString = "";

    /// <summary>Whether the property's text, but not that of the format, is written in capitals.</summary>
    public bool ForceUpperCase;

    /// <summary>The most characters of the text; 0 is no limit.</summary>
    public int CharacterLimit;

    public TextLimitMode CharacterLimitMode;

    Text? _text;
    InputField? _field;
    bool _isWriting;

    protected override void OnWake()
    {
        _text = Get<Text>();
        _field = _text == null ? Get<InputField>() : null;
        _field?.Changed.Add(OnInputChanged);
        FormatString = FormatString.Trim();
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        _field?.Changed.Remove(OnInputChanged);
        base.OnDestroy();
    }

    protected override void OnValueUpdated(bool instant)
    {
        string text = Format(Property!.ToString() ?? "");
        if (_text != null)
        {
            _text.Content = text;
        }
        else if (_field != null)
        {
            _isWriting = true;
            _field.Content = text;
            _isWriting = false;
        }
    }

    string Format(string text)
    {
        if (ForceUpperCase)
            text = text.ToUpper(CultureInfo.CurrentCulture);
        if (FormatString != "")
            text = string.Format(FormatString, text);
        if (CharacterLimit <= 0 || text.Length <= CharacterLimit)
            return text;
        return CharacterLimitMode == TextLimitMode.StripLeft ? text[^CharacterLimit..] : text[..CharacterLimit];
    }

    void OnInputChanged(string text)
    {
        // Its own text in its own format must not come back as a value.
        if (_isWriting)
            return;
        const NumberStyles fraction = NumberStyles.Float | NumberStyles.AllowThousands;
        var culture = CultureInfo.CurrentCulture;
        switch (Property)
        {
            case StringProperty property:
                property.Value = text;
                break;
            case IntProperty property when int.TryParse(text, NumberStyles.Integer, culture, out int number):
                property.Value = number;
                break;
            case LongProperty property when long.TryParse(text, NumberStyles.Integer, culture, out long number):
                property.Value = number;
                break;
            case FloatProperty property when float.TryParse(text, fraction, culture, out float number):
                property.Value = number;
                break;
        }
    }
}
