/** Why goods came back, and whether they return to the shelf. */
export const REFUND_REASON_CODES = [
  { code: 'changed_mind', restocks: true },
  { code: 'wrong_item', restocks: true },
  { code: 'not_as_described', restocks: true },
  { code: 'damaged', restocks: false },
  { code: 'expired', restocks: false },
  { code: 'quality_issue', restocks: false },
  { code: 'not_received', restocks: false },
] as const;

export type RefundReasonCode = (typeof REFUND_REASON_CODES)[number]['code'];

/**
 * An undefined or unlisted reason matches no entry and gives false, so goods count as restocked
 * only for a listed code that says so.
 */
export const refundRestocks = (reason: string | undefined): boolean =>
  REFUND_REASON_CODES.some(({ code, restocks }) => code === reason && restocks);

/**
 * The service check comes first, so a service order ignores its vertical. What remains keeps the
 * order of the list, and an 'fnb' order loses just 'expired'.
 */
export function refundReasonCodesFor(isServiceOrder: boolean, vertical?: string) {
  const senseless: RefundReasonCode[] = isServiceOrder
    ? ['expired', 'wrong_item']
    : vertical === 'fnb'
      ? ['expired']
      : [];
  return REFUND_REASON_CODES.filter(({ code }) => !senseless.includes(code));
}
