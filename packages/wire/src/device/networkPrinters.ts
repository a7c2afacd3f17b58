import Type, { type Static } from 'typebox';
import { LooseId, OneOf, Time } from '../fields.ts';

/** Address and port, such as "192.168.1.50:9100". */
const PrinterAddress = Type.String({ maxLength: 40 });

/** Without an address, it asks whether there is a way to any. */
export const NetworkPrinterQuery = Type.Object({ address: Type.Optional(PrinterAddress) });
export type NetworkPrinterQuery = Static<typeof NetworkPrinterQuery>;

/** Stands for one start of the server: a later one can't know what became of the slips before it. */
const Run = LooseId;

export const NetworkPrinterWay = Type.Object({
  is_open: Type.Boolean(),
  run: Run,
  /** The server's own time. A slip takes it along, and isn't printed when it was held up on its way. */
  asked_at: Time,
});
export type NetworkPrinterWay = Static<typeof NetworkPrinterWay>;

/** One slip; its bytes come as `slip`. Sent again by the same id, it only asks what became of it. */
export const NetworkSlipFields = Type.Object({
  id: LooseId,
  address: PrinterAddress,
  run: Run,
  asked_at: Time,
});
export type NetworkSlipFields = Static<typeof NetworkSlipFields>;

export const NetworkSlipOutcome = Type.Object({
  /** 'untaken': nothing of it is on paper, nor will be. 'partial': some of it may be, or all. */
  outcome: OneOf(['waiting', 'printed', 'partial', 'untaken']),
  /** What the printer answered when it was asked for its paper, as it says it itself. */
  paper_status: Type.Optional(Type.Integer({ minimum: 0, maximum: 255 })),
});
export type NetworkSlipOutcome = Static<typeof NetworkSlipOutcome>;
