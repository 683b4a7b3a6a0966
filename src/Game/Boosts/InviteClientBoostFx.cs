using System.Threading;
using Engine;
using Game.Level;
using SVCore;

namespace Game.Boosts;

/// <summary>
/// Shows in the room that more guests are invited. One effect begins at once, even while the level stands still. The others follow
/// when the first guests can have heard the call.
/// </summary>
public sealed class InviteClientBoostFx : Behaviour
{
    const float EffectDelay = 1.35f;   // seconds of the game

    public ParticleSystem Particles = null!;
    public ParticleSystem[] EffectParticles = [];

    [Authored] EventReference _sound;
    IDisposable? _requests;
    CancellationTokenSource? _delay;

    protected override void OnStart() =>
        _requests = GameEvents.Running?.OnExtraClientRequest.AddListener(_ => PlayInviteEffect());

    protected override void OnDestroy()
    {
        _requests?.Dispose();
        _delay?.Cancel();
    }

    void PlayInviteEffect()
    {
        Particles.Stop();
        Particles.Play(withChildren: false);
        CoreHub.SoundController.Play2DSound(_sound);
        _delay?.Cancel();
        _delay = new();
        PlayLater(_delay.Token).Forget();
    }

    async Task PlayLater(CancellationToken token)
    {
        await Wait.Seconds(EffectDelay, token);
        foreach (var effect in EffectParticles)
            effect.Play();
    }
}
