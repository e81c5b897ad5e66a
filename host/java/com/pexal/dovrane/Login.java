package com.pexal.dovrane;

/** The log-in class as the desktop has it: every account of a social network is this machine's player. */
public final class Login {
    private Login() {}

    public static void connectFacebook(int gameId) {
        Dovrane.later(() -> nativeReloadGame(Dovrane.getUserid()));
    }

    public static void disConnectFacebook() {}

    public static void deleteAccount() {
        Dovrane.nextUser();
        Dovrane.later(Login::nativeReloadGame2);
    }

    // --- Told to the game

    static native void nativeReloadGame(String user);

    static native void nativeReloadGame2();
}
