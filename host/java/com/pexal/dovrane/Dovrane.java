package com.pexal.dovrane;

import com.pexal.engine.Surface;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayDeque;
import java.util.List;
import java.util.Queue;

/**
 * The app's main class as the desktop has it: runs the library's frames and answers what the game asks of the
 * platform. There is no store, no social network and no account service here; what they would say is made up.
 */
public final class Dovrane {
    private static final int INVITATION_SENT = 0;

    // The game asks for a product by its cell in the shop, and is told of a purchase by its type.
    private static final List<String> PRODUCTS = List.of("f1", "g0", "g01", "g02", "g1", "g2", "g3", "g4", "g5");
    private static final List<String> TYPES = List.of("f1", "g0", "g1", "g2", "g3", "g4", "g5");

    // Answers that a phone's services give some time after the question.
    private static final Queue<Runnable> answers = new ArrayDeque<>();
    private static Path userFile;

    private Dovrane() {}

    public static void main(String[] arguments) {
        System.loadLibrary("dovrane");
        String folder = Host.open(arguments);
        if (folder == null) {
            System.exit(2);
        }
        userFile = Path.of(folder, "user");
        Surface.created(Host.width(), Host.height());
        while (Host.next()) {
            Surface.frame();
            giveAnswers();
        }
        Host.close();
    }

    static void later(Runnable answer) {
        answers.add(answer);
    }

    /** Goes on to the next player of this machine: the accounts are "player1", "player2" and so on. */
    static void nextUser() {
        int number = Integer.parseInt(machineUser().replaceAll("\\D", "")) + 1;
        setUser("player" + number);
    }

    private static void setUser(String user) {
        try {
            Files.writeString(userFile, user);
        } catch (IOException problem) {
            System.err.println("The user is not kept: " + problem);
        }
    }

    // --- Called by the host

    /** Called after each frame. */
    static void giveAnswers() {
        for (Runnable answer = answers.poll(); answer != null; answer = answers.poll()) {
            answer.run();
        }
    }

    /** The window can be seen again: the app's activity resumes. */
    static void resumed() {
        nativeResumeEffect();
    }

    // --- Asked by the game

    public static String getPackagename() {
        return Host.answer("Dovrane.getPackagename");
    }

    public static String getUserid() {
        return getFBid().isEmpty() ? machineUser() : getFBid();
    }

    private static String machineUser() {
        try {
            String user = Files.exists(userFile) ? Files.readString(userFile).trim() : "";
            if (user.matches("player[0-9]{1,8}")) {
                return user;
            }
        } catch (IOException problem) {
            System.err.println("The user can't be read: " + problem);
        }
        setUser("player1");
        return "player1";
    }

    public static String getVersonName() {
        return "3.5";
    }

    public static String isNetworkAvailble() {
        return "true";
    }

    public static String getIsZelbor() {
        return "yes";
    }

    public static String getFBFriends() {
        return Host.answer("Dovrane.getFBFriends");
    }

    public static String getNotFBFriends() {
        return Host.answer("Dovrane.getNotFBFriends");
    }

    public static String getFBid() {
        return Host.answer("Dovrane.getFBid");
    }

    public static void inviteFriends(String message) {
        System.out.println("Invitation: " + message);
    }

    public static void inviteFriends(String friends, String message) {
        System.out.println("Invitation to " + friends + ": " + message);
        later(() -> InviteDone(INVITATION_SENT));
    }

    public static void isShowFloatButton(int shown) {}

    public static void enterSNS() {
        System.out.println("The community page opens.");
    }

    public static void openAPP() {
        System.out.println("The store page opens.");
    }

    public static void changeAccount(int gameId) {
        nextUser();
        later(Dovrane::nativeReloadGame2);
    }

    /** Every purchase goes through. As with a real store, the server hears of it before the game does. */
    public static void PayGold(int cell) {
        later(() -> sell(PRODUCTS.get(cell)));
    }

    private static void sell(String product) {
        Host.Receipt receipt = Host.bookPurchase(getUserid(), product);
        if (receipt.gold() == 0) {
            System.out.println("Only the game's own stand-in servers sell gold.");
            return;
        }
        System.out.println("Bought " + receipt.gold() + " gold. No money is involved.");
        if (TYPES.contains(product)) {
            nativePayGold(TYPES.indexOf(product));
            return;
        }
        // The game is told only how much gold the other packs bring. To hear of a new VIP level or a spent bonus,
        // it logs in anew.
        nativePayGoldByAmount(receipt.gold());
        if (receipt.changedMore()) {
            nativeReloadGame3();
        }
    }

    public static void PayGoldForZelbor() {
        System.out.println("The payment page opens.");
    }

    // --- Told to the game

    static native void InviteDone(int result);

    static native void nativePayGold(int type);

    static native void nativePayGoldByAmount(int amount);

    static native void nativeReloadGame2();

    static native void nativeReloadGame3();

    static native void nativeResumeEffect();
}
