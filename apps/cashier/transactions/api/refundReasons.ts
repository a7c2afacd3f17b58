/** A dish isn't "damaged" but "tumpah": a café has words of its own. */
export const refundReasonLabelKey = (code: string, vertical?: string): string =>
  `refundLineSheet.${vertical === 'fnb' ? 'reasonCodeFnb' : 'reasonCode'}.${code}`;
