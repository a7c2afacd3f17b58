/*
 * Remembers the paper of each printer by its id and keeps the receipt layout in step with the
 * cashier's printer. A stored width in dots leads, through the options table, to millimetres and
 * columns. Once `initPaperWidth` has run, a change of widths or of pairings sets the receipt width
 * anew.
 */
import { peekBoolPref } from '../api/outlet/settingsPrefs';
import { allOf } from '../platform/allOf';
import { useStore } from '../platform/createStore';
import { deviceRecord, entriesOf } from './deviceRecord';
import { RECEIPT_WIDTH, RECEIPT_WIDTH_80, RECEIPT_WIDTH_80_42, setReceiptWidth } from './escpos';
import { getActivePrinter, subscribePrinterPairings } from './registry';

/** Paper is known by the dots that fit across it. */
export type PaperDots = 384 | 512 | 576;

export const PAPER_WIDTH_OPTIONS = [
  { dots: 384, mm: 58, cols: RECEIPT_WIDTH },
  { dots: 576, mm: 80, cols: RECEIPT_WIDTH_80 },
  { dots: 512, mm: 80, cols: RECEIPT_WIDTH_80_42 },
] as const;

const NARROW = PAPER_WIDTH_OPTIONS[0];
/**
 * Unknown dots count as the narrow paper, so the lookups below always have an answer.
 */
const optionOf = (dots: number) => PAPER_WIDTH_OPTIONS.find((option) => option.dots === dots) ?? NARROW;

export const isPaperWidthDots = (dots: unknown): dots is PaperDots =>
  PAPER_WIDTH_OPTIONS.some((option) => option.dots === dots);
export const paperMm = (dots: number): number => optionOf(dots).mm;
export const dotsToCols = (dots: number): number => optionOf(dots).cols;
export const paperAllowsCompact = (dots: number): boolean => paperMm(dots) === 80;

/**
 * Both 512 and 576 dots are 80 mm, so the first is told apart by its columns.
 */
export const paperLabel = (dots: number, columnsWord: string): string =>
  dots === 512 ? `80 mm · 42 ${columnsWord}` : `${paperMm(dots)} mm`;

/** What to offer when a slip didn't fit, the likelier one first. */
export function otherPaperWidths(dots: number): PaperDots[] {
  if (dots === 576) return [512, 384];
  return dots === 512 ? [576, 384] : [576, 512];
}

const widths = deviceRecord('meradin.cashier.printer.paperWidths.v1', (stored) =>
  entriesOf(stored, isPaperWidthDots),
);

/**
 * Reads the width once, for code outside components; `usePaperDots` follows changes. Both fall
 * back to 384, and the two must agree.
 */
export const paperDotsFor = (printerId: string): PaperDots => widths.get()[printerId] ?? NARROW.dots;

export const usePaperDots = (printerId: string): PaperDots =>
  useStore(widths, (all) => all[printerId] ?? NARROW.dots);

export const setPaperDotsFor = (printerId: string, dots: PaperDots) =>
  widths.set((all) => ({ ...all, [printerId]: dots }));

let ends: (() => void)[] = [];

/** Receipts are laid out for the cashier's printer, whichever it is and whatever paper it gets. */
export function initPaperWidth(): void {
  // With no active printer the id is '', which normally has no entry and so gives the narrow
  // width.
  const follow = () => setReceiptWidth(dotsToCols(paperDotsFor(getActivePrinter()?.id ?? '')));
  // Ends the subscriptions of an earlier call, so that calling this again doesn't double them.
  allOf(ends)();
  ends = [widths.subscribe(follow), subscribePrinterPairings(follow)];
  // Subscriptions tell only of later changes, so the present width is set here.
  follow();
}

export const RECEIPT_COMPACT_PREF_KEY = 'receipt.compact';

/** Narrow paper has no room to save. */
export const receiptCompactOn = (): boolean =>
  peekBoolPref(RECEIPT_COMPACT_PREF_KEY, false) &&
  paperAllowsCompact(paperDotsFor(getActivePrinter()?.id ?? ''));
