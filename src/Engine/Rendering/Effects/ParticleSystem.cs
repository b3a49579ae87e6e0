using System.Buffers;
using System.Numerics;

namespace Tolerance.Engine;

/// <summary>How particles are thrown out and what becomes of them. Shared by all systems that look alike.</summary>
public sealed class ParticleStyle : IAsset
{
    public SpritePicture picture = SpritePicture.Glow;
    /// <summary>How many come out at once when it starts, and how many a second for the duration.</summary>
    public int burst;
    public float rate;
    public float duration = 0.1f;
    public bool loop;
    /// <summary>Ranges: seconds of life, metres a second, metres across at the start and what factor they grow by.</summary>
    public Vector2 life = new(0.3f, 0.6f), speed = new(1, 2), size = new(0.05f, 0.1f);
    public float growth = 1;
    /// <summary>Half the opening around the object's forward direction in degrees, and metres around its place.</summary>
    public float spread = 20, radius;
    public float gravity, drag;
    /// <summary>Degrees a second at most, either way.</summary>
    public float spin;
    /// <summary>How many times as long as wide, along the way they fly.</summary>
    public float stretch = 1;
    public Color start = Color.white, end = Color.white.WithAlpha(0);
    /// <summary>Brightness, and whether they shine (1) or cover (0). What covers is lit by the room.</summary>
    public float intensity = 1, glow = 1;
    /// <summary>Whether they go along with the object, as a flash at the muzzle does.</summary>
    public bool attached;
}

/// <summary>Throws particles and moves them.</summary>
public sealed class ParticleSystem : SpriteRenderer
{
    private struct Particle
    {
        public Vector3 Place, Speed;
        public float Age, Life, Size, Angle, Spin;
    }

    private const int Most = 256;
    /// <summary>Looks only; the game's own dice stay untouched.</summary>
    private static readonly Random Dice = new(7);

    [NotCloned] private Particle[] particles = [];
    [NotCloned] private int count, version;
    [NotCloned] private float played, owed;

    public ParticleStyle style = new();
    public bool playOnEnable;
    /// <summary>Shines as long as particles are thrown, as fire does.</summary>
    public Light? light;

    /// <summary>Whether it throws particles now, or some still fly.</summary>
    public bool isPlaying => isEmitting || count > 0;
    public bool isEmitting { get; private set; }

    /// <param name="withChildren">Also starts those below, as for a shot made of flash, sparks and smoke.</param>
    public void Play(bool withChildren = true)
    {
        (isEmitting, played, owed) = (true, 0, 0);
        if (light.IsAlive()) light.enabled = true;
        for (var i = 0; i < style.burst; i++) Throw();
        if (withChildren)
            foreach (var child in transform.Children) PlayBelow(child);
    }

    /// <summary>Throws no more; what flies goes on.</summary>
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
        GiveBack();
    }

    /// <summary>A mark on a wall stays for long after its dust has settled: the room for it goes to the next.</summary>
    private void GiveBack()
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
                var place = style.attached ? transform.TransformPoint(particles[i].Place) : particles[i].Place;
                var reach = new Vector3(particles[i].Size * MathF.Max(1, style.growth) * MathF.Max(1, style.stretch));
                (min, max) = (Vector3.Min(min, place - reach), Vector3.Max(max, place + reach));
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
            played += seconds;
            for (owed += style.rate * seconds; owed >= 1; owed--) Throw();
            if (!style.loop && played >= style.duration) EndEmission();
        }
        if (count == 0) return;
        var slowed = MathF.Exp(-style.drag * seconds);
        for (var i = count - 1; i >= 0; i--)
        {
            ref var particle = ref particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life) { particle = particles[--count]; continue; }
            particle.Speed.Y -= style.gravity * seconds;
            particle.Speed *= slowed;
            particle.Place += particle.Speed * seconds;
            particle.Angle += particle.Spin * seconds;
        }
        version++;
        if (count == 0 && !isEmitting) GiveBack();
    }

    internal override void Write(SpriteList list)
    {
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref particles[i];
            float t = particle.Age / particle.Life, size = particle.Size * float.Lerp(1, style.growth, MathF.Sqrt(t)) / 2;
            var place = style.attached ? transform.TransformPoint(particle.Place) : particle.Place;
            Vector3 right, up;
            if (style.stretch > 1)
            {
                var along = style.attached ? transform.TransformDirection(particle.Speed) : particle.Speed;
                right = along.LengthSquared() > 1e-8f ? Vector3.Normalize(along) : list.Right;
                var side = Vector3.Cross(right, place - list.Eye);
                up = side.LengthSquared() > 1e-12f ? Vector3.Normalize(side) * size : list.Up * size;
                right *= size * style.stretch;
            }
            else
            {
                var (sine, cosine) = MathF.SinCos(particle.Angle);
                right = (list.Right * cosine + list.Up * sine) * size;
                up = (list.Up * cosine - list.Right * sine) * size;
            }
            list.Quad(place, right, up, style.picture, Color.Lerp(style.start, style.end, t), style.intensity, style.glow, lit: style.glow < 1);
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

    private void Throw()
    {
        if (count == Most) return;
        if (count == particles.Length)
        {
            var more = ArrayPool<Particle>.Shared.Rent(Math.Max(16, count * 2));
            particles.AsSpan(0, count).CopyTo(more);
            GiveBack();
            particles = more;
        }
        float around = Dice.NextSingle() * MathF.Tau, lean = style.spread * Angles.ToRadians * MathF.Sqrt(Dice.NextSingle());
        var way = new Vector3(MathF.Sin(lean) * MathF.Cos(around), MathF.Sin(lean) * MathF.Sin(around), MathF.Cos(lean));
        var from = new Vector3(MathF.Cos(around), MathF.Sin(around), 0) * (style.radius * Dice.NextSingle());
        var speed = way * Between(style.speed);
        particles[count++] = new()
        {
            Place = style.attached ? from : transform.TransformPoint(from), Speed = style.attached ? speed : transform.TransformDirection(speed),
            Life = Between(style.life), Size = Between(style.size), Angle = Dice.NextSingle() * MathF.Tau,
            Spin = (Dice.NextSingle() * 2 - 1) * style.spin * Angles.ToRadians,
        };
        version++;
    }

    private static float Between(Vector2 range) => float.Lerp(range.X, range.Y, Dice.NextSingle());
}
