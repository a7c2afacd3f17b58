/** A printer as it is paired: its id leads back to it, its name is for people. */
export interface PrinterDevice {
  id: string;
  name: string;
  /** "log" is the simulated printer. */
  transport: 'bluetooth' | 'lan' | 'log' | 'usb' | 'serial';
  /** The name is the one that somebody here gave it. */
  isNamed?: boolean;
}

const LAN_PORT = ':9100';

/** Where the till looks for a printer of the network: after a power cut, the router may have moved it. */
export const addressOf = ({ id, transport }: PrinterDevice): string | false =>
  transport === 'lan' && (id.endsWith(LAN_PORT) ? id.slice(0, -LAN_PORT.length) : id);

/** The cashier's printer: receipts and everything else that no kitchen station takes. */
export const DEFAULT_STATION = '';
/** The kitchen's printer for tickets whose own station has none. */
export const KITCHEN_STATION = '__dapur__';

export const SIMULATED_PRINTERS: readonly PrinterDevice[] = [
  { id: 'log:dev', name: 'Printer simulasi (log)', transport: 'log' },
  { id: 'log:dev2', name: 'Printer simulasi 2 (log)', transport: 'log' },
];
