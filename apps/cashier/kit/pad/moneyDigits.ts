import type { MoneyMinor } from '@meradin/domain/money/amounts';

export const MAX_MONEY_MINOR = 10_000_000_000_000;

export const digitsOnly = (text: string) => text.replace(/[^0-9]/g, '');

export const formatGrouped = (digits: string) =>
  digits.replace(/^0+(?=\d)/, '').replace(/\B(?=(\d{3})+$)/g, '.');

export const parseDigitsToInt = (text: string): MoneyMinor =>
  Math.min(Number(digitsOnly(text)), MAX_MONEY_MINOR);
