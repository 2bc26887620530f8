namespace Lanternloft.Engine;

/// <summary>Draws the <see cref="ParticleSystem"/> of its object in the world.</summary>
public sealed class ParticleRenderer : WorldRenderer
{
    static readonly DrawProps _ownValues = new();

    Mesh? _mesh;
    ParticleSystem? _system;
    bool _isStale;

    internal override Mesh? Shape
    {
        get
        {
            if (!_system.IsAlive() || _system.Particles.IsEmpty) return null;

            _mesh ??= new Mesh();
            if (_isStale) _system.FillMesh(_mesh, Color.White);
            _isStale = false;
            return _mesh;
        }
    }

    private protected override DrawProps OwnValues
    {
        get
        {
            _ownValues.Set(ShaderProp.MainTex, _system?.Look.Texture);
            return _ownValues;
        }
    }

    protected override void OnAwake()
    {
        _system = SceneObject.Get<ParticleSystem>()
            ?? throw new InvalidOperationException($"{this} needs a particle system on its object.");
        _system.Changed += () => _isStale = true;
        _isStale = true;
    }

    protected override void OnDestroy() => _mesh?.DestroyNow();
}
