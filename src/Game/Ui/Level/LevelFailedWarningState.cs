using Game.Level;
using SVCore;

namespace Game.Ui;

/// <summary>The level stands still for a moment and says why it is lost.</summary>
public sealed class LevelFailedWarningState : PausingWindowState<UILevelFailedWarningContext>
{
    /// <param name="sender">The name of what has ended the level, such as the broken rule.</param>
    /// <param name="onDone">Called once, when the player has seen the warning.</param>
    public sealed class WarningData(string sender, LevelEndReason reason, Action onDone) : RestorableStateData
    {
        public string Sender { get; } = sender;
        public LevelEndReason Reason { get; } = reason;
        public Action OnDone { get; } = onDone;
    }

    public WarningData Data => (RawData as WarningData)!;

    protected override bool PausesGame => true;
}
