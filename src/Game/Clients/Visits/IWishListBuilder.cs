using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Clients;

/// <summary>Plans the whole visit of a guest, as a restaurant is used to it.</summary>
public interface IWishListBuilder
{
    /// <param name="level">Decides which equipment is there yet.</param>
    List<WishStep> BuildWishList(ClientSequenceJConfig.DerandomizedSequence.DerandomizedNode node, LevelId level, RestaurantConfig restaurant, FormulasEvaluator formulas);
}
