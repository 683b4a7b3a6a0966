namespace Game.Clients;

/// <summary>Marks what a station can hand on with the result of a wish.</summary>
public interface IWishPayload;
