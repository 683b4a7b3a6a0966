using System.Collections;
using Engine;

namespace DevTools.Gallery;

/// <summary>Gallery: ready-made movements, each of which also begins by a touch.</summary>
public sealed class MovementPage : Behaviour
{
    [Authored] Transform? _heart = null, _bell = null, _gift = null, _prize = null, _follower = null, _goal = null;
    Vector3 _start, _speed;

    protected override void OnStart()
    {
        _start = _gift!.LocalPosition;
        Run(PlayInTurn());
    }

    IEnumerator PlayInTurn()
    {
        while (true)
        {
            yield return Pause.UnscaledSeconds(0.6);
            Leap();
            yield return Pause.UnscaledSeconds(0.8);
            Ring();
            yield return Pause.UnscaledSeconds(0.8);
            Fly();
            yield return Pause.UnscaledSeconds(0.8);
            Jump();
            yield return Pause.UnscaledSeconds(0.8);
        }
    }

    public void Leap()
    {
        Tween.Kill(_heart!, complete: true);
        _heart!.PunchScale(new(0.35f, 0.35f, 0), 0.6f, vibrato: 8).SetUnscaled();
    }

    public void Ring()
    {
        Tween.Kill(_bell!, complete: true);
        _bell!.ShakeRotation(new(0, 0, 18), 0.7f, vibrato: 14, randomness: 0).SetUnscaled();
    }

    /// <summary>Throws the gift over to the prize, which feels it.</summary>
    public void Fly()
    {
        Tween.Kill(_gift!, complete: true);
        _gift!.LocalPosition = _start;
        _gift.LocalScale = Vector3.One;
        var (from, to) = (_gift.Position, _prize!.Position);
        var up = new Vector3(0, Vector3.Distance(from, to) * 0.9f, 0);
        new Sequence()
            .Append(_gift.MoveAlong(0.9f, new CurvePiece(to, from + up, to + up)).SetEase(Ease.InSine))
            .Join(_gift.ScaleTo(0.5f, 0.9f).SetEase(Ease.InQuad))
            .AppendCall(() => _prize.PunchScale(new(0.2f, -0.2f, 0), 0.4f).SetUnscaled())
            .Append(_gift.ScaleTo(0, 0.15f))
            .SetUnscaled().SetTarget(_gift);
    }

    /// <summary>Moves the goal to the other side, and somewhat higher or lower.</summary>
    public void Jump() => _goal!.LocalPosition = new(-_goal.LocalPosition.X, Engine.Random.Range(-70f, 70f), 0);

    protected override void OnUpdate() =>
        _follower!.Position = Smoothing.Follow(_follower.Position, _goal!.Position, ref _speed, 0.4f, Time.UnscaledDelta);
}
