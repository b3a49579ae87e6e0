namespace Tolerance.Backend.Server;

/// <summary>Defines a currency. A recharging one gains a unit every RechargeSeconds, up to RechargeMax.</summary>
public sealed record CurrencyRule(string Code, int Start, int RechargeSeconds = 0, int RechargeMax = 0)
{
    public bool Recharges => RechargeSeconds > 0;
}

/// <summary>A player's balances. Recharge is computed from stored timestamps, so it continues offline.</summary>
public sealed class Wallet
{
    private readonly Player player;

    internal Wallet(Player player) => this.player = player;

    private Title Title => player.Transaction.Title;

    /// <summary>The current balance, including recharged units; 0 for an unknown code.</summary>
    public int this[string code] => Title.Currencies.TryGetValue(code, out CurrencyRule? rule) ? Recharged(rule).Balance : 0;

    /// <summary>Seconds until the next unit; the whole interval if the balance is full.</summary>
    public int SecondsToRecharge(string code)
    {
        CurrencyRule rule = Title.Currencies[code];
        (int balance, long since) = Recharged(rule);
        long wait = rule.RechargeSeconds * 1000L;
        if (balance < rule.RechargeMax) wait -= player.Transaction.Now - since;
        return (int)((wait + 999) / 1000);
    }

    /// <summary>Adds an amount, even beyond the recharge maximum, and returns the new balance.</summary>
    public int Add(string code, int amount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        (int balance, long since) = Recharged(Title.Currencies[code]);
        return Save(code, (int)Math.Min((long)balance + amount, int.MaxValue), since);
    }

    /// <summary>Subtracts an amount. Returns false and changes nothing if the balance is too low.</summary>
    public bool TryTake(string code, int amount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        CurrencyRule rule = Title.Currencies[code];
        (int balance, long since) = Recharged(rule);
        if (balance < amount) return false;
        // A full balance doesn't recharge: the timer starts when it drops below the maximum.
        if (balance >= rule.RechargeMax) since = player.Transaction.Now;
        Save(code, balance - amount, since);
        return true;
    }

    private (int Balance, long Since) Recharged(CurrencyRule rule)
    {
        long now = player.Transaction.Now;
        (int balance, long since) = player.Database.Row(
            "SELECT balance, since FROM wallet WHERE player = ?1 AND code = ?2",
            row => (row.GetInt32(0), row.GetInt64(1)), player.Id, rule.Code) is (_, > 0) stored
            ? stored : (rule.Start, UnixTime.ToStore(player.Created));
        if (!rule.Recharges || balance >= rule.RechargeMax) return (balance, since);
        if (since > now) return (balance, now); // clock rollback: restart the interval instead of waiting for the stored time

        long period = rule.RechargeSeconds * 1000L;
        long gained = Math.Min((now - since) / period, rule.RechargeMax - balance);
        return (balance + (int)gained, since + gained * period);
    }

    private int Save(string code, int balance, long since)
    {
        player.Database.Run("""
            INSERT INTO wallet VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET balance = excluded.balance, since = excluded.since
            """, player.Id, code, balance, since);
        return balance;
    }
}
