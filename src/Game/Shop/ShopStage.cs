using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>
/// The shop's 3D backdrop: a blurred room with a case or a gun fitted into a UI rectangle. It sits far from the rest of the scene and has its own lights, so
/// the shop can open anywhere.
/// </summary>
public sealed class ShopStage : Component
{
    public const string Address = "Shop Stage";
    private const float ReturnSeconds = 0.5f;
    /// <summary>A gun rests turned towards the camera with its muzzle raised.</summary>
    private static readonly Vector3 GunAngles = new(0, 30, 15), CaseAngles = new(0, 24, 0);

    /// <summary>The room with the round table, for cases and offers, and the one with a workbench, for guns.</summary>
    public SceneObject counter = null!, workbench = null!;
    public Transform? table;
    public float tableTop;
    public Camera shopCam = null!;
    /// <summary>Camera poses: one for a case on the table, one for a gun or the empty room.</summary>
    public Transform tableCameraPose = null!, gunCameraPose = null!;
    public FramedSubject holder = null!;
    public Light wallLight = null!;
    [NotCloned] private SceneObject? subject;
    [NotCloned] private GunObject? shopGunObj;
    [NotCloned] private bool dragged;

    /// <summary>The gun that shows the shop's finishes.</summary>
    private static GunID DisplayGun => GunManager.instance.allGunsData[1].gunID;

    /// <summary>Colours the back wall: every tab and every crate has its own light. Black leaves the wall as it is.</summary>
    public void LightWall(uint color) => wallLight.color = Color.Hex(color);

    /// <summary>Shows the empty room.</summary>
    public void ShowRoom() => SetSubject(atTable: true, null, null);

    /// <summary>Spawns the display gun, out of sight. It stays for the whole visit.</summary>
    public void SpawnShopGun() => SpawnGun(DisplayGun).SetActive(false);

    public void ChangeShopGunObjTexture(CamoID finish) => shopGunObj!.Show(GunBuild.Default(DisplayGun).WithFinish(finish));

    /// <summary>Shows the display gun, or its workbench empty.</summary>
    public void ToggleShopGun(bool state, RectTransform frame)
    {
        if (state) HoldGun(frame, GunAngles);
        else SetSubject(atTable: false, null, null);
    }

    public GunCase ShowCase(string address, RectTransform frame)
    {
        GunCase shown = Assets.Instantiate(address).GetComponent<GunCase>()!;
        SetSubject(atTable: true, shown.sceneObject, frame);
        (holder.eulerAngles, holder.upright, holder.ground, holder.groundTop) = (CaseAngles, true, table, tableTop);
        holder.Hold(shown.sceneObject, shown.bounds);
        return shown;
    }

    /// <summary>Shows a build, reusing the spawned gun if it is the same model.</summary>
    public void ShowGun(GunBuild build, RectTransform frame, Vector3 angles)
    {
        if (shopGunObj?.itemID != build.Gun) SpawnGun(build.Gun);
        shopGunObj!.Show(build);
        HoldGun(frame, angles);
    }

    private void HoldGun(RectTransform frame, Vector3 angles)
    {
        GunObject gun = shopGunObj!;
        gun.SetActive(true);
        if (subject == gun.sceneObject && holder.frame == frame) return;
        SetSubject(atTable: false, gun.sceneObject, frame);
        (holder.eulerAngles, holder.upright, holder.ground) = (angles, false, null);
        holder.Hold(gun.sceneObject, gun.bounds);
        // Turned away it needs less width, and with its muzzle raised more height.
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(angles.Z));
        holder.size = new(holder.size.X * MathF.Cos(float.DegreesToRadians(angles.Y)), holder.size.Y * cos + holder.size.X * sin);
    }

    private GunObject SpawnGun(GunID id)
    {
        SceneObject.Destroy(shopGunObj?.sceneObject);
        shopGunObj = GunManager.instance.SpawnNewGun(id)!;
        shopGunObj.transform.SetParent(holder.transform, keepWorldPose: false);
        return shopGunObj;
    }

    /// <summary>Rotates the gun while it is dragged and eases it back on release.</summary>
    public void RotateByDrag(SwipeDetector swipe)
    {
        if (!swipe.sceneObject.activeInHierarchy || swipe.pinching) return;
        if (swipe.fingerOnScreen)
        {
            Tween.Kill(holder, "turn");
            dragged = true;
            holder.eulerAngles -= new Vector3(0, swipe.GetDragVector().X * swipe.swipeForce * 1080 / Screen.height, 0);
        }
        else if (dragged)
        {
            dragged = false;
            holder.eulerAngles = holder.eulerAngles with { Y = GunAngles.Y + MathF.IEEERemainder(holder.eulerAngles.Y - GunAngles.Y, 360) };
            Tweens.To(() => holder.eulerAngles, turn => holder.eulerAngles = turn, GunAngles, ReturnSeconds, holder, "turn");
        }
    }

    private void SetSubject(bool atTable, SceneObject? next, RectTransform? frame)
    {
        if (subject != next)
        {
            if (subject == shopGunObj?.sceneObject) subject?.SetActive(false); else SceneObject.Destroy(subject);
        }
        (subject, dragged) = (next, false);
        Tween.Kill(holder);
        counter.SetActive(atTable);
        workbench.SetActive(!atTable);
        Transform pose = next is not null && atTable ? tableCameraPose : gunCameraPose;
        shopCam.transform.SetLocalPose(pose.localPosition, pose.localRotation);
        holder.SetActive(next is not null);
        if (frame is not null) holder.frame = frame;
        if (table is not null) table.localPosition = Vector3.Zero;
    }
}
