using System.Text.Json;

namespace Vellaro.Server.Players;

// The game's orders and the store's purchases.
internal sealed partial class Database
{
    /// <summary>How many orders without a purchase, and how many cancelled purchases, are kept for each player.</summary>
    private const int KeptOrders = 20;

    public Order? FindOrder(string id) => Read<Order>("SELECT state FROM orders WHERE id = $1", id);

    /// <summary>Newest first.</summary>
    public List<Order> OrdersOf(long player, string product) =>
        ReadAll<Order>("SELECT state FROM orders WHERE player = $1 AND state ->> 'Product' = $2 ORDER BY state ->> 'Since' DESC", player, product);

    public void Save(Order order) =>
        Run("INSERT INTO orders VALUES ($1, $2, $3) ON CONFLICT DO UPDATE SET state = $3", order.Id, order.Player, JsonSerializer.Serialize(order));

    /// <summary>Players who only look at prices leave orders behind.</summary>
    public void ForgetOrders(long player) => Run("""
        DELETE FROM orders WHERE id IN (SELECT id FROM orders WHERE player = $1
            AND id NOT IN (SELECT state ->> 'Profile' FROM purchases WHERE player = $1)
            ORDER BY state ->> 'Since' DESC, id LIMIT -1 OFFSET $2)
        """, player, KeptOrders);

    public Purchase? FindPurchase(string token) => Read<Purchase>("SELECT state FROM purchases WHERE id = $1", token);

    public List<Purchase> PurchasesFor(string order) => ReadAll<Purchase>("SELECT state FROM purchases WHERE state ->> 'Profile' = $1", order);

    public List<Purchase> PurchasesOf(long player) => ReadAll<Purchase>("SELECT state FROM purchases WHERE player = $1", player);

    /// <summary>Deletes the player's oldest cancelled purchases.</summary>
    public void ForgetCancelled(long player) => Run("""
        DELETE FROM purchases WHERE id IN (SELECT id FROM purchases WHERE player = $1 AND state ->> 'State' = $2
            ORDER BY state ->> 'Since' DESC, id LIMIT -1 OFFSET $3)
        """, player, (int)PurchaseState.Cancelled, KeptOrders);

    public void Save(Purchase purchase) => Run("INSERT INTO purchases VALUES ($1, $2, $3) ON CONFLICT DO UPDATE SET state = $3",
        purchase.Token, purchase.Player, JsonSerializer.Serialize(purchase));
}
