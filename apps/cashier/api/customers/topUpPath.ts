/**
 * Builds a member's top-up path, with the id escaped.
 */
export const topUpPath = (customerId: string) =>
  `/v1/customers/${encodeURIComponent(customerId)}/stored-value/topup`;
