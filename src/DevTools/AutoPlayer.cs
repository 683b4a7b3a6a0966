using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;

namespace DevTools;

/// <summary>Plays levels by tapping what <see cref="NextTap"/> says, so that developers can watch one to its end.</summary>
public sealed class AutoPlayer : Behaviour
{
    /// <summary>Seconds of the game between two taps. A person needs 1 to 1.5.</summary>
    public float SecondsBetweenTaps = 0.25f;

    GameSession? _session;
    NextTap? _next;
    float _wait;

    /// <summary>Starts this player, and a <see cref="LessonPlayer"/> who takes part in the lessons.</summary>
    public static void Begin() => new SceneObject("Player", null, typeof(AutoPlayer), typeof(LessonPlayer));

    protected override void OnUpdate()
    {
        _wait -= Time.Delta;
        var context = CoreHub.ContextManager?.Get<GameSessionContext>();
        if (context?.Session != _session)
            Follow(context?.Session);
        if (_wait > 0 || LessonPlayer.IsAsked || context is not { State: SessionState.Play, IsLevelCompleted: false, Session: { } session })
            return;
        _wait = SecondsBetweenTaps;
        Tap(_next!.ForAdministrator());
        if (_next.ForWaiter() is { } next)
            Tap(next);
        else if (_next.IsFree(AgentType.Waiter) && _next.FindDirt() != null)
            session.AgentManager.WaiterHands!.RemoveSlot(HandSlot.Left);   // a dish for a guest who has gone
    }

    /// <summary>Plays this level from now on, and lets go of the former one and its restaurant.</summary>
    void Follow(GameSession? session)
    {
        _next?.Dispose();
        _next = session == null ? null : new(session);
        _session = session;
    }

    static void Tap(BaseViewPlacement? equipment) => equipment?.ShownView?.CastBegin(-1, 0, 0);

    protected override void OnDestroy() => _next?.Dispose();
}
