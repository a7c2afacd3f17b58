import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';

/** Half a rupiah counts as a whole one, below zero too. */
const wholeRupiah = (amount: number) => Math.sign(amount) * Math.round(Math.abs(amount));

/** "Rp 12.500". For narrow places there is `shortMoney`. */
export const fmtIDR = (amount: number): string => formatIDR(wholeRupiah(amount));

/** "Rp 22.500 → Rp 5.000" */
export const fmtChange = (from: number, to: number): string => `${fmtIDR(from)} → ${fmtIDR(to)}`;

/** The same figures without "Rp". */
export const fmtNum = (value: number): string => formatNumber(wholeRupiah(value));

/** For columns on the screen: a true minus sign is as wide as a figure. */
export const fmtColumn = (value: number): string => `${value < 0 ? '−' : ''}${fmtNum(Math.abs(value))}`;
