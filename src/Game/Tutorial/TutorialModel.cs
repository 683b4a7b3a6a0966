using Engine;
using Newtonsoft.Json;
using SVCore;

namespace Game.Tutorial;

/// <summary>Knows which lessons the player has had, and how far the last one is.</summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class TutorialModel : BaseModel
{
    [InjectMark] readonly TutorialData _record = null!;

    /// <summary>How far a lesson is.</summary>
    /// <param name="Id">The id of the lesson. Null before the first one.</param>
    public readonly record struct Step([property: JsonProperty("id")] string? Id, [property: JsonProperty("step")] int Number)
    {
        public static Step Start(string id) => new(id, 0);

        public Step Next() => this with { Number = Number + 1 };
    }

    public ReactiveValue<Step> Current => _record.Current;

    /// <summary>The player wants no lessons.</summary>
    public ReactiveValue<bool> Disabled => _record.Disabled;

    /// <summary>Ids of the lessons that the player has had.</summary>
    public ReactiveList<string> Completed => _record.Completed;

    protected override void OnReset() => _record.ResetToDefaults();
}
