const BY_FULFILLMENT: Record<string, string> = {
  takeaway: 'Take-away',
  delivery: 'Delivery',
  pickup: 'Pickup',
  in_store: 'Toko',
};

/** Where the food goes, of a bill whose table has no code at hand. */
export const tableLabelFromBody = ({ table_id, fulfillment_type }: Record<string, unknown>): string =>
  table_id ? 'Meja' : (BY_FULFILLMENT[String(fulfillment_type)] ?? '—');
