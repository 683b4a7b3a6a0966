using System.Threading;
using Binding;
using Engine;

namespace Game.Progression;

/// <summary>A reward window that goes on with a tap anywhere. A player who hesitates is told to tap.</summary>
public abstract class UITappedRewardContext : UIBaseRewardContext
{
    const double HintDelay = 2;   // seconds

    readonly StringProperty _title = new(""), _description = new("");
    readonly BoolProperty _isWaitingForClick = new(), _isClickHintVisible = new(), _isUiVisible = new();
    readonly CommandProperty _click = new();

    protected void InvokeClick() => _click.Invoke();

    protected void SetUiVisible(bool visible) => _isUiVisible.Value = visible;

    protected void ConfigureTexts()
    {
        _title.Value = Data.Title ?? "";
        _description.Value = Data.Description ?? "";
    }

    /// <summary>Waits for a tap. Earlier ones do not count.</summary>
    protected async Task WaitForClickAsync(CancellationToken token)
    {
        var isClicked = false;
        using var listening = _click.Subscribe(_ => isClicked = true);
        _isWaitingForClick.Value = true;
        _isClickHintVisible.Value = false;
        try
        {
            var hintTime = Time.UnscaledNow + HintDelay;
            await Wait.Until(() => isClicked || Time.UnscaledNow >= hintTime, token);
            _isClickHintVisible.Value = !isClicked;
            await Wait.Until(() => isClicked, token);
        }
        finally
        {
            _isWaitingForClick.Value = false;
            _isClickHintVisible.Value = false;
        }
    }
}
