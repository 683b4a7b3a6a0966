using Engine;
using Game.Equipment;
using Game.Level;
using Game.Models;
using SVCore;

namespace Game.Tutorial;

/// <summary>
/// Lets an arrow show a new player what to tap next: at once in the very first level, and in those after it when he does nothing for a while.
/// </summary>
public sealed class FirstSteps : Behaviour
{
    const float SecondsBetweenLooks = 0.2f;

    public UIFloatingHint? Arrow;

    /// <summary>Of the first restaurant, up to which the player is helped.</summary>
    public int LastLevel = 5;

    /// <summary>Of the level, after which somebody who has played before is helped.</summary>
    public float SecondsToThink = 5;

    readonly ReactiveValue<Transform?> _point = new();
    HangingHint? _arrow;
    GameSession? _session;
    NextTap? _next;
    BaseViewPlacement? _meant;
    float _untilLook, _sinceMeant;

    /// <summary>In it nobody loses his patience, so that whoever plays for the first time can look around.</summary>
    public static bool IsFirstLevel(LevelId level) => level == LevelId.First;

    protected override void OnUpdate()
    {
        _sinceMeant += Time.Delta;
        _untilLook -= Time.Delta;
        if (_untilLook > 0)
            return;
        _untilLook = SecondsBetweenLooks;
        Follow(GameSessionContext.Running is { State: SessionState.Play, IsLevelCompleted: false, Session: { LevelConfig.Number: var level } session }
            && level.Restaurant == 1 && level.Level <= LastLevel ? session : null);
        var atDesk = _next?.ForAdministrator();
        var meant = atDesk is TableViewPlacement ? null : atDesk ?? _next?.ForWaiter();   // tables to choose from have arrows of their own
        if (meant != _meant)
            (_meant, _sinceMeant) = (meant, 0);
        var isHelped = meant != null && (IsFirstLevel(_session!.LevelConfig!.Number) || _sinceMeant >= SecondsToThink);
        _arrow ??= new(Arrow, 1, _point);
        _point.Value = isHelped ? PointOver(meant!.ShownView) : null;
        _arrow.IsWanted = isHelped;
    }

    void Follow(GameSession? session)
    {
        if (session == _session)
            return;
        _next?.Dispose();
        (_session, _next) = (session, session == null ? null : new(session));
    }

    static Transform? PointOver(AnimatedViewBase? view) => view switch
    {
        ReceptionView desk => desk.HintPoint,
        TableView table => table.HintPoint,
        ProductionMachineView machine => machine.PointerPosition,
        _ => null,
    };

    protected override void OnDestroy()
    {
        Follow(null);
        _arrow?.Dispose();
    }
}
