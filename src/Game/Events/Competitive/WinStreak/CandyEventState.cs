using Game.Ui;
using SVCore;

namespace Game.Events;

/// <summary>The player learns of the sweet streak.</summary>
public sealed class CandyEventState : BaseState
{
    protected override void OnPreload() => Preload<UICandyEventContext>();

    protected override void OnActivate() => Activate<UICandyEventContext>();

    protected override void OnDeactivate() => Deactivate<UICandyEventContext>();
}

/// <summary>Says once what a row of won levels brings.</summary>
public sealed class UICandyEventContext : ReturningContext
{
    /// <summary>On to the next level, where the first sweets wait.</summary>
    public void Play()
    {
        if (!IsStatesBusy)
            GoBack(static () => GetContext<UIMainMenuPlayButtonContext>().SimulateClick());
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
    }
}
