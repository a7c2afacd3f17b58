package id.meradin.printerlinks;

/** An open way to one printer. Its methods wait for the printer; one is called at a time, but for {@link #close}. */
interface PrinterLink {
  Written write(byte[] bytes);

  /** The first byte of the answer, or null when none comes in time. */
  Integer ask(byte[] question, int timeoutMs);

  /** What was taken still reaches the printer. */
  void close();

  /** Hears of a link that ends by itself: with a reason when what was taken may be lost. */
  interface EndListener {
    void onEnd(String reason);
  }

  /** How many bytes were taken, and why no more. */
  final class Written {
    final int taken;
    final String error;

    Written(int taken, String error) {
      this.taken = taken;
      this.error = error;
    }
  }
}
