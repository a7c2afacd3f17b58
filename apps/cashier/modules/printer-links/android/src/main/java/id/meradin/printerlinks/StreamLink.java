package id.meradin.printerlinks;

import java.io.Closeable;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.util.concurrent.ArrayBlockingQueue;
import java.util.concurrent.BlockingQueue;
import java.util.concurrent.Executors;
import java.util.concurrent.Future;
import java.util.concurrent.ScheduledExecutorService;
import java.util.concurrent.TimeUnit;

/** A link over a socket, of the network or of Bluetooth. */
final class StreamLink implements PrinterLink {
  private static final int CHUNK = 1024;
  /** A printer that feeds a long picture is silent for a while; one without paper stays so. */
  private static final int STUCK_MS = 15_000;
  /** A long slip still waits in the system's memory when its link is closed. */
  private static final int DRAIN_MS = 20_000;

  private static final ScheduledExecutorService CLOCK =
      Executors.newSingleThreadScheduledExecutor(
          task -> {
            Thread thread = new Thread(task, "printer-clock");
            thread.setDaemon(true);
            return thread;
          });

  private final Closeable socket;
  private final Closeable sending;
  private final InputStream in;
  private final OutputStream out;
  private final BlockingQueue<Integer> answers = new ArrayBlockingQueue<>(16);
  private volatile boolean isClosed;
  private volatile boolean isStuck;

  /**
   * @param sending closing it says that no more comes, and leaves the printer the time to read the rest
   */
  StreamLink(Closeable socket, Closeable sending, InputStream in, OutputStream out, EndListener listener) {
    this.socket = socket;
    this.sending = sending;
    this.in = in;
    this.out = out;
    Thread reader = new Thread(() -> listen(listener), "printer-reader");
    reader.setDaemon(true);
    reader.start();
  }

  /** Always, since a socket tells only its reader that the other side has gone. */
  private void listen(EndListener listener) {
    String reason = null;
    try {
      for (int answer = in.read(); answer >= 0; answer = in.read()) answers.offer(answer);
    } catch (IOException error) {
      reason = reasonOf(error);
    }
    boolean wasClosed = isClosed;
    abort();
    if (!wasClosed) listener.onEnd(reason);
  }

  @Override
  public Written write(byte[] bytes) {
    int taken = 0;
    try {
      while (taken < bytes.length) {
        int length = Math.min(CHUNK, bytes.length - taken);
        // Sockets wait for a reader as long as it takes, and only closing them ends that.
        Future<?> alarm = CLOCK.schedule(this::giveUp, STUCK_MS, TimeUnit.MILLISECONDS);
        try {
          out.write(bytes, taken, length);
          out.flush();
        } finally {
          alarm.cancel(false);
        }
        taken += length;
      }
      return new Written(taken, null);
    } catch (IOException error) {
      abort();
      return new Written(taken, isStuck ? "printer timeout" : reasonOf(error));
    }
  }

  @Override
  public Integer ask(byte[] question, int timeoutMs) {
    answers.clear();
    if (write(question).taken < question.length) return null;
    try {
      return answers.poll(timeoutMs, TimeUnit.MILLISECONDS);
    } catch (InterruptedException stopped) {
      Thread.currentThread().interrupt();
      return null;
    }
  }

  private void giveUp() {
    isStuck = true;
    abort();
  }

  @Override
  public void close() {
    isClosed = true;
    closeQuietly(sending);
    CLOCK.schedule(() -> closeQuietly(socket), DRAIN_MS, TimeUnit.MILLISECONDS);
  }

  private void abort() {
    isClosed = true;
    closeQuietly(socket);
  }

  static void closeQuietly(Closeable open) {
    try {
      open.close();
    } catch (IOException alreadyGone) {
      // Nothing is left to close.
    }
  }

  private static String reasonOf(IOException error) {
    return error.getMessage() == null ? "socket closed" : error.getMessage();
  }
}
