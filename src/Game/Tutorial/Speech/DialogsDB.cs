using System.Diagnostics.CodeAnalysis;
using Engine;
using Varnholt.Tools.Collections;

namespace Game.Tutorial;

/// <summary>Everything that is said in lessons.</summary>
public sealed class DialogsDB : Asset
{
    [Authored] readonly EngineSerializedDictionary<string, DialogConfig> _dialogs = [];

    public IReadOnlyDictionary<string, DialogConfig> Dialogs => _dialogs;

    public bool TryGetPhrase(DialogPhraseKey key, [NotNullWhen(true)] out DialogPhrase? phrase)
    {
        var phrases = key.DialogId != null ? _dialogs.GetValueOrDefault(key.DialogId)?.Phrases : null;   // a default key has no id
        phrase = key.Number >= 1 && key.Number <= phrases?.Count ? phrases[key.Number - 1] : null;
        return phrase != null;
    }
}

/// <summary>A dialogue, as the texts and the database write it down.</summary>
[Authored]
public sealed class DialogConfig
{
    [Authored] readonly DialogPhrase[] _phrases = [];

    /// <summary>The lines in the order in which they are said.</summary>
    public IReadOnlyList<DialogPhrase> Phrases => _phrases;
}
