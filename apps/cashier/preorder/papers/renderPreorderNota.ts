import { fmtNum } from '../../kit/format/money';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  init,
  lineFeed,
  qrCode,
  rowLine,
  separatorLine,
  text,
} from '../../printer/escpos';
import { besideValue } from '../../printer/slips/lineRows';
import { centred } from '../../printer/slips/slipHeading';
import { centredLeft, goodsOf, large, number, restOf } from '../../titipan/papers/renderNota';
import { SLIP_TEXTS } from '../../titipan/papers/slipTexts';
import type { TitipanSlip } from '../../titipan/papers/titipanSlip';

export interface PreorderNota extends TitipanSlip {
  /** What the customer agrees to. */
  terms: string;
  /** Numbers of other papers that belong to it. */
  facts: readonly (readonly [label: string, notas: string])[];
  texts: { ordered: string; agreed: string };
}

/** A deposit is lost only by somebody who has agreed to that. */
export const SIGNATURE = '_'.repeat(24);

/** What a customer comes back with: whose shop, which number, on which day, and what is still to be paid. */
export function renderPreorderNota(nota: PreorderNota): Uint8Array {
  const texts = SLIP_TEXTS[nota.lang];
  const { total, paid } = nota;
  return concat(
    init(),
    alignCenter(),
    bold(true),
    text(centred(nota.shopName)),
    bold(false),
    text(nota.place.map((line) => centred(line)).join('')),
    number(nota),
    alignLeft(),
    text(separatorLine()),
    large(texts.ready, nota.ready),
    text(
      rowLine(nota.texts.ordered, nota.received) +
        besideValue('', nota.customerName, nota.phone) +
        separatorLine(),
    ),
    text(
      goodsOf(nota) +
        separatorLine() +
        nota.sums.map(({ label, amount }) => rowLine(label, fmtNum(amount))).join(''),
    ),
    text(rowLine(texts.total, fmtNum(total)) + (paid > 0 ? rowLine(texts.paid, fmtNum(paid)) : '')),
    restOf(nota),
    text(nota.facts.map(([label, notas]) => rowLine(label, notas)).join('')),
    ...(nota.notes ? [text(centredLeft(nota.notes))] : []),
    text(separatorLine()),
    alignCenter(),
    ...(nota.terms
      ? [text(centred(nota.terms)), lineFeed(2), text(centred(SIGNATURE) + centred(nota.texts.agreed))]
      : []),
    lineFeed(1),
    qrCode(nota.notaNumber),
    lineFeed(1),
    text(centred(texts.show)),
    alignLeft(),
    lineFeed(3),
    cutPaper(),
  );
}
