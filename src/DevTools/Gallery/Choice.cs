using Binding;

namespace DevTools.Gallery;

/// <summary>Gallery: a word in a list, and whether it is chosen.</summary>
sealed class Choice : BaseListElementData
{
    readonly StringProperty _name = new();
    readonly BoolProperty _isChosen = new();

    public Choice() { }

    /// <param name="id">What the word stands for, when that is not the word itself.</param>
    public Choice(string name, string? id = null)
    {
        _name.Value = name;
        Id = id ?? name;
    }

    public string Id { get; } = "";

    public bool IsChosen { get => _isChosen.Value; set => _isChosen.Value = value; }
}
