export type Digit = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9';

export type PadKey = Digit | '000' | ',' | 'back' | 'clear' | 'sign';

export type PadMode = 'money' | 'count' | 'percent' | 'decimal' | 'year' | 'time';

export interface PadOptions {
  /** Of a negative amount or count it bounds the magnitude. */
  max?: number;
  /** The lower bound of a negative percentage. */
  min?: number;
  /** Of a percentage or a quantity. */
  decimals?: number;
  signed?: boolean;
  /** Lets a count take "000". */
  thousandsKey?: boolean;
  /** Tells an amount of 0 from one that was cleared. */
  keepsZero?: boolean;
}

export const isDigit = (key: string): key is Digit => /^\d$/.test(key);
