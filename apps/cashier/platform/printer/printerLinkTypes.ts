/** The ways that lead to a real printer. */
export type LinkKind = 'bluetooth' | 'lan' | 'usb' | 'serial';

export interface SeenPrinter {
  /** Leads back to the printer after a restart. */
  id: string;
  name: string;
  /** Of a USB device: it says itself that it prints. */
  isPrinter?: boolean;
}

export interface Written {
  /** How many bytes were taken. With fewer than all, a part of the slip may be on paper. */
  taken: number;
  /** Why the rest was not. */
  error?: unknown;
}

export interface PrinterLink {
  write: (bytes: Uint8Array) => Promise<Written>;
  /** Sends a question and gives the first byte of the answer, or null when none comes in time. */
  ask: (question: Uint8Array, timeoutMs: number) => Promise<number | null>;
  close: () => Promise<void>;
}

export interface PrinterLinks {
  /** Empty where this build or browser reaches no printer at all. */
  kinds: readonly LinkKind[];
  /** Network printers are typed in, not listed. */
  list: (kind: LinkKind) => Promise<SeenPrinter[]>;
  /** `onEnd` hears of a link that ends by itself: with an error when what was taken may be lost. */
  open: (
    kind: LinkKind,
    id: string,
    options: { timeoutMs: number; onEnd: (error: string | null) => void },
  ) => Promise<PrinterLink>;
  /** A browser shows its own list of printers, and only after a tap. Null: the person chose none. */
  pick: ((kind: 'usb' | 'serial', options?: { anyDevice?: boolean }) => Promise<SeenPrinter | null>) | null;
  /** Takes back what a person allowed the browser. */
  forget: (kind: LinkKind, id: string) => Promise<void>;
}

/** A failure that people can mend; the code says how. */
export class PrinterLinkError extends Error {
  override name = 'PrinterLinkError';

  constructor(
    readonly code:
      | 'printer_unreachable'
      | 'printer_stuck'
      | 'printer_needs_grant'
      | 'printer_usb_blocked'
      | 'printer_not_open'
      | 'printer_server_away'
      | 'bluetooth_denied'
      | 'bluetooth_ask_failed',
    options?: ErrorOptions,
  ) {
    super(code, options);
  }
}
