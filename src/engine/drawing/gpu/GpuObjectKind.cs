using Silk.NET.OpenGL;

namespace Lanternloft.Engine;

sealed record GpuObjectKind(Func<GL, uint> Create, Action<GL, uint> Delete)
{
    public static readonly GpuObjectKind Buffer = new(gl => gl.GenBuffer(), (gl, name) => gl.DeleteBuffer(name));
    public static readonly GpuObjectKind Texture = new(gl => gl.GenTexture(), (gl, name) => gl.DeleteTexture(name));
    public static readonly GpuObjectKind Program = new(gl => gl.CreateProgram(), (gl, name) => gl.DeleteProgram(name));
    public static readonly GpuObjectKind VertexArray = new(gl => gl.GenVertexArray(), (gl, name) => gl.DeleteVertexArray(name));
    public static readonly GpuObjectKind Framebuffer = new(gl => gl.GenFramebuffer(), (gl, name) => gl.DeleteFramebuffer(name));
    public static readonly GpuObjectKind Renderbuffer = new(gl => gl.GenRenderbuffer(), (gl, name) => gl.DeleteRenderbuffer(name));
}
