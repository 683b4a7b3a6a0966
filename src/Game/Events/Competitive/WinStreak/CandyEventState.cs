using Game.Ui;
using SVCore;

namespace Game.Events;

/// <summary>The player learns that levels won in a row bring sweets.</summary>
public sealed class CandyEventState : WindowState<UICandyEventContext>;

/// <summary>Says once what a row of won levels brings.</summary>
public sealed class UICandyEventContext : ReturningContext
{
    [InjectMark] readonly CandyEventModel _model = null!;

    /// <summary>Leads to the next level, where the first sweets wait.</summary>
    public void Play()
    {
        if (!IsStatesBusy)
            UIMainMenuPlayButtonContext.PlayFromWindow();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _model.IntroShown.Value = true;
    }
}
