import { platformSlipLabel } from '../order/salesPlatform';

const BY_FULFILLMENT: Record<string, string> = {
  takeaway: 'Take-away',
  delivery: 'Delivery',
  pickup: 'Pickup',
  in_store: 'Toko',
};

/** Where the food goes, of a bill whose table has no code at hand. */
export function tableLabelFromBody(body: Record<string, unknown>): string {
  if (body.table_id) return 'Meja';
  // Its driver comes and asks by this number.
  const ofPlatform = platformSlipLabel(body.sales_platform as string, body.platform_order_ref as string);
  return ofPlatform ?? BY_FULFILLMENT[String(body.fulfillment_type)] ?? '—';
}
