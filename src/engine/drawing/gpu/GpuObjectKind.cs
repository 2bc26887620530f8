using Silk.NET.OpenGL;

namespace Lanternloft.Engine;

sealed record GpuObjectKind(Func<GL, uint> Create, Action<GL, uint> Delete)
{
    public static readonly GpuObjectKind Buffer = new(gl => gl.GenBuffer(), (gl, id) => gl.DeleteBuffer(id));
    public static readonly GpuObjectKind Texture = new(gl => gl.GenTexture(), (gl, id) => gl.DeleteTexture(id));
    public static readonly GpuObjectKind Program = new(gl => gl.CreateProgram(), (gl, id) => gl.DeleteProgram(id));
    public static readonly GpuObjectKind VertexArray = new(gl => gl.GenVertexArray(), (gl, id) => gl.DeleteVertexArray(id));
    public static readonly GpuObjectKind Framebuffer = new(gl => gl.GenFramebuffer(), (gl, id) => gl.DeleteFramebuffer(id));
    public static readonly GpuObjectKind Renderbuffer = new(gl => gl.GenRenderbuffer(), (gl, id) => gl.DeleteRenderbuffer(id));
}
