using System.Linq;
using Engine;
using Varnholt.Tools.Collections;

namespace Game.Tutorial;

/// <summary>Who speaks to the player, and what stands behind him in each mood.</summary>
public sealed class DialogSpeakers : Asset
{
    [Authored] readonly EngineSerializedDictionary<int, DialogSpeaker> _speakers = [];

    /// <summary>The first one for a number that nobody has.</summary>
    public DialogSpeaker? GetSpeaker(int id) => _speakers.GetValueOrDefault(id) ?? _speakers.Values.FirstOrDefault();

    [Authored]
    public sealed class DialogSpeaker
    {
        [Authored] public readonly LocalizedString Name;
        [Authored] readonly EngineSerializedDictionary<DialogPhrase.EmotionEnum, Sprite> _portraits = [];

        /// <summary>The usual one for a mood that has none.</summary>
        public Sprite? GetPortrait(DialogPhrase.EmotionEnum emotion) =>
            _portraits.GetValueOrDefault(emotion) ?? _portraits.GetValueOrDefault(DialogPhrase.EmotionEnum.Default);
    }
}
