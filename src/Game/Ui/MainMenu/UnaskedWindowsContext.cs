using Game.Level;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>
/// Opens windows over the menu that the player has not asked for. Two between two levels are enough, and a delivery is the last one: then
/// all others have to wait until the next level begins, and ask again when the player comes back.
/// </summary>
public sealed class UnaskedWindowsContext : BaseDataContext
{
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly GameSessionContext _session = null!;

    const int MostBetweenLevels = 2;

    int _left = MostBetweenLevels;

    /// <param name="isLast">No other window opens before the next level.</param>
    public void Open(Action open, bool isLast = false)
    {
        CoreHub.States.SwitchUnasked(open);
        Allow(isLast ? 0 : _left - 1);
    }

    /// <summary>Lets one more window open, for something that cannot wait until the next level has begun.</summary>
    public void AllowOne() => Allow(Math.Max(1, _left));

    void Allow(int windows)
    {
        _left = windows;
        if (windows > 0)
            _session.GameFeatures.Unlock(this, GameFeature.UIAutoWindows);
        else
            _session.GameFeatures.Lock(this, GameFeature.UIAutoWindows);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _events.OnLevelStart.AddListener(_ => Allow(MostBetweenLevels)).AddTo(OnDeactivateDisposables);
    }

    /// <summary>The game begins anew without any lock.</summary>
    protected override void OnBeforeGameRestart() => _left = MostBetweenLevels;
}
