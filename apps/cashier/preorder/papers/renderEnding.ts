import { fmtNum } from '../../kit/format/money';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  init,
  lineFeed,
  rowLine,
  separatorLine,
  text,
} from '../../printer/escpos';
import { blockRows } from '../../printer/slips/blockRows';
import { besideValue } from '../../printer/slips/lineRows';
import { centred } from '../../printer/slips/slipHeading';
import { goodsOf, large, number } from '../../titipan/papers/renderNota';
import type { TitipanSlip } from '../../titipan/papers/titipanSlip';
import { SIGNATURE } from './renderPreorderNota';

/** What a customer signs, or takes home, when an order leaves the board. */
export interface EndingPaper {
  title: string;
  /** Of the business, where the paper stands for a receipt. */
  npwp?: string;
  /** One for each order. */
  slips: readonly TitipanSlip[];
  facts: readonly (readonly [label: string, value: string])[];
  sums: readonly (readonly [label: string, amount: number])[];
  /** What the customer looks for. */
  main?: readonly [label: string, amount: number];
  /** What the same customer still waits for. */
  notes?: readonly string[];
  /** Stands above the line for the signature. */
  signed?: string;
}

export function renderEnding({
  title,
  npwp,
  slips,
  facts,
  sums,
  main,
  notes = [],
  signed,
}: EndingPaper): Uint8Array {
  const [first] = slips;
  return concat(
    init(),
    alignCenter(),
    bold(true),
    text(centred(first?.shopName ?? '')),
    bold(false),
    text([...(first?.place ?? []), ...(npwp ? [`NPWP ${npwp}`] : [])].map((line) => centred(line)).join('')),
    bold(true),
    text(centred(title)),
    bold(false),
    ...slips.map(number),
    alignLeft(),
    text(separatorLine()),
    text(besideValue('', first?.customerName ?? '', first?.phone ?? '')),
    text(facts.map(([label, value]) => rowLine(label, value)).join('')),
    text(separatorLine()),
    text(slips.map(goodsOf).join('') + separatorLine()),
    text(sums.map(([label, amount]) => rowLine(label, fmtNum(amount))).join('')),
    main ? large(main[0], fmtNum(main[1])) : new Uint8Array(),
    text(notes.length > 0 ? separatorLine() + notes.map((note) => blockRows('', note)).join('') : ''),
    signed
      ? concat(lineFeed(1), text(centred(signed)), lineFeed(2), text(`${SIGNATURE}\n`))
      : new Uint8Array(),
    lineFeed(3),
    cutPaper(),
  );
}
