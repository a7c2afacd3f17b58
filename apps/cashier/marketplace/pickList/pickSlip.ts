/*
 * Turns the pick list into the bytes of a receipt, from resetting the printer to cutting the
 * paper. The wording comes from pickTexts and the figures from the view; say wraps each text to
 * the paper's width, and the pieces are joined in the order they print.
 */
import type { PickEntry } from '@meradin/wire/marketplace/marketplaceOrders';
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  init,
  lineFeed,
  receiptWidth,
  separatorLine,
  text,
  wrapText,
} from '../../printer/escpos';
import { lineName } from '../returns/outcome';
import { type PickPaper, pickTexts } from './pickTexts';

/** Further rows stand below the text, so that the boxes form a column. */
function say(line: string, indent = 0, isBold = false): Uint8Array {
  // Texts that don't apply arrive empty; without this they would leave blank rows.
  if (line === '') return new Uint8Array(0);
  const margin = ' '.repeat(indent);
  // The margin is taken off the width before wrapping: with 32 columns and an indent of 4, rows
  // get 28, so margin and row together still fit.
  const rows = wrapText(line, receiptWidth() - indent).map((row) => `${margin}${row}\n`);
  const bytes = () => text(rows.join(''));
  // Bold stays on in the printer until it is switched off, so it is closed here.
  return isBold ? concat(bold(true), bytes(), bold(false)) : bytes();
}

/** The pick list on the till's own paper. */
export function pickSlip(paper: PickPaper): Uint8Array {
  const { view } = paper;
  const texts = pickTexts(paper);
  const order = (entry: PickEntry) => [say(texts.order(entry), 2, entry.late), say(texts.note(entry), 4)];
  // Alignment holds until it is changed: only title and time are centred. The feed must precede
  // the cut, to bring the last rows out past it.
  return concat(
    init(),
    alignCenter(),
    say(texts.title, 0, true),
    say(texts.printedAt),
    alignLeft(),
    text(separatorLine()),
    say(texts.totals),
    ...texts.warnings.map((warning) => say(`! ${warning}`, 0, true)),
    say(texts.empty),
    ...view.shelves.flatMap(({ location, lines }) => [
      text(separatorLine()),
      say(texts.shelf(location), 0, true),
      ...lines.flatMap((line) => [
        say(`[ ] ${line.name}  ${line.units} pcs`, 0, true),
        say(texts.about(line), 4),
        say(texts.short(line), 4),
        ...line.orders.flatMap(order),
        ...line.cancel_requested.map((entry) => say(texts.cancel(entry), 2, true)),
      ]),
    ]),
    ...(view.held.length > 0 ? [text(separatorLine()), say(texts.heldTitle, 0, true)] : []),
    ...view.held.flatMap((entry) => [
      ...order(entry),
      ...entry.items.map((item) => say(`[ ] ${lineName(item)} x${item.quantity}`, 4)),
    ]),
    text(separatorLine()),
    lineFeed(3),
    cutPaper(),
  );
}
