package id.meradin.printerlinks

import android.content.Context
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.IOException
import java.util.concurrent.ConcurrentHashMap
import java.util.concurrent.Executors
import java.util.concurrent.atomic.AtomicInteger

/** Keeps links to several printers open at once, each known to the application by a number. */
class PrinterLinksModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  private val links = ConcurrentHashMap<Int, PrinterLink>()
  private val lastNumber = AtomicInteger()

  /** Every call waits in a thread of its own: a printer that is off holds up no other. */
  private val waiters = Executors.newCachedThreadPool()

  private fun answer(promise: Promise, work: () -> Any?) {
    waiters.execute {
      try {
        promise.resolve(work())
      } catch (error: Exception) {
        promise.reject("ERR_PRINTER_LINK", error.message ?: error.toString(), error)
      }
    }
  }

  private fun open(kind: String, id: String, timeoutMs: Int): Int {
    val number = lastNumber.incrementAndGet()
    val whenEnded = PrinterLink.EndListener { reason ->
      links.remove(number)
      sendEvent("end", mapOf("link" to number, "error" to reason))
    }
    links[number] = when (kind) {
      "lan" -> LanPrinters.open(ShopNetwork(context).socketsFor(id), id, timeoutMs, whenEnded)
      "bluetooth" -> BluetoothPrinters(context).open(id, timeoutMs, whenEnded)
      "usb" -> UsbPrinters(context).open(id, timeoutMs)
      else -> throw IOException("no way to printers of the kind $kind")
    }
    return number
  }

  override fun definition() = ModuleDefinition {
    Name("MeradinPrinterLinks")
    Events("end")

    AsyncFunction("list") { kind: String, promise: Promise ->
      answer(promise) {
        when (kind) {
          "bluetooth" -> BluetoothPrinters(context).list()
          "usb" -> UsbPrinters(context).list()
          else -> emptyList()
        }
      }
    }

    AsyncFunction("open") { kind: String, id: String, timeoutMs: Int, promise: Promise ->
      answer(promise) { open(kind, id, timeoutMs) }
    }

    AsyncFunction("write") { link: Int, bytes: ByteArray, promise: Promise ->
      answer(promise) {
        val written = links[link]?.write(bytes) ?: PrinterLink.Written(0, "socket closed")
        mapOf("taken" to written.taken, "error" to written.error)
      }
    }

    AsyncFunction("ask") { link: Int, question: ByteArray, timeoutMs: Int, promise: Promise ->
      answer(promise) { links[link]?.ask(question, timeoutMs) }
    }

    AsyncFunction("close") { link: Int, promise: Promise ->
      answer(promise) {
        links.remove(link)?.close()
        null
      }
    }

    Function("drawCells") { chars: List<String>, places: List<Int>, rowBytes: Int, height: Int, stretch: Int, bold: Boolean ->
      TextCells.draw(chars, places, rowBytes, height, stretch, bold)
    }

    OnDestroy {
      links.values.forEach { it.close() }
      waiters.shutdown()
    }
  }
}
