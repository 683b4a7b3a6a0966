using Binding;
using Engine;
using SVCore;

namespace Game.Ui;

/// <summary>
/// A tap anywhere shows the button that skips the film. A player who goes on tapping beside it skips the film too, and a single tap by
/// mistake is forgotten.
/// </summary>
public sealed class UICutsceneSkipContext : BaseUIContext
{
    const float Tap = 0.5f, LossPerSecond = 0.25f;   // of the way to skipping

    readonly FloatProperty _skipPhase = new();
    readonly BoolProperty _skipVisible = new();

    [GameHotkey(InputActionType.NavBack)]
    public void FeedSkip()
    {
        _skipPhase.Value += Tap;
        if (_skipPhase.Value >= 1)
            Skip();
    }

    public void Skip() => GetState<CutsceneState>().Skip();

    protected override void OnActivate()
    {
        base.OnActivate();
        _skipPhase.Value = 0;
        _skipVisible.Value = false;
    }

    protected override void OnUpdate()
    {
        _skipPhase.Value = Math.Clamp(_skipPhase.Value - LossPerSecond * Time.Delta, 0, 1);
        _skipVisible.Value = _skipPhase.Value > 0;
    }
}

/// <summary>The little theatre around a film.</summary>
public sealed class UICutsceneFrame : BaseUIContext;
