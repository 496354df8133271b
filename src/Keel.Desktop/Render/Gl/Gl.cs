namespace Keel.Desktop;

/// <summary>The OpenGL 3.3 functions and constants that the renderer uses, under their own names without "gl".</summary>
internal static unsafe partial class Gl
{
    public static readonly delegate* unmanaged<int, void> ActiveTexture = (delegate* unmanaged<int, void>)GlLoader.Find("glActiveTexture");
    public static readonly delegate* unmanaged<uint, uint, void> AttachShader = (delegate* unmanaged<uint, uint, void>)
        GlLoader.Find("glAttachShader");
    public static readonly delegate* unmanaged<int, uint, void> BindBuffer = (delegate* unmanaged<int, uint, void>)
        GlLoader.Find("glBindBuffer");
    public static readonly delegate* unmanaged<int, uint, uint, void> BindBufferBase = (delegate* unmanaged<int, uint, uint, void>)
        GlLoader.Find("glBindBufferBase");
    public static readonly delegate* unmanaged<int, uint, void> BindFramebuffer = (delegate* unmanaged<int, uint, void>)
        GlLoader.Find("glBindFramebuffer");
    public static readonly delegate* unmanaged<int, uint, void> BindRenderbuffer = (delegate* unmanaged<int, uint, void>)
        GlLoader.Find("glBindRenderbuffer");
    public static readonly delegate* unmanaged<int, uint, void> BindTexture = (delegate* unmanaged<int, uint, void>)
        GlLoader.Find("glBindTexture");
    public static readonly delegate* unmanaged<uint, void> BindVertexArray = (delegate* unmanaged<uint, void>)
        GlLoader.Find("glBindVertexArray");
    public static readonly delegate* unmanaged<int, int, void> BlendFunc = (delegate* unmanaged<int, int, void>)
        GlLoader.Find("glBlendFunc");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, int, void> BlitFramebuffer =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, int, void>)GlLoader.Find("glBlitFramebuffer");
    public static readonly delegate* unmanaged<int, nint, void*, int, void> BufferData = (delegate* unmanaged<int, nint, void*, int, void>)
        GlLoader.Find("glBufferData");
    public static readonly delegate* unmanaged<int, int> CheckFramebufferStatus = (delegate* unmanaged<int, int>)
        GlLoader.Find("glCheckFramebufferStatus");
    public static readonly delegate* unmanaged<int, void> Clear = (delegate* unmanaged<int, void>)GlLoader.Find("glClear");
    public static readonly delegate* unmanaged<float, float, float, float, void> ClearColor = (delegate* unmanaged<
        float,
        float,
        float,
        float,
        void>)
        GlLoader.Find("glClearColor");
    public static readonly delegate* unmanaged<uint, void> CompileShader = (delegate* unmanaged<uint, void>)
        GlLoader.Find("glCompileShader");
    public static readonly delegate* unmanaged<uint> CreateProgram = (delegate* unmanaged<uint>)GlLoader.Find("glCreateProgram");
    public static readonly delegate* unmanaged<int, uint> CreateShader = (delegate* unmanaged<int, uint>)GlLoader.Find("glCreateShader");
    public static readonly delegate* unmanaged<int, void> CullFace = (delegate* unmanaged<int, void>)GlLoader.Find("glCullFace");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteBuffers = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glDeleteBuffers");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteFramebuffers = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glDeleteFramebuffers");
    public static readonly delegate* unmanaged<uint, void> DeleteProgram = (delegate* unmanaged<uint, void>)
        GlLoader.Find("glDeleteProgram");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glDeleteRenderbuffers");
    public static readonly delegate* unmanaged<uint, void> DeleteShader = (delegate* unmanaged<uint, void>)GlLoader.Find("glDeleteShader");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteTextures = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glDeleteTextures");
    public static readonly delegate* unmanaged<int, uint*, void> DeleteVertexArrays = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glDeleteVertexArrays");
    public static readonly delegate* unmanaged<int, void> DepthFunc = (delegate* unmanaged<int, void>)GlLoader.Find("glDepthFunc");
    public static readonly delegate* unmanaged<byte, void> DepthMask = (delegate* unmanaged<byte, void>)GlLoader.Find("glDepthMask");
    public static readonly delegate* unmanaged<int, void> Disable = (delegate* unmanaged<int, void>)GlLoader.Find("glDisable");
    private static readonly delegate* unmanaged<int, int, int, void> s_drawArrays = (delegate* unmanaged<int, int, int, void>)
        GlLoader.Find("glDrawArrays");
    public static readonly delegate* unmanaged<int, void> DrawBuffer = (delegate* unmanaged<int, void>)GlLoader.Find("glDrawBuffer");
    private static readonly delegate* unmanaged<int, int, int, void*, void> s_drawElements = (delegate* unmanaged<
        int,
        int,
        int,
        void*,
        void>)
        GlLoader.Find("glDrawElements");
    private static readonly delegate* unmanaged<int, int, int, void*, int, void> s_drawElementsInstanced = (delegate* unmanaged<
        int,
        int,
        int,
        void*,
        int,
        void>)
        GlLoader.Find("glDrawElementsInstanced");
    public static readonly delegate* unmanaged<int, void> Enable = (delegate* unmanaged<int, void>)GlLoader.Find("glEnable");
    public static readonly delegate* unmanaged<uint, void> EnableVertexAttribArray = (delegate* unmanaged<uint, void>)
        GlLoader.Find("glEnableVertexAttribArray");
    public static readonly delegate* unmanaged<uint, void> DisableVertexAttribArray = (delegate* unmanaged<uint, void>)
        GlLoader.Find("glDisableVertexAttribArray");
    public static readonly delegate* unmanaged<int, int, int, uint, void> FramebufferRenderbuffer = (delegate* unmanaged<
        int,
        int,
        int,
        uint,
        void>)
        GlLoader.Find("glFramebufferRenderbuffer");
    public static readonly delegate* unmanaged<int, int, int, uint, int, void> FramebufferTexture2D = (delegate* unmanaged<
        int,
        int,
        int,
        uint,
        int,
        void>)
        GlLoader.Find("glFramebufferTexture2D");
    public static readonly delegate* unmanaged<int, void> FrontFace = (delegate* unmanaged<int, void>)GlLoader.Find("glFrontFace");
    public static readonly delegate* unmanaged<int, uint*, void> GenBuffers = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glGenBuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenFramebuffers = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glGenFramebuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenRenderbuffers = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glGenRenderbuffers");
    public static readonly delegate* unmanaged<int, uint*, void> GenTextures = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glGenTextures");
    public static readonly delegate* unmanaged<int, uint*, void> GenVertexArrays = (delegate* unmanaged<int, uint*, void>)
        GlLoader.Find("glGenVertexArrays");
    public static readonly delegate* unmanaged<int, void> GenerateMipmap = (delegate* unmanaged<int, void>)
        GlLoader.Find("glGenerateMipmap");
    public static readonly delegate* unmanaged<uint, uint, int, int*, int*, int*, byte*, void> GetActiveUniform = (delegate* unmanaged<
        uint,
        uint,
        int,
        int*,
        int*,
        int*,
        byte*,
        void>)
        GlLoader.Find("glGetActiveUniform");
    public static readonly delegate* unmanaged<uint, int, float*, void> GetUniformfv = (delegate* unmanaged<uint, int, float*, void>)
        GlLoader.Find("glGetUniformfv");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform1fv = (delegate* unmanaged<int, int, float*, void>)
        GlLoader.Find("glUniform1fv");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform2fv = (delegate* unmanaged<int, int, float*, void>)
        GlLoader.Find("glUniform2fv");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform3fv = (delegate* unmanaged<int, int, float*, void>)
        GlLoader.Find("glUniform3fv");
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetProgramInfoLog = (delegate* unmanaged<
        uint,
        int,
        int*,
        byte*,
        void>)
        GlLoader.Find("glGetProgramInfoLog");
    public static readonly delegate* unmanaged<uint, int, int*, void> GetProgramiv = (delegate* unmanaged<uint, int, int*, void>)
        GlLoader.Find("glGetProgramiv");
    public static readonly delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog = (delegate* unmanaged<
        uint,
        int,
        int*,
        byte*,
        void>)
        GlLoader.Find("glGetShaderInfoLog");
    public static readonly delegate* unmanaged<uint, int, int*, void> GetShaderiv = (delegate* unmanaged<uint, int, int*, void>)
        GlLoader.Find("glGetShaderiv");
    public static readonly delegate* unmanaged<uint, byte*, uint> GetUniformBlockIndex = (delegate* unmanaged<uint, byte*, uint>)
        GlLoader.Find("glGetUniformBlockIndex");
    public static readonly delegate* unmanaged<uint, byte*, int> GetUniformLocation = (delegate* unmanaged<uint, byte*, int>)
        GlLoader.Find("glGetUniformLocation");
    public static readonly delegate* unmanaged<uint, void> LinkProgram = (delegate* unmanaged<uint, void>)GlLoader.Find("glLinkProgram");
    public static readonly delegate* unmanaged<int, int, void> PixelStorei = (delegate* unmanaged<int, int, void>)
        GlLoader.Find("glPixelStorei");
    public static readonly delegate* unmanaged<float, float, void> PolygonOffset = (delegate* unmanaged<float, float, void>)
        GlLoader.Find("glPolygonOffset");
    public static readonly delegate* unmanaged<int, void> ReadBuffer = (delegate* unmanaged<int, void>)GlLoader.Find("glReadBuffer");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, void*, void> ReadPixels = (delegate* unmanaged<
        int,
        int,
        int,
        int,
        int,
        int,
        void*,
        void>)
        GlLoader.Find("glReadPixels");
    public static readonly delegate* unmanaged<int, int, int, int, int, void> RenderbufferStorageMultisample = (delegate* unmanaged<
        int,
        int,
        int,
        int,
        int,
        void>)
        GlLoader.Find("glRenderbufferStorageMultisample");
    public static readonly delegate* unmanaged<int, int, int, int, void> Scissor = (delegate* unmanaged<int, int, int, int, void>)
        GlLoader.Find("glScissor");
    public static readonly delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource = (delegate* unmanaged<
        uint,
        int,
        byte**,
        int*,
        void>)
        GlLoader.Find("glShaderSource");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void> TexImage2D = (delegate* unmanaged<
        int,
        int,
        int,
        int,
        int,
        int,
        int,
        int,
        void*,
        void>)
        GlLoader.Find("glTexImage2D");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, void*, void> TexImage3D = (delegate* unmanaged<
        int,
        int,
        int,
        int,
        int,
        int,
        int,
        int,
        int,
        void*,
        void>)
        GlLoader.Find("glTexImage3D");
    public static readonly delegate* unmanaged<int, int, int, void> TexParameteri = (delegate* unmanaged<int, int, int, void>)
        GlLoader.Find("glTexParameteri");
    public static readonly delegate* unmanaged<int, int, float, void> TexParameterf = (delegate* unmanaged<int, int, float, void>)
        GlLoader.Find("glTexParameterf");
    public static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void*, void> TexSubImage3D =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, int, int, void*, void>)GlLoader.Find("glTexSubImage3D");
    public static readonly delegate* unmanaged<int, int, void> Uniform1i = (delegate* unmanaged<int, int, void>)
        GlLoader.Find("glUniform1i");
    public static readonly delegate* unmanaged<int, int, float*, void> Uniform4fv = (delegate* unmanaged<int, int, float*, void>)
        GlLoader.Find("glUniform4fv");
    public static readonly delegate* unmanaged<uint, uint, uint, void> UniformBlockBinding = (delegate* unmanaged<uint, uint, uint, void>)
        GlLoader.Find("glUniformBlockBinding");
    public static readonly delegate* unmanaged<int, int, byte, float*, void> UniformMatrix4fv = (delegate* unmanaged<
        int,
        int,
        byte,
        float*,
        void>)
        GlLoader.Find("glUniformMatrix4fv");
    public static readonly delegate* unmanaged<uint, void> UseProgram = (delegate* unmanaged<uint, void>)GlLoader.Find("glUseProgram");
    public static readonly delegate* unmanaged<uint, float, float, float, float, void> VertexAttrib4f = (delegate* unmanaged<
        uint,
        float,
        float,
        float,
        float,
        void>)
        GlLoader.Find("glVertexAttrib4f");
    public static readonly delegate* unmanaged<uint, uint, void> VertexAttribDivisor = (delegate* unmanaged<uint, uint, void>)
        GlLoader.Find("glVertexAttribDivisor");
    public static readonly delegate* unmanaged<uint, int, int, byte, int, void*, void> VertexAttribPointer = (delegate* unmanaged<
        uint,
        int,
        int,
        byte,
        int,
        void*,
        void>)
        GlLoader.Find("glVertexAttribPointer");
    public static readonly delegate* unmanaged<int, int, int, int, void> Viewport = (delegate* unmanaged<int, int, int, int, void>)
        GlLoader.Find("glViewport");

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
