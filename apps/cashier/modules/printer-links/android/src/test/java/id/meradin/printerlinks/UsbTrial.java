package id.meradin.printerlinks;

import android.hardware.usb.UsbDeviceConnection;
import android.hardware.usb.UsbEndpoint;
import android.hardware.usb.UsbInterface;

/** Prints so many bytes on a printer that stops after so many, and says what it took and what the link tells of it. */
public final class UsbTrial {
  public static void main(String[] args) {
    UsbDeviceConnection printer = new UsbDeviceConnection(Integer.parseInt(args[1]));
    PrinterLink link = new UsbLink(printer, new UsbInterface(), new UsbEndpoint(), null);
    PrinterLink.Written written = link.write(new byte[Integer.parseInt(args[0])]);
    System.out.println("took " + printer.taken + ", tells " + written.taken + " " + written.error);
  }
}
