using System.Threading;
using Binding;
using Engine;
using Game.Models;
using SVCore;

namespace Game.Progression;

/// <summary>A single reward, which pops up in the middle and bobs until the player takes it.</summary>
public sealed class UISingleRewardContext : UIBaseRewardContext
{
    // Seconds, and units of the interface.
    public float ShowDelay = 1, ShowFullDelay = 0.3f, RevealPeriod = 0.3f, ButtonDelay = 1;
    public float SwingAmplitude = 100, SwingPeriod = 3;

    readonly BoolProperty _isUiVisible = new(), _isButtonVisible = new(), _isGolden = new();
    readonly LocalizedStringProperty _name = new();
    readonly AsyncTaskGate _closingTask = new(AsyncTaskGate.Mode.Exception);

    [GameHotkey(InputActionType.NavBack)]
    public void Close()
    {
        if (IsStatesBusy || _closingTask.IsBusy || !_isButtonVisible.Value)
            return;
        _isUiVisible.Value = false;
        _closingTask.Run(() => CollectAsync(GetOnDeactivateCancellationToken())).Forget();
    }

    protected override Vector3 GetTargetPosition(int index, int total) => Rewards[0].View.Parent!.Position;

    protected override async Task PlayRevealAnimationAsync(CancellationToken token)
    {
        _isGolden.Value = Data.Source == RewardSource.Golden;
        _isButtonVisible.Value = false;
        _isUiVisible.Value = true;
        Rewards.Clear();
        _name.Value = Data.Entries[0].Reward.LocalizedName;
        var reward = AddReward(Data.Entries[0]);
        reward.View.LocalScale = Vector3.Zero;
        await Wait.UnscaledSeconds(ShowDelay, token);
        reward.View.ScaleTo(1, RevealPeriod).SetEase(Ease.OutBack).SetUnscaled();
        Bobbing.Begin(reward.View, SwingAmplitude, SwingPeriod, RevealPeriod * 0.75f);
        await Wait.UnscaledSeconds(RevealPeriod + ShowFullDelay, token);
        reward.SetMode(true);
        await Wait.UnscaledSeconds(ButtonDelay, token);
        _isButtonVisible.Value = true;
    }
}
