using System.Linq;
using Engine;
using Varnholt.Tools.Collections;

namespace Game.Tutorial;

/// <summary>Everybody who speaks to the player, with a portrait for each mood.</summary>
public sealed class DialogSpeakers : Asset
{
    [Authored] readonly EngineSerializedDictionary<int, DialogSpeaker> _speakers = [];

    /// <summary>Finds a speaker. For a number that nobody has, the first one speaks.</summary>
    public DialogSpeaker? GetSpeaker(int id) => _speakers.GetValueOrDefault(id) ?? _speakers.Values.FirstOrDefault();

    [Authored]
    public sealed class DialogSpeaker
    {
        [Authored] public readonly LocalizedString Name;
        [Authored] readonly EngineSerializedDictionary<DialogPhrase.EmotionEnum, Sprite> _portraits = [];

        /// <summary>Finds the portrait for a mood. A mood without one gets the usual portrait.</summary>
        public Sprite? GetPortrait(DialogPhrase.EmotionEnum emotion) =>
            _portraits.GetValueOrDefault(emotion) ?? _portraits.GetValueOrDefault(DialogPhrase.EmotionEnum.Default);
    }
}
