package id.meradin.printerlinks;

import android.hardware.usb.UsbDeviceConnection;
import android.hardware.usb.UsbEndpoint;
import android.hardware.usb.UsbInterface;

/** A link over the cable. */
final class UsbLink implements PrinterLink {
  private static final int STUCK_MS = 15_000;
  private static final int ANSWER_LENGTH = 64;

  private final UsbDeviceConnection connection;
  private final UsbInterface way;
  private final UsbEndpoint out;
  /** Missing on printers that never answer. */
  private final UsbEndpoint in;

  UsbLink(UsbDeviceConnection connection, UsbInterface way, UsbEndpoint out, UsbEndpoint in) {
    this.connection = connection;
    this.way = way;
    this.out = out;
    this.in = in;
  }

  @Override
  public Written write(byte[] bytes) {
    int taken = 0;
    // A transfer that runs out of time doesn't say how much went through. A single packet goes whole or not at all.
    int packet = out.getMaxPacketSize();
    while (taken < bytes.length) {
      int length = Math.min(packet, bytes.length - taken);
      int sent = connection.bulkTransfer(out, bytes, taken, length, STUCK_MS);
      if (sent <= 0) return new Written(taken, "usb_write_failed");
      taken += sent;
    }
    return new Written(taken, null);
  }

  @Override
  public Integer ask(byte[] question, int timeoutMs) {
    if (in == null || write(question).taken < question.length) return null;
    byte[] answer = new byte[ANSWER_LENGTH];
    int length = connection.bulkTransfer(in, answer, answer.length, timeoutMs);
    return length > 0 ? answer[0] & 255 : null;
  }

  @Override
  public void close() {
    connection.releaseInterface(way);
    connection.close();
  }
}
