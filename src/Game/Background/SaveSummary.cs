using Engine;
using Game.Config;
using Game.Models;
using Services.Storage;
using SVCore;

namespace Game.Background;

/// <summary>What tells one save from another for the player.</summary>
/// <param name="Level">The level that comes next.</param>
/// <param name="SavedAt">When it was saved, as the clock on the wall showed it.</param>
readonly record struct SaveSummary(LevelId Level, int Coins, DateTime SavedAt)
{
    static IStorageService Storage => AppServicesHost.Storage;

    /// <summary>The save that is being played.</summary>
    public static SaveSummary Present => new(
        CoreHub.Models.Get<ProgressModel>().Current.Value,
        CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Soft),
        Storage.SavedUntil);

    /// <summary>Looks into another save. Null when this program cannot read it.</summary>
    public static async Task<SaveSummary?> ReadAsync(string file)
    {
        if (await Storage.ReadFromAsync<ProgressSaveData>(file) is not { } progress
            || await Storage.ReadFromAsync<PlayerSaveData>(file) is not { } player)
            return null;
        var level = ProgressModel.FindNextLevel(progress, CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB);
        return new(level, player.GetBalance(CurrencyTypeEnum.Soft), Calendar.ToWallClock(await Storage.FindTimeAsync(file)));
    }
}
