package com.pexal.engine;

/**
 * The road into the library for whoever owns the drawing surface. Everything is called on the thread that
 * draws; pixels count from the surface's upper left corner.
 */
public final class Surface {
    private Surface() {}

    /** To be called each time a drawing surface has been made; the first one launches the game. */
    public static native void created(int width, int height);

    public static native void resized(int width, int height);

    /** Runs and draws one frame; false when the game has ended. */
    public static native boolean frame();

    public static native void fingerDown(int finger, float x, float y);

    public static native void fingerMoved(int finger, float x, float y);

    public static native void fingerUp(int finger, float x, float y);

    public static native void cancelFingers();

    public static native void paused();

    public static native void resumed();

    public static native void typed(String text);

    /** Text that an input method shows, but has not accepted yet. */
    public static native void composing(String text);

    public static native void erase();

    public static native void returnPressed();
}
