using Game.Config;
using Game.Models;
using Game.World;

namespace Game.Clients;

/// <summary>Plans the whole visit of a guest in the way of one kind of restaurant.</summary>
public interface IWishListBuilder
{
    /// <param name="level">The level decides which equipment is there yet.</param>
    List<WishStep> BuildWishList(ClientSequenceJConfig.DerandomizedSequence.DerandomizedNode node, LevelId level,
        RestaurantConfig restaurant, FormulasEvaluator formulas);
}
