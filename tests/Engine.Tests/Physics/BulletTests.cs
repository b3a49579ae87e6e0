using System.Numerics;

namespace Tolerance.Engine.Tests;

public class BulletTests
{
    [Theory]
    [InlineData(10), InlineData(60), InlineData(313), InlineData(1000)]
    public void A_hundred_shots_at_a_thin_plate_give_a_hundred_contacts(float speed)
    {
        using var game = new HeadlessGame();
        var plate = PhysicsScene.Box(new(0, 0, 30), new(2, 2, 0.02f), "Plate").AddComponent<ContactRecorder>();
        for (int shot = 0; shot < 100; shot++)
        {
            Rigidbody bullet = PhysicsScene.Bullet(new(shot % 10 * 0.1f - 0.5f, shot / 10 * 0.1f - 0.5f, 0), Vector3.UnitZ * speed);
            bullet.sceneObject.AddComponent<ContactRecorder>().Then = _ => SceneObject.Destroy(bullet.sceneObject);
            game.Advance(0.037f);
        }
        game.Advance(30 / speed + 0.1f);
        Assert.Equal(100, plate.Hits.Count);
        Assert.All(plate.Hits, hit =>
        {
            Assert.Equal(29.99f, hit.contact.point.Z, 0.003f);
            Assert.Equal(1, hit.contact.normal.Z, 0.01f); // out of the bullet's surface
            Assert.Equal(speed, hit.relativeVelocity.Length(), speed * 0.01f);
        });
    }

    [Fact]
    public void One_bullet_used_again_and_again_hits_near_and_far_alike()
    {
        using var game = new HeadlessGame();
        ContactRecorder near = PhysicsScene.Box(new(0, 0, 8), new(1, 1, 0.02f), "Near").AddComponent<ContactRecorder>(),
            far = PhysicsScene.Box(new(0, 5, 60), new(1, 1, 0.02f), "Far").AddComponent<ContactRecorder>();
        Rigidbody bullet = PhysicsScene.Bullet(Vector3.Zero, Vector3.Zero);
        bullet.sceneObject.AddComponent<ContactRecorder>().Then = _ => bullet.sceneObject.SetActive(false);
        for (int shot = 0; shot < 100; shot++)
        {
            bullet.transform.position = new(0, shot % 2 * 5, 0);
            bullet.sceneObject.SetActive(true);
            bullet.velocity = Vector3.UnitZ * 900;
            for (int frames = 0; bullet.sceneObject.activeSelf && frames < 20; frames++) game.Frame();
        }
        Assert.Equal((50, 50), (near.Hits.Count, far.Hits.Count));
    }

    [Theory]
    [InlineData(0, 0, -8), InlineData(0, 0, 8), InlineData(6, 0, 0)]
    public void Plates_that_are_moved_by_the_game_are_never_missed(float x, float y, float z)
    {
        using var game = new HeadlessGame();
        var velocity = new Vector3(x, y, z);
        SceneObject plate = PhysicsScene.Box(Vector3.Zero, new(8, 8, 0.02f));
        var witness = plate.AddComponent<ContactRecorder>();
        for (int shot = 0; shot < 100; shot++)
        {
            Vector3 start = new(0, 0, 20 + shot * 0.173f);
            plate.transform.position = start;
            game.Frame();
            Rigidbody bullet = PhysicsScene.Bullet(Vector3.Zero, Vector3.UnitZ * 1000);
            bullet.sceneObject.AddComponent<ContactRecorder>().Then = _ => SceneObject.Destroy(bullet.sceneObject);
            for (int frame = 1; frame < 12; frame++)
            {
                plate.transform.position = start + velocity * (frame / 60f);
                game.Frame();
            }
        }
        Assert.Equal(100, witness.Hits.Count);
    }

    [Fact]
    public void A_falling_and_spinning_plate_is_hit_and_pushed()
    {
        using var game = new HeadlessGame();
        Rigidbody plate = PhysicsScene.Box(new(0, 3, 40), new(3, 3, 0.02f)).AddComponent<Rigidbody>();
        plate.mass = 5;
        var hits = plate.sceneObject.AddComponent<ContactRecorder>();
        plate.angularVelocity = new(3, 0, 0);
        game.Advance(0.2f);
        Rigidbody bullet = PhysicsScene.Bullet(new(0, 2.8f, 0), Vector3.UnitZ * 700);
        bullet.mass = 0.01f;
        game.Advance(0.2f);
        Assert.InRange(plate.velocity.Z, 0.5f, 3f); // 7 Ns into 5 kg, with some of it given back
        Assert.Single(hits.Hits);
    }

    [Fact]
    public void Casts_hit_a_bullet_in_flight_at_its_position()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, 0, 200), new(9, 9, 1), "Wall");
        Rigidbody bullet = PhysicsScene.Bullet(Vector3.Zero, Vector3.UnitZ * 500);
        game.Advance(0.1f);
        float distance = bullet.transform.position.Z;
        Assert.InRange(distance, 30, 60);
        var found = new RaycastHit[4];
        var reached = new Collider[4];
        Assert.True(Physics.Raycast(new(0, 0, 10), Vector3.UnitZ, out RaycastHit hit));
        Assert.Same(bullet, hit.rigidbody);
        Assert.Equal(distance - 10, hit.distance, 0.01f);
        Assert.Equal(2, Physics.RaycastAll(new(0, 0, 10), Vector3.UnitZ, 500, found));
        Assert.True(Physics.SphereCast(new(0.2f, 0, 10), 0.3f, Vector3.UnitZ, 500, out hit) && hit.rigidbody == bullet);
        Assert.Equal(1, Physics.OverlapSphere(new(0, 0, distance + 1), 1.1f, reached));
        Assert.False(Physics.Raycast(new(1, 0, 10), Vector3.UnitZ, 100, out _));
    }

    [Fact]
    public void A_bullet_passes_through_triggers_and_notifies_them()
    {
        using var game = new HeadlessGame();
        SceneObject gate = PhysicsScene.Box(new(0, 0, 10), new(1, 1, 0.1f), "Gate");
        gate.GetComponent<BoxCollider>()!.isTrigger = true;
        var watch = gate.AddComponent<ContactRecorder>();
        var wall = PhysicsScene.Box(new(0, 0, 20), Vector3.One, "Wall").AddComponent<ContactRecorder>();
        PhysicsScene.Bullet(Vector3.Zero, Vector3.UnitZ * 900);
        game.Advance(0.2f);
        Assert.Equal(["in Bullet", "out Bullet"], watch.Notes);
        Assert.Single(wall.Hits);
    }

    [Fact]
    public void A_grenade_bounces_off_the_wall_and_comes_to_rest_on_the_floor()
    {
        using var game = new HeadlessGame();
        PhysicsScene.Box(new(0, -0.5f, 0), new(40, 1, 40), "Floor");
        PhysicsScene.Box(new(0, 5, 8), new(40, 10, 0.1f), "Wall");
        Rigidbody grenade = PhysicsScene.Ball(new(0, 1.5f, 0), 0.04f);
        grenade.collisionDetectionMode = CollisionDetectionMode.Continuous;
        grenade.GetComponent<Collider>()!.sharedMaterial = new("Steel") { bounciness = 0.4f };
        grenade.angularDrag = 5; // it isn't a perfect sphere
        grenade.velocity = new(0, 3, 18);
        game.Advance(8);
        Assert.InRange(grenade.transform.position.Z, -20, 7.97f);
        Assert.Equal(0.04f, grenade.transform.position.Y, 0.02f);
        Assert.True(grenade.velocity.Length() < 1);
    }
}
