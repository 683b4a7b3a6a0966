using System.Linq;
using Engine;
using Game.Background;
using Game.Startup;
using Game.World;
using GameModels;
using SVCore;

namespace Game.Tests.World;

/// <summary>What a player with a controller in his hands feels.</summary>
public sealed class VibrationTests : StartedGameTest
{
    readonly List<float> _felt = [];

    public VibrationTests() => Rumble.Motors = (_, strength, _) => _felt.Add(strength);

    static VibrationService Vibration => AppServicesHost.Vibration!;

    static SystemModel Settings => CoreHub.Models.Get<SystemModel>();

    static void TakeController() => DeviceEvents.Add(new(DeviceEventKind.ButtonDown) { Button = ControllerButton.West, Code = 3 });

    /// <summary>How often the motors have begun.</summary>
    int CountOf(Action what)
    {
        GameLoop.Play(0.5);
        _felt.Clear();
        what();
        GameLoop.Play(1);
        return _felt.Append(0).Zip(_felt.Prepend(0)).Count(static pair => pair is { First: > 0, Second: 0 });
    }

    static void Click() => CoreHub.Events.OnButtonClicked.Invoke();

    [Fact]
    public void Only_a_controller_that_is_held_can_be_felt()
    {
        Assert.Equal(0, CountOf(Click));
        TakeController();
        Assert.Equal(1, CountOf(Click));
        Assert.Equal(3, CountOf(static () => StartState.Running!.Events.OnLevelFailedWarning.Invoke()));
        Press(Key.Space);   // he plays with the keys now
        Assert.Equal(0, CountOf(Click));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Many_clicks_at_once_are_felt_as_one()
    {
        TakeController();
        Assert.Equal(2, CountOf(static () =>
        {
            for (var i = 0; i < 5; i++)
            {
                Click();
                GameLoop.Play(0.02);
            }
            GameLoop.Play(0.15);
            Click();
        }));
    }

    [Fact]
    public void Who_switches_vibrations_on_feels_that()
    {
        TakeController();
        Assert.Equal(0, CountOf(static () => Settings.ToggleVibration()));
        Assert.Equal(0, CountOf(Click));
        Assert.Equal(1, CountOf(static () => Settings.ToggleVibration()));
        Assert.True(Vibration.IsEnabled.Value);
    }

    [Fact]
    public void Every_feeling_of_the_game_exists()
    {
        TakeController();
        GameLoop.Play(0.1);
        foreach (var field in typeof(VibrationEventPresets).GetFields())
        {
            var type = (HapticType)field.GetRawConstantValue()!;
            Assert.Equal(type == HapticType.LightTriple ? 3 : 1, CountOf(() => Vibration.Play(type)));
            Assert.False(Vibration.IsPlaying(type));
        }
        Assert.Empty(Errors);
    }
}
