using Engine;
using Game.Models;
using Newtonsoft.Json;
using SVCore;

namespace Game.Tutorial;

/// <summary>What is remembered of the lessons.</summary>
[ModelPhase(ModelPhase.Instant)]
public sealed class TutorialModel : BaseModel
{
    TutorialData _record = null!;

    /// <param name="Id">Of the lesson; none before the first.</param>
    public readonly record struct Step([property: JsonProperty("id")] string? Id, [property: JsonProperty("step")] int Number)
    {
        public static Step Start(string id) => new(id, 0);

        public Step Next() => this with { Number = Number + 1 };
    }

    public ReactiveValue<Step> Current => _record.Current;

    public ReactiveValue<bool> Disabled => _record.Disabled;

    public ReactiveList<string> Completed => _record.Completed;

    protected override void OnStart() => _record = CoreHub.ContextManager.Get<StorageContext>().Get<TutorialData>();

    protected override void OnReset() => _record.ResetToDefaults();
}
