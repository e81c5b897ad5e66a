"""librsvg in this process: starting rsvg-convert for each of some thousand small pictures took longer than painting."""
import ctypes
import os

pointer = ctypes.c_void_p
rsvg, cairo, gobject = (ctypes.CDLL(name) for name in ("librsvg-2.so.2", "libcairo.so.2", "libgobject-2.0.so.0"))


class Box(ctypes.Structure):
    _fields_ = [(side, ctypes.c_double) for side in ("x", "y", "width", "height")]


class Fault(ctypes.Structure):
    _fields_ = [("domain", ctypes.c_uint32), ("code", ctypes.c_int), ("message", ctypes.c_char_p)]


for make in (rsvg.rsvg_handle_new_with_flags, cairo.cairo_image_surface_create, cairo.cairo_create):
    make.restype = pointer
rsvg.rsvg_handle_write.argtypes = [pointer, ctypes.c_char_p, ctypes.c_size_t, pointer]
rsvg.rsvg_handle_close.argtypes = [pointer, pointer]
rsvg.rsvg_handle_render_document.argtypes = [pointer, pointer, ctypes.POINTER(Box), pointer]
cairo.cairo_create.argtypes = cairo.cairo_destroy.argtypes = [pointer]
cairo.cairo_surface_destroy.argtypes = gobject.g_object_unref.argtypes = [pointer]
cairo.cairo_surface_write_to_png.argtypes = [pointer, ctypes.c_char_p]
UNLIMITED = 1
ARGB = 0


def paint(svg, width, height, file):
    """Writes the SVG as a PNG of that size in pixels; the fault found, or None."""
    text, fault = svg.encode(), ctypes.POINTER(Fault)()
    handle = rsvg.rsvg_handle_new_with_flags(UNLIMITED)
    surface = cairo.cairo_image_surface_create(ARGB, width, height)
    context = cairo.cairo_create(surface)
    done = (rsvg.rsvg_handle_write(handle, text, len(text), ctypes.byref(fault))
            and rsvg.rsvg_handle_close(handle, ctypes.byref(fault))
            and rsvg.rsvg_handle_render_document(handle, context, Box(0, 0, width, height), ctypes.byref(fault)))
    unwritten = done and cairo.cairo_surface_write_to_png(surface, os.fsencode(file))
    cairo.cairo_destroy(context)
    cairo.cairo_surface_destroy(surface)
    gobject.g_object_unref(handle)
    return fault.contents.message.decode() if fault else "%s cannot be written" % file if unwritten else None
