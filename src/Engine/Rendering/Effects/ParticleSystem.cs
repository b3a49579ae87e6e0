using System.Buffers;
using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Emission and lifetime settings, shared by all particle systems that look alike.</summary>
public sealed class ParticleStyle : IAsset
{
    public SpriteShape shape = SpriteShape.Glow;
    /// <summary>Particles emitted at once on start, and per second for the duration.</summary>
    public int burst;
    public float rate;
    public float duration = 0.1f;
    public bool loop;
    /// <summary>Random ranges of lifetime (s), speed (m/s) and start size (m). Size grows by the factor below over the lifetime.</summary>
    public Vector2 life = new(0.3f, 0.6f), speed = new(1, 2), size = new(0.05f, 0.1f);
    public float growth = 1;
    /// <summary>The emission cone around the forward axis: half angle in degrees and base radius in metres.</summary>
    public float spread = 20, radius;
    public float gravity, drag;
    /// <summary>Maximum degrees per second, in either direction.</summary>
    public float spin;
    /// <summary>Length over width, along the velocity.</summary>
    public float stretch = 1;
    public Color start = Color.white, end = Color.white.WithAlpha(0);
    /// <summary>HDR multiplier, and blending from alpha-blended and lit (0) to additive (1).</summary>
    public float intensity = 1, additive = 1;
    /// <summary>Simulates in local space, so that particles follow the object as a muzzle flash does.</summary>
    public bool localSpace;
}

/// <summary>Emits and simulates billboard particles on the CPU.</summary>
public sealed class ParticleSystem : SpriteRenderer
{
    private struct Particle
    {
        public Vector3 Position, Velocity;
        public float Age, Life, Size, Angle, Spin;
    }

    private const int MaxParticles = 256;

    [NotCloned] private Particle[] particles = [];
    [NotCloned] private int count, version;
    [NotCloned] private float elapsed, pendingEmission;

    public ParticleStyle style = new();
    public bool playOnEnable;
    /// <summary>Enabled while the system emits.</summary>
    public Light? light;

    /// <summary>Whether it is emitting or still has live particles.</summary>
    public bool isPlaying => isEmitting || count > 0;
    public bool isEmitting { get; private set; }

    /// <param name="withChildren">Also plays child systems, as for a shot made of flash, sparks and smoke.</param>
    public void Play(bool withChildren = true)
    {
        (isEmitting, elapsed, pendingEmission) = (true, 0, 0);
        if (light.IsAlive()) light.enabled = true;
        for (var i = 0; i < style.burst; i++) Emit();
        if (withChildren)
            foreach (var child in transform.Children) PlayBelow(child);
    }

    /// <summary>Stops emitting; live particles finish.</summary>
    public void Stop(bool withChildren = true)
    {
        EndEmission();
        if (withChildren)
            foreach (var child in transform.Children) StopBelow(child);
    }

    public void Clear()
    {
        count = 0;
        version++;
        ReturnBuffer();
    }

    /// <summary>An impact effect outlives its particles by far, so the buffer goes back to the pool.</summary>
    private void ReturnBuffer()
    {
        if (particles.Length > 0) ArrayPool<Particle>.Shared.Return(particles);
        particles = [];
    }

    public override Bounds bounds
    {
        get
        {
            var at = transform.position;
            if (count == 0) return new(at, at);
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            for (var i = 0; i < count; i++)
            {
                var position = style.localSpace ? transform.TransformPoint(particles[i].Position) : particles[i].Position;
                var extent = new Vector3(particles[i].Size * MathF.Max(1, style.growth) * MathF.Max(1, style.stretch));
                (min, max) = (Vector3.Min(min, position - extent), Vector3.Max(max, position + extent));
            }
            return new(min, max);
        }
    }

    internal override int Version => version;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (playOnEnable) Play(withChildren: false);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        EndEmission();
        Clear();
    }

    protected override void LateUpdate()
    {
        var seconds = Time.deltaTime;
        if (isEmitting && seconds > 0)
        {
            elapsed += seconds;
            for (pendingEmission += style.rate * seconds; pendingEmission >= 1; pendingEmission--) Emit();
            if (!style.loop && elapsed >= style.duration) EndEmission();
        }
        if (count == 0) return;
        var damping = MathF.Exp(-style.drag * seconds);
        for (var i = count - 1; i >= 0; i--)
        {
            ref var particle = ref particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life) { particle = particles[--count]; continue; }
            particle.Velocity.Y -= style.gravity * seconds;
            particle.Velocity *= damping;
            particle.Position += particle.Velocity * seconds;
            particle.Angle += particle.Spin * seconds;
        }
        version++;
        if (count == 0 && !isEmitting) ReturnBuffer();
    }

    internal override void Write(SpriteBatch list)
    {
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref particles[i];
            float t = particle.Age / particle.Life, size = particle.Size * float.Lerp(1, style.growth, MathF.Sqrt(t)) / 2;
            var position = style.localSpace ? transform.TransformPoint(particle.Position) : particle.Position;
            Vector3 right, up;
            if (style.stretch > 1)
            {
                var along = style.localSpace ? transform.TransformDirection(particle.Velocity) : particle.Velocity;
                right = along.LengthSquared() > 1e-8f ? Vector3.Normalize(along) : list.Right;
                var side = Vector3.Cross(right, position - list.Eye);
                up = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) * size : list.Up * size;
                right *= size * style.stretch;
            }
            else
            {
                var (sine, cosine) = MathF.SinCos(particle.Angle);
                right = (list.Right * cosine + list.Up * sine) * size;
                up = (list.Up * cosine - list.Right * sine) * size;
            }
            list.Quad(position, right, up, style.shape, Color.Lerp(style.start, style.end, t), style.intensity, style.additive, lit: style.additive < 1);
        }
    }

    private void EndEmission()
    {
        isEmitting = false;
        if (light.IsAlive()) light.enabled = false;
    }

    private static void PlayBelow(Transform branch)
    {
        branch.sceneObject.GetComponent<ParticleSystem>()?.Play(withChildren: false);
        foreach (var child in branch.Children) PlayBelow(child);
    }

    private static void StopBelow(Transform branch)
    {
        branch.sceneObject.GetComponent<ParticleSystem>()?.Stop(withChildren: false);
        foreach (var child in branch.Children) StopBelow(child);
    }

    private void Emit()
    {
        if (count == MaxParticles) return;
        if (count == particles.Length)
        {
            var more = ArrayPool<Particle>.Shared.Rent(Math.Max(16, count * 2));
            particles.AsSpan(0, count).CopyTo(more);
            ReturnBuffer();
            particles = more;
        }
        float azimuth = Rng.Cosmetic.NextSingle() * MathF.Tau, polar = style.spread * Angles.ToRadians * MathF.Sqrt(Rng.Cosmetic.NextSingle());
        var direction = new Vector3(MathF.Sin(polar) * MathF.Cos(azimuth), MathF.Sin(polar) * MathF.Sin(azimuth), MathF.Cos(polar));
        var from = new Vector3(MathF.Cos(azimuth), MathF.Sin(azimuth), 0) * (style.radius * Rng.Cosmetic.NextSingle());
        var speed = direction * RandomIn(style.speed);
        particles[count++] = new()
        {
            Position = style.localSpace ? from : transform.TransformPoint(from), Velocity = style.localSpace ? speed : transform.TransformDirection(speed),
            Life = RandomIn(style.life), Size = RandomIn(style.size), Angle = Rng.Cosmetic.NextSingle() * MathF.Tau,
            Spin = (Rng.Cosmetic.NextSingle() * 2 - 1) * style.spin * Angles.ToRadians,
        };
        version++;
    }

    private static float RandomIn(Vector2 range) => float.Lerp(range.X, range.Y, Rng.Cosmetic.NextSingle());
}
