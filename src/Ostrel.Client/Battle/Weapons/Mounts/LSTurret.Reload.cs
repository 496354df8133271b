using System.Numerics;

namespace Ostrel.Client.Battle;

/// <remarks>Two waits: a short one between shots, and a long reload once the magazine is empty.</remarks>
public sealed partial class LSTurret
{
    private double _shotAt,
        _reloadAt;
    private bool _isReloading,
        _wasStocked;

    public int AmmunitionCount
    {
        get;
        set => field = Math.Min(Math.Abs(value), DefaultAmmunitionCount);
    }

    /// <summary>1 unless a long reload runs.</summary>
    public float ReloadProgressValue => _isReloading && ReloadTime > 0 ? (float)(Now - _reloadAt) / ReloadTime : 1;

    public float RestReloadTime => _isReloading ? ReloadTime - (float)(Now - _reloadAt) : 0;

    /// <summary>0 during a long reload; goes on rising above 1.</summary>
    public float ShortReloadProgressValue => _isReloading ? 0 : (float)(Now - _shotAt) / FiringRate;

    public float RestShortReloadTime => MathF.Max(FiringRate - (float)(Now - _shotAt), 0);

    private double Now => Engine.Time.Now;

    public bool IsReloadReady() => !_isReloading && Now - _shotAt > FiringRate;

    /// <summary>
    /// What another client needs to go on with the mount: its id, the ammunition, the seconds since the last shot, and those since a long
    /// reload began, or -1.
    /// </summary>
    public Vector4 Record => new(TurretId, AmmunitionCount, (float)(Now - _shotAt), _isReloading ? (float)(Now - _reloadAt) : -1);

    /// <param name="age">How many seconds ago the record was made.</param>
    public void Resume(Vector4 record, float age)
    {
        AmmunitionCount = (int)record.Y;
        _shotAt = Now - age - MathF.Max(record.Z, 0);
        _isReloading = record.W >= 0;
        _reloadAt = Now - age - record.W;
    }

    /// <summary>Only the first call counts, so that a change of the ship's properties refills nothing.</summary>
    public void InitAmmunitionCount(int count)
    {
        if (!_wasStocked)
            AmmunitionCount = count;
        _wasStocked = true;
    }

    public void Reload() => Reload(DefaultAmmunitionCount);

    public void Reload(int count)
    {
        _isReloading = false;
        AmmunitionCount += count;
        Report("On_TurretReloaded");
    }

    /// <summary>Starts the wait between two shots anew, as if the mount had fired.</summary>
    public void UnsafeLetTurretInShortReload() => _shotAt = Now;

    /// <summary>Starts a long reload that is half done.</summary>
    public void ForceInHalfTimeReload()
    {
        (_isReloading, _reloadAt) = (true, Now - ReloadTime / 2);
        Report("On_TurretReload");
    }

    /// <summary>Makes a mount of that kind ready with a full magazine at its next update, also one that never reloads by itself.</summary>
    public void ImmediatelyFinishReload(Projectile_Type kind)
    {
        if (kind == ProjectileType)
            (_isReloading, _shotAt, _reloadAt) = (true, Now - FiringRate, Now - ReloadTime);
    }

    private void ReloadIfEmpty()
    {
        if (AmmunitionCount > 0 || !AutoReload)
            return;
        (_isReloading, _reloadAt) = (true, Now);
        Report("On_TurretReload");
    }
}
