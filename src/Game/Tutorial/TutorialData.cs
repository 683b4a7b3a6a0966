using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Tutorial;

/// <summary>Saves which lessons the player has had.</summary>
public sealed class TutorialData : StoredDataRecord<TutorialData>
{
    /// <summary>How far the player is in the lesson that was begun last.</summary>
    [JsonProperty("step")] public readonly ReactiveValue<TutorialModel.Step> Current = new();

    /// <summary>The player wants no lessons.</summary>
    [JsonProperty("dis")] public readonly ReactiveValue<bool> Disabled = new();

    /// <summary>Ids of the lessons that the player has had, in the order in which they came to their end.</summary>
    [JsonProperty("complete")] public readonly ReactiveList<string> Completed = [];

    public override string StorageKey => "tutorial";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Current, Disabled, Completed);

    public override void ResetToDefaults()
    {
        Current.Value = default;
        Disabled.Value = false;
        Completed.Clear();
    }
}
