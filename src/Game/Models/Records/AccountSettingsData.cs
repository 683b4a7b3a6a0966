using System.Reactive;
using Engine;
using GameModels;
using Newtonsoft.Json;
using Services.Network;
using Services.Storage;
using SVCore;

namespace Game.Models;

/// <summary>The name by which the game server knows this device, and the account to which the player's progress belongs.</summary>
public sealed class AccountSettingsData : StoredDataRecord<AccountSettingsData>, IDeviceIdProvider
{
    [JsonProperty("device_id")] public readonly ReactiveValue<string> DeviceId = new("");

    /// <summary>The first account that had an identity outside the game. It is never replaced.</summary>
    [JsonProperty("baid")] public readonly ReactiveValue<string> BoundAccountId = new("");

    /// <summary>Which of the reminders to sign in the player has seen last.</summary>
    [JsonProperty("sir")] public readonly ReactiveValue<int> ReminderLevelIndex = new();

    public override string StorageKey => "settings";

    protected override IObservable<Unit> FieldChanges => ChangesOf(DeviceId, BoundAccountId, ReminderLevelIndex);

    public string GetDeviceId(bool regenerate)
    {
        if (regenerate)
            DeviceId.Value = Guid.NewGuid().ToString();
        else if (string.IsNullOrEmpty(DeviceId.Value))
            DeviceId.Value = CoreHub.Models.Get<SystemModel>().InstallationId;
        return DeviceId.Value;
    }

    public void BindAccount(bool hasSocial, string accountId, string? localUserId)
    {
        if (!string.IsNullOrEmpty(localUserId))
            DeviceId.Value = localUserId;
        if (hasSocial && string.IsNullOrEmpty(BoundAccountId.Value))
            BoundAccountId.Value = accountId;
    }

    public override void ResetToDefaults()
    {
        DeviceId.Value = "";
        BoundAccountId.Value = "";
        ReminderLevelIndex.Value = 0;
    }
}
