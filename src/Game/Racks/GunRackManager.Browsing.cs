using System.Collections;
using System.Numerics;

namespace Tolerance.Game;

/// <summary>Moving between racks and spawning their guns.</summary>
public sealed partial class GunRackManager
{
    private const float cooldownTime = 0.2f, EntrySeconds = 0.5f, EntryStep = 0.52f, NeighbourPause = 0.05f;
    private static readonly Color OtherPage = new(0.5f, 0.5f, 0.5f);

    private Routine? fillingNeighbours;

    /// <summary>Shows the first rack of a visit with a short dolly-in.</summary>
    private IEnumerator Enter()
    {
        (interactableClick, markedSlot) = (false, null);
        currentGunRack = room!.activeGunRack[lastPageIndex];
        Vector3 position = currentGunRack.goToGunRangeCamPos.position;
        gunRackCamera!.transform.position = position - new Vector3(0, 0, EntryStep);
        gunRackCamera.transform.TweenPosition(position, EntrySeconds);
        Refresh();
        SpawnGunRackDisplayGun(lastPageIndex); // all at once: the loading screen still covers the room
        yield return new WaitSeconds(cooldownTime);
        interactableClick = true;
        Refresh();
        fillingNeighbours = StartRoutine(FillNeighbours());
    }

    /// <summary>Goes to the rack before or after this one. The next visit starts there, too.</summary>
    private void ChangeToNeighbour(int by)
    {
        lastPageIndex = currentGunRack!.rackIndex + by;
        ChangeGunRack(lastPageIndex);
    }

    /// <summary>Goes to another rack.</summary>
    public void ChangeGunRack(int index)
    {
        if (index < 0 || index >= room!.activeGunRack.Count) { Log.Warning("Rack index out of bound"); return; }
        if (index == currentGunRack!.rackIndex) return;
        AudioManager.instance.PlayWoosh2();
        StartRoutine(MoveCameraToCurrentGunRack(room.activeGunRack[index]));
    }

    private IEnumerator MoveCameraToCurrentGunRack(GunRack to)
    {
        (interactableClick, markedSlot) = (false, null);
        fillingNeighbours?.Stop();
        currentGunRack = to;
        Refresh();
        Tween move = gunRackCamera!.transform.TweenPosition(to.goToGunRangeCamPos.position, cooldownTime).SetEase(Ease.InOutQuad);
        // One gun per frame, to avoid a hitch.
        foreach (GunRackSlot slot in to.currentRackStyle.gunSlots)
            if (Hang(slot)) yield return null;
        // Resume at the end of the frame in which the camera arrives, not a frame later.
        while (move.IsActive) yield return new WaitEndOfFrame();
        interactableClick = true;
        Refresh();
        fillingNeighbours = StartRoutine(FillNeighbours());
    }

    /// <summary>Fills the adjacent racks, which are visible in a wide window and likely to be visited next, and clears the others.</summary>
    private IEnumerator FillNeighbours()
    {
        if (!room.IsAlive()) yield break;
        ClearGunDisplaysInOtherRacks(currentGunRack!.rackIndex);
        foreach (GunRack rack in room.activeGunRack)
        {
            if (Math.Abs(rack.rackIndex - currentGunRack!.rackIndex) != 1) continue;
            foreach (GunRackSlot slot in rack.currentRackStyle.gunSlots)
                if (Hang(slot)) yield return new WaitSeconds(NeighbourPause);
        }
    }

    private void SpawnGunRackDisplayGun(int rackIndex)
    {
        foreach (GunRackSlot slot in room!.activeGunRack[rackIndex].currentRackStyle.gunSlots) Hang(slot);
    }

    /// <summary>Destroys the display guns of all racks but one and its neighbours.</summary>
    private void ClearGunDisplaysInOtherRacks(int keep)
    {
        foreach (GunRack rack in room!.activeGunRack)
            if (Math.Abs(rack.rackIndex - keep) > 1)
                foreach (GunRackSlot slot in rack.currentRackStyle.gunSlots) slot.ClearGunDisplay();
    }

    /// <returns>Whether there was a gun to hang.</returns>
    private bool Hang(GunRackSlot slot)
    {
        // The room may already have been unloaded while the player is leaving.
        if (!room.IsAlive()) return false;
        if (slot.HasGunDisplay() || slot.build is not { } build || GetPooledDisplayGun(build) is not { } gun) return false;
        gun.LoadToSlot(build);
        slot.OnGunRackLoad(gun);
        return true;
    }

    private void UpdatePaginationUI()
    {
        int shown = currentGunRack.IsAlive() ? currentGunRack.rackIndex : 0;
        for (int i = 0; i < paginationList.Count; i++)
            (paginationList[i].fontSize, paginationList[i].color) = i == shown ? (60, Color.white) : (40, OtherPage);
        if (!interactableClick) return; // the arrows follow when the camera has arrived
        leftButton.SetActive(shown > 0);
        rightButton.SetActive(shown + 1 < paginationList.Count);
    }
}
