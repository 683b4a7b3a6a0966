using Binding;
using SVCore;

namespace Game.Ui;

/// <summary>Says over a piece of equipment that somebody of the staff has too much to do already.</summary>
public sealed class UIWaiterQueueFailedElement : BaseBindingBehaviourTarget
{
    public Vector2 Size = new(60, 60);

    public readonly BoolProperty Visible = new();

    IDisposable? _showDisposable;

    public void Show(float seconds)
    {
        Visible.Value = true;
        _showDisposable?.Dispose();
        _showDisposable = CoreHub.TimeTools.GetEventTimeTracker(seconds).DoJob(null, Hide);
    }

    public void Hide() => Visible.Value = false;

    protected override void OnDestroy()
    {
        _showDisposable?.Dispose();
        base.OnDestroy();
    }
}
