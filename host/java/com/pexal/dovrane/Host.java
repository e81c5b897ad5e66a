package com.pexal.dovrane;

/** The desktop's window, input script and stand-in servers. */
final class Host {
    private Host() {}

    /** Opens the window; gives the player's folder, or null when the arguments or the machine don't serve. */
    static native String open(String[] arguments);

    /** What the command line says to "Dovrane.getPackagename" and the questions about the social network. */
    static native String answer(String method);

    /** What a purchase has brought. Without gold nothing was booked. */
    record Receipt(int gold, boolean changedMore) {}

    /** Tells the stand-in server that the user has paid for the product. */
    static native Receipt bookPurchase(String user, String product);

    static native int width();

    static native int height();

    /**
     * Shows the last frame, hands on input, and waits until the next frame is due; false at the end. A script
     * runs whole within the first call.
     */
    static native boolean next();

    /** Ends the process, with the exit code that the run has earned. */
    static native void close();
}
