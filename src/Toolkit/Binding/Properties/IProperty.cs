namespace Binding;

/// <summary>
/// Something of a view model that the interface can follow: a value, a list or a command. Components find it by the
/// name of the field that holds it.
/// </summary>
public interface IProperty
{
    /// <summary>Tells a new value. The flag says that it is to be shown at once; without it a view may animate.</summary>
    event Action<bool>? OnValueChanged;

    IDisposable SubscribeOnValueChanged(Action<bool> handler);

    /// <summary>A free label; usually the name of the field that holds the property.</summary>
    string? InstanceName { get; set; }

    /// <summary>Puts a text that a view has made of the value into the property's format.</summary>
    string GetFormattedString(string text);

    /// <summary>How the value becomes text, with {0} for the value; empty for the value's own text.</summary>
    string FormatString { get; set; }

    string? ToString();

    object? ToObject();

    bool IsEmpty();
}

/// <summary>An occurrence instead of a value: there is nothing to show until it happens.</summary>
public interface ICommand;

/// <summary>A list whose length can be followed like a number.</summary>
public interface ICountOfListProperty
{
    event Action? OnCountChanged;

    int Count { get; }
}
