/*
 * Turns a printer's status and its last print into the tone, label key and time of a small badge,
 * and turns a time into short text. A problem outranks an earlier print.
 */
import { onOutletWall } from '../kit/format/clock';
import type { PrinterStatus } from './printerHealth';

export interface PrinterPill {
  tone: 'danger' | 'gold' | 'success';
  /** With `{time}` where there is one. */
  labelKey: string;
  at?: number;
}

/** How a printer is, in a word. */
export function printerPill(status: PrinterStatus, lastPrintedAt: number | undefined): PrinterPill {
  if (status.kind === 'problem') return { tone: 'danger', labelKey: 'printerCard.problemTpl', at: status.at };
  // The time decides here, not the kind: a tested printer without a recorded print is ready, yet
  // still gets this label.
  if (lastPrintedAt === undefined) return { tone: 'gold', labelKey: 'printerCard.neverPrinted' };
  return { tone: 'success', labelKey: 'printerCard.lastPrintedPillTpl', at: lastPrintedAt };
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** "09:05" today, "03/01 17:40" on any other day. */
export function clockLabel(time: number, now = new Date()): string {
  const at = onOutletWall(time);
  const clock = [at.getHours(), at.getMinutes()].map(twoDigits).join(':');
  if (at.toDateString() === onOutletWall(now).toDateString()) return clock;
  // getMonth counts from zero, so 3 January gives 0 + 1 and reads 03/01.
  return `${[at.getDate(), at.getMonth() + 1].map(twoDigits).join('/')} ${clock}`;
}
