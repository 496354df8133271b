namespace Keel.Desktop;

/// <summary>The OpenGL 3.3 functions and constants that the renderer uses, under their own names without "gl".</summary>
internal static unsafe class Gl
{
    public const int Triangles = 0x4;
    public const int TriangleStrip = 0x5;
    public const int Lines = 0x1;
    public const int DepthBufferBit = 0x100;
    public const int ColorBufferBit = 0x4000;
    public const int Zero = 0x0;
    public const int One = 0x1;
    public const int SrcAlpha = 0x302;
    public const int OneMinusSrcAlpha = 0x303;
    public const int DstColor = 0x306;
    public const int Front = 0x404;
    public const int Back = 0x405;
    public const int Cw = 0x900;
    public const int Ccw = 0x901;
    public const int CullFaceCap = 0xB44;
    public const int DepthTest = 0xB71;
    public const int Blend = 0xBE2;
    public const int PolygonOffsetFill = 0x8037;
    public const int DepthClamp = 0x864F;
    public const int Multisample = 0x809D;
    public const int ClipDistance0 = 0x3000;
    public const int SampleAlphaToCoverage = 0x809E;
    public const int ScissorTest = 0xC11;
    public const int Less = 0x201;
    public const int LessOrEqual = 0x203;
    public const int Always = 0x207;
    public const int Byte = 0x1400;
    public const int UnsignedByte = 0x1401;
    public const int UnsignedShort = 0x1403;
    public const int UnsignedInt = 0x1405;
    public const int Float = 0x1406;
    public const int HalfFloat = 0x140B;
    public const int Red = 0x1903;
    public const int Rg = 0x8227;
    public const int Rgb = 0x1907;
    public const int Rgba = 0x1908;
    public const int DepthComponent = 0x1902;
    public const int R8 = 0x8229;
    public const int Rgba8 = 0x8058;
    public const int Srgb8Alpha8 = 0x8C43;
    public const int Rgba16F = 0x881A;
    public const int R11G11B10F = 0x8C3A;
    public const int DepthComponent24 = 0x81A6;
    public const int DepthComponent16 = 0x81A5;
    public const int Texture2D = 0xDE1;
    public const int Texture2DArray = 0x8C1A;
    public const int Texture0 = 0x84C0;
    public const int TextureMagFilter = 0x2800;
    public const int TextureMinFilter = 0x2801;
    public const int TextureWrapS = 0x2802;
    public const int TextureWrapT = 0x2803;
    public const int TextureMaxAnisotropy = 0x84FE;
    public const int TextureMaxLevel = 0x813D;
    public const int TextureCompareMode = 0x884C;
    public const int CompareRefToTexture = 0x884E;
    public const int Nearest = 0x2600;
    public const int Linear = 0x2601;
    public const int LinearMipmapLinear = 0x2703;
    public const int LinearMipmapNearest = 0x2701;
    public const int Repeat = 0x2901;
    public const int ClampToEdge = 0x812F;
    public const int ArrayBuffer = 0x8892;
    public const int ElementArrayBuffer = 0x8893;
    public const int UniformBuffer = 0x8A11;
    public const int StreamDraw = 0x88E0;
    public const int StaticDraw = 0x88E4;
    public const int DynamicDraw = 0x88E8;
    public const int Framebuffer = 0x8D40;
    public const int ReadFramebuffer = 0x8CA8;
    public const int DrawFramebuffer = 0x8CA9;
    public const int Renderbuffer = 0x8D41;
    public const int ColorAttachment0 = 0x8CE0;
    public const int DepthAttachment = 0x8D00;
    public const int FramebufferComplete = 0x8CD5;
    public const int FragmentShader = 0x8B30;
    public const int VertexShader = 0x8B31;
    public const int CompileStatus = 0x8B81;
    public const int LinkStatus = 0x8B82;
    public const int ActiveUniforms = 0x8B86;
    public const int FloatVec2 = 0x8B50;
    public const int FloatVec3 = 0x8B51;
    public const int FloatVec4 = 0x8B52;
    public const int Sampler2D = 0x8B5E;
    public const int Sampler2DArray = 0x8DC1;
    public const int Sampler2DShadow = 0x8B62;
    public const int PackAlignment = 0xD05;
    public const int UnpackAlignment = 0xCF5;

    public static readonly delegate* unmanaged<int, void> ActiveTexture = (delegate* unmanaged<int, void>)GlLoader.Find("glActiveTexture");
    public static readonly delegate* unmanaged<uint, uint, void> AttachShader = (delegate* unmanaged<uint, uint, void>)GlLoader.Find("glAttachShader");
    public static readonly delegate* unmanaged<int, uint, void> BindBuffer = (delegate* unmanaged<int, uint, void>)GlLoader.Find("glBindBuffer");
    public static readonly delegate* unmanaged<int, uint, uint, void> BindBufferBase = (delegate* unmanaged<int, uint, uint, void>)GlLoader.Find("glBindBufferBase");
    public static readonly delegate* unmanaged<int, uint, void> BindFramebuffer = (delegate* unmanaged<int, uint, void>)GlLoader.Find("glBindFramebuffer");
    public static readonly delegate* unmanaged<int, uint, void> BindRenderbuffer = (delegate* unmanaged<int, uint, void>)GlLoader.Find("glBindRenderbuffer");
    public static readonly delegate* unmanaged<int, uint, void> BindTexture = (delegate* unmanaged<int, uint, void>)GlLoader.Find("glBindTexture");
    public static readonly delegate* unmanaged<uint, void> BindVertexArray = (delegate* unmanaged<uint, void>)GlLoader.Find("glBindVertexArray");
    public static readonly delegate* unmanaged<int, int, void> BlendFunc = (delegate* unmanaged<int, int, void>)GlLoader.Find("glBlendFunc");
    public static readonly delegate* unmanaged<int, int, int, int, void> BlendFuncSeparate = (delegate* unmanaged<int, int, int, int, void>)GlLoader.Find("glBlendFuncSeparate");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, int, void> BlitFramebuffer = (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, int, void>)GlLoader.Find("glBlitFramebuffer");
    public static readonly delegate* unmanaged<int, nint, void*, int, void> BufferData = (delegate* unmanaged<int, nint, void*, int, void>)GlLoader.Find("glBufferData");
    public static readonly delegate* unmanaged<int, nint, nint, void*, void> BufferSubData = (delegate* unmanaged<int, nint, nint, void*, void>)GlLoader.Find("glBufferSubData");
    public static readonly delegate* unmanaged<int, int> CheckFramebufferStatus = (delegate* unmanaged<int, int>)GlLoader.Find("glCheckFramebufferStatus");
    public static readonly delegate* unmanaged<int, void> Clear = (delegate* unmanaged<int, void>)GlLoader.Find("glClear");
    public static readonly delegate* unmanaged<float, float, float, float, void> ClearColor = (delegate* unmanaged<float, float, float, float, void>)GlLoader.Find("glClearColor");
    public static readonly delegate* unmanaged<byte, byte, byte, byte, void> ColorMask = (delegate* unmanaged<byte, byte, byte, byte, void>)GlLoader.Find("glColorMask");
    public static readonly delegate* unmanaged<uint, void> CompileShader = (delegate* unmanaged<uint, void>)GlLoader.Find("glCompileShader");
    public static readonly delegate* unmanaged<uint> CreateProgram = (delegate* unmanaged<uint>)GlLoader.Find("glCreateProgram");
    public static readonly delegate* unmanaged<int, uint> CreateShader = (delegate* unmanaged<int, uint>)GlLoader.Find("glCreateShader");
    public static readonly delegate* unmanaged<int, void> CullFace = (delegate* unmanaged<int, void>)GlLoader.Find("glCullFace");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteBuffers = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glDeleteBuffers");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteFramebuffers = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glDeleteFramebuffers");
    public static readonly delegate* unmanaged<uint, void> DeleteProgram = (delegate* unmanaged<uint, void>)GlLoader.Find("glDeleteProgram");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glDeleteRenderbuffers");
    public static readonly delegate* unmanaged<uint, void> DeleteShader = (delegate* unmanaged<uint, void>)GlLoader.Find("glDeleteShader");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteTextures = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glDeleteTextures");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteVertexArrays = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glDeleteVertexArrays");
    public static readonly delegate* unmanaged<int, void> DepthFunc = (delegate* unmanaged<int, void>)GlLoader.Find("glDepthFunc");
    public static readonly delegate* unmanaged<byte, void> DepthMask = (delegate* unmanaged<byte, void>)GlLoader.Find("glDepthMask");
    public static readonly delegate* unmanaged<int, void> Disable = (delegate* unmanaged<int, void>)GlLoader.Find("glDisable");
    private static readonly delegate* unmanaged<int, int, int, void> s_drawArrays = (delegate* unmanaged<int, int, int, void>)GlLoader.Find("glDrawArrays");
    public static readonly delegate* unmanaged<int, void> DrawBuffer = (delegate* unmanaged<int, void>)GlLoader.Find("glDrawBuffer");
    private static readonly delegate* unmanaged<int, int, int, void*, void> s_drawElements = (delegate* unmanaged<int, int, int, void*, void>)GlLoader.Find("glDrawElements");
    private static readonly delegate* unmanaged<int, int, int, void*, int, void> s_drawElementsInstanced = (delegate* unmanaged<int, int, int, void*, int, void>)GlLoader.Find("glDrawElementsInstanced");
    public static readonly delegate* unmanaged<int, void> Enable = (delegate* unmanaged<int, void>)GlLoader.Find("glEnable");
    public static readonly delegate* unmanaged<uint, void> EnableVertexAttribArray = (delegate* unmanaged<uint, void>)GlLoader.Find("glEnableVertexAttribArray");
    public static readonly delegate* unmanaged<uint, void> DisableVertexAttribArray = (delegate* unmanaged<uint, void>)GlLoader.Find("glDisableVertexAttribArray");
    public static readonly delegate* unmanaged<int, int, int, uint, void> FramebufferRenderbuffer = (delegate* unmanaged<int, int, int, uint, void>)GlLoader.Find("glFramebufferRenderbuffer");
    public static readonly delegate* unmanaged<int, int, int, uint, int, void> FramebufferTexture2D = (delegate* unmanaged<int, int, int, uint, int, void>)GlLoader.Find("glFramebufferTexture2D");
    public static readonly delegate* unmanaged<int, void> FrontFace = (delegate* unmanaged<int, void>)GlLoader.Find("glFrontFace");
    public static readonly delegate* unmanaged<int, uint*, void> GenBuffers = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glGenBuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenFramebuffers = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glGenFramebuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenRenderbuffers = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glGenRenderbuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenTextures = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glGenTextures");
    public static readonly delegate* unmanaged<int, uint*, void> GenVertexArrays = (delegate* unmanaged<int, uint*, void>)GlLoader.Find("glGenVertexArrays");
    public static readonly delegate* unmanaged<int, void> GenerateMipmap = (delegate* unmanaged<int, void>)GlLoader.Find("glGenerateMipmap");
    public static readonly delegate* unmanaged<uint, uint, int, int*, int*, int*, byte*, void> GetActiveUniform = (delegate* unmanaged<uint, uint, int, int*, int*, int*, byte*, void>)GlLoader.Find("glGetActiveUniform");
    public static readonly delegate* unmanaged<int> GetError = (delegate* unmanaged<int>)GlLoader.Find("glGetError");
    public static readonly delegate* unmanaged<uint, int, float*, void> GetUniformfv = (delegate* unmanaged<uint, int, float*, void>)GlLoader.Find("glGetUniformfv");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform1fv = (delegate* unmanaged<int, int, float*, void>)GlLoader.Find("glUniform1fv");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform2fv = (delegate* unmanaged<int, int, float*, void>)GlLoader.Find("glUniform2fv");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform3fv = (delegate* unmanaged<int, int, float*, void>)GlLoader.Find("glUniform3fv");
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetProgramInfoLog = (delegate* unmanaged<uint, int, int*, byte*, void>)GlLoader.Find("glGetProgramInfoLog");
    public static readonly delegate* unmanaged<uint, int, int*, void> GetProgramiv = (delegate* unmanaged<uint, int, int*, void>)GlLoader.Find("glGetProgramiv");
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog = (delegate* unmanaged<uint, int, int*, byte*, void>)GlLoader.Find("glGetShaderInfoLog");
    public static readonly delegate* unmanaged<uint, int, int*, void> GetShaderiv = (delegate* unmanaged<uint, int, int*, void>)GlLoader.Find("glGetShaderiv");
    public static readonly delegate* unmanaged<uint, byte*, uint> GetUniformBlockIndex = (delegate* unmanaged<uint, byte*, uint>)GlLoader.Find("glGetUniformBlockIndex");
    public static readonly delegate* unmanaged<uint, byte*, int> GetUniformLocation = (delegate* unmanaged<uint, byte*, int>)GlLoader.Find("glGetUniformLocation");
    public static readonly delegate* unmanaged<uint, void> LinkProgram = (delegate* unmanaged<uint, void>)GlLoader.Find("glLinkProgram");
    public static readonly delegate* unmanaged<int, int, void> PixelStorei = (delegate* unmanaged<int, int, void>)GlLoader.Find("glPixelStorei");
    public static readonly delegate* unmanaged<float, float, void> PolygonOffset = (delegate* unmanaged<float, float, void>)GlLoader.Find("glPolygonOffset");
    public static readonly delegate* unmanaged<int, void> ReadBuffer = (delegate* unmanaged<int, void>)GlLoader.Find("glReadBuffer");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, void*, void> ReadPixels = (delegate* unmanaged<int, int, int, int, int, int, void*, void>)GlLoader.Find("glReadPixels");
    public static readonly delegate* unmanaged<int, int, int, int, int, void> RenderbufferStorageMultisample = (delegate* unmanaged<int, int, int, int, int, void>)GlLoader.Find("glRenderbufferStorageMultisample");
    public static readonly delegate* unmanaged<int, int, int, int, void> Scissor = (delegate* unmanaged<int, int, int, int, void>)GlLoader.Find("glScissor");
    public static readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource = (delegate* unmanaged<uint, int, byte**, int*, void>)GlLoader.Find("glShaderSource");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> TexImage2D = (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)GlLoader.Find("glTexImage2D");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, void*, void> TexImage3D = (delegate* unmanaged<int, int, int, int, int, int, int, int, int, void*, void>)GlLoader.Find("glTexImage3D");
    public static readonly delegate* unmanaged<int, int, int, void> TexParameteri = (delegate* unmanaged<int, int, int, void>)GlLoader.Find("glTexParameteri");
    public static readonly delegate* unmanaged<int, int, float, void> TexParameterf = (delegate* unmanaged<int, int, float, void>)GlLoader.Find("glTexParameterf");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> TexSubImage2D = (delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)GlLoader.Find("glTexSubImage2D");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void*, void> TexSubImage3D = (delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void*, void>)GlLoader.Find("glTexSubImage3D");
    public static readonly delegate* unmanaged<int, float, void> Uniform1f = (delegate* unmanaged<int, float, void>)GlLoader.Find("glUniform1f");
    public static readonly delegate* unmanaged<int, int, void> Uniform1i = (delegate* unmanaged<int, int, void>)GlLoader.Find("glUniform1i");
    public static readonly delegate* unmanaged<int, float, float, void> Uniform2f = (delegate* unmanaged<int, float, float, void>)GlLoader.Find("glUniform2f");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform4fv = (delegate* unmanaged<int, int, float*, void>)GlLoader.Find("glUniform4fv");
    public static readonly delegate* unmanaged<uint, uint, uint, void> UniformBlockBinding = (delegate* unmanaged<uint, uint, uint, void>)GlLoader.Find("glUniformBlockBinding");
    public static readonly delegate* unmanaged<int, int, byte, float*, void> UniformMatrix4fv = (delegate* unmanaged<int, int, byte, float*, void>)GlLoader.Find("glUniformMatrix4fv");
    public static readonly delegate* unmanaged<uint, void> UseProgram = (delegate* unmanaged<uint, void>)GlLoader.Find("glUseProgram");
    public static readonly delegate* unmanaged<uint, float, float, float, float, void> VertexAttrib4f = (delegate* unmanaged<uint, float, float, float, float, void>)GlLoader.Find("glVertexAttrib4f");
    public static readonly delegate* unmanaged<uint, uint, void> VertexAttribDivisor = (delegate* unmanaged<uint, uint, void>)GlLoader.Find("glVertexAttribDivisor");
    public static readonly delegate* unmanaged<uint, int, int, byte, int, void*, void> VertexAttribPointer = (delegate* unmanaged<uint, int, int, byte, int, void*, void>)GlLoader.Find("glVertexAttribPointer");
    public static readonly delegate* unmanaged<int, int, int, int, void> Viewport = (delegate* unmanaged<int, int, int, int, void>)GlLoader.Find("glViewport");

    /// <summary>Counts the calls that draw, since it was last set.</summary>
    public static int DrawCalls { get; set; }

    public static void DrawArrays(int shape, int first, int count)
    {
        DrawCalls++;
        s_drawArrays(shape, first, count);
    }

    public static void DrawElements(int shape, int count, int kind, void* first)
    {
        DrawCalls++;
        s_drawElements(shape, count, kind, first);
    }

    public static void DrawElementsInstanced(int shape, int count, int kind, void* first, int copies)
    {
        DrawCalls++;
        s_drawElementsInstanced(shape, count, kind, first, copies);
    }

    public static uint NewBuffer()
    {
        uint name;
        GenBuffers(1, &name);
        return name;
    }

    public static uint NewTexture()
    {
        uint name;
        GenTextures(1, &name);
        return name;
    }

    public static uint NewFramebuffer()
    {
        uint name;
        GenFramebuffers(1, &name);
        return name;
    }

    public static uint NewVertexArray()
    {
        uint name;
        GenVertexArrays(1, &name);
        return name;
    }

    public static void DeleteBuffer(uint name) => DeleteBuffers(1, &name);

    public static void DeleteTexture(uint name) => DeleteTextures(1, &name);

    public static void DeleteFramebuffer(uint name) => DeleteFramebuffers(1, &name);

    public static void DeleteVertexArray(uint name) => DeleteVertexArrays(1, &name);
}
