/** What the cashier must have seen before a payment counts that the till itself can't see. */
export type TickKind = 'card' | 'money';

const NEEDS_NONE = ['cash', 'tab', 'stored_value', 'loyalty_points', 'voucher', 'stamp_card_reward'];

export function manualTenderTick(method: string, about: { liveQrisCharge?: boolean } = {}): TickKind | null {
  if (NEEDS_NONE.includes(method) || (method === 'qris_dynamic' && about.liveQrisCharge)) return null;
  return method === 'edc_card' || method === 'manual_edc' ? 'card' : 'money';
}
