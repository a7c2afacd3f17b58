interface Tender {
  method?: unknown;
}

/** Whether a payment, or a part of it, comes out of the customer's stored value. */
export const hasSaldoLeg = (method: unknown, payments: readonly Tender[] | null | undefined): boolean =>
  [method, ...(payments ?? []).map((part) => part.method)].includes('stored_value');
