package id.meradin.printerlinks;

import java.io.IOException;
import java.util.Scanner;
import javax.net.SocketFactory;

/** Obeys lines such as "open 127.0.0.1:9100", "write 400 x", "ask" and "close", and answers each with a line. */
public final class LanTrial {
  private static final byte[] IS_THERE_PAPER = {16, 4, 4};

  public static void main(String[] args) {
    PrinterLink link = null;
    Scanner orders = new Scanner(System.in);
    while (orders.hasNext()) {
      switch (orders.next()) {
        case "open":
          try {
            link =
                LanPrinters.open(
                    SocketFactory.getDefault(),
                    orders.next(),
                    2000,
                    reason -> System.out.println("ended " + reason));
            System.out.println("open");
          } catch (IOException error) {
            System.out.println("failed");
          }
          break;
        case "write":
          int count = orders.nextInt();
          PrinterLink.Written written = link.write(orders.next().repeat(count).getBytes());
          System.out.println(written.error == null ? "took " + written.taken : "broke");
          break;
        case "ask":
          System.out.println("answer " + link.ask(IS_THERE_PAPER, 1000));
          break;
        default:
          link.close();
          System.out.println("closed");
      }
    }
  }
}
