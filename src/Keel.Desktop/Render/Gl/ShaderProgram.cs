/*
 * Compiles and links two sources, then asks the driver which uniforms are left and keeps them by
 * name. Numbers and vectors also go into one list and samplers into another, which MaterialBinder
 * walks for each material. The Set methods write to whichever program is in use, so Use must come
 * before them; SetTexture only binds to a unit that was fixed when the program was built. A name
 * that the program doesn't have is passed over in silence.
 */
using System.Numerics;
using System.Text;

namespace Keel.Desktop;

/// <summary>
/// A linked pair of shaders. Its own values have the defaults that the source gives them, so that a material sets only what it
/// changes; each of its textures keeps a unit.
/// </summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    private readonly uint _program;
    private readonly Dictionary<string, Uniform> _uniforms = [];
    private readonly List<Uniform> _values = [];
    private readonly List<Uniform> _samplers = [];

    public ShaderProgram(string name, string vertexSource, string fragmentSource)
    {
        uint vertex = Compile(name + ".vert", Gl.VertexShader, vertexSource);
        uint fragment = Compile(name + ".frag", Gl.FragmentShader, fragmentSource);
        _program = Gl.CreateProgram();
        Gl.AttachShader(_program, vertex);
        Gl.AttachShader(_program, fragment);
        Gl.LinkProgram(_program);
        // The program holds on to attached shaders, so deleting them now only marks them: they go
        // when the program does.
        Gl.DeleteShader(vertex);
        Gl.DeleteShader(fragment);
        int linked;
        Gl.GetProgramiv(_program, Gl.LinkStatus, &linked);
        // ShaderLibrary catches this type of exception and draws with "lit" instead, so another
        // type would get past it.
        if (linked == 0)
            throw new InvalidOperationException($"Shader {name} doesn't link: {ProgramLog()}");

        uint block;
        fixed (byte* text = "Frame\0"u8)
            block = Gl.GetUniformBlockIndex(_program, text);
        // The largest uint is the driver's answer for a block that the program doesn't have; such
        // a shader gets no frame data.
        if (block != uint.MaxValue)
            Gl.UniformBlockBinding(_program, block, FrameBlock.Binding);
        FindUniforms();
    }

    /// <summary>A value or texture of the shader: its place, its kind, and its default or texture unit.</summary>
    public readonly record struct Uniform(string Name, int Place, int Kind, Vector4 Default, int Unit);

    /// <summary>All single numbers and vectors that the source declares.</summary>
    public List<Uniform> Values => _values;

    public List<Uniform> Samplers => _samplers;

    public void Use() => Gl.UseProgram(_program);

    /// <summary>
    /// The shorter forms fill up with zeros, and the uniform's kind decides how many parts are
    /// sent: 0.5 becomes (0.5, 0, 0, 0), of which a float takes only the first.
    /// </summary>
    public void Set(string name, float value) => Set(name, new Vector4(value, 0, 0, 0));

    public void Set(string name, Vector2 value) => Set(name, new Vector4(value, 0, 0));

    public void Set(string name, Vector3 value) => Set(name, new Vector4(value, 0));

    public void Set(string name, Vector4 value)
    {
        if (_uniforms.TryGetValue(name, out Uniform uniform))
            Set(uniform, value);
    }

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        if (!_uniforms.TryGetValue(name, out Uniform uniform))
            return;
        // The place is that of the first element, and the driver fills the following ones from
        // there.
        fixed (Vector4* first = values)
            Gl.Uniform4fv(uniform.Place, values.Length, (float*)first);
    }

    public void Set(string name, in Matrix4x4 value)
    {
        if (!_uniforms.TryGetValue(name, out Uniform uniform))
            return;
        // The matrix goes over untransposed: its rows in memory become the shader's columns, so
        // "matrix * vector" there equals "vector * matrix" in System.Numerics.
        fixed (Matrix4x4* m = &value)
            Gl.UniformMatrix4fv(uniform.Place, 1, 0, (float*)m);
    }

    public static void Set(in Uniform uniform, Vector4 value)
    {
        // Kinds other than these four, such as matrices and samplers, are left alone.
        switch (uniform.Kind)
        {
            case Gl.Float:
                Gl.Uniform1fv(uniform.Place, 1, &value.X);
                break;
            case Gl.FloatVec2:
                Gl.Uniform2fv(uniform.Place, 1, &value.X);
                break;
            case Gl.FloatVec3:
                Gl.Uniform3fv(uniform.Place, 1, &value.X);
                break;
            case Gl.FloatVec4:
                Gl.Uniform4fv(uniform.Place, 1, &value.X);
                break;
        }
    }

    public void SetTexture(string name, uint texture)
    {
        if (_uniforms.TryGetValue(name, out Uniform uniform))
            SetTexture(uniform, texture);
    }

    public static void SetTexture(in Uniform uniform, uint texture)
    {
        Gl.ActiveTexture(Gl.Texture0 + uniform.Unit);
        Gl.BindTexture(uniform.Kind == Gl.Sampler2DArray ? Gl.Texture2DArray : Gl.Texture2D, texture);
    }

    public void Dispose() => Gl.DeleteProgram(_program);

    private void FindUniforms()
    {
        // Uniform1i below writes to the program in use, so this one must be it; it stays in use
        // afterwards.
        Use();
        int count;
        Gl.GetProgramiv(_program, Gl.ActiveUniforms, &count);
        byte* text = stackalloc byte[128];
        for (uint i = 0; i < count; i++)
        {
            int length,
                size,
                kind;
            Gl.GetActiveUniform(_program, i, 128, &length, &size, &kind, text);
            int place = Gl.GetUniformLocation(_program, text);
            // Members of a uniform block, such as those of Frame, are listed as active but have no
            // place of their own.
            if (place < 0)
                continue;
            // The driver lists an array as "name[0]"; callers look it up as "name".
            string name = Encoding.UTF8.GetString(text, length).Replace("[0]", "");
            Vector4 value = default;
            bool isSampler = kind is Gl.Sampler2D or Gl.Sampler2DArray or Gl.Sampler2DShadow;
            // An array of more than one element doesn't fit the single Vector4 of a default, so it
            // stays out of Values and is set by name.
            bool isValue = size == 1 && kind is Gl.Float or Gl.FloatVec2 or Gl.FloatVec3 or Gl.FloatVec4;
            // Nothing has been set since linking, so this reads the source's own default; parts
            // that the kind lacks stay zero.
            if (isValue)
                Gl.GetUniformfv(_program, place, &value.X);
            // The count before adding is the next free unit: the first sampler gets 0, the second
            // 1. Other uniforms carry a 0 that means nothing.
            var uniform = new Uniform(name, place, kind, value, isSampler ? _samplers.Count : 0);
            _uniforms[name] = uniform;
            if (isValue)
                _values.Add(uniform);
            if (!isSampler)
                continue;
            Gl.Uniform1i(place, uniform.Unit);
            _samplers.Add(uniform);
        }
    }

    private static uint Compile(string name, int kind, string source)
    {
        uint shader = Gl.CreateShader(kind);
        byte[] text = Encoding.UTF8.GetBytes(source);
        fixed (byte* first = text)
        {
            byte* line = first;
            // The length is counted in bytes, not characters, and spares the text a closing zero.
            int length = text.Length;
            Gl.ShaderSource(shader, 1, &line, &length);
        }
        Gl.CompileShader(shader);
        int compiled;
        Gl.GetShaderiv(shader, Gl.CompileStatus, &compiled);
        if (compiled != 0)
            return shader;
        byte* log = stackalloc byte[2048];
        int used;
        Gl.GetShaderInfoLog(shader, 2048, &used, log);
        throw new InvalidOperationException($"Shader {name} doesn't compile: {Encoding.UTF8.GetString(log, used)}");
    }

    private string ProgramLog()
    {
        byte* log = stackalloc byte[2048];
        int used;
        Gl.GetProgramInfoLog(_program, 2048, &used, log);
        return Encoding.UTF8.GetString(log, used);
    }
}
