using Binding;
using Game.Models;
using SVCore;

namespace DevTools;

/// <summary>Gives the player levels, coins, lives, another day and other things.</summary>
public sealed class UIMainMenuDebugContext : BaseDebugUIContext
{
    readonly StringProperty _state = new();
    readonly StringProperty _lessons = new();

    public void AddCoins() => Cheats.Give(CurrencyTypeEnum.Soft, 500);

    public void AddCrystals() => Cheats.Give(CurrencyTypeEnum.Hard, 50);

    public void AddBoosts() => Cheats.AddBoosts(3);

    public void RefillLives() => Cheats.RefillLives();

    public void GoBackOneLevel() => Cheats.Move(-1);

    public void GoOnOneLevel() => Cheats.Move(1);

    public void GoOnTenLevels() => Cheats.Move(10);

    public void OpenNextRestaurant() => Cheats.OpenNextRestaurant();

    public void AddHour() => CoreHub.Time.AddDebugHours(1);

    public void AddDay() => CoreHub.Time.AddDebugDays(1);

    public void ResetTime() => CoreHub.Time.ResetDebugOffset();

    public void BeginEvents() => Cheats.BeginEvents();

    public void SwitchLessons() => Cheats.SetLessons(!Cheats.AreLessonsOn);

    public void RepeatLessons() => Cheats.RepeatLessons();

    public void RestartGame() => CoreHub.States.RestartGame();

    protected override void OnUpdate()
    {
        if (!PanelVisible.Value)
            return;
        _state.Value = Cheats.Describe();
        _lessons.Value = Cheats.AreLessonsOn ? "NO LESSONS" : "LESSONS";
    }
}
